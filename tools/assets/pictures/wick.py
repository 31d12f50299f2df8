#!/usr/bin/python3
"""Wick, the hero: a storm lantern in a lamplighter's coat. He faces left and stands on (0, 0).

His flame, and with it the glass, burns in the colour of the note he sings.
"""
import math
from types import SimpleNamespace
from typing import NamedTuple

import cairo

from kit import *


class Cloth(NamedTuple):
    coat: str
    shade: str
    light: str
    sleeve: str  # its shade
    buttons: str
    scarf: str
    scarf_shade: str


WARM = Cloth("#F0513A", "#C4303F", "#FF8A5C", "#B32D3B", LAMP, "#22B8A6", "#0F7A80")
COLD = Cloth("#4C7BB5", "#2F4F86", "#7FB2DD", "#2A447A", "#A8B9B4", "#2C7E8C", "#1A5566")  # without his flame
GLOVE, GLOVE_SHADE = "#F6C356", "#B8722C"
TROUSERS, TROUSERS_SHADE = "#2A4060", "#172540"
CUFF_SHADE = "#C9A878"
MOUTH = "#3A1230"
SMOKE = "#BFD8E6"

# squash 0.89 is lower and wider; points are relative to the ground between the feet, "left" is the viewer's left.
REST = dict(lean=-2, squash=1, hip=(0, 0), tilt=-2, head=(-4, 0), left_hand=(-94, -130), left_elbow=(-112, -180),
            right_hand=(100, -128), right_elbow=(116, -178), feet=(-50, 42), flame=1, bend=10, handle=0, scarf=-1,
            look=(-5, 0), lid=.26, eyes="open", mouth="smirk", left_glove="fist", right_glove="fist")
LOW = {**REST, **dict(squash=.89, tilt=2, head=(-4, 31), left_hand=(-90, -112), left_elbow=(-118, -158),
                      right_hand=(98, -108), right_elbow=(122, -156), flame=.72, bend=2, handle=9, scarf=-.55, lid=.4)}
SINGS = [{**REST, **pose} for pose in (
    dict(lean=-15, hip=(-16, 0), tilt=-11, head=(-30, 8), left_hand=(-196, -196), left_elbow=(-112, -176),
         right_hand=(104, -96), right_elbow=(112, -170), feet=(-86, 56), flame=1.35, bend=30, handle=17, scarf=-1.5,
         look=(-12, 0), mouth="e", left_glove="point"),
    dict(squash=.78, hip=(0, 22), tilt=0, head=(0, 30), left_hand=(-148, -104), left_elbow=(-138, -182),
         right_hand=(148, -104), right_elbow=(138, -182), feet=(-58, 66), flame=.7, bend=0, handle=-5, scarf=-.7,
         look=(0, 11), lid=0, mouth="o", left_glove="point", right_glove="point"),
    dict(squash=1.12, hip=(0, -12), tilt=3, head=(0, -14), left_hand=(-168, -322), left_elbow=(-128, -206),
         right_hand=(168, -322), right_elbow=(128, -206), feet=(-30, 26), flame=1.9, bend=0, handle=0, scarf=-1.2,
         look=(0, -10), eyes="happy", mouth="i", left_glove="open", right_glove="open"),
    dict(lean=17, hip=(14, 0), tilt=15, head=(34, 6), left_hand=(-78, -176), left_elbow=(-128, -196),
         right_hand=(204, -206), right_elbow=(118, -166), feet=(-56, 88), flame=1.35, bend=-30, handle=-17, scarf=1.2,
         look=(12, -2), mouth="a", right_glove="point"))]
LOOSE = "flame", "bend", "handle", "scarf"  # these come late

MOUTHS = {"e": "-44,-66 -4,-70 30,-66 26,-46 -8,-34 -40,-44", "o": "0,-70 20,-60 21,-42 0,-28 -21,-42 -20,-60",
          "i": "-46,-74! 0,-66 46,-74! 34,-42 0,-31 -34,-42", "a": "-28,-68 6,-75 42,-70 40,-42 10,-23 -22,-42",
          "laugh": "-38,-72 0,-78 38,-72 33,-42 0,-24 -33,-42"}


