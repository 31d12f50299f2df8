// What mods do without meaning any harm, and what used to end or freeze the game. It has to go on through all of it.
import flixel.FlxObject;
import flixel.FlxState;
import flixel.FlxSubState;
import flixel.addons.display.FlxBackdrop;
import flixel.addons.display.FlxTiledSprite;
import flixel.addons.effects.FlxTrail;
import flixel.effects.particles.FlxEmitter;
import flixel.effects.particles.FlxParticle;
import flixel.group.FlxTypedSpriteGroup;
import flixel.input.mouse.FlxMouseEventManager;
import flixel.math.FlxCallbackPoint;
import flixel.math.FlxPoint;
import flixel.math.FlxRect;
import flixel.path.FlxPath;
import flixel.text.FlxBitmapText;
import flixel.tile.FlxTilemap;
import flixel.ui.FlxBar;
import flixel.ui.FlxVirtualPad;
import flixel.util.FlxTimer;
import jivo.backend.JivoSprite;
import jivo.backend.MusicBeatState;
import jivo.backend.scripting.EventManager;
import jivo.backend.system.GraphicCacheSprite;
import jivo.backend.utils.XMLUtil;
import jivo.menus.ui.Alphabet;
import lime.app.Application;
import Xml;

function same(what, got, expected)
  if (Std.string(got) != Std.string(expected)) trace("BAD " + what + ": " + got + " instead of " + expected);
function box() return new FlxSprite(10, 10).makeGraphic(20, 20);
function add(object) {
  FlxG.state.add(object);
  return object;
}

var frame = 0, rounds = 0, last, menus = [for (i in 0...2) new FlxSubState()], takesAway = false;
function preStateSwitch() if (takesAway) FlxG.game._requestedState = null;
function update(elapsed) {
  frame++;
  if (frame == 3) begin();
  if (frame == 6) breakCameras();
  if (frame == 8) {
    MusicBeatState.skipTransOut = true;
    FlxG.switchState(new FlxState());
  }
  if (frame == 12) {
    same("a screen after all that", [FlxG.cameras.list.length, FlxG.state.members.length], [1, 0]);
    same("timers of no time", rounds > 0 && rounds < 1000, true);
    same("whoever comes last had a turn", last.steps > 2, true);
    FlxG.state.openSubState(menus[0]);
  }
  // The menu below is opened once more, and a switch leads nowhere.
  if (frame == 14) menus[0].openSubState(menus[1]);
  if (frame == 16) menus[1].openSubState(menus[0]);
  if (frame == 18) {
    same("menus", [menus[0].subState == menus[1], menus[1].subState], [true, null]);
    menus[1].subState = menus[0];
    Application.current.window.onKeyDown.dispatch(27, 0);  // Escape
    takesAway = true;
    FlxG.switchState(last = new FlxState());
  }
  if (frame == 22) {
    same("the screen that was asked for", FlxG.state == last, true);
    trace("all checked");
  }
}

class Last extends FlxSprite {
  var steps = 0;
  function update(elapsed) { super.update(elapsed); steps++; }
}

// Their methods take away what the engine is using.
var mouseEvents = new FlxMouseEventManager();
class Stopping extends FlxObject {
  function set_x(value) { velocity = new FlxPoint(); return super.set_x(value); }
}
class Turning extends FlxSprite {
  function set_flipX(value) { for (i in 0...100) setFacingFlip(i + 100, false, false); return super.set_flipX(value); }
  var plays = false;
  function set_frame(value) { if (plays) animation = null; return super.set_frame(value); }
}
class Touched extends FlxObject {
  function overlapsPoint(point) { mouseEvents.removeAll(); return true; }
}

