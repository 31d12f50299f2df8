"""Signboards that hang from two hooks: what can be chosen in menus. A chosen one is lit from inside."""
from kit import *


def board(width, height, inset=0):
    """The outline of a sign, or of the line within its edge."""
    x, y, tip = 26 + inset * .8, 6 + inset * .65, 4 + inset * .95
    return smooth([(x, y, 1), (width / 2, y - 8), (width - x, y, 1), (width - tip, height / 2, 1),
                   (width - x, height - y, 1), (width / 2, height - y + 8), (x, height - y, 1), (tip, height / 2, 1)])


def sign(text, width, height, lit, letters=58, hooks=0, glow=1.0, room=34):
    """The board's upper left corner is the drawing's origin, with "room" around it for its light. "hooks" is how far
    they rise above it; they are as far apart on boards of all widths."""
    d = Drawing(width + 2 * room, hooks + height + 2 * room, origin=(room, hooks + room))
    for side in (-1, 1) if hooks else ():
        x = width / 2 + side * 220
        d.stroke(strokes((x, -hooks, x, 14)), 9, BRASS.main)
        d.stroke(strokes((x - 2, -hooks, x - 2, 14)), 2, BRASS.light)
    edge = rgba("#C4552B", .8) if lit else rgba("#7FD0BD", .45)
    paint = radial(width / 2, height / 2, width * .55, (0, "#FFE9A0"), (.35, LAMP), (1, "#EE7A2A")) if lit else \
        down(0, height, "#2A7C80", "#134A5B")
    d.part(board(width, height), paint,
           rgba("#C4552B", .55) if lit else rgba("#0B2E40", .8), WHITE if lit else "#7FD0BD", away=(0, -9),
           towards=(0, 4.5), line=0, inside=lambda: d.stroke(board(width, height, 17), 3.5, edge))
    nails = min(58, width * .1)
    for x in (nails, width - nails):
        d.part(ellipse(x, height / 2, min(9, height * .07)), "#C4552B" if lit else LAMP, BRASS.shade, away=(-3, -3))
    d.finish(7)
    word = lettering(text, letters, *((WHITE, "#FFF3C8", "#C03A2B") if lit else (CREAM, "#E9BF77", "#7A3B3A")), pen=25,
                     gap=17, deep=7)
    d.stamp(word, (width - text_width(text, letters, 25, 17)) / 2, height / 2 - letters / 2 - 2)
    if lit:
        d.halo("#FFD26A", room - 8, 11, 1.1 * glow)
    return d
