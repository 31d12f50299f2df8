#!/usr/bin/python3
"""Notes, receptors, holds and splashes: four lights. Each lane has an outline and a sign of its own, so that colour is
never the only clue."""
import math

import cairo

from kit import *

# All point up about (0, 0).
OUTLINES = [smooth(text) for text in (
    # moth: scalloped back edge
    "0,-77! 30,-42 62,2 72,38 50,61 29,47! 15,65 0,50! -15,65 -29,47! -50,61 -72,38 -62,2 -30,-42",
    # drop: round back
    "0,-77! 26,-42 58,-4 68,32 42,63 0,71 -42,63 -68,32 -58,-4 -26,-42",
    # leaf: deep notch
    "0,-77! 38,-36 66,8 70,36 60,68! 32,50 0,26! -32,50 -60,68! -70,36 -66,8 -38,-36",
    # spark: four licks
    "0,-77! 28,-42 56,-8 74,30 66,72! 42,46 24,70! 0,44 -24,70! -42,46 -66,72! -74,30 -56,-8 -28,-42")]


def _crescent(c):
    c.new_sub_path()
    c.arc(0, 8, 27, math.radians(-215), math.radians(35))
    c.curve_to(14, 12, -14, 12, -22, 23.5)
    c.close_path()


SIGNS = [_crescent,
         smooth("0,-34! 14,-6 22,18 0,38 -22,18 -14,-6"),
         both(smooth("3,-40! 24,-12 22,10 3,22!"), smooth("-3,-40! -24,-12 -22,10 -3,22!")),
         smooth("0,-38! 8,-6 34,6! 8,16 0,44! -8,16 -34,6! -8,-6")]
TURNS = [-90, 180, 0, 90]
COLOURS = ["purple", "blue", "green", "red"]
DIRECTIONS = ["left", "down", "up", "right"]


def facing(path, turn, scale, y=0):
    """The path turned its way, on a frame that stays upright, so that light and shadow are the same in all lanes."""
    matrix = cairo.Matrix(y0=y)
    matrix.rotate(math.radians(turn))
    matrix.scale(scale, scale)
    return placed(matrix, path)


def head(lane, turn=None, width=160, height=160):
    light, turn = LANES[lane], TURNS[lane] if turn is None else turn
    note, outline = Drawing(width, height, origin=(width / 2, height / 2)), facing(OUTLINES[lane], turn, .94)

    def border():
        note.stroke(outline, 13, light.pale)
        note.stroke(outline, 4, light.deep)

    note.part(outline, down(-68, 68, mix(light.main, WHITE, .2), light.main, mix(light.main, light.deep, .75)),
              line=0, inside=border)
    note.fill(facing(SIGNS[lane], turn, .94, y=4), light.deep)
    note.fill(facing(SIGNS[lane], turn, .94), WHITE)
    return note.finish(5.5)


def receptor(lane, scale, fill, border, edge, sign, width=15, contour=5, size=160):
    target, outline = Drawing(size, size, origin=(size / 2, size / 2)), facing(OUTLINES[lane], TURNS[lane], scale)

    def inside():
        target.stroke(outline, width, border)
        if edge:
            target.stroke(outline, 4, edge)

    target.part(outline, fill, line=0, inside=inside)
    target.fill(facing(SIGNS[lane], TURNS[lane], scale * .9), sign)
    return target.finish(contour)


def resting(lane):
    return receptor(lane, .94, rgba("#16293B", .82), "#9DB9B8", "#4D6E78", rgba("#9DB9B8", .75))


def pressed(lane, scale):
    light = LANES[lane]
    return receptor(lane, scale, light.deep, light.main, light.deep, light.pale, contour=6)


def confirmed(lane, scale, shine):
    light = LANES[lane]
    fill = radial(0, 0, 74, (0, WHITE), (.45, light.pale), (1, light.main))
    return receptor(lane, scale, fill, WHITE, None, light.main, 14, 5.5, 240).halo(light.main, 38, 13, 1.5 * shine)


def hold(lane, end=False):
    """Stripes along the length only, since a piece is stretched. The game shows it at 60 %, so it is strong."""
    height = 64 if end else 44
    piece = Drawing(52, height)
    for inset, colour in ((0, INK), (4.5, LANES[lane].main), (18, mix(LANES[lane].pale, WHITE, .5))):
        left, right, shoulder, tip = inset, 52 - inset, 24 - inset * .6, 62 - 1.5 * inset

        def stripe(c):
            c.move_to(left, -2)
            if end:
                bend, near = (shoulder + tip) / 2, tip - (tip - shoulder) * .2
                c.line_to(left, shoulder)
                c.curve_to(left, bend, 26 - (26 - left) * .3, near, 26, tip)
                c.curve_to(26 + (26 - left) * .3, near, right, bend, right, shoulder)
            else:
                c.line_to(left, height + 2)
                c.line_to(right, height + 2)
            c.line_to(right, -2)
            c.close_path()

        piece.fill(stripe, colour)
    return piece


def splash(lane, drawing, turn):
    """A white burst, then a ring that thins out while its petals fly on. It never hides the receptor for long."""
    light, t = LANES[lane], drawing / 4
    burst, radius = Drawing(300, 300, origin=(150, 150), scale=.68), 44 + 66 * (1 - (1 - t) ** 2.2)
    if drawing == 0:
        burst.fill(ellipse(0, 0, 40), radial(0, 0, 40, (0, WHITE), (.6, light.pale), (1, light.main)))
    elif drawing < 4:
        burst.stroke(ellipse(0, 0, radius * .8), max(2, 30 * (1 - t) ** 1.3), light.main)
        burst.stroke(ellipse(0, 0, radius * .8), max(1, 13 * (1 - t) ** 1.3), WHITE)
    for i in range(10):
        long = i % 2
        length, width = (56 if long else 38) * (1 - t * .5), (19 if long else 12) * (1 - t) ** .45 + 4
        with burst.moved(turn=turn + 36 * i):
            with burst.moved(0, -radius - (10 if long else -2)):
                burst.fill(smooth([(0, -length, 1), (width, 0), (0, length * .55, 1), (-width, 0)]), light.main)
                burst.fill(smooth([(0, -length * .62, 1), (width * .5, 0), (0, length * .35, 1), (-width * .5, 0)]),
                           WHITE if t < .6 else light.pale)
    return burst.finish(3 * (1 - t * .5))


if __name__ == "__main__":
    notes = Sheet("game/notes/default")
    for lane, (colour, direction) in enumerate(zip(COLOURS, DIRECTIONS)):
        notes.add(f"arrow{direction.upper()}", [resting(lane)])
        notes.add(f"{direction} press", [pressed(lane, .80), pressed(lane, .84)])
        notes.add(f"{direction} confirm", [confirmed(lane, *look) for look in ((1.08, 1), (1, .8), (.97, .65))])
        notes.add(colour, [head(lane)])
        notes.add(f"{colour} hold piece", [hold(lane)], full=True)
        # The purple one's name is what mods look for.
        notes.add("pruple end hold" if lane == 0 else f"{colour} hold end", [hold(lane, end=True)], full=True)
    notes.save()

    splashes = Sheet("game/splashes/default")
    for lane, colour in enumerate(COLOURS):
        for look, turn in enumerate((11 * lane, 11 * lane + 18)):
            splashes.add(f"{colour} {look + 1} ", [splash(lane, i, turn) for i in range(5)])
    splashes.save()

    save_picture("editors/charter/note", strip([head(lane, 0, 157, 154) for lane in range(4)]))
