// Under each arrow stand its keys, from a moment before it is sung for the first time until the player has hit it
// three times.

import flixel.text.FlxText;
import flixel.tweens.FlxTween;
import jivo.backend.system.Conductor;

var keys = [Options.SOLO_NOTE_LEFT, Options.SOLO_NOTE_DOWN, Options.SOLO_NOTE_UP, Options.SOLO_NOTE_RIGHT];
var starts = [for (lane in 0...4) FlxMath.MAX_VALUE_FLOAT];
var caps = [for (lane in 0...4) []];
var hits = [0, 0, 0, 0];

function postCreate() {
  for (line in PlayState.SONG.strumLines)
    for (note in line.notes) starts[note.id] = Math.min(starts[note.id], note.time);
  for (line in strumLines.members) if (!line.cpu) for (lane in 0...4) {
    var strum = line.members[lane], shown = keys[lane].slice(0, 2);
    if (strum == null) continue;
    for (i in 0...shown.length) {
      var cap = new FlxSprite().loadGraphic(Paths.image("game/keycap"));
      cap.setPosition(strum.x + strum.width / 2 + (i - shown.length / 2) * 52 - 2, strum.y + strum.height + 14);
      var name = new FlxText(cap.x, cap.y + 9, cap.width, CoolUtil.keyToString(shown[i]));
      name.setFormat(Paths.font("vcr.ttf"), 26, 0xFF14172B, "center");
      for (sprite in [cap, name]) {
        sprite.cameras = [camHUD];
        sprite.alpha = 0;
        insert(members.indexOf(strumLines), sprite);  // notes pass over it
        caps[lane].push(sprite);
      }
    }
  }
}

function fade(lane, alpha) for (sprite in caps[lane]) FlxTween.tween(sprite, {alpha: alpha}, 0.3);

function update(elapsed) {
  for (lane in 0...4) if (Conductor.songPosition > starts[lane] - 1200) {
    starts[lane] = FlxMath.MAX_VALUE_FLOAT;
    fade(lane, 1);
  }
}

function onPlayerHit(event) {
  var lane = event.direction;
  if (!event.note.isSustainNote && lane < 4 && ++hits[lane] == 3) fade(lane, 0);
}
