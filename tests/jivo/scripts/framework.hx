// What mods do to sprites, groups, cameras and sounds, sense or not. Each line that traces "BAD" is a fault.
import flixel.FlxObject;
import flixel.animation.FlxAnimation;
import flixel.animation.FlxAnimationController;
import flixel.group.FlxTypedGroup;
import flixel.group.FlxTypedSpriteGroup;
import flixel.input.FlxInputState;
import flixel.input.actions.FlxActionDigital;
import flixel.input.keyboard.FlxKey;
import flixel.math.FlxMatrix;
import flixel.math.FlxPoint;
import flixel.sound.FlxSound;
import flixel.tweens.FlxTween;
import flixel.util.FlxDestroyUtil;
import flixel.util.FlxSort;
import flixel.util.FlxTypedSignal;

function same(what, got, expected)
  if (Std.string(got) != Std.string(expected)) trace("BAD " + what + ": " + got + " instead of " + expected);
function refused(what, action) {
  var error = null;
  try action() catch (e:Dynamic) error = e;
  same(what, error, "Null Object Reference");
}

// Null where something is needed is an error that can be caught.
var sprite = new FlxSprite(0, 0).makeGraphic(4, 4);
refused("picture of nothing", sprite.loadGraphicFromSprite);
refused("drawn on nothing", sprite.drawComplex);
refused("camera like nothing", FlxG.camera.copyFrom);
refused("matrix of nothing", new FlxMatrix().concat);
refused("nothing pushed apart", FlxObject.separate);
var error = "none";
try sprite.scale = 2 catch (e:Dynamic) error = e;
same("scaled by a number", error, "flixel.math.FlxBasePoint belongs there, not 2");
same("where null has a meaning", [sprite.overlaps(null), FlxG.camera.follow(null)], "[false,null]");

// The camera draws from the frame's own sheet; it is given no other pixels.
same("no pixels", FlxG.camera.drawPixels(sprite.frame, null, new FlxMatrix()), null);

// What a script leaves out has its default value, also on the way to the class that it extends.
class Box extends FlxSprite {
  function new() { super(1, 2); makeGraphic(3, 3); }
  override function makeGraphic(width, height) return super.makeGraphic(width, height);
}
same("left out", new Box().pixels.getPixel32(1, 1), -1);
same("a new point", [new FlxPoint(3, 4.5), new FlxPoint()], "[(x: 3 | y: 4.5),(x: 0 | y: 0)]");

same("in place of a missing picture", new FlxSprite().loadGraphic("assets/images/none.png").width, 16);

// What has just been made meets only what is there.
var near = new FlxObject(0, 0, 10, 10), met = [];
FlxG.overlap(near, new FlxObject(50, 5, 10, 10), (a, b) -> met.push(b));
FlxG.overlap(near, new FlxObject(5, 5, 10, 10), (a, b) -> met.push(b.x));
same("met", met, "[5]");

// What was destroyed is harmless.
var group = new FlxTypedGroup();
group.add(sprite);
group.destroy();
same("destroyed group", [group.add(new FlxSprite()).exists, group.insert(0, sprite).exists, group.length], "[true,false,0]");
group.clear();
group.sort((order, a, b) -> 0);
var sound = new FlxSound();
sound.destroy();
sound.play().stop();
same("destroyed sound", [sound.playing, sound.length], "[false,0]");

// An order without sense is some order.
group = new FlxTypedGroup();
for (i in 0...40) group.add(new FlxObject(i));
group.sort((order, a, b) -> -1);
same("sorted", [for (member in group) member.exists].length, 40);

// Null is something to tell, also to those who ask for more.
var heard = [], signal = new FlxTypedSignal();
signal.add(what -> heard.push(what));
signal.add((a, b) -> heard.push([a, b]));
signal.add(() -> heard.push("none"));
signal.dispatch(null);
signal.dispatch(1);
same("heard", heard, "[null,[null,null],none,1,[1,null],none]");

group = new FlxTypedGroup();
group.add(new FlxObject(0, 3));
group.add(new FlxObject(0, 5));
group.sort(FlxSort.byY, FlxSort.DESCENDING);
same("from below", [for (member in group) member.y], "[5,3]");
same("destroyed in one line", [sprite = FlxDestroyUtil.destroy(sprite), FlxDestroyUtil.destroy(null)], "[null,null]");

// A control without a key isn't pressed while nothing else is.
var unbound = new FlxActionDigital("unbound");
unbound.addKey(FlxKey.NONE, FlxInputState.PRESSED);
same("unbound", unbound.check(), false);

// Groups of sprites.
var outer = new FlxTypedSpriteGroup(), inner = new FlxTypedSpriteGroup(0, 0, 2);
var first = new FlxSprite(100, 0).makeGraphic(50, 10), hidden = new FlxSprite(120, 0).makeGraphic(10, 10);
inner.add(first);
inner.add(hidden);
outer.add(inner);
same("extent of a group in a group", [outer.findMinX(), outer.width], "[100,50]");
same("only members are touched", [for (x in [0, 120]) outer.overlaps(new FlxObject(x, 0, 20, 5))], "[false,true]");
hidden.visible = false;
outer.visible = true;
same("hidden on its own", hidden.visible, false);
outer.visible = false;
outer.visible = true;
same("shown with the group", hidden.visible, true);
outer.x = 10;
same("no room", [inner.add(sprite = new FlxSprite(5, 0)).x, inner.length], "[5,2]");

// A filter of the whole game covers what is seen of it, and not what waits outside.
same("extent of the game", FlxG.game.getBounds(FlxG.game), "(x=0, y=0, width=1280, height=720)");

// A frame of no time ends no fade.
var camera = new FlxCamera(), ended = [];
camera.fade(0xFF000000, 1, true, () -> ended.push("in"));
camera.update(0);
same("fading in", [camera._fxFadeAlpha, ended.length], "[1,0]");
camera.update(1);
same("faded in", [camera._fxFadeAlpha, ended], "[0,[in]]");

// What leads an object along a way lets it go, wherever that ends.
var led = new FlxObject();
var way = FlxTween.linearMotion(led, 0, 0, 10, 0, 1);
FlxTween.globalManager.update(0.5);
same("led", [led.x, led.immovable], "[5,true]");
way.cancel();
same("let go", led.immovable, false);

// What a script makes for the animations of a sprite may be all that it keeps of it.
var second = new FlxAnimationController(new FlxSprite().makeGraphic(2, 2));
var single = new FlxAnimation(new FlxSprite().makeGraphic(2, 2).animation, "single", [0]);
function update(elapsed) {
  second.frameIndex = 0;
  single.curFrame = 0;
}

// A group can't be inside itself, nor by way of others.
var holder = new FlxTypedGroup(), held = new FlxTypedGroup(), said = null;
holder.add(held);
try held.add(holder) catch (error:Dynamic) said = error;
same("a group inside itself", [said, held.length], "[A group can't be its own member,0]");

trace("all checked");
