#!/usr/bin/python3
"""Snuffed: Wick with his flame out, for the game-over screen. He sits, the glass is dark, one ember is left.

He sits where Wick stood, and has his drawing and his size.
"""
import math
from types import SimpleNamespace

import wick
from kit import *
from wick import COLD, SMOKE, WARM

FLOOR = "#0E2A44"
DARK = {**wick.REST, **dict(lean=0, handle=-26, look=(0, 4), flame=0, eyes="out", mouth="out")}
CURL = through([(0, 0), (-9, -24), (-2, -50), (12, -76), (10, -102), (-8, -122), (-34, -124), (-52, -108), (-50, -86),
                (-34, -78), (-24, -90)], 6)


def dark_glass(d, ember):
    """What is left in the glass: a crack, and an ember at its foot."""
    def inside():
        if ember:
            d.fill(ellipse(0, -26, 90, 62), radial(0, -26, 76, (0, rgba("#FF9A4A", .85 * min(1, ember))),
                                                   (.4, rgba(WARM.coat, .35 * min(1, ember))), (1, rgba(WARM.coat, 0))))
            d.fill(ellipse(2, -30, 9 * ember ** .5, 6 * ember ** .5), BRASS.light)
        d.stroke(polyline("50,-142 38,-118 56,-104 44,-84"), 3, "#A9CBE0")
        d.stroke(polyline("56,-104 74,-98"), 3, "#A9CBE0")

    return dict(glass=radial(0, -60, 116, "#2B4A70", "#203858", "#13233C"), inside=inside, shine=.22)


def smoke(d, length, wind=0.0):
    """A line that grows from the chimney and ends in a curl; "wind" goes round once from 0 to 1."""
    if length <= 0:
        return
    sway = lambda i, x: x + math.sin(2 * math.pi * (wind - i / 70)) * min(i, 25) * .3
    d.rope(line([(sway(i, x), y) for i, (x, y) in enumerate(CURL[:max(3, round(len(CURL) * length))])]), 10, SMOKE)
    if length >= 1:
        rise = (wind * 34) % 34
        for x, y, r in ((24, -126 - rise * .5, 11 - rise * .08), (6, -158 - rise * .5, 7 - rise * .1)):
            d.part(ellipse(sway(20, x), y, r), SMOKE)


def sit(d, ember=1.0, curl=1.0, wind=0.0, squash=1.0, cloth=COLD, face=DARK, tilt=-17, light=None):
    with d.moved(0, -13, scale=(2 - squash, squash)):
        d.part(smooth("10,-70 60,-66 112,-40 132,-6! 100,-8! 60,-20"), cloth.scarf, cloth.scarf_shade, away=(0, -9))
        _arm(d, 1, cloth)
        d.part(smooth("-30,-140 30,-140 50,-104 60,-50 84,-6! 30,-2 -40,-2 -76,-8! -58,-50 -48,-104"), cloth.coat,
               cloth.shade, cloth.light, away=(-11, -6), towards=(5, 4))
        d.stroke(line("-12,-134 -12,-60 -8,-4"), 3, INK)
        for y in (-96, -66, -36):
            for x in (-28, 8):
                d.part(ellipse(x, y, 6), cloth.buttons, line=2.5)
        _arm(d, -1, cloth)
        for side in (-1, 1):  # boots towards the viewer, soles in front
            with d.moved(side * 46 - 6, -20):
                d.part(ellipse(0, -2, 30, 33, side * 9), "#35627A", "#1B3A4C", "#6FA8BC", away=(-5, -6), towards=(3, 4))
                d.part(ellipse(side, 1, 22, 26, side * 9), CREAM, "#B7B9B0", away=(-4, -4))
                d.fill(box(side - 14, 3, 28, 7, 3), "#B7B9B0")
        d.part(smooth("-46,-130 0,-116 46,-130 48,-150 0,-144 -48,-150"), cloth.scarf, cloth.scarf_shade, away=(0, -8))
        with d.moved(-8, -142, tilt):
            with d.moved(0, -198):
                smoke(d, curl, wind)
            if light:
                wick.head(d, SimpleNamespace(**face), light)
            else:
                wick.head(d, SimpleNamespace(**face), LAMPLIGHT, **dark_glass(d, ember))


def _arm(d, side, cloth):
    d.part(tube((side * 38, -104), (side * 92, -88), (side * 96, -18), 42, 32, round_start=True), cloth.coat,
           cloth.sleeve, away=(-5, -7))
    with d.moved(side * 100, -12, 90 - side * 25, (1.1, 1.1 * -side)):
        wick.glove(d, "fist")


def snuffer(d, y):
    """Morrow's bell comes down on the flame."""
    with d.moved(0, y, scale=2.4):
        d.part(smooth("-5,-4 5,-4 17,8 22,32 36,50! 0,56 -36,50! -22,32 -17,8"), *BRASS, away=(-6, -3), towards=(3, 3))
        d.stroke(line("-22,33 0,38 22,33"), 3, BRASS.shade)


