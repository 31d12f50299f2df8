// Who sings lights the pier in the colour of the note. The sprites are those of stage.xml.

import jivo.game.GameOverSubstate;

GameOverSubstate.script = "data/scripts/darkness";

var colours = [0xFFA566FF, 0xFF33BEFF, 0xFF8BE04E, 0xFFFF4B5C];
var rest = 0.15;

// Notes that fall have the score line at the top, where the ratings would fly into it.
function create() if (downscroll) comboGroup.y += 36;

function onNoteHit(event) {
  if (event.animCancelled || event.character == null || event.character == gf) return;
  var colour = colours[event.direction % 4];
  if (event.character.isPlayer) shine(bfLight, bfFloor, colour);
  else shine(dadLight, dadFloor, colour);
}

function shine(light, floor, colour) {
  light.color = floor.color = colour;
  light.alpha = 0.75;
  floor.alpha = 1;
}

function update(elapsed) {
  for (light in [bfLight, bfFloor, dadLight, dadFloor])
    if (light.alpha > rest) light.alpha = Math.max(rest, light.alpha - elapsed * 0.8);
}
