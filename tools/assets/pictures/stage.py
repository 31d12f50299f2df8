#!/usr/bin/python3
"""Lamp Pier, the stage of the game, in layers that move at different speeds.

Places are those of the screen at rest, 1280 x 720; every layer has room beyond it on all sides for the camera.
"""
import math
import random

import town
from kit import *

WIDTH, HEIGHT, ROOM = 1280, 720, 130
MIDDLE, SHORE, PIER = 640, 479, 558  # the town's ground, and the pier's far edge


def layer(top=-ROOM, bottom=HEIGHT + ROOM):
    """From "top" to "bottom" of the screen, (0, 0) being the screen's corner."""
    return Drawing(WIDTH + 2 * ROOM, bottom - top, origin=(ROOM, -top))


def sky():
    d, chance = layer(), random.Random(4)
    d.fill(box(-ROOM, -ROOM, WIDTH + 2 * ROOM, HEIGHT + 2 * ROOM),
           down(0, 454, "#0A1C30", (.45, "#124355"), (.8, "#2A7F80"), (1, "#7DC3A0")))
    for _ in range(90):
        x, y, size = chance.uniform(-ROOM, WIDTH + ROOM), chance.uniform(-ROOM, 300), chance.uniform(.8, 2.1)
        if math.hypot(x - MIDDLE, y - 338) > 418:
            d.fill(ellipse(x, y, size), rgba(CREAM, chance.uniform(.25, .8)))
    return d


LENS = ["#174E5E", "#1E626A", "#2A7B7A", "#46998A", "#7DBB97", "#BBDBA4", "#F5E6AE", "#FFF4CF"]


def lens(ring_number):
    """One of the discs of the Great Lens; they turn against each other."""
    d = Drawing(860, 860, origin=(430, 430))
    d.fill(ring(0, 0, 403 * (1 - ring_number * .118), 24, .045), LENS[ring_number])
    return town.paper(d, shadow=.24, blur=8, fall=0)


STREETS = {  # seed, ground, heights, widths, walls, windows, upper edge
    "far": (3, SHORE - 4, (60, 150), (40, 62), "#3F8F88", "#D8E8B8", "#9BD6B6"),
    "middle": (8, SHORE + 6, (50, 140), (52, 82), "#1F6470", "#FFD884", "#5FB3A6"),
    "near": (21, SHORE + 20, (34, 110), (64, 104), "#123F50", LAMP, "#3A8F90"),
}


def street(seed, ground, heights, widths, paint, window, edge):
    d = layer(180, 530)
    town.row(d, seed, -ROOM - 40, WIDTH + ROOM + 60, MIDDLE, ground, heights, widths, paint, window, lit=.62)
    return town.paper(d, rgba(edge, .8))


def sea(phase):
    """Strokes of light that drift to and fro."""
    d, chance = layer(497, 620), random.Random(2)
    d.fill(box(-ROOM, 499, WIDTH + 2 * ROOM, 130), down(499, 590, "#2F8481", "#0F3444"))
    for i in range(70):
        y, spread, length = 502 + (i / 70) ** 1.4 * 94, 60 + i * 5, chance.uniform(18, 70) * (1 + i / 50)
        x = MIDDLE + chance.gauss(0, 1) * spread + math.sin(2 * math.pi * (phase + chance.random())) * (5 + i * .08)
        shine = 1 + .25 * math.sin(2 * math.pi * (phase + chance.random()))
        d.fill(box(x - length / 2 * shine, y, length * shine, 2.2 + i / 40, 2), rgba("#FFE9A8", .75 - .006 * i))
    return d


def pole():
    """Its foot at (0, 0), behind the pier's edge."""
    d = Drawing(80, 520, origin=(40, 480))
    d.fill(box(-9, -432, 18, 452, 5), "#0D2A3A")
    d.fill(box(-9, -432, 5, 452, 3), "#2F6F78")
    d.fill(box(-15, -440, 30, 14, 5), "#174555")
    return town.paper(d, blur=7)


