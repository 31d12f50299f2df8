// Names that mods reach for: each is imported and used once. Each line that traces "BAD" is a fault.
import flixel.addons.display.FlxGridOverlay;
import flixel.addons.display.FlxRuntimeShader;
import flixel.addons.display.FlxShaderMaskCamera;
import flixel.addons.util.FlxFSM;
import flixel.addons.util.FlxFSM.FlxFSMStack;
import flixel.addons.util.FlxFSM.FlxFSMStackSignal;
import flixel.addons.util.FlxScene;
import flixel.effects.particles.FlxTypedEmitter;
import flixel.graphics.frames.FlxAtlasFrames;
import flixel.group.FlxTypedSpriteGroup;
import flixel.math.FlxMath;
import flixel.math.FlxPoint;
import flixel.math.FlxRect;
import flixel.math.FlxVelocity;
import flixel.sound.FlxSound;
import flixel.system.FlxAssets;
import flixel.system.FlxAssets.FlxShader;
import flixel.tweens.FlxTween;
import flixel.util.FlxArrayUtil;
import flixel.util.FlxCollision;
import flixel.util.FlxPool;
import flixel.util.FlxSignal;
import flixel.util.FlxSpriteUtil;
import lime.app.Application;
import lime.system.Display;
import lime.system.System;
import openfl.display.BitmapData;
import openfl.filters.ColorMatrixFilter;
import openfl.filters.DropShadowFilter;
import openfl.filters.GlowFilter;
import openfl.geom.Point;
import openfl.geom.Rectangle;
import openfl.net.SharedObject;
import openfl.system.Capabilities;
import sys.io.File;
import sys.io.Process;
import sys.thread.Thread;
import Adler32;
import Base64;
import Bytes;
import Crc32;
import Md5;
import Path;
import Sha1;
import Sha256;

function same(what, got, expected)
  if (Std.string(got) != Std.string(expected)) trace("BAD " + what + ": " + got + " instead of " + expected);
function near(what, got, expected)
  if (!(Math.abs(got - expected) < 0.001)) trace("BAD " + what + ": " + got + " instead of " + expected);
function hex(color) return StringTools.hex(color, 8);

// flixel.util
var heard = [], signal = new FlxSignal();
signal.add(() -> heard.push("here"));
signal.dispatch();
same("FlxSignal", heard, "[here]");

var box = new FlxSprite(10, 10).makeGraphic(10, 10), ring = new FlxSprite(15, 10).makeGraphic(10, 10, 0);
same("met through a hole", [FlxG.overlap(box, ring), FlxG.pixelPerfectOverlap(box, ring)], "[true,false]");
ring.pixels.setPixel32(2, 2, 0xffffffff);
same("FlxCollision", [FlxCollision.pixelPerfectCheck(box, ring), FlxCollision.pixelPerfectPointCheck(17, 12, ring), FlxCollision.pixelPerfectPointCheck(18, 12, ring)], "[true,true,false]");
same("walls", FlxCollision.createCameraWall(FlxG.camera, true, 5).length, 4);

var list = [1, 2, 3, 4];
same("FlxArrayUtil", [FlxArrayUtil.fastSplice(list, 2), FlxArrayUtil.flatten2DArray([[1], [2, 3]]), FlxArrayUtil.equals([1, 2], [1, 2]), FlxArrayUtil.last(list)], "[[1,4,3],[1,2,3],true,3]");
var pool = new FlxPool(() -> new FlxPoint(7, 8));
var first = pool.get();
pool.put(first);
pool.put(first);
same("FlxPool", [pool.length, pool.get() == first, pool.length], "[1,true,0]");

