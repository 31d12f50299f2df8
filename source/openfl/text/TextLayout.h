// Computes the position of each character of a text: wraps lines, indents and aligns paragraphs.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "openfl/text/Strike.h"
#include "openfl/text/TextFormat.h"

namespace openfl::text {

// A piece of text in one format; it ends where the next piece begins.
struct TextSpan {
  int begin = 0;
  Ref<TextFormat> format;
};

class TextLayout {
 public:
  struct Line {
    int begin = 0, end = 0;  // range of characters, without the line break
    int next = 0;            // where the next line begins
    double x = 0, y = 0;     // top left corner
    double width = 0;
    int ascent = 0, descent = 0, leading = 0;
    int height() const { return ascent + descent + leading; }
  };
  struct Span {
    int begin = 0;
    std::shared_ptr<Strike> strike;
    Ref<TextFormat> format;
  };
  struct Bullet {
    size_t line;
    double x;
  };

  // Lines are wrapped at wrapWidth (0: not wrapped) and aligned within fieldWidth (0: the width of the widest line).
  void arrange(const std::u16string& text, const std::vector<TextSpan>& formats, double wrapWidth, double fieldWidth);

  const std::vector<Line>& lines() const { return lines_; }  // never empty
  const std::vector<Span>& spans() const { return spans_; }
  const std::vector<Bullet>& bullets() const { return bullets_; }
  double width() const { return width_; }
  double height() const { return height_; }

  size_t lineOf(int index) const;
  size_t spanOf(int index) const;
  // Position of a character, from the start of its line, and its width. The second half of a surrogate pair has no
  // width.
  double x(int index) const { return x_[index]; }
  double advance(int index) const { return advance_[index]; }

 private:
  void breakLines(const std::u16string& text, double wrapWidth);
  void measure(const std::u16string& text, Line& line);
  void align(const std::u16string& text, double fieldWidth);
  void justify(const std::u16string& text, Line& line, double left);

  std::vector<Span> spans_;
  std::vector<Line> lines_;
  std::vector<Bullet> bullets_;
  std::vector<float> x_, advance_;
  double width_ = 0, height_ = 0;
};

// The character (code point) at an index. "units" gets its length in UTF-16 units: 2 for a surrogate pair.
char32_t characterAt(const std::u16string& text, size_t index, int* units = nullptr);

}  // namespace openfl::text
