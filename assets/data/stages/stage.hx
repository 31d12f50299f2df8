// The singer lights the pier in the colour of the note, and a song may have an hour of its own. The sprites are those
// of stage.xml; a mod's may have others.

import jivo.game.GameOverSubstate;

GameOverSubstate.script = "data/scripts/darkness";

var colours = [0xFFA566FF, 0xFF33BEFF, 0xFF8BE04E, 0xFFFF4B5C];
var lights = ["bfLight", "bfFloor", "dadLight", "dadFloor"], rest = 0.15;

// Notes that fall have the score line at the top, where the ratings would fly into it.
function create() if (downscroll) comboGroup.y += 36;

// For the songs' scripts. An hour has for each part of the stage what red, green and blue are multiplied with, then
// what is added to them; "share" is how much of it has come. People and lanterns keep their colours: they glow.
function paint(hour, share) {
  dye(["sky"], hour.sky, share);
  dye([for (i in 0...8) "lens" + i], hour.lens, share);
  dye(["far", "middle", "near"], hour.town, share);
  dye(["sea", "ropes"], hour.sea, share);
  dye(["pier", "pole0", "pole1", "pole2", "pole3"], hour.pier, share);
}

function dye(names, colours, share) {
  var c = [for (i in 0...6) i < 3 ? 1 + (colours[i] - 1) * share : colours[i] * share];
  for (name in names) {
    var sprite = stage.getSprite(name);
    if (sprite != null) sprite.setColorTransform(c[0], c[1], c[2], 1, c[3], c[4], c[5], 0);
  }
}

// With flashing switched off it is a faint glow that goes slowly.
function onEvent(event) {
  if (event.event.name != "Camera Flash" || Options.flashingMenu) return;
  event.cancel();
  camGame.flash(0x40FFFFFF, 1.5, null, true);
}

function onNoteHit(event) {
  if (event.animCancelled || event.characters == null || event.character == null || event.character == gf) return;
  var who = event.character.isPlayer ? "bf" : "dad", colour = colours[event.direction % 4];
  shine(who + "Light", 0.75, colour);
  shine(who + "Floor", 1, colour);
}

function shine(name, alpha, colour) {
  var light = stage.getSprite(name);
  if (light == null) return;
  light.color = colour;
  light.alpha = alpha;
}

function update(elapsed) {
  for (name in lights) {
    var light = stage.getSprite(name);
    if (light != null && light.alpha > rest) light.alpha = Math.max(rest, light.alpha - elapsed * 0.8);
  }
}
