#!/usr/bin/python3
"""What the chart editor shows around its grid: the events' icons and lane, the strumlines' headers, the bin."""
import math

import cairo

from kit import *

STEP = 40  # pixels of the grid


def hollow(d, path):
    """Takes out of a shape what the path covers."""
    d.c.save()
    d.c.set_operator(cairo.OPERATOR_DEST_OUT)
    d.fill(path, INK)
    d.c.restore()


# The events' icons: one cream shape each, with lines of two pixels, about the middle of 20 x 20.

def braces(d):
    for flip in (False, True):
        with d.moved(flip=flip):
            d.stroke(line("-3.5,-7.5 -5.6,-6.2 -5.8,-2.6 -8,0! -5.8,2.6 -5.6,6.2 -3.5,7.5"), 2.2, CREAM)
    for y in (-2.5, 2.5):
        d.fill(ellipse(0, y, 1.4), CREAM)


def camera(d):
    d.fill(box(-9, -6, 12, 12, 3), CREAM)
    d.fill(polygon("4,-1.5 9,-5.5 9,5.5 4,1.5"), CREAM)


def lens(*marks):
    def draw(d):
        d.stroke(ellipse(-1.5, -1.5, 6.3), 2.2, CREAM)
        d.stroke(strokes((3.6, 3.6, 7.4, 7.4)), 3, CREAM)
        for x, y, width, height in marks:
            d.fill(box(x, y, width, height), CREAM)

    return draw


def star(d):
    d.fill(polygon([(math.sin(i * math.pi / 8) * r, -math.cos(i * math.pi / 8) * r)
                    for i, r in enumerate([9.6, 3.4, 6.4, 3.4] * 4)]), CREAM)


def metronome(d):
    d.fill(polygon("-3,-9 3,-9 7,9 -7,9"), CREAM)
    hollow(d, polygon("-2.4,4 2.4,4 2.9,6 -2.9,6"))
    d.c.save()
    d.c.set_operator(cairo.OPERATOR_DEST_OUT)
    d.stroke(strokes((0, 3, 7, -8)), 4.4, INK)
    d.c.restore()
    d.stroke(strokes((0, 2.4, 7, -8)), 1.8, CREAM)


def chevrons(d):
    for y in (-6, 1):
        d.stroke(polyline([(-6.5, y), (0, y + 5.5), (6.5, y)]), 2.8, CREAM)


def masks(d):
    """One laughs, the other behind it doesn't."""
    face = smooth("-5.5,-5! 0,-4 5.5,-5! 5.2,2 0,6.5 -5.2,2")
    with d.moved(2.9, -2.3, 10, .9):
        d.stroke(face, 1.8, CREAM)
        d.fill(ellipse(2.6, -1, 1.2), CREAM)
    with d.moved(-3, 2.2, -8, .96):
        hollow(d, smooth("-7.2,-6.6! 0,-5.6 7.2,-6.6! 6.8,3 0,8.4 -6.8,3"))
        d.fill(face, CREAM)
        for x in (-2.3, 2.3):
            hollow(d, ellipse(x, -1.2, 1.2, 1.4))
        hollow(d, smooth("-2.8,1.6! 0,2.4 2.8,1.6! 0,4.6"))


def triangle(d):
    d.fill(smooth("-5,-8.5! 8.5,0! -5,8.5!"), CREAM)


def question(d):
    with d.moved(-3.7, -7.2, scale=.145):
        write(d, "?", 20, CREAM)


EVENTS = {"VScript Call": braces, "Camera Movement": camera, "Camera Flash": star, "BPM Change": metronome,
          "Add Camera Zoom": lens((-4.5, -2.5, 6, 2), (-2.5, -4.5, 2, 6)),
          "Camera Modulo Change": lens((-4, -4.5, 2, 6), (-1, -4.5, 2, 6)),
          "Scroll Speed Change": chevrons, "Alt Animation Toggle": masks, "Play Animation": triangle,
          "Unknown": question}


def event(draw):
    d = Drawing(20, 20, origin=(10, 10))
    draw(d)
    return d


# The grid's furniture.

def lane():
    """Two steps, repeated for the length of the song."""
    d = Drawing(STEP, 2 * STEP)
    for i, paint in enumerate(("#1A3B4A", "#21495A")):
        d.fill(box(0, i * STEP, STEP, STEP), mix(paint, LAMP, .05))
        d.fill(box(0, i * STEP, STEP, 1), mix(paint, LAMP, .2))
    return d


def headers():
    """One column of the strip behind the strumlines' headers; the game makes it as wide as the window."""
    d = Drawing(1, 120)
    for y, height, paint in ((0, 118, "#143643"), (118, 1, "#58B0A6"), (119, 1, INK)):
        d.fill(box(0, y, 1, height), paint)
    return d


def handle():
    d = Drawing(72, 10)
    d.fill(box(0, 0, 72, 10, 5), INK)
    d.fill(box(2, 2, 68, 6, 3), CREAM)
    return d


def padlock(shut):
    d = Drawing(71, 71, origin=(35.5, 37.5))
    colours = (LAMP, "#D07A28", "#FFE9B0") if shut else (CREAM, "#C7AE86", WHITE)
    with d.moved(0, -5 if shut else -9):
        d.rope(line("-13,14 -13,-7 -9,-16 0,-20 9,-16 13,-7 13,14" if shut else
                    "-13,14 -13,-7 -9,-16 0,-20 9,-16 13,-7 13,-5"), 6.5, IRON.light, edge=2)
    d.part(box(-23, -3, 46, 31, 7), *colours, away=(-4, -5), towards=(2.5, 2.5), line=2)
    d.fill(ellipse(0, 9, 4.6), INK)
    d.fill(polygon("-2.4,10 2.4,10 3.4,19 -3.4,19"), INK)
    return d.finish(2)


def deleter():
    """White, since the game dyes both."""
    d = Drawing(44, 50, origin=(22, 27))
    with d.moved(0, -13, -7):
        d.stroke(line("-5,-4 -4,-8 4,-8 5,-4"), 3, WHITE)
        d.part(box(-17, -4, 34, 7, 3), WHITE, "#BFBFBF", away=(0, -3), line=1.5)
    d.part(smooth("-14,-6! 14,-6! 11.5,19! -11.5,19!"), WHITE, "#BFBFBF", away=(-4, 0), line=1.5)
    for x in (-5.5, 0, 5.5):
        d.stroke(strokes((x, -1, x * .85, 14)), 2, INK)
    return d.finish(1.5)


def aim():
    d = Drawing(52, 52, origin=(26, 26))
    d.stroke(ellipse(0, 0, 21), 4, WHITE)
    return d.finish(1)


PICTURES = {"charter/events-grid": lane(), "charter/strumline-info-bg": headers(), "charter/strumline-drag": handle(),
            "charter/lock-strumline": strip([padlock(True), padlock(False)]), "deleter": deleter(),
            "deleter circle": aim(), **{f"charter/event-icons/{name}": event(draw) for name, draw in EVENTS.items()}}

if __name__ == "__main__":
    for name, picture in PICTURES.items():
        save_picture(f"editors/{name}", picture, 1)