def frame(draw):
    """A drawing on the dark floor of the game-over screen."""
    d = Drawing(wick.WIDTH, wick.HEIGHT, origin=(wick.WIDTH / 2, wick.HEIGHT - 30), scale=.86)
    draw(d)
    d.finish(rim=rgba("#FFE7A8", .7))
    ground = Drawing(wick.WIDTH, wick.HEIGHT, origin=d.origin, scale=.86)
    ground.fill(ellipse(0, -2, 215, 20), FLOOR)
    d.pixels = over(d.pixels, ground.pixels)
    return d


def _stand(pose, dim, cloth=COLD, **more):
    return lambda d: wick.draw(d, {**wick.REST, **pose}, LAMPLIGHT, dim, cloth, **more)


def first_death():
    """The bell falls, the colour goes, he sits down hard, smoke curls up."""
    startled = dict(eyes="open", lid=0, look=(0, -12), mouth="o", squash=.97, flame=.9)

    def covered(y, **pose):
        def draw(d):
            wick.draw(d, {**wick.REST, **startled, **pose})
            snuffer(d, y)
        return draw

    yield covered(-560, flame=.8)
    yield covered(-470, flame=.35, bend=0, squash=.94)
    yield covered(-395, flame=0, squash=.86, head=(-4, 30), eyes="shut", mouth="wavy")
    dazed = dict(flame=0, eyes="shut", mouth="wavy", handle=-14)
    yield _stand(dict(squash=.92, head=(-4, 20), **dazed), .8, WARM)
    yield _stand(dict(squash=.84, head=(-4, 34), tilt=-8, lean=3, **dazed), 1)
    yield _stand(dict(squash=.72, hip=(0, 34), head=(-8, 44), tilt=-14, feet=(-64, 56), lean=-3, left_hand=(-118, -150),
                      left_elbow=(-140, -170), right_hand=(122, -152), right_elbow=(142, -170), left_glove="open",
                      right_glove="open", **{**dazed, "handle": -40}), 1)
    for squash, tilt in ((.8, -6), (.9, -24), (1.06, -12), (1.02, -19)):
        yield lambda d, s=squash, t=tilt: sit(d, .3, 0, squash=s, tilt=t)
    for ember, curl in ((.5, .25), (.7, .55), (.9, .85), (1, 1)):
        yield lambda d, e=ember, c=curl: sit(d, e, c)


def confirm():
    """The ember catches, light fills the glass, the coat turns red from the top, and he jumps."""
    awake = {**DARK, **dict(eyes="open", lid=0, mouth="o", look=(0, 0), handle=-10)}
    happy = {**wick.REST, **dict(eyes="happy", mouth="laugh", handle=0)}
    flash = Light(WHITE, CREAM, WHITE)
    yield lambda d: sit(d, 1.8, .6)
    yield lambda d: sit(d, 3, .3, squash=1.03, tilt=-12)

    def warming(share, **more):
        """Red down to "share" of his height."""
        def draw(d):
            sit(d, cloth=COLD, curl=0, **more)
            with d.clipped(box(-400, -800, 800, 800 - 150 * (1 - share))):
                sit(d, cloth=WARM, curl=0, **more)
        return draw

    yield warming(.15, squash=1.06, tilt=-6, face=awake, light=flash)
    yield warming(.55, squash=1.02, tilt=0, face={**awake, "flame": .5, "bend": 0}, light=flash)
    yield warming(1, squash=.9, tilt=4, face={**happy, "flame": .9}, light=LAMPLIGHT)
    up = wick.SINGS[2]
    leap = {**up, **dict(mouth="laugh", look=(0, -4))}
    crouch = {**wick.LOW, **dict(squash=.76, hip=(0, 24), head=(0, 34), eyes="happy", mouth="laugh", flame=.7)}
    yield _stand(crouch, 0, WARM)
    for height, squash, flame in ((44, 1.2, .8), (70, 1.14, 1.5), (48, 1.08, 2)):
        def jump(d, height=height, squash=squash, flame=flame):
            with d.moved(0, -height):
                wick.draw(d, {**leap, "squash": squash, "flame": flame})
        yield jump
    yield _stand({**leap, "squash": .9, "flame": 2.1, "head": (0, 16), "hip": (0, 6)}, 0, WARM)
    yield _stand({**leap, "squash": 1.15, "flame": 1.7}, 0, WARM)
    yield _stand(leap, 0, WARM)


if __name__ == "__main__":
    sheet = Sheet("characters/bf-dead", wick.BODY)
    sheet.add("first death", [frame(draw) for draw in first_death()])
    breath = [(.45 + .55 * (.5 + .5 * math.cos(2 * math.pi * i / 8)), i / 8) for i in range(8)]
    sheet.add("death loop", [frame(lambda d, e=ember, w=wind: sit(d, e, 1, w)) for ember, wind in breath])
    sheet.add("death confirm", [frame(draw) for draw in confirm()])
    sheet.save()
