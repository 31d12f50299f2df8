#!/usr/bin/python3
"""The editors' larger pictures: their signs in the picker, lamps that warn, and what lies behind everything."""
import math
from types import SimpleNamespace

import numpy as np
from PIL import Image

import notes
import town
import wick
from kit import *
from skins import panel

# The picker's signs. The game shows them beside the names, so they are in the full style.

CARD = box(-50, -48, 100, 96, 12)


def cell():
    return Drawing(128, 128, origin=(64, 64))


def chart(d):
    def grid():
        for row in range(-2, 2):
            for column in range(-2, 2):
                d.fill(box(column * 25, row * 24, 25, 24), NIGHT[2] if (row + column) % 2 else NIGHT[1])
        for y in (-24, 24):
            d.fill(box(-50, y - 1, 100, 2), "#FFD884")

    d.part(CARD, NIGHT[1], rgba("#06121F", .5), "#58B0A6", away=(0, -6), towards=(0, 3), line=0, inside=grid)
    d.stamp(notes.head(2), 0, 1, .5)


def character(d):
    with d.moved(0, 52, -4, .47, flip=True):
        wick.head(d, SimpleNamespace(**{**wick.REST, "look": (-4, 0), "flame": .38, "bend": 8}), LAMPLIGHT,
                  handle=False)


def stage(d):
    def scene():
        d.fill(CARD, down(-48, 30, "#0F2F42", "#1E626A"))
        for i, paint in enumerate(("#2A7B7A", "#7DBB97", "#F5E6AE", "#FFF4CF")):
            d.fill(ring(0, -1, 42 - 10 * i, 14, .05, i * .2), paint)
        for x, width, height in ((-39, 25, 16), (38, 27, 20)):
            with d.moved(x, 22):
                d.fill(polygon([(-width * .42, 0), (width * .42, 0), (width * .5, -height), (-width * .5, -height)]),
                       NIGHT[1])
                d.fill(smooth([(-width * .68, 1 - height, 1), (-2, -height - 11, 1), (2, -height - 11, 1),
                               (width * .68, 1 - height, 1)]), NIGHT[1])
                d.fill(box(-2, 4 - height, 4, 5, 2), LAMP)
        d.fill(box(-50, 20, 100, 30), "#B87548")
        for x in range(-4, 5):
            d.stroke(strokes((x * 9, 20, x * 17, 50)), 2, "#6A3F3C")
        d.fill(box(-50, 19, 100, 4), "#FFD08A")

    d.part(CARD, NIGHT[2], line=0, inside=scene)


def window(d):
    with d.moved(-50, -46):
        panel("#173D4A", "#58B0A6", 10)(d, 100, 90)
        with d.clipped(box(2, 3, 96, 85, 8)):
            d.fill(box(0, 0, 100, 23), "#22707A")
            d.fill(box(0, 23, 100, 4), LAMP)
        d.fill(box(12, 38, 46, 11, 4), "#0C2430")
        d.fill(box(12, 58, 32, 16, 5), "#2B7F80")
        for x in (12, 24):
            d.fill(ellipse(x + 2, 13, 4), CREAM)
    with d.moved(12, -4, scale=1.12):
        d.part(polygon("0,0 0,40 9,32 16,46 23,42 16,29 28,28"), CREAM, "#C7AE86", away=(-3, -3), line=5)
        d.fill(polygon("0,0 0,40 9,32 16,46 23,42 16,29 28,28"), CREAM)


def gear(d):
    teeth = [(math.cos(angle) * r, math.sin(angle) * r, 1) for i in range(9) for angle, r in
             ((2 * math.pi * (i + at) / 9 - math.pi / 2, r) for at, r in ((-.3, 39), (-.2, 50), (.2, 50), (.3, 39)))]
    d.part(polygon(teeth), *BRASS, away=(-5, -7), towards=(3, 4), line=0)
    d.part(ellipse(0, 0, 26), "#0C2430", line=4)
    with d.moved(-1, 20, scale=.58):
        wick.flame(d, 56, 5, Light(LAMP, EMBER, WHITE))


# Lamps.

