#!/usr/bin/python3
"""Oona, the friend: a pleated paper lantern who hangs from the curled arm of a lamp post and swings with the beat.

(0, 0) is the foot of the post. She is drawn upright in a frame of her own, whose ground lies below her lower ring, and
then hung on the hook by the ring on her top.
"""
import math
from types import SimpleNamespace

from kit import *

PAPER = Light("#8FDC55", "#2E8B57", "#F3FFB0")
LACQUER, LACQUER_SHADE, LACQUER_LIGHT = "#3B2140", "#241129", "#7A4A78"
CORAL, CORAL_SHADE = "#FF6B5E", "#B8324E"
HOOK = 48, -496

# swing: degrees to the left. bend: how far the lower ribs lie behind (+) or ahead (-) of a swing to the left.
# Pairs are the viewer's left and right; legs and knees in degrees, fans from 0 shut to 1 open.
REST = dict(swing=0, bend=0, squash=1, cord=16, hands=(-120, -176, 120, -176), elbows=(-112, -104, 112, -104),
            fans=(1, 1), tassels=0, spread=12, legs=(8, -8), knees=(0, 0), eyes="happy", mouth="smile")


def mirrored(pose):
    """The same to the other side."""
    pair = lambda name, sign: (sign * pose[name][1], sign * pose[name][0])
    limbs = lambda name: (-pose[name][2], pose[name][3], -pose[name][0], pose[name][1])
    return {**pose, "swing": -pose["swing"], "bend": -pose["bend"], "tassels": -pose["tassels"],
            "hands": limbs("hands"), "elbows": limbs("elbows"), "fans": pair("fans", 1), "legs": pair("legs", -1),
            "knees": pair("knees", -1)}


LEFT = {**REST, **dict(swing=25, bend=-20, fans=(1, .5), hands=(-222, -96, 204, -204), elbows=(-184, -160, 156, -140),
                       tassels=-8, spread=26, legs=(20, -8), knees=(10, 26))}
RIGHT = mirrored(LEFT)
SING_LEFT = {**REST, **dict(swing=17, bend=-26, fans=(1, .4), hands=(-230, -112, 186, -180),
                            elbows=(-184, -168, 158, -130), tassels=-8, spread=24, legs=(16, -20), eyes="open")}
SINGS = [
    {**SING_LEFT, "mouth": "e"},
    {**REST, **dict(squash=.82, cord=40, hands=(-168, -70, 168, -70), elbows=(-146, -130, 146, -130), legs=(44, -44),
                    knees=(-30, 30), mouth="o", eyes="open")},
    {**REST, **dict(squash=1.1, cord=2, hands=(-150, -286, 150, -286), elbows=(-150, -180, 150, -180), legs=(46, -46),
                    knees=(-50, 50), mouth="i")},
    {**mirrored(SING_LEFT), "mouth": "a"}]
SAD = {**REST, **dict(squash=.8, bend=5, cord=14, fans=(.2, .2), hands=(-108, -52, 108, -52),
                      elbows=(-126, -104, 126, -104), legs=(4, -4), mouth="sad", eyes="worried")}

MOUTHS = {"e": ("-36,12 0,8 36,12 30,30 0,36 -30,30", 36), "o": ("0,8 17,16 18,34 0,44 -18,34 -17,16", 44),
          "i": ("-34,8! 0,14 34,8! 22,34 0,40 -22,34", 42), "a": ("-24,8 0,4 24,8 24,36 0,50 -24,36", 48),
          "smile": ("-22,12! 0,15 22,12! 15,31 0,37 -15,31", 36), "laugh": ("-25,8 0,5 25,8 21,34 0,46 -21,34", 42)}

# A dance from the far side: the pendulum, the loose parts after it, the lower ribs that drag and then run ahead, the
# height. It passes its lowest point right after the beat.
DANCE = [(.30, .02, 15, 1.05), (.72, .30, 12, 1.03), (.97, .74, -8, .98), (1.06, 1.08, -24, .95),
         (1.02, 1.12, -20, .97), (.95, 1.0, -12, 1)]