def ropes():
    """From pole to pole, with a gap in the middle of the pier."""
    d = layer(PIER - 70, PIER + 6)
    for x0, x1 in ((-ROOM - 60, -26), (-26, 186), (1094, 1306), (1306, WIDTH + ROOM + 60)):
        d.stroke(line([(x0, PIER - 50), ((x0 + x1) / 2, PIER - 34), (x1, PIER - 50)]), 7, "#0D2A3A")
    return town.paper(d, blur=7)


def pier():
    """Planks that run towards a point above the town, lit in the middle."""
    d, chance, bottom = layer(PIER - 40, HEIGHT + ROOM), random.Random(5), HEIGHT + ROOM
    ground = box(-ROOM, PIER, WIDTH + 2 * ROOM, bottom - PIER)
    at = lambda seam, y: MIDDLE + seam * (y - 216)
    with d.clipped(ground):
        d.fill(ground, down(PIER, HEIGHT, "#B87548", "#6A3F3C"))
        for i in range(-30, 30):
            left, right = i * .105, (i + 1) * .105
            paint = mix("#FFC98A", "#3A2030", .5 + chance.uniform(-.12, .12) * 2.2)
            d.fill(polygon([(at(left, PIER), PIER), (at(right, PIER), PIER), (at(right, bottom), bottom),
                            (at(left, bottom), bottom)]), rgba(paint, .35))
            d.stroke(strokes((at(left, PIER), PIER, at(left, bottom), bottom)), 2.6, rgba("#2A1626", .75))
            d.stroke(strokes((at(left, PIER) + 2.4, PIER, at(left, bottom) + 3, bottom)), 1.3, rgba("#FFD79A", .35))
            y = PIER + chance.uniform(.2, .9) * (HEIGHT - PIER)
            d.stroke(strokes((at(left, y), y, at(right, y), y)), 2.2, rgba("#2A1626", .6))
        d.fill(ground, radial(MIDDLE, PIER, 768, (0, rgba("#FFE3A0", .5)), (.45, rgba("#FFB060", .1)),
                              (1, rgba("#0A1228", .72))))
        d.fill(ground, down(PIER, HEIGHT, rgba("#120C22", 0), rgba("#120C22", .55)))
    d.fill(box(-ROOM, PIER - 5, WIDTH + 2 * ROOM, 9, 3), "#FFD08A")
    return town.paper(d, shadow=.45, blur=10, fall=-4)


def lanterns(dip, light, swing):
    """Strings from pole to pole. On the beat they dip and burn brighter."""
    d = layer(60, 330)
    for x0, y0, x1, y1, sag, count, first in ((186, 137, 1094, 137, 32, 9, 0), (-ROOM - 60, 240, 186, 137, 40, 3, 1),
                                              (1094, 137, WIDTH + ROOM + 60, 240, 40, 3, 2)):
        at = lambda t: (x0 + (x1 - x0) * t, y0 + (y1 - y0) * t + 4 * (sag + dip) * t * (1 - t))
        d.stroke(polyline([(*at(i / 40), 0) for i in range(41)]), 3, INK)
        for i in range(count):
            x, y = at((i + .75) / (count + .5))
            colours = LANES[(i + first) % 4]
            d.glow(x, y + 16, 62, colours.main, .42 * light)
            with d.moved(x, y + 6, swing * math.sin(i * 2.1 + first), .62):
                town.lantern(d, (i + first) % 3, Light(mix(colours.main, WHITE, .25 * (light - 1)), colours.deep,
                                                       colours.pale))
    return d


def townsfolk(kind, flame, squash, flicker):
    d = Drawing(240, 330, origin=(120, 220))
    d.glow(0, -128, 70, flame, .45)
    town.folk(d, kind, flame, squash, flicker)
    return town.paper(d, shadow=.5, blur=10, fall=-4)