def plus():
    d = Drawing(71, 71, origin=(35.5, 35.5))
    d.part(ellipse(0, 0, 30), LAMP, "#D07A28", "#FFE9B0", away=(-3, -4), towards=(2, 2), line=0)
    d.part(ellipse(0, 0, 22), "#173D4A", line=2)
    for shape in (box(-14, -4, 28, 8, 2), box(-4, -14, 8, 28, 2)):
        d.fill(shape, CREAM)
    return d.finish(2.5)


def warning(lit):
    """A lamp that says "!", or one that went out and cracked."""
    d = Drawing(50, 50, origin=(25, 46), scale=.205)

    def inside():
        if lit:
            d.fill(smooth("-13,-124! 13,-124! 7,-66! -7,-66!"), INK)
            d.fill(ellipse(0, -46, 11), INK)
        else:
            d.stroke(polyline("22,-146 -6,-112 18,-88 -14,-62 4,-40 -8,-14"), 10, INK)
            d.stroke(polyline("18,-88 46,-74 58,-82"), 8, INK)

    wick.lamp(d, dimmed(LAMPLIGHT, 0 if lit else .85), .7 if lit else .35, inside=inside)
    return d.finish(2)


# Behind everything: quiet, so that text and figures stand out.

def tile(dye, shift):
    """Lanterns on a ground that has no end: what leaves at one side comes in at the other."""
    d, size = Drawing(256, 256), 256
    d.fill(box(0, 0, size, size), dye)
    hung = ((46, 18, 1.35, -7), (170, 4, 1.0, 6), (110, 92, 1.5, 4), (222, 112, 1.25, -5), (30, 150, 1.05, 8),
            (168, 186, 1.15, -4), (86, 206, .8, 3))
    for i, (x, y, scale, turn) in enumerate(hung):
        for across_by in (-size, 0, size):
            for down_by in (-size, 0, size):
                with d.moved(x + across_by, y + down_by, turn, scale):
                    d.fill(town.LANTERNS[(i + shift) % 3], mix(dye, WHITE, .06))
                    d.fill(smooth("-7,48 -10,38 0,18! 10,38 7,48"), mix(dye, WHITE, .12))
                    d.fill(box(-13, 0, 26, 6, 3), mix(dye, INK, .1))
    return d


def backdrop():
    """The Great Lens, far away in the fog, behind a figure that is being edited."""
    d = Drawing(1280, 720)
    d.fill(box(0, 0, 1280, 720), "#46586A")
    for i in range(7):
        d.fill(ring(640, 360, 690 - 92 * i, 28, .035, i * .11), mix("#46586A", "#DCE8EE", .022 * (i + 1)))
    return d


def noise():
    """Three channels without anything coarse in them, so that a blur that is jittered by them shows no spots. It has no
    seams, since what is coarse is taken out of its waves, which go round."""
    chance, size = np.random.default_rng(256), 256
    wave = np.fft.fftfreq(size)
    fine = np.clip(np.hypot(wave[:, None], wave) / .5, 0, 1) ** 1.5
    channels = []
    for _ in range(3):
        field = np.fft.ifft2(np.fft.fft2(chance.standard_normal((size, size))) * fine).real
        order = np.argsort(field, axis=None)
        levels = np.empty(size * size, np.uint8)
        levels[order] = np.arange(size * size) // size  # every value equally often
        channels.append(levels.reshape(size, size))
    return Image.fromarray(np.dstack(channels), "RGB")


if __name__ == "__main__":
    signs = [cell() for _ in range(5)]
    for d, draw in zip(signs, (chart, character, stage, window, gear)):
        draw(d)
        uncut(d.finish(4.5, rim=rgba("#FFF3C0", .7), rim_width=2), draw.__name__)
    save_picture("editors/icons", strip(signs))
    save_picture("editors/new", plus())
    for name, lit in (("warning", True), ("error", False)):
        save_picture(f"editors/warnings/{name}", warning(lit))
    save_picture("editors/bgs/charter", tile("#3F858B", 0), 1)
    save_picture("editors/bgs/default", tile("#41637F", 1), 1)
    save_picture("editors/character/WOAH", backdrop(), 1)
    write_png("../shaders/noise256", noise(), 1)