def dance(start, end):
    side = 1 if end["swing"] > 0 else -1
    for swing, late, bend, squash in DANCE:
        yield {**between(start, end, late), "swing": start["swing"] + (end["swing"] - start["swing"]) * swing,
               "bend": bend * side, "squash": squash}


def draw(d, pose, light=None, dim=0.0):
    p = SimpleNamespace(**pose)
    _post(d, dimmed(light or LAMPLIGHT, dim))
    body, top = ribs(p)
    with d.moved(HOOK[0], HOOK[1], p.swing):
        d.rope(line([(0, 0), (0, p.cord + 8)]), 6, LAMP)
        with d.moved(0, p.cord, -top[2], 1.05), d.moved(-top[0] - math.sin(math.radians(top[2])) * 70,
                                                        -top[1] + math.cos(math.radians(top[2])) * 70):
            # She keeps looking at you: her face turns little more than half of the way.
            figure(d, p, body, top, dimmed(light or PAPER, dim), upright=.45 * (p.swing - top[2] + body[3][2]))


def ribs(p):
    """Middle, angle, half width and height of the seven ribs from bottom to top, and the place above the last."""
    found, x, y = [], 0, -78
    for i in range(7):
        t = (i + .5) / 7
        turn, height = p.bend * t * 1.25, 178 * p.squash / 7
        x += math.sin(math.radians(turn)) * height
        y -= math.cos(math.radians(turn)) * height
        found.append((x, y + height / 2, turn, 112 * (2 - p.squash) ** .8 * math.sin(math.pi * (.14 + .72 * t)) ** .62,
                     height))
    return found, (x + math.sin(math.radians(turn)) * 4, y - 2, turn)


def figure(d, p, body, top, light, upright=0.0, limbs=True):
    if limbs:
        for i, side in enumerate((-1, 1)):
            _leg(d, side, p.legs[i], p.knees[i])
    with d.moved(*top):
        for side in (-1, 1):
            with d.moved(side * 54, -4, p.tassels - side * p.spread):
                _tassel(d, side)
    d.part(box(-36, -82, 72, 18, 8), LACQUER, LACQUER_SHADE, LACQUER_LIGHT, away=(0, -7), towards=(0, 3))
    for i, (x, y, turn, half, height) in enumerate(body):
        pill = box(-half, -height * .62, 2 * half, height * 1.24, height * .6)
        with d.moved(x, y, turn):
            d.part(pill, radial(0, (i - 3) * height, 126 * (2 - p.squash) ** .8,
                                (0, mix(light.pale, WHITE, .4)), (.45, light.pale), (.8, light.main), (1, light.deep)),
                   rgba(light.deep, .55), away=(0, -height * .34), line=0)
            d.stroke(pill, 2.6, rgba(light.deep, .8))
    with d.moved(body[3][0], body[3][1], body[3][2] - upright, (1, p.squash)):
        _face(d, p)
    with d.moved(*top):
        d.part(box(-62, -14, 124, 22, 10), LACQUER, LACQUER_SHADE, LACQUER_LIGHT, away=(0, -8), towards=(0, 4))
        d.part(smooth("-24,-14 24,-14 15,-36 0,-42 -15,-36"), LACQUER, LACQUER_SHADE, LACQUER_LIGHT, away=(-6, -3),
               towards=(3, 3))
        d.rope(ellipse(0, -56, 14), 6, LAMP, edge=3)
    if limbs:
        x, y, _, half, _ = body[2]
        for i, side in enumerate((-1, 1)):
            _arm(d, (x + side * half * .93, y), p.elbows[2 * i:2 * i + 2], p.hands[2 * i:2 * i + 2], p.fans[i])


