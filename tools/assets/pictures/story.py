#!/usr/bin/python3
"""The story menu: who takes part in a week, the weeks' titles, the difficulties and the arrows beside them."""
import morrow
import oona
import wick
from kit import *

PLACE = 300, 368  # of a character on the yellow band; arms and wings reach beyond it
CHEER = {**wick.SINGS[2], **dict(mouth="laugh", squash=1.04, flame=1.2)}  # not into the score
HAIL = {**morrow.SINGS[2], **dict(mouth="laugh", lid=.2, squash=1, hip=(0, 0), head=(0, 6), fore=(-6, -6),
                                  span=(.9, .9), hind=(30, 30), left_hand=(-128, -420), left_elbow=(-104, -340),
                                  staff_hand=(122, -400), staff_elbow=(108, -330), staff=4)}
CAST = {  # how to draw, size, at rest, chosen
    "dad": (morrow.draw, .61, [between(morrow.REST, morrow.LOW, depth) for depth in IDLE],
            [between(morrow.REST, HAIL, *step, morrow.LOOSE) for step in SING]),
    "bf": (wick.draw, .69, [between(wick.REST, wick.LOW, depth) for depth in IDLE],
           [between(wick.REST, CHEER, *step, wick.LOOSE) for step in SING]),
    "gf": (oona.draw, .64, [*oona.dance(oona.RIGHT, oona.LEFT), *oona.dance(oona.LEFT, oona.RIGHT)],
           [between(oona.REST, {**oona.SINGS[2], "mouth": "laugh"}, share) for share, _ in SING]),
}

# A title must fit between the list of songs and the difficulty, which leave it 440 pixels.
WEEKS = {"tutorial": (("FIRST LIGHT", 42),), "week1": (("A MOTH IN", 32), ("EVENING DRESS", 35))}
ARROW = 60, 92
DIFFICULTIES = {"easy": ("#F4FFD0", "#8BE04E", "#237A45"), "normal": ("#FFFBE0", LAMP, "#B4552B"),
                "hard": ("#FFE3DC", "#FF6B5E", "#8A1538")}


def character(draw, pose, scale):
    d = Drawing(640, 520, origin=(320, 500), scale=scale)
    draw(d, pose)
    return d.finish(4.5, rim=rgba("#FFF3C0", .85), rim_width=2.5)


def title(lines):
    words = [(lettering(text, height, WHITE, "#FFE199", "#145262", contour=6, deep=6), text_width(text, height), height)
             for text, height in lines]
    d = Drawing(480, sum(height + 14 for _, _, height in words) + 24)
    y = 14
    for word, width, height in words:
        d.stamp(word, 240 - width / 2, y)
        y += height + 15
    return d


def arrow(right, pressed):
    """A flame of brass that points aside; a pressed one burns."""
    d = Drawing(110, 130, origin=(55, 65))
    # Pressed, it moves the way it points.
    with d.moved((4 if right else -4) * pressed, scale=.94 if pressed else 1, flip=right):
        paint, shade, light = (radial(-4, 0, 46, WHITE, CREAM, LAMP), OIL, WHITE) if pressed else \
            (down(-38, 38, "#F6C356", "#C0702E"), BRASS.shade, BRASS.light)
        d.part(smooth("-26,0! 12,-37! 19,-20 7,0 19,20 12,37!"), paint, shade, light, away=(0, -6), towards=(2, 3),
               line=0)
    d.finish(5)
    if pressed:
        d.halo(OIL, 14, 6, 1)
    d.origin = 55, 65 + ARROW[1] / 2
    return d


if __name__ == "__main__":
    for name, (draw, scale, idle, chosen) in CAST.items():
        Sheet(f"menus/storymenu/characters/{name}", PLACE).add(
            "idle", [character(draw, pose, scale) for pose in idle]).add(
            "confirm", [character(draw, pose, scale) for pose in chosen]).save()
    for week, lines in WEEKS.items():
        save_picture(f"menus/storymenu/weeks/{week}", title(lines))
    for name, (top, bottom, side) in DIFFICULTIES.items():
        save_picture(f"menus/storymenu/difficulties/{name}", lettering(name.upper(), 48, top, bottom, side, contour=6,
                                                                       deep=7, room=14))
    arrows = Sheet("menus/storymenu/assets", ARROW)
    for side in ("left", "right"):
        arrows.add(f"arrow {side}", [arrow(side == "right", False)])
        arrows.add(f"arrow push {side}", [arrow(side == "right", True)])
    arrows.save()
