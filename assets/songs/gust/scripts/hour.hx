// His wings bring a storm. It comes up with the first beats and is over after the last note. At the song's accents
// there is lightning.

import flixel.addons.display.FlxBackdrop;
import jivo.backend.system.Conductor;

var hour = {
  sky: [0.55, 0.7, 0.9, 0, 4, 14],
  lens: [0.42, 0.62, 0.78, 0, 6, 20],
  town: [0.45, 0.6, 0.85, 0, 2, 16],
  sea: [0.5, 0.75, 1, 0, 5, 20],
  pier: [0.6, 0.68, 0.85, 0, 0, 8]
};
// What lightning adds to it.
var flash = {
  sky: [0.1, 0.2, 0.3, 50, 70, 105],
  lens: [0.2, 0.3, 0.35, 40, 60, 80],
  town: [0, 0, 0, 6, 12, 30],
  sea: [0.2, 0.25, 0.3, 30, 45, 60],
  pier: [0.15, 0.2, 0.25, 10, 16, 26]
};
var storm = 0.0, rises = true;
var light = 0.0, wanted = 0.0;
var paintedLight = -1.0, paintedStorm = -1.0;  // most frames change neither
var time = 0.0;
var lanterns, bolt;
var rain = [];
var aberration = Options.gameplayShaders ? new CustomShader("aberration") : null;

function postCreate() {
  lanterns = stage.getSprite("lanterns");
  if (lanterns != null) lanterns.origin.y = 77;  // where the string is tied
  var town = stage.getSprite("far"), singers = stage.getSprite("gfShadow");
  if (town == null || singers == null) return;
  bolt = new FlxSprite();
  bolt.frames = Paths.getFrames("stages/stage/bolt");
  for (i in 0...3) bolt.animation.addByPrefix("" + i, "bolt000" + i);
  bolt.scrollFactor.set(0.1, 0.1);
  bolt.antialiasing = true;
  bolt.alpha = 0;
  insert(members.indexOf(town), bolt);
  for (near in [0.7, 1]) {
    var drops = new FlxBackdrop(Paths.image("stages/stage/rain"));
    drops.scale.set(near, near);
    drops.velocity.set(-420 * near, 1500 * near);
    drops.antialiasing = true;
    drops.alpha = 0;
    rain.push(drops);
    insert(members.indexOf(singers), drops);
  }
}

// The chart calls all three.
function strike() {
  wanted = 1;
  if (bolt != null) {
    bolt.animation.play("" + FlxG.random.int(0, 2));
    bolt.setPosition(FlxG.random.bool(50) ? FlxG.random.float(40, 220) : FlxG.random.float(760, 940), -36);
  }
  if (aberration != null) {
    if (aberration.amount == null || aberration.amount == 0) camGame.addShader(aberration);
    aberration.amount = 0.015;
  }
}
function calm() rises = false;
// The bell in the bridge: lightning far away.
function stroke() wanted = 0.35;

// The same camera shows who has fallen.
function onGameOver(event) if (aberration != null) camGame.removeShader(aberration);

function update(elapsed) {
  time += elapsed;
  if (Conductor.songPosition < 0) return;
  var beats = elapsed * 1000 / Conductor.crochet;
  storm = FlxMath.bound(storm + (rises ? beats : -beats) / 4, 0, 1);
  for (drops in rain) drops.alpha = 0.8 * storm;
  if (lanterns != null) lanterns.skew.x = -storm * (8 + 5 * Math.sin(time * 2.6) + 2 * Math.sin(time * 7.1));
  if (aberration != null && aberration.amount > 0) {
    aberration.amount = Math.max(0, aberration.amount - 0.03 * elapsed);
    if (aberration.amount == 0) camGame.removeShader(aberration);
  }
  lighten(elapsed);
}

// A flash; for those who switched flashing off a slow, faint glow.
function lighten(elapsed) {
  wanted = Math.max(0, wanted - elapsed * (Options.flashingMenu ? 2.2 : 0.6));
  light = Options.flashingMenu ? wanted : light + (0.3 * wanted - light) * Math.min(1, elapsed * 3);
  if (bolt != null) bolt.alpha = Options.flashingMenu ? light : 0;
  if (light == paintedLight && storm == paintedStorm) return;
  paintedLight = light;
  paintedStorm = storm;
  var now = {};
  for (part in Reflect.fields(hour)) {
    var colours = Reflect.field(hour, part), more = Reflect.field(flash, part);
    Reflect.setField(now, part, [for (i in 0...6) colours[i] + more[i] * light]);
  }
  stage.stageScript.call("paint", [now, storm]);
}
