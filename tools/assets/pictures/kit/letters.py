"""The game's own lettering: each glyph is a path of lines, stroked with an elliptical pen that is higher than wide.

"glyphs.txt" has one glyph per line: the character, its width and its path (M, L, C and Z as in SVG), with y from 0 at
the top to 100 at the baseline. A looks like a house, V like its reflection in the water. "further.txt" has letters of
other languages. Accented letters are composed here, from a letter and its diacritics (marks).
"""
import math
import os
import unicodedata
from typing import NamedTuple

from .colours import LAMP, WHITE, rgba
from .drawing import FINE, Drawing, down

SPACE = 38


class Mark(NamedTuple):
    """A diacritic above, below or across a letter."""
    place: float  # where on the letter its path has x = 0: from 0 (left edge) to 1 (right edge)
    pen: float  # pen width, relative to the letter's
    path: str
    width: float = 0  # minimum width of a letter with this mark


MARKS = {
    "\u0300": Mark(.5, .72, "M-9 -24 L7 -14"), "\u0301": Mark(.5, .72, "M9 -24 L-7 -14"),
    "\u0302": Mark(.5, .66, "M-17 -13 L0 -25 L17 -13", 30), "\u030c": Mark(.5, .66, "M-17 -25 L0 -13 L17 -25", 30),
    "\u0303": Mark(.5, .62, "M-20 -14 C-14 -28 -5 -22 0 -18 C5 -14 14 -10 20 -24", 36),
    "\u0304": Mark(.5, .66, "M-17 -16 L17 -16", 30), "\u0306": Mark(.5, .62, "M-18 -26 C-15 -9 15 -9 18 -26", 32),
    "\u0307": Mark(.5, .8, "M0 -17 L0 -16"), "\u0308": Mark(.5, .76, "M-16 -17 L-16 -16 M16 -17 L16 -16", 30),
    "\u030a": Mark(.5, .44, "M0 -31 C13 -31 13 -9 0 -9 C-13 -9 -13 -31 0 -31 Z"),
    "\u030b": Mark(.5, .62, "M-4 -25 L-15 -14 M17 -25 L6 -14", 30),
    "\u0326": Mark(.5, .6, "M4 125 L-3 133"), "\u0327": Mark(.5, .5, "M0 112 L0 119 C15 119 13 133 -9 132"),
    "\u0328": Mark(.85, .5, "M3 106 C-12 116 -8 134 9 131"),
    "\u0334": Mark(.5, .5, "M-15 50 L15 50"), "\u0335": Mark(0, .6, "M-16 50 L22 50"),
    "\u0336": Mark(.5, .56, "M-44 24 L44 24"), "\u0337": Mark(0, .6, "M-16 66 L24 42"),
    "\u0338": Mark(.5, .48, "M-34 110 L34 -10"),
}
# Letters with marks that Unicode doesn't decompose.
COMPOSED = {"Ø": "O\u0338", "Đ": "D\u0335", "Ð": "D\u0335", "Ħ": "H\u0336", "Ŧ": "T\u0334", "Ł": "L\u0337",
            "Θ": "O\u0334"}
# Characters that are drawn like another one.
SAME = dict(zip("ΑΒΕΖΗΙΚΜΝΟΡΤΥΧ" "АВГЕЗКЛМНОПРСТФХЅІЈ" "‘’“”–—",
                "ABEZHIKMNOPTYX" "ABΓE3KΛMHOΠPCTΦXSIJ" "''\"\"--"))
LOWERED = 18  # y of a letter's top if a mark is above it


def _read(name):
    with open(os.path.join(os.path.dirname(__file__), name), encoding="utf-8") as file:
        for line in file:
            character, width, path = line.rstrip("\n").split(" ", 2)
            yield character, (float(width), path)


GLYPHS = dict(_read("glyphs.txt"))
FURTHER = dict(_read("further.txt"))


def parts(character):
    """((width, path), marks) of a character. None if the lettering doesn't have it."""
    character = SAME.get(character, character)
    found = GLYPHS.get(character) or FURTHER.get(character)
    if found:
        return found, []
    base, *marks = COMPOSED.get(character) or unicodedata.normalize("NFD", character)
    if marks == ["\u0327"] and base not in "CS":
        marks = ["\u0326"]
    if not marks or not parts(base) or not all(mark in MARKS for mark in marks):
        return None
    return parts(base)[0], [MARKS[mark] for mark in marks]


def glyph_width(character):
    (width, _), marks = parts(character)
    return max(width, *(mark.width for mark in marks)) if marks else width


def skeleton(text):
    """Converts a glyph's path from text to a function, as in paths.py."""
    words = text.replace("Z", "Z0").split()

    def path(c):
        c.new_path()
        at = 0
        while at < len(words):
            command, count = words[at][0], {"M": 2, "L": 2, "C": 6, "Z": 0}[words[at][0]]
            numbers = [float(words[at][1:])] + [float(n) for n in words[at + 1:at + count]]
            {"M": c.move_to, "L": c.line_to, "C": c.curve_to, "Z": lambda _: c.close_path()}[command](*numbers)
            at += max(1, count)

    return path


def write(drawing, character, width, paint):
    """Strokes one glyph, its upper left corner at (0, 0); the pen is 12 % higher than wide."""
    (own, path), marks = parts(character)
    beside = (glyph_width(character) - own) / 2
    lowered = LOWERED if any(mark.path.split()[1].startswith("-") for mark in marks) else 0
    with drawing.moved(beside, lowered, scale=(1, 1 - lowered / 100)):
        skeleton(path)(drawing.c)
    _stroke(drawing, width, paint)
    for mark in marks:
        with drawing.moved(beside + own * mark.place):
            skeleton(mark.path)(drawing.c)
        _stroke(drawing, width * mark.pen, paint)


def _stroke(drawing, width, paint):
    c = drawing.c
    drawing.use(paint)
    c.save()
    c.scale(1, 1.12)
    c.set_line_width(width)
    c.stroke()
    c.restore()


def text_width(text, height, pen=23.5, gap=11):
    return (sum(SPACE if ch == " " else glyph_width(ch) + pen + gap for ch in text) - gap) * height / 100


def lettering(text, height, top=WHITE, bottom=LAMP, side="#C4552B", pen=23.5, gap=11, deep=8, contour=7, shine=.9,
              dance=0.0, room=None):
    """Draws a word with a thick lower side, a shining edge and a contour. The drawing's origin is the upper left corner
    of the letters; "height" is that of a capital. "dance" moves and rotates each letter a little: at more than 1, the
    word is hard to read. "room" is the space around the letters; by default, as much as they need."""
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
            width = glyph_width(character)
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