def draw(d, pose, light=LAMPLIGHT, dim=0.0, cloth=WARM, **glass):
    """"dim" is how far his light has gone out."""
    p, light = SimpleNamespace(**pose), dimmed(light, dim)
    torso = cairo.Matrix()
    torso.translate(p.hip[0], p.hip[1] - 78)
    torso.rotate(math.radians(p.lean))
    torso.scale(2 - p.squash, p.squash)
    at = torso.transform_point

    _leg(d, at(22, 4), p.feet[1], 9)
    _leg(d, at(-22, 4), p.feet[0], -9)
    with d.moved(*at(-14, -106), turn=26 * max(0, p.scarf)):
        t = p.scarf
        d.part(smooth([(0, -8), (-46 * t, 2), (-92 * t, -18 * abs(t) + 8), (-112 * t, 2, 1), (-94 * t, 12, 1),
                       (-104 * t, 28, 1), (-50 * t, 30), (0, 18)]), cloth.scarf, cloth.scarf_shade, away=(0, -10))
    arm(d, at(36, -90), p.right_elbow, p.right_hand, p.right_glove, 1, cloth)
    _coat(d, torso, cloth)
    arm(d, at(-36, -90), p.left_elbow, p.left_hand, p.left_glove, -1, cloth)
    d.part(placed(torso, smooth("-44,-112 0,-98 44,-112 46,-132 0,-126 -46,-132")), cloth.scarf, cloth.scarf_shade,
           away=(0, -8))
    x, y = at(0, -112)
    with d.moved(x + p.head[0] * .45, y - 14 + p.head[1] * .35, p.tilt):
        head(d, p, light, dim, **glass)


def _leg(d, hip, foot, knee):
    d.part(tube(hip, ((hip[0] + foot) / 2 + knee, (hip[1] - 30) / 2), (foot, -30), 34, 24), TROUSERS, TROUSERS_SHADE)
    with d.moved(foot):
        d.part(smooth("20,-46 -17,-46 -20,-28 -42,-20 -45,-2! 21,-2! 23,-22"), *IRON, away=(-5, -7))
        d.part(box(-47, -9, 71, 10, 4), CREAM)
        d.part(box(-22, -53, 46, 13, 6), BRASS.main, BRASS.shade, away=(-3, -4))


def _coat(d, torso, cloth):
    hem = "-90,4 -40,3 -8,5 40,1 92,7"

    def inside():
        d.fill(placed(torso, smooth(hem + " 92,50 -90,50")), "#FFD9A0")
        d.stroke(placed(torso, line(hem)), 3, INK)
        d.stroke(placed(torso, line("-10,-116 -9,-50 -6,22")), 3, INK)

    d.part(placed(torso, smooth("-30,-116 30,-116 45,-88 54,-40 74,4 80,24! 40,16 -6,18! -44,20 -76,22! -68,0 "
                                "-54,-40 -45,-88")), cloth.coat, cloth.shade, cloth.light, away=(-11, -6),
           towards=(5, 4), inside=inside)
    for y in (-76, -49, -22):
        for x in (-25, 7):
            d.part(ellipse(*torso.transform_point(x, y), 6), cloth.buttons, BRASS.shade, away=(-2, -2), line=2.5)


def arm(d, shoulder, elbow, hand, kind, side, cloth=WARM):
    d.part(tube(shoulder, elbow, hand, 42, 32, round_start=True), cloth.coat, cloth.sleeve, away=(-5, -7))
    angle = math.atan2(hand[1] - elbow[1], hand[0] - elbow[0])
    # The thumb is up, or towards the head where the arm is upright.
    x, y = math.cos(angle), math.sin(angle)
    thumb = math.copysign(1, y * side if abs(y) > .8 else x)
    with d.moved(hand[0] + x * 20, hand[1] + y * 20, math.degrees(angle), (1.16, 1.16 * thumb)):
        glove(d, kind)


