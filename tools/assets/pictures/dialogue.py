#!/usr/bin/python3
"""Dialogues: a board of paper, and who speaks behind it, seen from the chest up."""
import morrow
import oona
import wick
from kit import *
from signs import board

WIDTH, HEIGHT = 1040, 204
CELL = 1120, 250  # the game centres it and puts it on the screen's lower edge
SPEAKER = 400, 400


def paper(width=1.0, height=1.0, lit=0.0):
    """Unfolded to a share of its size. The point on its upper edge shows who speaks; the game mirrors it."""
    d = Drawing(CELL[0] + 60, CELL[1] + 60, origin=(CELL[0] / 2 + 30, CELL[1] - HEIGHT / 2 + 10))
    w, h = WIDTH * width, HEIGHT * height
    with d.moved(-w / 2, -h / 2):
        if height > .8:
            d.part(smooth([(w * .72, 14, 1), (w * .755, -30, 1), (w * .77, 14, 1)]), "#FFF6DC", line=0)
        outline, line_within = board(w, h), board(w, h, 17)
        d.part(outline, down(0, h, mix("#FFF6DC", WHITE, lit), "#FFE3AE"), rgba("#E9B26A", .7), away=(0, -10), line=0,
               inside=(lambda: d.stroke(line_within, 3, rgba("#C4552B", .55))) if height > .6 else None)
    d.finish(6)
    d.origin = d.origin[0], CELL[1] + 30  # the cell's lower edge, 20 pixels below the board
    return d


def speaker(draw, pose, scale, place, cut, rim):
    """Cut off where the board hides him."""
    d = Drawing(SPEAKER[0] + 240, SPEAKER[1] + 60, origin=(SPEAKER[0] / 2 + 120 + place, SPEAKER[1] + 20 - cut * scale),
                scale=scale)
    with d.clipped(box(-600, -900, 1200, 900 + cut)):
        draw(d, pose)
    d.finish(rim=rim)
    d.origin = SPEAKER[0] / 2 + 120, SPEAKER[1] + 26
    return d


OONA = {**oona.REST, **dict(eyes="open", fans=(.8, .8), hands=(-182, -160, 182, -160),
                               elbows=(-156, -96, 156, -96))}
CAST = {  # how to draw; size, place, height of the cut, rim light; how deep a breath goes; moods
    "boyfriend": (wick.draw, (.92, 0, -96, rgba("#FFE7A8", .85)), wick.REST, wick.LOW, {
        "normal": {}, "happy": dict(eyes="happy", mouth="laugh", flame=1.3),
        "worried": dict(lid=0, mouth="wavy", flame=.55, tilt=-8, look=(-8, 6))}),
    "dad": (morrow.draw, (1, 0, -232, rgba("#BFF3E6", .8)), morrow.REST, morrow.LOW, {
        "normal": {}, "happy": dict(mouth="laugh", lid=.24, tilt=-4),
        "worried": dict(lid=.05, mouth="wavy", antennae=26, tilt=8, look=(-6, 4))}),
    "gf": (oona.draw, (.92, -16, -182, rgba("#FFF3C0", .8)), OONA, {**OONA, **dict(squash=.9, cord=24, tassels=4)}, {
        "normal": {}, "happy": dict(eyes="happy", mouth="laugh", hands=(-158, -250, 158, -250),
                                    elbows=(-156, -170, 156, -170)),
        "worried": dict(eyes="worried", mouth="sad", fans=(.2, .2), hands=(-108, -72, 108, -72),
                        elbows=(-126, -118, 126, -118))}),
}

if __name__ == "__main__":
    boards = Sheet("dialogue/boxes/default", CELL)
    boards.add("normal", [paper()])
    boards.add("open normal", [paper(*look) for look in ((1.012, .95, 1), (1.006, 1.03, .6), (1, 1, .2))])
    boards.add("first normal", [paper(*look) for look in ((.2, .3, 1), (.66, .42, 1), (1.03, .7, .8), (.99, 1.06, .5),
                                                          (1.005, .98, .2))])
    boards.add("close normal", [paper(*look) for look in ((1.02, .9), (.98, .5), (.6, .36), (.16, .3))])
    boards.save()
    for name, (draw, place, rest, low, moods) in CAST.items():
        sheet = Sheet(f"dialogue/characters/{name}", SPEAKER)
        for mood, look in moods.items():
            sheet.add(mood, [speaker(draw, between({**rest, **look}, {**low, **look}, depth), *place)
                             for depth in (0, .13, .29, .4)])
        sheet.save()