def _leg(d, side, thigh, knee):
    t, u = math.radians(thigh), math.radians(thigh + knee)
    bent = side * 20 - math.sin(t) * 36, -62 + math.cos(t) * 36
    foot = bent[0] - math.sin(u) * 34, bent[1] + math.cos(u) * 34
    d.part(tube((side * 20, -68), bent, foot, 16, 13), LACQUER)
    with d.moved(*foot, math.degrees(u)):
        d.part(smooth([(-14, -8), (12, -8), (side * 10 + 16, 2), (side * 10 + 14, 10, 1), (side * 10 - 16, 10, 1),
                       (side * 6 - 18, 1)]), CORAL, CORAL_SHADE, away=(-3, -5))


def _tassel(d, side):
    d.rope(line([(0, 0), (side * 34, -20), (side * 66, -4), (side * 74, 26)]), 5, LAMP, edge=3)
    with d.moved(side * 74):
        d.part(smooth("-12,40 12,40 20,82 24,122! 9,115! 0,126! -10,115! -24,122! -20,82"), "#FF8F6B", CORAL_SHADE,
               "#FFC9A8", away=(-7, -4), towards=(3, 3))
        for x in (-5, 5):
            d.stroke(line([(x * .6, 52), (x, 108)]), 2.5, CORAL_SHADE)
        d.part(ellipse(0, 34, 15, 14), LAMP, BRASS.shade, away=(-4, -4))


def _arm(d, shoulder, elbow, hand, fan):
    with d.moved(*hand, math.degrees(math.atan2(hand[1] - elbow[1], hand[0] - elbow[0])) + 90):
        _fan(d, fan)
    d.part(tube(shoulder, elbow, hand, 15, 12, round_start=True), LACQUER)
    d.part(ellipse(*hand, 13), CORAL, CORAL_SHADE, away=(-4, -4))


def _fan(d, opened):
    """A half disc of seven pleats that opens upwards."""
    half = 74 * opened
    ray = lambda degrees, r: (math.sin(math.radians(degrees)) * r, -math.cos(math.radians(degrees)) * r)
    edge = [ray(-half + half * i / 7, 74 if i % 2 else 67) for i in range(15)]

    def inside():
        for i in range(7):
            start = -half + 2 * half * i / 7
            d.fill(polygon([(0, 0), ray(start, 90), ray(start + half / 7, 90)]), CORAL_SHADE)
        d.stroke(line([ray(-half + half * i / 7, 58) for i in range(15)]), 8, LAMP)
        d.fill(ellipse(0, 0, 26), LACQUER)

    d.part(polygon([(0, 8)] + edge), CORAL, light="#FFC0A0", towards=(3, 4), line=3.2, inside=inside)


def _face(d, p):
    for side in (-1, 1):
        with d.moved(side * 36):
            _eye(d, p.eyes, side)
        d.fill(ellipse(side * 66, 12, 12, 7), rgba(CORAL, .7))
    if p.mouth == "sad":
        d.stroke(line("-15,30 0,20 15,30"), 7, INK)
    else:
        outline, tongue = MOUTHS[p.mouth]
        d.part(smooth(outline), "#3A1230", line=5, inside=lambda: d.fill(ellipse(0, tongue, 18, 11), CORAL))


def _eye(d, look, side):
    if look == "happy":
        d.stroke(line("-17,-4 0,-28 17,-4"), 9, INK)
        d.stroke(strokes((side * 15, -12, side * 26, -19)), 6, INK)
    elif look == "shut":
        d.stroke(line("-17,-14 0,-4 17,-14"), 8, INK)
    elif look == "open":
        d.fill(ellipse(0, -14, 12, 20), INK)
        d.fill(ellipse(-4, -21, 4.4, 6), WHITE)
        d.stroke(strokes((side * 9, -26, side * 22, -34)), 6, INK)
    else:
        d.fill(ellipse(0, -10, 12, 17), INK)
        d.fill(ellipse(-4, -16, 5, 6), WHITE)
        d.fill(ellipse(4, -4, 3, 3), WHITE)
        d.stroke(line([(side * 17, -30), (0, -39), (side * -14, -44)]), 6, INK)