function begin() {
  add(new FlxText(0, 0, 0, "text", 20)).shadowOffset = null;
  add(box()).cameras = [null];

  // Destroyed at the end of its way, or before it is thrown again.
  var led = add(box());
  led.path = new FlxPath().start([new FlxPoint(10, 10)], 1000);
  led.path.onComplete = path -> led.destroy();
  var emitter = add(new FlxEmitter(5, 5, 3));
  emitter.makeParticles(2, 2, 0xFFFFFFFF, 3);
  for (particle in emitter.members) particle.destroy();
  emitter.start(false, 0.001);
  var error = null;
  try new FlxEmitter().makeParticles(2, 2, 0xFFFFFFFF, 1000000000) catch (e:Dynamic) error = e;
  same("too many particles", error, "No emitter has room for 1000000000 particles");

  FlxG.state.members.push(FlxG.state);
  var inner = new FlxTypedSpriteGroup(), outer = new FlxTypedSpriteGroup();
  inner.group.members.push(outer);
  outer.group.members.push(inner);
  FlxG.state.members.push(inner);

  var figure = add(new JivoSprite(5, 5));
  figure.makeGraphic(5, 5);
  figure.matrixExposed = true;
  figure.transformMatrix = null;

  // Asked for its animations before it has any, and after its end. Letters that nobody keeps type on.
  var early = new JivoSprite(), ended = null;
  same("no animations", [early.getAnim("idle"), early.isAnimAtEnd(), early.getNameList()], "[null,false,[]]");
  early.destroy();
  try early.stopAnimation() catch (e:Dynamic) ended = e;
  same("animations of the dead", ended, "Null Object Reference");
  new Alphabet(0, 0, "Nobody reads this", true, true);

  var map = add(new FlxTilemap());
  map.loadMapFromArray([1, 1, 1, 1], 2, 2, box().graphic, 10, 10, 1);
  try map.widthInTiles = 0 catch (e:Dynamic) {}
  same("tile", [map.setTileByIndex(0, 1), map.widthInTiles], "[true,2]");

  // A camera on its way to zoom 0, and a pattern as large as a world.
  var far = FlxG.cameras.add(new FlxCamera(), false);
  far.zoom = 0.001;
  for (sprite in [new FlxBackdrop(box().graphic), new FlxBackdrop(box().graphic, 0x11, 5, 5),
                  new FlxTiledSprite(box().graphic, 1000000, 1000000)])
    add(sprite).cameras = [far];

  new FlxTimer().start(1e-300, timer -> rounds++, 0);

  // It holds itself three times over.
  var own = {}, list = [];
  own.a = own;
  own.b = own;
  own.c = own;
  list.push(list);
  same("what holds itself", [Std.string(own), Std.string(list)], "[{a: ..., b: ..., c: ...},[[...]]]");

  // A frame that isn't there among the others.
  var sheet = add(box());
  sheet.frames.frames.push(sheet.frames.getByName("none"));
  sheet.animation.addByPrefix("a", "x");
  sheet.animation.addByIndices("b", "x", [1], "");

  // Lists that the engine counts on.
  FlxG.sound.list = [];
  FlxG.sound.play(Paths.sound("menu/confirm"));
  same("sounds", FlxG.sound.list.length, 1);
  for (i in 0...EventManager.eventValues.length) EventManager.eventValues[i] = null;
  var holder = {list: [3, 1, 2]};
  holder.list.sort(function(a, b) { holder.list = null; return a - b; });
  var trail = new FlxTrail(box(), null, 2);
  trail.group.maxSize = 2;
  trail.increaseLength(3);
  same("a trail that is full", trail.length, 2);

  // What is part of itself.
  var node = Xml.createElement("format"), libraries = Paths.assetsTree.libraries;
  node.addChild(node);
  var loops = [];
  try XMLUtil.getTextFormats(node) catch (e:Dynamic) loops.push(e);
  try Paths.assetsTree.addLibrary(Assets.getLibrary("default")) catch (e:Dynamic) loops.push(e);
  try libraries[0].__proxy = libraries[0] catch (e:Dynamic) loops.push(e);
  same("loops", loops, "[Stack overflow,A list of libraries can't hold itself,A library can't answer instead of itself]");
  libraries.push(Paths.assetsTree);
  same("files", [Assets.exists("assets/none"), Assets.exists("assets/data/weeks/weeks.txt")], "[false,true]");
  libraries.pop();

  add(new Stopping()).velocity = new FlxPoint(5, 5);
  var turning = add(new Turning());
  turning.loadGraphic(box().graphic, true, 10, 10);
  turning.setFacingFlip(1, true, false);
  turning.setFacingFlip(2, true, false);
  turning.facing = 1;
  turning.animation.add("a", [0, 1], 60);
  turning.animation.play("a");
  turning.plays = true;
  add(mouseEvents);
  for (i in 0...3) mouseEvents.add(add(new Touched(0, 0, 5, 5)), null, null, null, null, true, true, false);
  var particle = add(new FlxParticle()), speeds = particle.velocityRange;
  particle.lifespan = speeds.active = 1;
  speeds.end = new FlxPoint(5, 5);
  particle.velocity = new FlxCallbackPoint(point -> speeds.start = speeds.end = new FlxPoint(1, 1));

  // Numbers at their end.
  var most = 2147483647;
  var letters = add(new FlxBitmapText(0, 0, "letters"));
  for (name in ["letterSpacing", "lineSpacing", "padding", "fieldWidth"]) Reflect.setProperty(letters, name, most);
  letters.autoSize = false;
  var bar = new FlxBar();
  bar.barWidth = bar.barHeight = -most - 1;
  bar.createGradientBar([0, 1], [1, 2], 1, 90, true);
  bar.createFilledBar(0, 1, true);
  box().graphic.useCount = most;
  new FlxVirtualPad().createButton(0, 0, most, most, "a");
  figure.beatAnims = [{name: "none"}];
  figure.countedBeat = most;
  figure.beatHit(0);
  figure.beatHit(2);

  last = add(new Last());
}

function breakCameras() {
  FlxG.cameras.list = null;
  add(new GraphicCacheSprite()).cacheGraphic(new FlxSprite().makeGraphic(2, 2).graphic);
  FlxG.camera = null;
  FlxG.mouse._leftButton = null;
  Application.current.window.onMouseDown.dispatch(5, 5, 0);
}
