#!/usr/bin/python3
"""Unlit: Morrow when he loses a song that is the player's. The light in his bell goes out, and he sits down where he
stood, holding on to his staff; an ember is left under the bell.

He has his own drawing and size. Colours are taken from the finished figure, so that they can go and come back.
"""
import math

import morrow
import numpy as np
from kit import *
from snuffed import FLOOR, smoke

STANDS = dict(eyes="open", lid=0, mouth="o", left_glove="open")
SITS = {**morrow.REST, **dict(
    lean=-4, hip=(-6, 166), tilt=12, head=(4, 26), fore=(44, 40), hind=(60, 56), span=(.86, .86), eyes="shut",
    mouth="wavy", antennae=52, feet=(-92, 74), left_hand=(-118, -34), left_elbow=(-104, -118), staff_hand=(112, -176),
    staff_elbow=(92, -112), staff=3, left_glove="open")}


def hung(d, ember):
    """The bell: dark, with what is left of its light under it."""
    lit = min(1, ember)
    d.glow(0, 58, 40 + 60 * lit, "#FF9A4A", .5 * lit)
    morrow.bell(d, Metal(mix("#5B7690", LAMP, max(0, ember - 1)), mix("#2B4058", BRASS.shade, max(0, ember - 1)),
                         mix("#A9CBE0", CREAM, max(0, ember - 1))))
    if ember:
        d.fill(ellipse(0, 60, 12 * lit ** .5, 8 * lit ** .5), mix("#FF8A3C", WHITE, .4 * lit))


def knees(d, squash):
    """Drawn up in front of him."""
    d.part(smooth("-40,-64 40,-64 62,-1! -62,-1!"), morrow.TROUSERS, morrow.SUIT_SHADE, away=(-5, -8))
    for side in (-1, 1):
        knee = side * 66, -92 * squash
        d.part(tube((side * 12, -34), (side * 34, -84 * squash), knee, 34, 30), morrow.TROUSERS, morrow.SUIT_SHADE,
               away=(-5, -4))
        d.part(tube(knee, (side * 84, -60 * squash), (side * 70, -14), 30, 17, round_start=True), morrow.TROUSERS,
               morrow.SUIT_SHADE, away=(-5, 0))
        with d.moved(side * 66, scale=(side, 1)):
            d.part(smooth("-13,-20 8,-22 24,-12 52,-6! 46,-1! -16,-1!"), "#7A4BD0", morrow.WING_DEEP, "#C9A6FF",
                   away=(0, -6), towards=(2, 4))


def figure(d, pose, gone=1.0, ember=0.0, curl=0.0, wind=0.0, warm=-1.0):
    """"gone": how much of his colour; down to the height "warm" it has come back. "curl" and "wind" are the smoke's."""
    hook = []
    with d.clipped(box(-600, -900, 1200, 899)):
        morrow.draw(d, pose, dim=gone * (warm < 0), hang=lambda d: hook.append(d.c.get_matrix()))
        if pose["hip"] == SITS["hip"]:
            knees(d, pose["squash"])
    pixels = d.pixels
    grey = pixels[:, :, :3] @ np.array([.3, .5, .2], np.float32)
    cold = np.dstack([grey * .5, grey * .7, grey * .98])
    share = np.full(pixels.shape[:2], gone, np.float32)[:, :, None]
    share[:round(share.shape[0] * max(0, warm))] = 0
    pixels[:, :, :3] = np.minimum(pixels[:, :, :3] * (1 - .8 * share) + cold * .8 * share, pixels[:, :, 3:])
    d.pixels = pixels
    d.c.save()
    d.c.set_matrix(hook[0])
    with d.moved(38, 26, scale=.9):
        smoke(d, curl, wind)
    hung(d, ember)
    d.c.restore()


def frame(draw):
    """A drawing on the dark floor of the game-over screen."""
    d = Drawing(morrow.WIDTH, morrow.HEIGHT + 100, origin=(morrow.WIDTH / 2, morrow.HEIGHT - 20), scale=.76)
    draw(d)
    d.finish(rim=rgba("#BFF3E6", .7))
    ground = Drawing(d.width, d.height, origin=d.origin, scale=.76)
    ground.fill(ellipse(0, -2, 250, 22), FLOOR)
    d.pixels = over(d.pixels, ground.pixels)
    return d


