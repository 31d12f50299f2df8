class Ball {
  var x = 0;
  var speed = 1;
  function new(start) {
    x = start;
  }
  function step(elapsed) {
    x += speed * elapsed;
    if (x > 100) speed = -1;
    if (x < 0) speed = 1;
  }
  function place() return x;
}
var balls = [for (i in 0...100) new Ball(i)];
function run() {
  for (frame in 0...1000)
    for (ball in balls) ball.step(0.5);
  var sum = 0;
  for (ball in balls) sum += ball.place();
  return sum;
}
