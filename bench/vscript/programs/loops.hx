function run() {
  var sum = 0;
  for (i in 0...1000)
    for (j in 0...1000) {
      sum += (i * j) % 7;
      if (sum > 1000000) sum -= 1000000;
    }
  return sum;
}
