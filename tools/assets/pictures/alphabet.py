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
         "@": "at"}


def bold(character):
    """Its contour reaches from edge to edge, so neighbours touch; the top of a capital is the same in all."""
    pen = 17 if character in "#%@&$*" else 25
    letter = lettering(character, BOLD, WHITE, "#F2DDB4", "#8C5A4A", pen=pen, contour=7, deep=6, room=20)
    frame = Drawing(round(text_width(character, BOLD, pen, 0) + 15), 108 if character in ",;$@(){}[]|_Q" else 96)
    frame.stamp(letter, 7.5, 17)
    return frame


def plain(character, small):
    """Small letters are capitals at 78 %. The frame's lower edge is the base line, and a little room for commas."""
    height = PLAIN * (.78 if small else 1)
    frame = Drawing(round(text_width(character, height, pen=15, gap=0) + 9), 100)
    frame.stamp(lettering(character, height, INK, INK, pen=15, contour=0, deep=0, shine=0, room=20), 4.5, 84 - height)
    return frame


def arrow(lane):
    frame = Drawing(80, 100, origin=(40, 52))
    frame.fill(notes.facing(notes.OUTLINES[lane], notes.TURNS[lane], .46), INK)
    return frame


if __name__ == "__main__":
    sheet, lines = Sheet("ui/alphabet"), ['<?xml version="1.0" encoding="utf-8"?>', "<alphabet>"]
    for face in ("bold", "normal"):
        lines.append(f"  <{face}>")
        for character in GLYPHS:
            for small in (False, True) if face == "normal" and character.isalpha() else (False,):
                name = f"{'small' if small else face} {WORDS.get(character, character)} "  # none begins as another does
                sheet.add(name, [bold(character) if face == "bold" else plain(character, small)], full=True)
                written = character.lower() if small else character
                lines.append(f"    <letter char={quoteattr(written)} anim={quoteattr(name)}/>")
        for character, lane in ARROWS.items() if face == "normal" else ():
            name = f"normal arrow {notes.DIRECTIONS[lane]} "
            sheet.add(name, [arrow(lane)], full=True)
            lines.append(f'    <letter char="{character}" anim="{name}"/>')
        lines.append(f"  </{face}>")
    sheet.save()
    with open(f"{ASSETS}/data/alphabet.xml", "w", encoding="utf-8") as file:
        file.write("\n".join(lines + ["</alphabet>", ""]))
