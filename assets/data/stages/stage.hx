// Who sings lights the pier in the colour of the note. The lights are those of stage.xml; a mod's may have none.

import jivo.game.GameOverSubstate;

GameOverSubstate.script = "data/scripts/darkness";

var colours = [0xFFA566FF, 0xFF33BEFF, 0xFF8BE04E, 0xFFFF4B5C];
var rest = 0.15;

// Notes that fall have the score line at the top, where the ratings would fly into it.
function create() if (downscroll) comboGroup.y += 36;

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
  for (name in ["bfLight", "bfFloor", "dadLight", "dadFloor"]) {
    var light = stage.getSprite(name);
    if (light != null && light.alpha > rest) light.alpha = Math.max(rest, light.alpha - elapsed * 0.8);
  }
}
