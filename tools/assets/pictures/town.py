"""Lowlight by night, cut from paper: no ink lines, but each layer has a light upper edge and throws a soft shadow on
the one behind. The houses are lanterns too. Used by the stage and by the menus."""
import math
import random

import numpy as np
from scipy import ndimage

from kit import *

SHADOW = "#06121F"


def paper(layer, edge=None, shadow=.3, blur=8, fall=4):
    """Makes what is drawn on a layer a sheet of paper that lies a little above the next."""
    pixels = layer.pixels
    alpha = pixels[:, :, 3]
    if edge:
        share = (alpha * (1 - shifted(alpha, 0, 1.6 * FINE)) * rgba(edge)[3])[:, :, None]
        pixels[:, :, :3] = pixels[:, :, :3] * (1 - share) + np.array(rgba(edge)[:3], np.float32) * share
    if shadow:
        below = ndimage.gaussian_filter(shifted(alpha, 0, fall * FINE), blur * FINE) * shadow
        pixels = over(pixels, tinted(below, SHADOW))
    layer.pixels = pixels
    return layer


def house(d, x, y, width, height, paint, window, chance, lit=.6, stilts=0):
    """Wider at the top than at the ground, a flared roof, a chimney with a flame. (x, y) is where it stands."""
    roof, overhang = width * chance.uniform(.45, .95), width * .68
    top = y - height
    d.fill(polygon([(x - width * .42, y), (x + width * .42, y), (x + width * .5, top), (x - width * .5, top)]), paint)
    d.fill(smooth([(x - overhang, top + 3, 1), (x - width * .3, top - roof * .35), (x - width * .13, top - roof, 1),
                   (x + width * .13, top - roof, 1), (x + width * .3, top - roof * .35), (x + overhang, top + 3, 1)]),
           paint)
    d.fill(box(x - width * .09, top - roof - width * .16, width * .18, width * .2, 2), paint)
    with d.moved(x, top - roof - width * .14, scale=width * .0085):
        d.fill(smooth("-9,0 -13,-12 -5,-26 2,-44! 8,-26 13,-12 9,0"), window)
    for side in (-.34, 0, .34) if stilts else ():
        d.fill(box(x + side * width - 2, y - 2, 4, stilts, 1), paint)
    for row in range(max(1, int(height / (width * .42)))):
        for side in (-.24, .24) if width > 34 else (0,):
            if chance.random() < lit:
                size, high, at = width * .17, width * .24, top + width * .16 + row * width * .42
                if at + high < y - 4:
                    d.fill(_window(x + side * width, at, size, high), window)


def _window(x, y, width, height):
    def path(c):
        c.new_sub_path()
        c.arc(x, y + width / 2, width / 2, math.pi, 0)
        c.line_to(x + width / 2, y + height)
        c.line_to(x - width / 2, y + height)
        c.close_path()

    return path


def row(d, seed, left, right, middle, ground, heights, widths, paint, window, scale=1, lit=.6, stilts=40):
    """A street that is lowest in the middle, so that the eye goes there."""
    chance, x = random.Random(seed), left
    while x < right:
        width, away = chance.uniform(*widths) * scale, min(1.2, abs(x - middle) / 640)
        height = (heights[0] + (heights[1] - heights[0]) * (chance.random() * .45 + .75 * away ** 1.3)) * scale
        house(d, x, ground, width, height, paint, window, chance, lit, stilts)
        x += width * chance.uniform(1.0, 1.5)


# Shapes of paper lanterns, hung by their tops at (0, 0).
LANTERNS = [smooth("-12,6 12,6 26,22 26,40 12,56 -12,56 -26,40 -26,22"), polygon("-15,8 15,8 22,50 -22,50"),
            smooth("0,4! 24,24 14,44 0,60! -14,44 -24,24")]


def lantern(d, shape, light):
    """The only things on a string that have a line: they hang close to the singers."""
    d.stroke(strokes((0, -14, 0, 2)), 3, INK)
    d.part(LANTERNS[shape], radial(0, 32, 32, (0, WHITE), (.4, light.pale), (1, light.main)), line=2.5)
    if shape == 0:
        for x in (-11, 0, 11):
            d.stroke(line([(x * .5, 6), (x * 1.25, 31), (x * .5, 56)]), 1.6, rgba(light.deep, .7))
    d.fill(box(-14, 1, 28, 7, 3), INK)
    if shape < 2:
        d.fill(box(-12, 52, 24, 6, 3), INK)
    d.stroke(strokes((0, 59, 0, 74)), 3, light.deep)


def folk(d, kind, flame, squash=1.0, flicker=0.0):
    """A townsperson from behind: a dark lantern with a lit edge. (0, 0) is where the shoulders end."""
    dark, side, edge = "#0C2231", "#1B4656", rgba("#E8A860", .55)
    with d.moved(scale=(2 - squash, squash)):
        d.fill(smooth("-62,60! -58,-10 -30,-30 30,-30 58,-10 62,60!"), "#0A1B28")
        body, cap = [(smooth("-44,-34 -52,-66 -34,-92 34,-92 52,-66 44,-34 0,-24"),
                      smooth("-50,-88! -16,-112 16,-112 50,-88!")),
                     (polygon("-34,-28 -44,-92 44,-92 34,-28"), smooth("-54,-90! -10,-118 10,-118 54,-90!")),
                     (smooth("-30,-28 -50,-60 -30,-94 30,-94 50,-60 30,-28"), box(-28, -104, 56, 14, 5))][kind]
        d.part(body, across(-50, 0, 50, 0, side, dark, side), line=0, inside=lambda: d.stroke(body, 7, edge))
        if kind == 2:
            for y in (-78, -62, -46):
                d.stroke(strokes((-46, y, 46, y)), 2.5, "#0A1B28")
        d.part(cap, dark, line=0, inside=lambda: d.stroke(cap, 6, edge))
        d.fill(box(-11, -122, 22, 24, 3), dark)
        with d.moved(0, -120, scale=(1, 1 + flicker)):
            tip = 2 + 8 * flicker, -44, 1
            d.fill(smooth([(-9, 0), (-13, -12), (-5, -26), tip, (8, -26), (13, -12), (9, 0)]), flame)
            d.fill(smooth("-4,0 -6,-9 0,-24! 6,-9 4,0"), WHITE)
