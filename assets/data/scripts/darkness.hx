// The game-over screen's light: cold on the ground, and an ember that breathes until he is lit again. Wick's is in his
// glass, Morrow's in his bell.

var cold;
var ember;
var warmth = 0.35;

function postCreate() {
  var x = character.x + character.width / 2;
  var ground = character.y + character.globalOffset.y + character.height;
  ember = character.curCharacter == "dad-dead"
    ? light(x + (character.isPlayer ? -137 : 137), ground - 235, 1.2, 0xFFFF8A3C)
    : light(x - 8, ground - 150, 1.5, 0xFFFF8A3C);
  cold = light(x, ground - 170, 3.4, 0xFF2A6AA8);
}

function light(x, y, size, colour) {
  var sprite = new FlxSprite().loadGraphic(Paths.image("stages/stage/light"));
  sprite.scale.set(size, size);
  sprite.updateHitbox();
  sprite.setPosition(x - sprite.width / 2, y - sprite.height / 2);
  sprite.color = colour;
  sprite.alpha = 0;
  sprite.blend = 0; // add
  sprite.antialiasing = true;
  insert(0, sprite);
  return sprite;
}

function beatHit(beat) {
  ember.alpha = warmth + 0.2;
}

function onEnd(event) {
  ember.color = cold.color = 0xFFFFC24A;
  warmth = 0.8;
}

function update(elapsed) {
  if (cold == null) return;
  cold.alpha = Math.min(0.7, cold.alpha + elapsed * 0.5);
  ember.alpha += (warmth - ember.alpha) * Math.min(1, elapsed * 3);
}