def rain():
    """A piece that goes on at all its edges."""
    size, chance = 600, random.Random(9)
    d = Drawing(size, size)
    for i in range(64):
        x, y = (i % 8 + chance.random()) * size / 8, (i // 8 + chance.random()) * size / 8
        long = chance.uniform(50, 150)
        paint = rgba("#CFEBFA", chance.uniform(.12, .5))
        for left in (0, size):
            for top in (0, -size):
                d.stroke(strokes((x + left, y + top, x + left - long * .28, y + top + long)), 1 + long / 75, paint)
    return d


def bolt(number):
    """Lightning, from far above the town down to its roofs."""
    d, chance = Drawing(300, 440, origin=(150, 30)), random.Random(31 + number)

    def branch(x, y, end, width, wide):
        way = [(x, y, width)]
        while y < end:
            step = chance.uniform(22, 46)
            x, y = x + chance.choice((-1, 1)) * chance.uniform(.3, 1) * wide, y + step
            way.append((x, y, width * max(.12, (end - y) / (end - way[0][1]))))
            if width > 7 and 80 < y < end - 100 and chance.random() < .45:
                branch(x, y, y + chance.uniform(60, 110), width * .55, wide * 1.2)
        d.fill(hose(way), "#F2FAFF")

    branch(0, 0, 350, 10, 24)
    return d.halo("#9FD2FF", 26, 7, .9)


def light():
    """A soft patch. Small, and stretched: it has no edges to lose."""
    d = Drawing(256, 256, origin=(128, 128))
    d.glow(0, 0, 128, WHITE, 1)
    return d


def shadow():
    """Flat under the feet of who stands there, and wide enough for poses that move them."""
    d, paint = Drawing(256, 34, origin=(128, 17)), lambda strength: rgba("#140818", strength)
    d.fill(ellipse(0, 0, 127, 16), radial(0, 0, 127, (0, paint(.55)), (.6, paint(.36)), (1, paint(0))))
    return d


def dusk():
    """Dark corners, in which the receptors stand out. A quarter of the screen's size."""
    d = Drawing(320, 180, origin=(0, 0))
    d.fill(box(0, 0, 320, 180), radial(160, 90, 211, (0, rgba("#050D1A", 0)), (.62, rgba("#050D1A", 0)),
                                       (1, rgba("#050D1A", .5))))
    return d


if __name__ == "__main__":
    save_picture("stages/stage/sky", sky(), 1)
    Sheet("stages/stage/lens", step=2).add("ring", [lens(i) for i in range(len(LENS))]).save()
    for name, look in STREETS.items():
        save_picture(f"stages/stage/{name}", street(*look))
    Sheet("stages/stage/sea").add("sea", [sea(i / 8) for i in range(8)], full=True).save()
    save_picture("stages/stage/pole", pole())
    save_picture("stages/stage/ropes", ropes())
    save_picture("stages/stage/pier", pier(), 2)
    beat = ((7, 1.5, 4), (4, 1.35, 2), (0, 1.2, -2), (-2, 1.1, -3), (-1, 1.04, -1), (0, 1, 1))
    Sheet("stages/stage/lanterns", step=2).add("lanterns", [lanterns(*look) for look in beat], full=True).save()
    crowd = Sheet("stages/stage/crowd")
    for kind, flame in enumerate((LAMP, "#FF9E5A", "#FFDF8A")):
        crowd.add(f"folk {kind} ", [townsfolk(kind, flame, *look) for look in
                                    ((.93, .3), (.96, .1), (1.02, -.1), (1.04, 0), (1.02, .05), (1, 0))])
    crowd.save()
    save_picture("stages/stage/rain", rain())
    Sheet("stages/stage/bolt").add("bolt", [bolt(i) for i in range(3)]).save()
    save_picture("stages/stage/light", light(), 1)
    save_picture("stages/stage/shadow", shadow(), 1)
    save_picture("stages/stage/dusk", dusk(), 1)
