// A violet evening. The powder of his wings rises through the lamplight.

var hour = {
  sky: [0.9, 0.55, 1.1, 30, 0, 30],
  lens: [1.15, 0.72, 1, 40, -10, 40],
  town: [0.85, 0.5, 0.9, 25, 0, 35],
  sea: [0.9, 0.6, 1.05, 25, 0, 30],
  pier: [0.95, 0.8, 1.05, 5, 0, 15]
};
var powder = [];
var time = 0;

function postCreate() {
  stage.stageScript.call("paint", [hour, 1]);
  var lamp = stage.getSprite("lamplight");
  if (lamp == null) return;
  for (i in 0...48) {
    var speck = new FlxSprite().loadGraphic(Paths.image("stages/stage/light"));
    var size = FlxG.random.float(0.03, 0.09);
    speck.scale.set(size, size);
    speck.updateHitbox();
    speck.color = FlxG.random.bool(50) ? 0xFFFFD9F2 : 0xFFFFE08A;
    speck.blend = 0; // add
    insert(members.indexOf(lamp) + 1, speck);
    var way = FlxG.random.float(0, 560);
    powder.push({sprite: speck, x: FlxG.random.float(330, 990), way: way, speed: 9 / (size + 0.2)});
  }
}

function update(elapsed) {
  time += elapsed;
  for (i in 0...powder.length) {
    var speck = powder[i];
    speck.way = (speck.way + elapsed * speck.speed) % 560;
    speck.sprite.setPosition(speck.x + 22 * Math.sin(time * 0.6 + i), 860 - speck.way);
    speck.sprite.alpha = Math.sin(Math.PI * speck.way / 560) * (0.7 + 0.3 * Math.sin(time * 2 + i * 1.7));
  }
}
