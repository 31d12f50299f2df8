// The display list and the standard classes in the hands of a mod that makes mistakes. Each line that traces "BAD"
// is a fault.
import lime.utils.Timer;
import openfl.display.Sprite;
import openfl.events.Event;
import openfl.utils.ByteArray;
import Map;

function same(what, got, expected)
  if (Std.string(got) != Std.string(expected)) trace("BAD " + what + ": " + got + " instead of " + expected);

var sprites = new Map();
for (i in 0...2) sprites.set(new FlxSprite(), i);
same("keys by identity", [for (sprite => i in sprites) sprite.alpha + i], [1, 2]);
same("new point", new FlxPoint(3, 4).length, 5);
var bytes = new ByteArray();
bytes.writeInt(258);
bytes.length = 3;
same("bytes", [bytes.position, bytes.toHex()], "[3,000001]");

var sender = new Sprite();
sender.addEventListener("wrong", function(event, surplus) trace("BAD call"));
var caught = false;
try sender.dispatchEvent(new Event("wrong")) catch (error:Dynamic) caught = true;
same("listener with too many parameters", caught, true);
sender.addEventListener("endless", function(event) sender.dispatchEvent(new Event("endless")));
Timer.delay(function() sender.dispatchEvent(new Event("endless")), 1);
Timer.delay(function() trace("all checked"), 1);
