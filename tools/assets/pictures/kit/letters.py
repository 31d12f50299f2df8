"""The house lettering: one skeleton per glyph, stroked with a round pen that is higher than wide.

"glyphs.txt" has a glyph a line: the character, its width and its path (M, L, C and Z as in SVG) on a grid that is 100
high, from 0 at the top to the base line. A is a house and V its reflection in the water.
"""
import math
import os

from .colours import LAMP, WHITE, rgba
from .drawing import FINE, Drawing, down

SPACE = 38


def _read():
    with open(os.path.join(os.path.dirname(__file__), "glyphs.txt"), encoding="utf-8") as file:
        for line in file:
            character, width, path = line.rstrip("\n").split(" ", 2)
            yield character, (float(width), path)


GLYPHS = dict(_read())


def glyph(character):
    """The skeleton as a path."""
    words = GLYPHS[character][1].replace("Z", "Z0").split()

    def path(c):
        at = 0
        while at < len(words):
            command, count = words[at][0], {"M": 2, "L": 2, "C": 6, "Z": 0}[words[at][0]]
            numbers = [float(words[at][1:])] + [float(n) for n in words[at + 1:at + count]]
            {"M": c.move_to, "L": c.line_to, "C": c.curve_to, "Z": lambda _: c.close_path()}[command](*numbers)
            at += max(1, count)

    return path


def write(drawing, character, width, paint):
    """Strokes one glyph, its upper left corner at (0, 0); the pen is 12 % higher than wide."""
    c = drawing.c
    c.new_path()
    glyph(character)(c)
    drawing.use(paint)
    c.save()
    c.scale(1, 1.12)
    c.set_line_width(width)
    c.stroke()
    c.restore()


def text_width(text, height, pen=23.5, gap=11):
    return (sum(SPACE if ch == " " else GLYPHS[ch][0] + pen + gap for ch in text) - gap) * height / 100


def lettering(text, height, top=WHITE, bottom=LAMP, side="#C4552B", pen=23.5, gap=11, deep=8, contour=7, shine=.9,
              dance=0.0, room=None):
    """A word with a thick lower side, shining edge and contour. Its origin is the upper left corner of the letters, its
    height that of a capital. "dance" moves and turns each letter a little: 1 is as much as can still be read.
    "room" is the space around the letters; by default as much as they need."""
    size = height / 100
    if room is None:
        room = contour + deep + pen * size / 2 + 3 + dance * 14 * size
    drawing = Drawing(math.ceil(text_width(text, height, pen, gap) + 2 * room),
                      math.ceil(height + deep + 2 * room), origin=(room, room))

    def walk(paint, lower=0):
        x = pen / 2
        for i, character in enumerate(text):
            if character == " ":
                x += SPACE
                continue
            width = GLYPHS[character][0]
            with drawing.moved((x + width / 2) * size, 50 * size + lower + dance * 5 * math.sin(i * 1.7),
                               dance * 4 * math.sin(i * 2.3 + 1), size):
                with drawing.moved(-width / 2, -50):
                    write(drawing, character, pen, paint)
            x += width + pen + gap

    for step in range(round(deep * FINE), 0, -1):
        walk(side, step / FINE)
    walk(down(-8, 108, top, bottom))
    return drawing.finish(contour, rim=rgba(WHITE, shine) if shine else None, rim_from=(-.6, -.8),
                          rim_width=max(1.5, 4.5 * size))
