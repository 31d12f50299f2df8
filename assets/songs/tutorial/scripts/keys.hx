// Under each arrow stand its keys, from a moment before it is sung for the first time until the player has hit it
// three times.

import flixel.tweens.FlxTween;
import jivo.backend.system.Conductor;
import jivo.game.KeyCap;
import jivo.options.PlayerSettings;

var ways = ["LEFT", "DOWN", "UP", "RIGHT"];
var starts = [for (lane in 0...4) FlxMath.MAX_VALUE_FLOAT];
var rows = [];

// Two players have their own keys, one has all of them.
function keysOf(line, lane) {
  var who = !PlayState.coopMode ? "SOLO" : line.controls == PlayerSettings.player1.controls ? "P1" : "P2";
  return Reflect.getProperty(Options, who + "_NOTE_" + ways[lane]);
}

function label(row) {
  for (cap in row.caps) remove(cap, true);
  row.caps = [];
  var strum = row.strum, width = 0;
  for (key in keysOf(row.line, row.lane)) if (key > 0) {
    var cap = new KeyCap(0, strum.y + strum.height + 14, key);
    if (width + cap.width > 112) continue;  // it would stand under the next arrow
    width += cap.width - 4;
    row.caps.push(cap);
  }
  var x = strum.x + (strum.width - width) / 2 - 2;
  for (cap in row.caps) {
    cap.x = x;
    x += cap.width - 4;
    cap.cameras = [camHUD];
    cap.alpha = row.shown ? 1 : 0;
    insert(members.indexOf(strumLines), cap);  // notes pass over it
  }
}

function postCreate() {
  for (line in PlayState.SONG.strumLines)
    for (note in line.notes) starts[note.id] = Math.min(starts[note.id], note.time);
  for (line in strumLines.members) if (!line.cpu) for (lane in 0...4) if (line.members[lane] != null)
    rows.push({line: line, strum: line.members[lane], lane: lane, caps: [], shown: false, hits: 0});
  for (row in rows) label(row);
}

// The pause menu leads to the options, where keys are changed.
function onSubstateClose(event) for (row in rows) label(row);

function show(row, shown) {
  row.shown = shown;
  for (cap in row.caps) FlxTween.tween(cap, {alpha: shown ? 1 : 0}, 0.3);
}

function update(elapsed) {
  for (lane in 0...4) if (Conductor.songPosition > starts[lane] - 1200) {
    starts[lane] = FlxMath.MAX_VALUE_FLOAT;
    for (row in rows) if (row.lane == lane) show(row, true);
  }
}

function onPlayerHit(event) {
  var note = event.note, strum = note.strumLine.members[note.strumID];
  if (!note.isSustainNote) for (row in rows) if (row.strum == strum && ++row.hits == 3) show(row, false);
}
