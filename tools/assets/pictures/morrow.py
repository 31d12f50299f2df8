#!/usr/bin/python3
"""Morrow, the rival: a moth in evening dress with a candle snuffer. He faces right and stands on (0, 0).

His eyes, the spots on his wings and his studs take the colour of the note he sings.
"""
import math
from types import SimpleNamespace

import cairo

from kit import *

WING, WING_DEEP, WING_EDGE = "#6A3FB5", "#3B2278", "#D9BCFF"
SUIT, SUIT_SHADE, TROUSERS = "#3A2F6E", "#181433", "#2A2350"
FUR, FUR_SHADE = "#FFE9D2", "#C79AA8"
FELT, FELT_LIGHT = "#7C4DC9", "#B58CFF"

# Wings are turned by degrees: 74 folded like a cloak, 2 level, -34 raised. "left" is the viewer's left.
REST = dict(lean=2, squash=1, hip=(0, 0), tilt=2, head=(0, 0), fore=(74, 74), hind=(84, 84), span=(.92, .92),
            left_hand=(-66, -262), left_elbow=(-86, -318), staff_hand=(104, -296), staff_elbow=(92, -250), staff=4,
            feet=(-30, 34), antennae=0, bell=0, look=(4, 0), lid=.34, eyes="open", mouth="sneer", left_glove="fist")
LOW = {**REST, **dict(squash=.95, hip=(0, 8), fore=(65, 65), hind=(77, 77), antennae=8, bell=8, head=(0, 8),
                      left_hand=(-70, -248), left_elbow=(-92, -302), staff_hand=(108, -280),
                      staff_elbow=(96, -236))}
SINGS = [{**REST, **dict(lid=.16, left_glove="open"), **pose} for pose in (
    dict(lean=-13, hip=(-12, 0), tilt=-14, head=(-16, 6), fore=(2, 78), hind=(36, 86), span=(1.12, .92),
         left_hand=(-176, -386), left_elbow=(-96, -330), staff_hand=(88, -268), staff_elbow=(104, -330), staff=14,
         feet=(-72, 44), antennae=12, bell=12, mouth="e", look=(-9, 0)),
    dict(squash=.8, hip=(0, 44), tilt=4, head=(0, 34), fore=(52, 52), hind=(66, 66), span=(1.08, 1.08),
         left_hand=(-116, -150), left_elbow=(-128, -250), staff_hand=(122, -200), staff_elbow=(128, -270), staff=0,
         feet=(-80, 82), antennae=-14, bell=-14, mouth="o", look=(2, 9)),
    dict(squash=1.06, hip=(0, -10), tilt=-3, head=(0, -10), fore=(-34, -34), hind=(8, 8), span=(1.1, 1.1),
         left_hand=(-112, -520), left_elbow=(-110, -390), staff_hand=(118, -500), staff_elbow=(112, -390), staff=-6,
         feet=(-18, 20), antennae=-16, bell=8, mouth="i", look=(0, -9)),
    dict(lean=15, hip=(16, 0), tilt=14, head=(18, 4), fore=(78, 2), hind=(86, 36), span=(.92, 1.12),
         left_hand=(-60, -286), left_elbow=(-108, -326), staff_hand=(188, -356), staff_elbow=(110, -300), staff=78,
         feet=(-46, 84), antennae=-10, bell=-10, mouth="a", look=(10, 0)))]
LOOSE = "antennae", "bell"

MOUTHS = {"e": "-22,16 4,14 28,16 24,28 2,35 -18,28", "o": "6,12 18,20 19,32 6,42 -7,32 -6,20",
          "i": "-26,10! 6,16 38,10! 28,32 6,40 -16,32", "a": "-14,13 12,9 34,13 31,34 12,45 -8,33",
          "laugh": "-16,12 6,8 28,12 24,34 6,46 -12,34"}


