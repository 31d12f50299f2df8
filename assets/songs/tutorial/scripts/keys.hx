// Under each arrow stand its keys, from a moment before it is sung for the first time until the player has hit it
// three times.

import flixel.tweens.FlxTween;
import jivo.backend.system.Conductor;
import jivo.game.KeyCap;

var keys = [Options.SOLO_NOTE_LEFT, Options.SOLO_NOTE_DOWN, Options.SOLO_NOTE_UP, Options.SOLO_NOTE_RIGHT];
var starts = [for (lane in 0...4) FlxMath.MAX_VALUE_FLOAT];
var caps = [for (lane in 0...4) []];
var hits = [0, 0, 0, 0];

function postCreate() {
  for (line in PlayState.SONG.strumLines)
    for (note in line.notes) starts[note.id] = Math.min(starts[note.id], note.time);
  for (line in strumLines.members) if (!line.cpu) for (lane in 0...4) {
    var strum = line.members[lane], row = [], width = 0;
    if (strum == null) continue;
    for (key in keys[lane]) if (key > 0) {
      var cap = new KeyCap(0, strum.y + strum.height + 14, key);
      if (width + cap.width > 112) continue;  // it would stand under the next arrow
      width += cap.width - 4;
      row.push(cap);
    }
    var x = strum.x + (strum.width - width) / 2 - 2;
    for (cap in row) {
      cap.x = x;
      x += cap.width - 4;
      cap.cameras = [camHUD];
      cap.alpha = 0;
      insert(members.indexOf(strumLines), cap);  // notes pass over it
      caps[lane].push(cap);
    }
  }
}

function fade(lane, alpha) for (cap in caps[lane]) FlxTween.tween(cap, {alpha: alpha}, 0.3);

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
