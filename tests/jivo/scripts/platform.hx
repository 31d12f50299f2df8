// The display list and the standard classes in the hands of a mod that makes mistakes. Each line that traces "BAD"
// is a fault.
import lime.app.Application;
import lime.utils.Timer;
import openfl.Lib;
import openfl.display.Bitmap;
import openfl.display.BitmapData;
import openfl.display.GraphicsShader;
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

// A second window has a stage of its own. The game stays in the first, and its pictures on the graphics card.
var second = Application.current.createWindow({width: 100, height: 50});
same("windows", [Lib.current.stage.window == window, second.stage.window == second], "[true,true]");
var red = new Bitmap(new BitmapData(2, 2, true, 0xFFFF0000)), picture = new BitmapData(2, 2);
red.shader = new GraphicsShader();
second.stage.addChild(red);
Timer.delay(function() {
  second.close();
  picture.draw(red);
  same("drawn without it", [picture.getPixel(1, 1), Application.current.windows.length], "[" + 0xFF0000 + ",1]");
  trace("all checked");
}, 1);
