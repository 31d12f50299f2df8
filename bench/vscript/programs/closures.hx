function counter() {
  var n = 0;
  return function(by) {
    n += by;
    return n;
  };
}
function run() {
  var total = 0;
  for (i in 0...2000) {
    var count = counter();
    for (j in 0...100) total += count(j) % 3;
  }
  return total;
}
