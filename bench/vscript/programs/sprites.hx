// Moves the engine's sprites, as a mod would in its update function.
import flixel.FlxSprite;

function make(i) {
  var sprite = new FlxSprite(i, 0);
  sprite.ID = i;
  sprite.velocity.x = 100 + i % 50;
  return sprite;
}
var sprites = [for (i in 0...1000) make(i)];
var time = 0;

function update(elapsed) {
  time += elapsed;
  for (sprite in sprites) {
    sprite.x += sprite.velocity.x * elapsed;
    sprite.y = 300 + Math.sin(time + sprite.ID) * 50;
    if (sprite.x > 1280) {
      sprite.x -= 1280;
      sprite.alpha = 1;
    }
    sprite.alpha *= 0.999;
  }
}
function run() {
  for (frame in 0...60) update(1 / 60);
  var sum = 0;
  for (sprite in sprites) sum += sprite.y;
  return Math.floor(sum);
}
