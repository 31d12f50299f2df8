function run() {
  var found = 0;
  for (round in 0...20) {
    var items = [];
    for (i in 0...5000) items.push((i * 7919) % 5003);
    items.sort(function(a, b) return a - b);
    var sum = 0;
    for (item in items) sum += item;
    for (i in 1...items.length) if (items[i] - items[i - 1] > 1) found++;
    found += sum % 10;
  }
  return found;
}