def pose(base, **changes):
    return {**morrow.REST, **base, **changes}


def first_death():
    yield lambda d: figure(d, pose(STANDS, look=(10, -8), antennae=-12, bell=14, squash=.97), 0, 1.7)
    yield lambda d: figure(d, pose(STANDS, look=(10, -8), antennae=-18, bell=-12, squash=.94), .1, 1.2)
    yield lambda d: figure(d, pose(STANDS, look=(10, -2), antennae=-6, bell=8, squash=.97), .35, .5)
    dazed = dict(eyes="shut", mouth="wavy", antennae=24)
    yield lambda d: figure(d, pose(STANDS, **dazed, squash=.92, head=(0, 16)), .7, .1, .2)
    yield lambda d: figure(d, pose(STANDS, **{**dazed, "antennae": 40}, squash=.84, head=(2, 30), hip=(0, 24), tilt=9,
                                   fore=(58, 58)), 1, 0, .4)
    falls = {**SITS, **dict(hip=(-4, 104), fore=(8, 8), hind=(34, 34), antennae=-10, left_hand=(-150, -250),
                            left_elbow=(-120, -170), staff_hand=(116, -190), feet=(-74, 66), tilt=-6, head=(0, 0))}
    yield lambda d: figure(d, falls)
    for squash, tilt, antennae in ((.8, 20, 66), (.92, 4, 40), (1.05, 8, 48), (1, 12, 54)):
        yield lambda d, s=squash, t=tilt, a=antennae: figure(d, {**SITS, "squash": s, "tilt": t, "antennae": a})
    for ember, curl in ((.3, .25), (.6, .55), (.9, .85), (1, 1)):
        yield lambda d, e=ember, c=curl: figure(d, SITS, 1, e, c)


def loop():
    for i in range(8):
        ember = .45 + .55 * (.5 + .5 * math.cos(2 * math.pi * i / 8))
        yield lambda d, e=ember, w=i / 8: figure(d, SITS, 1, e, 1, w)


def confirm():
    """The bell rings, his colour comes back from the top, and he is up with all his wings."""
    awake = {**SITS, **dict(eyes="open", lid=0, mouth="o", antennae=10, tilt=6, look=(10, -6))}
    yield lambda d: figure(d, {**SITS, "bell": 10}, 1, 1.3, .6)
    yield lambda d: figure(d, {**awake, "bell": -16}, 1, 1.7, .3)
    yield lambda d: figure(d, {**awake, "bell": 20, "squash": 1.05}, 1, 2, warm=.5)
    yield lambda d: figure(d, {**awake, "bell": -20, "mouth": "laugh", "lid": .2}, 1, 2, warm=.75)
    crouch = pose({}, squash=.8, hip=(0, 44), head=(0, 30), mouth="laugh", lid=.24, feet=(-66, 66), fore=(60, 60),
                  left_hand=(-110, -170), staff_hand=(112, -210), bell=20)
    yield lambda d: figure(d, crouch, 0, 2)
    up = {**morrow.SINGS[2], "mouth": "laugh"}
    for height, squash, fore in ((40, 1.16, 10), (62, 1.1, -20), (40, 1.04, -40)):
        def jump(d, height=height, squash=squash, fore=fore):
            with d.moved(0, -height):
                figure(d, {**up, "squash": squash, "fore": (fore, fore), "bell": fore}, 0, 2)
        yield jump
    yield lambda d: figure(d, {**up, "squash": .9, "head": (0, 10), "hip": (0, 10)}, 0, 2)
    yield lambda d: figure(d, {**up, "squash": 1.08, "fore": (-42, -42)}, 0, 2)
    yield lambda d: figure(d, up, 0, 2)


if __name__ == "__main__":
    sheet = Sheet("characters/dad-dead", morrow.BODY)
    sheet.add("first death", [frame(draw) for draw in first_death()])
    sheet.add("death loop", [frame(draw) for draw in loop()])
    sheet.add("death confirm", [frame(draw) for draw in confirm()])
    sheet.save()