// flixel.addons
var shader = new FlxRuntimeShader("#pragma header
  uniform float strength; uniform vec2 at; uniform bool on;
  void main() { gl_FragColor = flixel_texture2D(bitmap, openfl_TextureCoordv + at) * (on ? strength : 1.0); }");
shader.setFloat("strength", 0.5);
shader.setFloatArray("at", [1, 2]);
shader.setBool("on", true);
same("FlxRuntimeShader", [shader.getFloat("strength"), shader.getFloatArray("at"), shader.getBool("on")], "[0.5,[1,2],true]");
var board = FlxGridOverlay.create(2, 2, 8, 8, true, 0xff0000ff, 0xff00ff00);
same("FlxGridOverlay", [for (at in 0...4) hex(board.pixels.getPixel32(at * 2, 0))], "[FF0000FF,FF00FF00,FF0000FF,FF00FF00]");
var masked = new FlxShaderMaskCamera(0, 0, 50, 50);
masked.mask.add(new FlxSprite(5, 5).makeGraphic(9, 9));
FlxG.cameras.add(masked, false);
same("FlxShaderMaskCamera", [masked.mask.length, masked.width], "[1,50]");

var steps = [];
var walk = {enter: (owner, fsm) -> steps.push("walks"), exit: owner -> steps.push("stops"), update: (elapsed, owner, fsm) -> owner.x += elapsed};
var chase = {enter: (owner, fsm) -> steps.push("chases")};
var walker = {x: 0.};
var fsm = new FlxFSM(walker);
fsm.transitions.add(walk, chase, owner -> owner.x > 1.5).start(walk);
for (i in 0...3) fsm.update(1);
same("FlxFSM", [steps, fsm.state == chase], "[[walks,stops,chases],true]");
var stack = new FlxFSMStack(), added = 0;
same("FlxFSMStackSignal", Std.isOfType(stack.onAdd, FlxFSMStackSignal), true);
stack.onAdd.add(() -> added++);
stack.push(fsm);
same("told", [added, stack.isEmpty], "[1,false]");
var scene = new FlxScene('<scene name="harbour"><const id="tide" value="12.5"/>
  <layer id="back"><sprite id="ship" x="40" y="10" alpha="0.5"/></layer></scene>');
var screen = new FlxTypedSpriteGroup();
scene.spawn(screen);
same("FlxScene", [scene.name, scene.constant("tide"), scene.object("ship").x, scene.object("ship").alpha, screen.length], "[harbour,12.5,40,0.5,1]");

// Groups of sprites
var dead = new FlxSprite(), alive = new FlxSprite();
var group = new FlxTypedSpriteGroup();
group.add(dead);
group.add(alive);
dead.kill();
var seen = 0;
group.forEachOfType(FlxSprite, sprite -> seen++);
same("first of a group", [group.getFirstAlive() == alive, group.getFirstDead() == dead, group.getFirstAvailable() == dead, group.getFirstExisting() == alive, group.getFirstNull(), group.getRandom() != null, seen], "[true,true,true,true,-1,true,2]");

// Small members
same("FlxTween", [FlxTween.PERSIST, FlxTween.LOOPING, FlxTween.PINGPONG, FlxTween.ONESHOT, FlxTween.BACKWARD], "[1,2,4,8,16]");
same("clamp", [FlxMath.clamp(5, 0, 3), FlxMath.clamp(-5, 0, 3)], "[3,0]");
var far = new FlxSprite(FlxG.width + 1, 50).makeGraphic(10, 10);
FlxSpriteUtil.screenWrap(far);
same("screenWrap", far.x, -10);
var hole = new BitmapData(4, 4, true, 0), wall = new BitmapData(4, 4, true, 0xff123456);
hole.setPixel32(1, 1, 0xffffffff);
FlxSpriteUtil.alphaMask(far, wall, hole);
same("alphaMask", [hex(far.pixels.getPixel32(1, 1)), far.pixels.getPixel32(2, 2) >>> 24], "[FF123456,0]");
FlxSpriteUtil.flicker(far, 1);
var flickers = FlxSpriteUtil.isFlickering(far);
FlxSpriteUtil.stopFlickering(far);
same("flicker", [flickers, FlxSpriteUtil.isFlickering(far)], "[true,false]");
var ball = new FlxSprite(0, 0), goal = new FlxSprite(100, 0);
FlxVelocity.accelerateTowardsObject(ball, goal, 60, 200);
near("accelerateTowardsObject", ball.acceleration.x, 60);
FlxVelocity.accelerateTowardsPoint(ball, new FlxPoint(0, -100), 50, 200);
near("accelerateTowardsPoint", ball.acceleration.y, -50);
FlxVelocity.accelerateTowardsMouse(ball, 70, 200);
near("accelerateTowardsMouse", Math.sqrt(Math.pow(ball.acceleration.x, 2) + Math.pow(ball.acceleration.y, 2)), 70);
var silent = new FlxSound();
same("amplitude", [silent.amplitude, silent.amplitudeLeft, silent.amplitudeRight], "[0,0,0]");

var emitter = new FlxTypedEmitter(0, 0, 4);
emitter.makeParticles(2, 2, -1, 4);
emitter.elasticity.set(0.25);
emitter.angularAcceleration.set(30);
emitter.angularDrag.set(3);
emitter.solid = false;
emitter.immovable = true;
emitter.start(true);
var spark = emitter.members[0];
same("FlxTypedEmitter", [spark.elasticity, spark.angularAcceleration, spark.angularDrag, spark.allowCollisions, spark.immovable, emitter.allowCollisions], "[0.25,30,3,0,true,0]");
same("FlxParticle", [spark.alphaRange.start, spark.scaleRange.start.x, spark.velocityRange.active], "[1,1,true]");

var plain = new FlxText(0, 0, 0, "plain", 20), named = new FlxText(0, 0, 0, "plain", 20);
named.font = FlxAssets.FONT_DEFAULT;
same("FlxAssets", [FlxAssets.getSound("assets/sounds/menu/confirm.ogg") != null, plain.width == named.width], "[true,true]");
same("FlxShader", Std.isOfType(new FlxShader(), FlxRuntimeShader), false);

var atlas = FlxAtlasFrames.fromSparrow(new BitmapData(20, 10, true, -1), '<TextureAtlas>
  <SubTexture name="a1" x="0" y="0" width="10" height="10"/><SubTexture name="a2" x="10" y="0" width="10" height="10"/></TextureAtlas>');
var other = FlxAtlasFrames.fromSparrow(new BitmapData(5, 5, true, -1), '<TextureAtlas><SubTexture name="b1" x="0" y="0" width="5" height="5"/></TextureAtlas>');
same("FlxAtlasFrames", [atlas.concat(other).frames.length, atlas.addBorder(new FlxPoint(1, 1)).getByName("a1").frame.width], "[3,8]");
atlas.setFrameOffset("a1", 3, 4);
same("setFrameOffset", atlas.getByName("a1").offset, "(x: 3 | y: 4)");
var dancer = new FlxSprite();
dancer.frames = atlas;
dancer.animation.addByNames("go", ["a1"]);
dancer.animation.appendByNames("go", ["a2"]);
dancer.animation.appendByIndices("go", "a", [1], "");
same("appended", dancer.animation.getByName("go").frames, "[0,1,0]");

// openfl
var noise = new BitmapData(8, 8), again = new BitmapData(8, 8), clouds = new BitmapData(8, 8), palette = new BitmapData(8, 8, true, 0xff010203);
noise.noise(5);
again.noise(5);
clouds.perlinNoise(4, 4, 2, 1, false, true);
same("noise", [noise.compare(again), noise.compare(new BitmapData(9, 8)), Std.isOfType(noise.compare(clouds), BitmapData)], "[0,-3,true]");
palette.paletteMap(palette, palette.rect, new Point(), [for (i in 0...256) i == 1 ? 0xff0000 : 0]);
same("paletteMap", hex(palette.getPixel32(0, 0)), "FFFF0203");
same("encode", BitmapData.fromBytes(noise.encode(noise.rect)).compare(noise), 0);

function filtered(filter) {
  var picture = new BitmapData(9, 9, true, 0);
  picture.fillRect(new Rectangle(3, 3, 3, 3), 0xffffffff);
  picture.applyFilter(picture, picture.rect, new Point(), filter);
  return picture;
}
same("ColorMatrixFilter", hex(filtered(new ColorMatrixFilter([0, 0, 0, 0, 255, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0])).getPixel32(4, 4)), "FFFFFF00");
var glow = filtered(new GlowFilter(0xff0000, 1, 4, 4, 3));
same("GlowFilter", [hex(glow.getPixel32(4, 4)), glow.getPixel32(2, 4) & 0xffffff, (glow.getPixel32(2, 4) >>> 24) > 20], "[FFFFFFFF," + 0xff0000 + ",true]");
var shadow = filtered(new DropShadowFilter(3, 0, 0x0000ff, 1, 0, 0));
same("DropShadowFilter", [hex(shadow.getPixel32(4, 4)), hex(shadow.getPixel32(7, 4)), hex(shadow.getPixel32(1, 4))], "[FFFFFFFF,FF0000FF,00000000]");

var record = SharedObject.getLocal("names");
record.data.best = 12;
record.flush();
same("SharedObject", [SharedObject.getLocal("names").data.best, record.size > 0], "[12,true]");
record.clear();
same("Capabilities", [Capabilities.screenResolutionX > 0, Capabilities.language.length], "[true,2]");

// The window, the screens, other programs and threads
var window = Application.current.window;
window.setMinSize(320, 180);
window.alwaysOnTop = true;
window.opacity = 0.5;
same("Window", [window.alwaysOnTop, window.opacity, Std.isOfType(window.display, Display)], "[true,0.5,true]");
window.alwaysOnTop = false;
window.opacity = 1;
window.alert();
same("Display", [System.numDisplays > 0, System.getDisplay(0).currentMode.width > 0, System.getDisplay(99)], "[true,true,null]");

var process = new Process("cat");
process.stdin.writeString("through");
process.stdin.close();
same("Process", [process.stdout.readAll(), process.exitCode()], "[through,0]");
var me = Thread.current();
Thread.create(() -> me.sendMessage("done"));
same("Thread", [Thread.readMessage(true), Thread.readMessage(false)], "[done,null]");

// Files and bytes
same("Path", [Path.extension("a/b.tar.gz"), Path.withoutDirectory("a/b.c"), Path.directory("a/b.c"), Path.normalize("a/./b/../c"), Path.join(["a", "", "b/"]), new Path("x/y.z").file], "[gz,b.c,a,a/c,a/b,y]");
var abc = Bytes.ofString("abc");
same("Base64", [Base64.encode(Bytes.ofString("any carnal pleas")), Base64.decode("YW55")], "[YW55IGNhcm5hbCBwbGVhcw==,any]");
same("hashes", [Md5.encode("abc"), Sha1.encode("abc"), Sha256.make(abc).toHex(), StringTools.hex(Crc32.make(abc)), StringTools.hex(Adler32.make(abc))],
  "[900150983cd24fb0d6963f7d28e17f72,a9993e364706816aba3e25717850c26c9cd0d89d,ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad,352441C2,24D0127]");
trace("all checked");
