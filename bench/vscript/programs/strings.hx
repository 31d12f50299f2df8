function run() {
  var length = 0;
  for (i in 0...2000) {
    var text = "";
    for (j in 0...50) text += "note" + j + ",";
    length += text.length + text.split(",").length;
  }
  return length;
}
