// Who sings lights the pier in the colour of the note. The sprites are those of stage.xml.

var colours = [0xFFA566FF, 0xFF33BEFF, 0xFF8BE04E, 0xFFFF4B5C];

function onNoteHit(event) {
  if (event.animCancelled || event.character == null) return;
  var colour = colours[event.direction % 4];
  if (event.character.isPlayer) shine(bfLight, bfFloor, colour);
  else if (event.character != gf) shine(dadLight, dadFloor, colour);
}

function shine(light, floor, colour) {
  light.color = floor.color = colour;
  light.alpha = floor.alpha = 0.45;
}

function update(elapsed) {
  for (light in [bfLight, bfFloor, dadLight, dadFloor])
    if (light.alpha > 0.12) light.alpha = Math.max(0.12, light.alpha - elapsed * 0.6);
}
