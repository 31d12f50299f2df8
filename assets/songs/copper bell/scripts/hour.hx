// Oil light: the town is at supper. With each stroke of the bell the Great Lens swells, from its middle outwards.

var hour = {
  sky: [1.3, 0.7, 0.45, 35, 10, 0],
  lens: [1.25, 0.86, 0.6, 60, 5, -25],
  town: [1.2, 0.66, 0.5, 45, 5, 0],
  sea: [1.25, 0.75, 0.55, 40, 8, 0],
  pier: [1.1, 0.92, 0.8, 8, 0, 0]
};
var discs = [];
var sinceStroke = 9.0;

function postCreate() {
  stage.stageScript.call("paint", [hour, 1]);
  discs = [for (i in 0...8) stage.getSprite("lens" + i)].filter(function(disc) return disc != null);
}

// The chart calls it.
function stroke() sinceStroke = 0;

function update(elapsed) {
  sinceStroke += elapsed;
  for (i in 0...discs.length) {
    var late = sinceStroke - 0.05 * (discs.length - 1 - i);
    var size = late < 0 ? 1 : 1 + 0.09 * Math.exp(-3.5 * late);
    discs[i].scale.set(size, size);
  }
}