def glove(d, kind):
    """A hand along +x, its thumb towards -y."""
    def piece(path, away=(-4, -5)):
        d.part(path, GLOVE, GLOVE_SHADE, away=away)

    if kind == "point":
        piece(smooth("2,-15 44,-15 56,-7 44,3 2,4"))
        piece(smooth("-20,-18 4,-22 20,-12 24,4 18,20 -2,23 -20,17"))
        d.stroke(line("6,2 22,2"), 3, INK)
        piece(smooth("-10,-14 -6,-33 6,-34 8,-12"), (-3, -2))
    elif kind == "open":
        for turn, length in ((-36, 48), (-7, 56), (22, 50)):
            with d.moved(0, turn / 6, turn):
                piece(box(0, -9, length, 18, 9), (-2, -3))
        piece(smooth("-8,-12 -4,-36 9,-38 12,-14"), (-3, -2))
        # The palm covers the fingers' ends, so only its outer edges have a line.
        d.part(smooth("-22,-16 2,-22 19,-12 20,10 4,21 -22,16"), GLOVE, GLOVE_SHADE, away=(-4, -5), line=0)
        d.stroke(line("-20,-16 0,-21 12,-18"), 3, INK)
        d.stroke(line("-20,16 4,21 16,14"), 3, INK)
    else:
        piece(smooth("-22,-16 0,-24 22,-16 29,3 20,20 -2,23 -22,16"))
        piece(smooth("-10,-16 6,-23 20,-15 17,-4 2,-5"), (0, -4))
    d.part(box(-36, -19, 19, 38, 8), CREAM, CUFF_SHADE, away=(-4, -5))


def head(d, p, light, dim=0.0, handle=True, **glass):
    """The lantern; (0, 0) is the neck."""
    if handle:
        wire(d, p.handle)
    if p.flame > 0:
        with d.moved(0, -184):
            flame(d, 78 * p.flame, p.bend, light)
    lamp(d, light, **{"shine": .3 if dim else .75, **glass})
    _face(d, p)


def wire(d, turn=0):
    """The lantern's handle."""
    with d.moved(0, -92, turn):
        d.rope(line("-91,0 -92,-70 -52,-124 0,-140 52,-124 92,-70 91,0"), 8, BRASS.main)
        d.stroke(line("-87,-66 -48,-121 0,-137"), 2.5, BRASS.light)
        d.part(box(-20, -150, 40, 18, 9), "#243B55", TROUSERS_SHADE)


def flame(d, height, bend, light):
    def tongue(h, b, w):
        return smooth([(-w * .55, 0), (-w * .95, -h * .28), (-w * .55 + b * .35, -h * .62), (b, -h, 1),
                       (w * .35 + b * .45, -h * .66), (w * .72 + b * .2, -h * .52), (w * .98, -h * .24), (w * .55, 0)])

    d.part(tongue(height + 14, bend, 34), light.deep, line=3.5)
    d.fill(tongue(height * .86, bend * .8, 24), light.main)
    d.fill(tongue(height * .5, bend * .4, 14), light.pale)


def lamp(d, light, shine, glass=None, inside=None):
    """Chimney, cap, glass and ring, without a face: also the lamp of the menus."""
    d.part(smooth("-26,-196 26,-196 34,-178 30,-170 -30,-170 -34,-178"), *IRON, towards=(3, 3))
    d.part(smooth("-34,-176 34,-176 60,-160 86,-146 80,-134 -80,-134 -86,-146 -60,-160"), *IRON, away=(-10, -7),
           towards=(4, 4))

    def within():
        if inside:
            inside()
        d.fill(smooth("-82,-106 -70,-126 -52,-130 -62,-104 -70,-66 -80,-58 -88,-76"), rgba(WHITE, shine))

    d.part(smooth("-62,-140 0,-144 62,-140 96,-104 99,-62 72,-22 0,-14 -72,-22 -99,-62 -96,-104"),
           glass or radial(0, -70, 112, (0, mix(light.pale, WHITE, .5)), (.45, light.pale), (.78, light.main),
                           (1, light.deep), focus=(0, -62)),
           rgba(light.deep, .55), away=(-9, -7), line=3.5, inside=within)
    d.part(box(-66, -26, 132, 22, 11), *BRASS, away=(0, -9), towards=(0, 4))
    d.part(box(62, -22, 22, 14, 6), BRASS.main, BRASS.shade, away=(0, -5))
    for x in (-91, 91):
        d.part(ellipse(x, -92, 9), BRASS.main, BRASS.shade, away=(-3, -3))


