#!/usr/bin/python3
"""The menus' letters, and data/alphabet.xml, which tells the game what picture writes which character.

Bold letters keep their colours and are multiplied by the text's; the others are black, and the text's colour is added.
A picture is as wide as its letter wants to stand, since the game sets one against the next.
"""
from xml.sax.saxutils import quoteattr

import notes
from kit import *

BOLD, PLAIN = 56, 66  # heights of a capital
ARROWS = dict(zip("←↓↑→", range(4)))
# What no frame may be called: names that begin like another's, or that XML would have to escape.
WORDS = {" ": "space", '"': "quote", "'": "apostrophe", "&": "and", "<": "less", ">": "more", "/": "slash",
         "\\": "backslash", ".": "point", ",": "comma", ":": "colon", ";": "semicolon", "!": "exclamation",
         "?": "question", "-": "minus", "+": "plus", "_": "underline", "#": "number", "%": "percent",
         "(": "open round", ")": "close round", "[": "open square", "]": "close square", "{": "open curly",
         "}": "close curly", "=": "equals", "*": "star", "~": "wave", "|": "bar", "^": "roof", "$": "money",
         "@": "at", "¡": "turned exclamation", "¿": "turned question"}
ROOM = 36  # round a letter while it is drawn
LANGUAGES = (*map(chr, (*range(0xc0, 0x180), *range(0x370, 0x460), 0x490)), *"ȘȚẞ¡¿‘’“”–—´¨¸°²½«§")


def bold(character):
    """Its contour reaches from edge to edge, so neighbours touch; the top of a capital is the same in all."""
    pen = 17 if character in "#%@&$*" else 25
    letter = lettering(character, BOLD, WHITE, "#F2DDB4", "#8C5A4A", pen=pen, contour=7, deep=6, room=ROOM)
    frame = round(text_width(character, BOLD, pen, 0) + 15), 108 if character in ",;$@(){}[]|_Q" else 96
    return letter, frame, (7.5, 17)


def plain(character, small):
    """Small letters are capitals at 78 %. The frame's lower edge is the base line, and a little room for commas."""
    height = PLAIN * (.78 if small else 1)
    letter = lettering(character, height, INK, INK, pen=15, contour=0, deep=0, shine=0, room=ROOM)
    return letter, (round(text_width(character, height, pen=15, gap=0) + 9), 100), (4.5, 84 - height)


def add(sheet, name, letter, frame, place, cut=False):
    """Letters of other languages are cut to their pixels, and some reach beyond their frame."""
    room = ROOM if cut else 0
    drawing = Drawing(frame[0] + 2 * room, frame[1] + 2 * room)
    drawing.stamp(letter, place[0] + room, place[1] + room)
    drawing.origin = frame[0] / 2 + room, frame[1] + room
    sheet.add(name, [drawing], full=not cut, body=frame if cut else None)


def arrow(lane):
    frame = Drawing(80, 100, origin=(40, 52))
    frame.fill(notes.facing(notes.OUTLINES[lane], notes.TURNS[lane], .46), INK)
    return frame


class Face:
    """One of the two, and what data/alphabet.xml says of it."""

    def __init__(self, name):
        self.name, self.lines = name, {}

    def write(self, character, sheet, cut=False):
        looks = SAME.get(character, character)
        for small in (False, True) if self.name == "normal" and character.isalpha() else (False,):
            name = f"{'small' if small else self.name} {WORDS.get(looks, looks)} "  # none begins as another does
            if name not in self.lines.values():
                add(sheet, name, *(bold(looks) if self.name == "bold" else plain(looks, small)), cut=cut)
            self.lines[character.lower() if small else character] = name

    def describe(self, further):
        """Letters of the further sheet say so."""
        elsewhere = {frame[0][:-4] for frame in further.frames}
        letters = [f"    <letter char={quoteattr(written)} anim={quoteattr(name)}"
                   + f' spritesheet="{further.name}"' * (name in elsewhere) + "/>"
                   for written, name in self.lines.items()]
        return [f"  <{self.name}>", *letters, f"  </{self.name}>"]


if __name__ == "__main__":
    sheet, further = Sheet("ui/alphabet"), Sheet("ui/alphabet-languages")  # most players never need the second one
    faces = Face("bold"), Face("normal")
    for face in faces:
        for character in GLYPHS:
            face.write(character, sheet)
        for character in LANGUAGES:
            if character == character.upper() and parts(character):
                face.write(character, further, cut=True)
    for character, lane in ARROWS.items():
        faces[1].lines[character] = name = f"normal arrow {notes.DIRECTIONS[lane]} "
        sheet.add(name, [arrow(lane)], full=True)
    sheet.add("bold space ", [Drawing(20, 96)], full=True)
    faces[0].lines |= {" ": "bold space ", "ß": "bold ẞ ", "º": "bold ° "}
    faces[1].lines |= {"ς": "small Σ ", "ı": "small I ", "º": "normal ° "}
    with open(f"{ASSETS}/data/alphabet.xml", "w", encoding="utf-8") as file:
        file.write("\n".join(['<?xml version="1.0" encoding="utf-8"?>', "<alphabet>", *faces[0].describe(further),
                              *faces[1].describe(further), "</alphabet>", ""]))
    sheet.save()
    further.save()
