/*
 * Writes one line of text per button, each in its own row of the sheet: for cellSize 45 the second
 * is "b = 0 45 135 45".
 */
#include "flixel/system/VirtualInputData.h"

namespace flixel::system {

void VirtualInputData::construct(int cellSize) {
  const String size = Value(cellSize).toString();
  int row = 0;
  String text = ""_s;
  for (const char* name : {"a", "b", "c", "x", "y", "up", "down", "left", "right"})
    text += String(name) + " = 0 "_s + Value(row++ * cellSize).toString() + " "_s + Value(3 * cellSize).toString() +
            " "_s + size + "\n"_s;
  writeUTFBytes(text);
  // Rewinds, so that reading starts at the first line.
  position = 0;
}

}  // namespace flixel::system