def draw(d, pose, light=LAMPLIGHT, dim=0.0, hang=None):
    """"hang" draws something else than the bell on the staff's hook."""
    p, light = SimpleNamespace(**pose), dimmed(light, dim)
    torso = cairo.Matrix()
    torso.translate(p.hip[0], p.hip[1] - 214)
    torso.rotate(math.radians(p.lean))
    torso.scale(1, p.squash)
    at = torso.transform_point

    for i, side in enumerate((-1, 1)):
        with d.moved(*at(side * 16, -104), scale=(side, 1)), d.moved(turn=p.hind[i], scale=p.span[i]):
            _hind_wing(d, light)
    for i, side in enumerate((-1, 1)):
        with d.moved(*at(side * 22, -146), scale=(side, 1)), d.moved(turn=p.fore[i], scale=p.span[i]):
            _fore_wing(d, light)
    for i, side in enumerate((-1, 1)):
        hip, foot = at(side * 15, 2), p.feet[i]
        d.part(tube(hip, ((hip[0] + foot) / 2 + side * 16 + 6, hip[1] / 2), (foot, -14), 32, 13), TROUSERS, SUIT_SHADE,
               away=(-5, 0))
        with d.moved(foot):
            d.part(smooth("-13,-20 8,-22 24,-12 52,-6! 46,-1! -16,-1!"), "#7A4BD0", WING_DEEP, "#C9A6FF", away=(0, -6),
                   towards=(2, 4))
    _body(d, torso, light)
    _arm(d, at(35, -142), p.staff_elbow, p.staff_hand)
    with d.moved(*p.staff_hand):
        with d.moved(turn=p.staff):
            _staff(d, -p.staff * .8 + p.bell * .8, hang or bell)
        with d.moved(turn=p.staff if p.staff < 60 else p.staff - 69):
            glove(d, "fist")
    _arm(d, at(-35, -142), p.left_elbow, p.left_hand)
    angle = math.atan2(p.left_hand[1] - p.left_elbow[1], p.left_hand[0] - p.left_elbow[0])
    with d.moved(p.left_hand[0] + math.cos(angle) * 12, p.left_hand[1] + math.sin(angle) * 12, math.degrees(angle)):
        glove(d, p.left_glove)

    x, y = at(0, -170)
    with d.moved(x + p.head[0], y - 44 + p.head[1], p.tilt):
        antennae(d, p.antennae)
    with d.moved(x, y + 8):
        d.part(_fur(66, 36, 13, .2), FUR, FUR_SHADE, away=(-6, -12))
    with d.moved(x + p.head[0], y - 44 + p.head[1], p.tilt):
        head(d, p, light)


def _fore_wing(d, light):
    """Its root at (0, 0), outwards is +x."""
    def inside():
        d.fill(smooth("0,-14 70,-58 170,-86 238,-76 232,-40 230,0 206,36 168,64 96,58 0,30"),
               radial(40, 0, 240, (0, FELT), (.6, WING), (1, "#54309A")))
        for x, y in ((232, -62), (232, -6), (196, 42)):
            d.stroke(line([(8, 2), (x * .55 + 4, y * .35), (x - 18, y * .92)]), 3.2, rgba(WING_DEEP, .9))
        with d.moved(150, -22):
            for rx, ry, colour in ((42, 38, WING_DEEP), (33, 30, light.main), (21, 19, INK)):
                d.fill(ellipse(0, 0, rx, ry), colour)
            d.fill(ellipse(-7, -7, 8, 6.5), light.pale)

    d.part(smooth("0,-14 70,-58 170,-92 268,-84! 262,-52 276,-22! 258,4 262,34! 232,50 226,78! 186,80 168,104! 96,74 "
                  "0,30"), WING_EDGE, "#9C78D8", away=(-6, -8), inside=inside)


def _hind_wing(d, light):
    def inside():
        d.fill(smooth("0,-20 90,-40 152,-20 146,20 122,56 84,74 36,60 0,20"), radial(20, 0, 170, "#4A2C8C", WING_DEEP))
        d.fill(ellipse(104, 14, 17), SUIT_SHADE)
        d.fill(ellipse(104, 14, 11), light.main)

    d.part(smooth("0,-20 90,-44 176,-28! 172,4 184,32! 158,50 150,78! 112,82 88,104! 36,70 0,20"), "#A985E0",
           "#7450B0", away=(-5, -7), inside=inside)