def _face(d, p):
    """Turned a little to the left: everything shifts, and the far eye is narrower."""
    with d.moved(-6 + p.look[0] * 1.5, p.look[1]):
        for side in (-1, 1):
            with d.moved(side * 34, -92):
                _eye(d, p, side)
        for x, y, rx, ry in ((62, -62, 13, 6), (66, -73, 6, 3.5)):  # soot
            d.fill(ellipse(x, y, rx, ry, -17), rgba(INK, .28))
        if p.mouth == "smirk":
            d.stroke(line("-26,-54 -6,-48 17,-62"), 7.5, INK)
            d.stroke(line("13,-68 21,-60"), 5.5, INK)
        elif p.mouth == "out":
            d.fill(ellipse(-2, -56, 8, 10), SMOKE)
        elif p.mouth == "wavy":
            d.stroke(line("-28,-46 -15,-58 0,-46 15,-58 28,-46"), 7.5, INK)
        else:
            _song(d, p.mouth)


def _eye(d, p, side):
    if p.eyes == "happy":
        d.stroke(line("-17,10 0,-14 17,10"), 9, INK)
    elif p.eyes == "out":
        d.stroke(line("-15,0 0,9 15,0"), 8, SMOKE)
    elif p.eyes == "shut":
        d.stroke(line([(side * 14, -14, 1), (side * -12, 0, 1), (side * 14, 13, 1)]), 8.5, INK)
    else:
        width, lid = 12.5 if side < 0 else 14.5, -23 + 46 * p.lid
        # The straight lid makes him cheeky.
        with d.clipped(polygon([(-40, lid + (3 if side < 0 else -1)), (40, lid + (-1 if side < 0 else 3)), (40, 52),
                                (-40, 52)])):
            d.fill(ellipse(0, 0, width, 23), INK)
            d.fill(ellipse(-4 + p.look[0] * .3, -2 + p.look[1] * .4, 4.6, 7), WHITE)
        if p.lid > 0:
            d.stroke(strokes((-width - 4, lid + (2 if side < 0 else 0), width + 4, lid + (0 if side < 0 else 2))), 6.5,
                     INK)


def _song(d, vowel):
    outline = MOUTHS[vowel]
    heights = [y for _, y, _ in points(outline)]
    top, bottom = min(heights), max(heights)

    def inside():
        d.fill(ellipse(-2, bottom + 1, 25, (bottom - top) * .42), WARM.coat)
        if vowel != "o":
            teeth = top - 4 if vowel == "i" else top - 8
            d.fill(box(-60, teeth, 120, 17, 2), WHITE)
            d.stroke(strokes((-3, teeth, -3, teeth + 17)), 3, MOUTH)

    d.part(smooth(outline), MOUTH, line=5, inside=inside)


def drawing(pose, light=LAMPLIGHT, dim=0.0):
    """A frame of the sheet: as large as he is in the game."""
    frame = Drawing(WIDTH, HEIGHT, origin=(WIDTH / 2, HEIGHT - 20), scale=.86)
    draw(frame, pose, light, dim)
    return frame.finish(rim=rgba("#FFE7A8", .85))


WIDTH, HEIGHT = 580, 660
BODY = 484, 430  # with this the game's usual places put the feet on the pier

if __name__ == "__main__":
    sheet = Sheet("characters/bf", BODY)
    sheet.add("idle", [drawing(between(REST, LOW, depth)) for depth in IDLE])
    for lane, (direction, pose) in enumerate(zip(("left", "down", "up", "right"), SINGS)):
        missed = {**pose, "eyes": "shut", "mouth": "wavy", "flame": .3}
        loud = {**pose, "eyes": "happy", "flame": pose["flame"] * 1.3 + .3, "scarf": pose["scarf"] * 1.25}
        sheet.add(f"sing {direction}", [drawing(between(REST, pose, *t, LOOSE), LANES[lane]) for t in SING])
        sheet.add(f"shout {direction}", [drawing(between(REST, loud, t * 1.04, late, LOOSE), blazing(LANES[lane]))
                                         for t, late in SING[:3]])
        sheet.add(f"miss {direction}", [drawing(between(REST, missed, t * .8, late, LOOSE), dim=.7)
                                        for t, late in SING[:3]])
    sheet.save()
