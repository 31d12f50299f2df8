function run() {
  var counts = ["" => 0];
  var total = 0;
  for (i in 0...200000) {
    var key = names[i % 100];
    counts.set(key, (counts.exists(key) ? counts.get(key) : 0) + 1);
    var note = {time: i, lane: i % 4};
    total += note.lane + note.time % 2;
  }
  for (name => count in counts) total += count;
  return total;
}
var names = [for (i in 0...100) "name" + i];