def _body(d, torso, light):
    d.part(placed(torso, smooth("-30,-60 -40,20 -30,76! -6,30 0,10 6,30 30,76! 40,20 30,-60")), TROUSERS, SUIT_SHADE,
           away=(-8, -4))

    def inside():
        d.fill(placed(torso, smooth("-15,-170 20,-170 16,-70 3,-34! -9,-70")), FUR)
        for y in (-118, -92, -66):
            d.fill(ellipse(*torso.transform_point(3, y), 4.5), light.main)
        d.stroke(placed(torso, line("-16,-170 -9,-70 3,-34! 3,0")), 3, INK)
        d.stroke(placed(torso, line("21,-170 16,-70 3,-34!")), 3, INK)

    d.part(placed(torso, smooth("-34,-168 34,-168 42,-136 32,-70 34,6 0,14 -34,6 -30,-70 -42,-136")), SUIT, SUIT_SHADE,
           away=(-10, -4), inside=inside)


def _arm(d, shoulder, elbow, hand):
    d.part(tube(shoulder, elbow, hand, 30, 19, round_start=True), SUIT, SUIT_SHADE, away=(-4, -6))


def glove(d, kind):
    """A hand along +x, its thumb towards -y."""
    if kind == "open":
        for turn, length in ((-29, 44), (-5, 50), (21, 44)):
            with d.moved(0, turn / 5, turn):
                d.part(box(0, -6, length, 12, 6), FUR, FUR_SHADE, away=(-2, -3))
        d.part(tube((-4, -8), (6, -26), (16, -30), 14, 9), FUR)
        d.part(ellipse(0, 0, 17, 15), FUR, FUR_SHADE, away=(-4, -4), line=0)
    else:
        d.part(smooth("-16,-15 4,-18 17,-8 18,8 4,17 -16,14"), FUR, FUR_SHADE, away=(-4, -4))
        for y in (-7, 1, 9):
            d.stroke(strokes((4, y, 16, y)), 2.5, INK)
    d.part(box(-28, -13, 13, 26, 5), LAMP, BRASS.shade, away=(-2, -4))


def _staff(d, swing, hang):
    """Its grip at (0, 0); the bell hangs from the hook."""
    def rod(c):
        c.move_to(0, 172)
        c.line_to(0, -176)
        c.curve_to(0, -226, 52, -232, 56, -190)

    def gleam(c):
        c.move_to(-2, 160)
        c.line_to(-2, -176)
        c.curve_to(-1, -220, 40, -226, 52, -204)

    d.rope(rod, 9, BRASS.main, edge=3)
    d.stroke(gleam, 2.5, BRASS.light)
    with d.moved(56, -190, swing):
        hang(d)
    d.part(ellipse(0, 172, 8), BRASS.main)


def bell(d, metal=Metal(LAMP, BRASS.shade, CREAM)):
    """It hangs from (0, 0)."""
    d.part(smooth("-26,44 26,44 20,58 -20,58"), "#3A1D20")
    d.part(smooth("-5,-4 5,-4 17,8 22,32 36,50! 0,56 -36,50! -22,32 -17,8"), *metal, away=(-9, -1), towards=(4, 3))
    d.stroke(line("-22,33 0,38 22,33"), 3, metal.shade)
    d.part(ellipse(0, -6, 7), BRASS.main)


def _fur(rx, ry, tufts, depth):
    edge = []
    for i in range(tufts * 2):
        angle, r = math.pi * i / tufts, 1 + depth if i % 2 else 1 - depth * .35
        edge.append((math.cos(angle) * rx * r, math.sin(angle) * ry * r, i % 2))
    return smooth(edge)


def antennae(d, turn, scale=1):
    for side in (-1, 1):
        with d.moved(side * 20, -44, scale=(side * scale, scale)), d.moved(turn=turn):
            _antenna(d)


def _antenna(d):
    """A comb: teeth on both sides of a curve that bends outwards."""
    upper, lower = [], []
    for i in range(10):
        t, u = i / 9, 1 - i / 9
        x, y = u ** 3 * 10 + 3 * u * u * t * 26 + 3 * u * t * t * 60 + t ** 3 * 132, \
            -(3 * u * u * t * 62 + 3 * u * t * t * 112 + t ** 3 * 100)
        dx, dy = 3 * u * u * 16 + 6 * u * t * 34 + 3 * t * t * 72, -(3 * u * u * 62 + 6 * u * t * 50 - 3 * t * t * 12)
        length = math.hypot(dx, dy)
        dx, dy = dx / length, dy / length
        width = 25 * math.sin(math.pi * min(1, t * .92 + .08)) ** .7 + 3
        for edge, w in ((upper, width), (lower, -width)):
            edge.append((x - dy * w + dx * 7, y + dx * w + dy * 7))
            edge.append((x - dy * w * .55 + dx * 9, y + dx * w * .55 + dy * 9))
    d.part(polygon(upper + lower[::-1]), FELT_LIGHT, "#8456D6", away=(-3, -5))

    def spine(c):
        c.move_to(10, 0)
        c.curve_to(26, -62, 60, -112, 132, -100)

    d.stroke(spine, 4.5, WING_DEEP)