ARM = through([(0, -80, 32), (-5, -128, 30), (-52, -204, 28), (-134, -282, 27), (-182, -386, 25), (-160, -490, 23),
               (-88, -550, 21), (-10, -548, 19), (42, -512, 17), (82, -497, 15), (112, -506, 13), (120, -526, 11)])


def _post(d, light):
    """A lamp as its foot, an arm that sweeps out and curls over, a bud of light at its end."""
    for x, y, turn, size in ((-128, -276, -124, .9), (-146, -508, -74, .8)):
        with d.moved(x, y, turn, size):
            d.part(smooth("0,0! 20,-22 16,-54 0,-84! -16,-54 -20,-22"), *BRASS, away=(-5, -5), towards=(3, 4))
            d.stroke(line("0,-8 0,-60"), 2.5, BRASS.shade)
    d.part(hose(ARM), *IRON, away=(-7, -5), towards=(4, 4), line=3.5)
    for x, y, turn in ((-134, -282, -56), (-126, -526, 48)):
        with d.moved(x, y, turn):
            d.part(box(-21, -8, 42, 16, 6), *BRASS, away=(-2, -5), towards=(2, 3))
    glass = lambda x, y, r: radial(x, y, r, (0, WHITE), (.35, light.pale), (.78, light.main), (1, light.deep))
    d.part(ellipse(113, -543, 24), glass(107, -549, 31), line=4)
    d.part(box(101, -526, 30, 13, 5), *BRASS, away=(0, -5), towards=(0, 3))
    with d.moved(scale=(1, .88)):
        d.part(smooth("-44,-24! 44,-24! 84,-13! 84,0! -84,0! -84,-13!"), *IRON, away=(-10, -6), line=3.5)
        d.part(smooth("-34,-96 34,-96 52,-70 42,-36 26,-24 -26,-24 -42,-36 -52,-70"), glass(0, -56, 54), line=4)
        d.fill(smooth("-11,-28 -19,-43 -10,-60 2,-86! 11,-60 19,-43 11,-28"), mix(light.deep, EMBER, .3))
        d.fill(smooth("-6,-28 -9,-38 0,-56! 9,-38 6,-28"), WHITE)
        d.part(box(-40, -32, 80, 15, 6), *BRASS, away=(0, -6), towards=(0, 3))
        d.part(smooth("-60,-90! -26,-112 26,-112 60,-90!"), *IRON, away=(-6, -4), towards=(3, 4), line=3.5)
    d.rope(ellipse(HOOK[0], HOOK[1] - 8, 9), 5, LAMP, edge=3)


WIDTH, HEIGHT = 520, 380
BODY = 480, 330  # with this the game's usual places put the feet on the pier


def drawing(pose, light=None, dim=0.0):
    """A frame of the sheet: as large as she is in the game."""
    frame = Drawing(WIDTH, HEIGHT, origin=(WIDTH / 2, HEIGHT - 14), scale=.55)
    draw(frame, pose, light, dim)
    return frame.finish(4, rim=rgba("#FFF3C0", .8), rim_width=2)


if __name__ == "__main__":
    sheet = Sheet("characters/gf", BODY)
    sheet.add("dance left", [drawing(pose) for pose in dance(RIGHT, LEFT)])
    sheet.add("dance right", [drawing(pose) for pose in dance(LEFT, RIGHT)])
    for lane, (direction, pose) in enumerate(zip(("left", "down", "up", "right"), SINGS)):
        sheet.add(f"sing {direction}", [drawing(between(REST, pose, t), LANES[lane]) for t, _ in SING[:3]])
    sheet.add("sad", [drawing(between(REST, SAD, t), dim=.45) for t in (.7, 1.1, 1)])
    sheet.save()
