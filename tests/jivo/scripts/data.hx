// Helpers for data, sounds and screens, as mods use and extend them. Each line that traces "BAD" is a fault.
import flixel.tweens.FlxTween;
import flixel.util.FlxTimer;
import jivo.backend.scripting.ScriptPack;
import jivo.backend.utils.AudioAnalyzer;
import jivo.backend.utils.FlxInterpolateColor;
import jivo.backend.utils.JivoParentDisabler;
import jivo.backend.utils.XMLImportedScriptInfo;
import sys.io.File;
import Xml;

function same(what, got, expected)
  if (Std.string(got) != Std.string(expected)) trace("BAD " + what + ": " + got + " instead of " + expected);

class Loud extends AudioAnalyzer {
  override function analyze(from, to) return super.analyze(from, to) > 0.01 ? "loud" : "quiet";
}
class Late extends FlxInterpolateColor {
  override function lerpTo(color, ratio) super.lerpTo(color, ratio / 2);
}

CoolUtil.playMusic(Paths.music("freakyMenu"));
var loud = new Loud(FlxG.sound.music);
same("music", [loud.analyze(0, 2000), loud.analyze(2000, 0), loud.analyze(1e9, 2e9)], "[loud,quiet,quiet]");

var color = new Late(0xFF336699);
same("color", [color, color.color], ["[FlxInterpolateColor - (R:0.2 | G:0.4 | B:0.6 | A:1)]", 0xFF336699]);
color.color = 0xFF000000;
color.lerpTo(0xFFFFFFFF, 1);
same("half way", [color.red, color.color], [0.5, 0xFF7F7F7F]);
color.lerpTo(0xFFFFFFFF, 4);
same("beyond", [color.red, color.color], [1.5, 0xFFFFFFFF]);

// Scripts that a stage names.
File.saveContent("mods/A/data/extra.hx", "seen.push(scriptInfo.path + scriptInfo.shortLived + scriptInfo.loadBefore);");
var pack = new ScriptPack("stage");
var seen = [];
pack.publicVariables.set("seen", seen);
function load(attributes, pack)
  return XMLImportedScriptInfo.prepareInfos(Xml.parse("<script " + attributes + "/>").firstElement(), pack, function(info) seen.push("before"));
var info = load("script='extra' folder='data' isShortLived='false' shortLived='true' loadBefore='False'", pack);
same("script", seen, "[before,assets/data/extra.hxtruetrue]");
same("its pack", [info.getScript() == pack.scripts[0], pack.scripts.length], [true, 1]);
same("no script", [load("script='none'", pack), load("", pack), load("script='extra' folder='data'", null), seen.length], [null, null, null, 2]);

// What runs behind a window stands still, and goes on where it stood.
var place = {x: 0.0, y: 0.0};
var frozen, timer, frame = 0;
function tweens() return [FlxTween.globalManager._tweens.length, FlxTimer.globalManager._timers.length];
function update(elapsed) {
  frame++;
  if (frame == 4) {
    FlxTween.tween(place, {x: 1}, 100);
    timer = new FlxTimer().start(100, function(t) {});
  } else if (frame == 8) {
    frozen = {x: place.x, time: timer.elapsedTime, by: new JivoParentDisabler()};
    FlxTween.tween(place, {y: 1}, 100);
    same("cameras", FlxG.camera.paused, true);
  } else if (frame == 12) {
    same("frozen", [place.x == frozen.x, timer.elapsedTime == frozen.time, place.y > 0], "[true,true,true]");
    frozen.by.destroy();
    frozen.by.destroy();
    same("given back once", [tweens(), FlxG.camera.paused], "[[2,1],false]");
  } else if (frame == 16) {
    same("goes on", [place.x > frozen.x, timer.elapsedTime > frozen.time], "[true,true]");
    var old = new FlxSprite();
    FlxTween.tween(old, {x: 1}, 100);
    var hidden = new FlxSprite();
    hidden.exists = false;
    FlxTween.tween(hidden, {x: 1}, 100);
    var other = new JivoParentDisabler(true);
    new FlxTimer().start(1, function(t) {});
    old.destroy();
    other.destroy();
    same("others end", tweens(), "[3,1]");
    trace("all checked");
  }
}