def head(d, p, light):
    d.part(smooth("0,-62 40,-58 66,-26 58,16 26,42 0,50 -26,42 -58,16 -66,-26 -40,-58"), FELT, WING_DEEP, FELT_LIGHT,
           away=(-9, -8))
    d.part(smooth("6,-30! 26,-46 54,-30 52,8 24,36 6,42 -14,36 -44,8 -46,-30 -16,-46"), FUR, "#E0B5B4", away=(-5, -7),
           line=0)
    for side in (-1, 1):
        with d.moved(6 + side * 25, -12):
            _eye(d, p, side, light)
    if p.mouth == "sneer":
        d.stroke(line("-10,22 8,25 28,14"), 5.5, INK)
    elif p.mouth == "wavy":
        d.stroke(line("-16,26 -5,18 6,26 17,18 28,26"), 5.5, INK)
    else:
        _song(d, p.mouth, light)


def _eye(d, p, side, light):
    if p.eyes == "shut":
        d.stroke(line([(side * 13, -12, 1), (side * -9, 0, 1), (side * 13, 11, 1)]), 7, INK)
        return
    lid = -22 + 44 * p.lid
    outer, inner = (-8, 7) if side < 0 else (7, -8)
    with d.clipped(polygon([(-26, lid + outer), (26, lid + inner), (26, 42), (-26, 42)])):
        d.fill(ellipse(0, 0, 18, 22), INK)
        d.fill(ellipse(0, 0, 13, 17), radial(0, 4, 20, light.main, light.deep))
        d.fill(ellipse(p.look[0] * .5, p.look[1] * .5, 6, 9), INK)
        d.fill(ellipse(-5, -6, 3.6, 4.4), WHITE)
    d.stroke(strokes((-21, lid + outer * .8, 21, lid + inner * .8)), 7, INK)


def _song(d, vowel, light):
    outline = MOUTHS[vowel]
    xs, ys = [x for x, _, _ in points(outline)], [y for _, y, _ in points(outline)]

    def inside():
        d.fill(ellipse(sum(xs) / len(xs), max(ys) + 2, 15, (max(ys) - min(ys)) * .45), light.main)
        if vowel != "o":
            for x in (min(xs) + 9, max(xs) - 9):
                d.fill(polygon([(x - 5, min(ys) - 2), (x + 5, min(ys) - 2), (x, min(ys) + 11)]), WHITE)

    d.part(smooth(outline), "#2A0F33", line=4, inside=inside)


WIDTH, HEIGHT = 780, 640
BODY = 324, 450  # with this the game's usual places put the feet on the pier


def drawing(pose, light=LAMPLIGHT, dim=0.0):
    """A frame of the sheet: as large as he is in the game."""
    frame = Drawing(WIDTH, HEIGHT, origin=(WIDTH / 2, HEIGHT - 20), scale=.76)
    draw(frame, pose, light, dim)
    return frame.finish(rim=rgba("#BFF3E6", .8))


if __name__ == "__main__":
    sheet = Sheet("characters/dad", BODY)
    sheet.add("idle", [drawing(between(REST, LOW, depth)) for depth in IDLE])
    for lane, (direction, pose) in enumerate(zip(("left", "down", "up", "right"), SINGS)):
        missed = {**pose, "eyes": "shut", "mouth": "wavy", "antennae": 30}
        loud = {**pose, "lid": .04, "fore": tuple(min(a, 40) for a in pose["fore"]), "span": (1.14, 1.14)}
        sheet.add(f"sing {direction}", [drawing(between(REST, pose, *t, LOOSE), LANES[lane]) for t in SING])
        sheet.add(f"shout {direction}", [drawing(between(REST, loud, t, late, LOOSE), blazing(LANES[lane]))
                                         for t, late in SING[:3]])
        sheet.add(f"miss {direction}", [drawing(between(REST, missed, t * .8, late, LOOSE), dim=.7)
                                        for t, late in SING[:3]])
    sheet.save()
