#!/usr/bin/python3
"""The other pause screen, which few will ever see: the pier in the rain, and Oona asleep on her post."""
import math
import random

import cairo

import oona
import stage
from kit import *
from signs import sign

ASLEEP = {**oona.REST, **dict(squash=.92, bend=-6, cord=6, fans=(.2, .2), hands=(-108, -52, 108, -52),
                              elbows=(-126, -104, 126, -104), legs=(4, -4), eyes="shut", mouth="o")}
RISE = 104  # the pier lies higher than in a song, so that she stands above the buttons


def rainy_night():
    d, rain = Drawing(1280, 720), random.Random(11)
    for layer in (stage.sky(), *(stage.street(*look) for look in stage.STREETS.values()), stage.sea(0)):
        d.stamp(layer, 0, -RISE)
    for x in (186, 1094):
        d.stamp(stage.pole(), x, stage.PIER - RISE)
    for layer in (stage.ropes(), stage.pier()):
        d.stamp(layer, 0, -RISE)
    # One dye over everything: the lamps are out of oil.
    d.c.set_operator(cairo.OPERATOR_MULTIPLY)
    d.fill(box(0, 0, 1280, 720), "#4E74A8")
    d.c.set_operator(cairo.OPERATOR_OVER)
    d.glow(640, 330, 420, "#7FB2DD", .3)
    for _ in range(260):
        x, y, length = rain.uniform(-40, 1320), rain.uniform(-40, 720), rain.uniform(24, 60)
        d.stroke(strokes((x, y, x - length * .22, y + length)), 1.6, rgba("#BFE0F2", rain.uniform(.12, .4)))
    for _ in range(46):
        x, y = rain.uniform(0, 1280), rain.uniform(stage.PIER - RISE + 16, 720)
        d.stroke(ellipse(x, y, 9 + (y - 450) * .03, 2.6), 1.5, rgba("#BFE0F2", .35))
    d.fill(ellipse(640, 484, 130, 13), rgba("#050D1A", .5))
    return d


def asleep(breath):
    d = Drawing(560, 480, origin=(280, 455), scale=.76)
    oona.draw(d, {**ASLEEP, "squash": .92 + .035 * breath, "cord": 6 - 3 * breath}, dim=.25)
    return d.finish(5, rim=rgba("#CDE8FF", .7))


if __name__ == "__main__":
    save_picture("menus/pauseAlt/pauseBG", rainy_night(), 2)
    Sheet("menus/pauseAlt/bfLol").add("funnyThing", [asleep(math.sin(2 * math.pi * i / 6)) for i in range(6)]).save()
    buttons = Sheet("menus/pauseAlt/pauseUI", (300, 104))
    for plain, chosen, word in (("bluereplay", "yellowreplay", "AGAIN"), ("bluecancel", "cancelyellow", "LEAVE")):
        for name, lit in ((plain, False), (chosen, True)):
            button = sign(word, 300, 104, lit, 44)
            # The game puts both too far to the right: they are drawn 60 pixels beside their places.
            button.origin = button.origin[0] + 210, button.origin[1] + 104
            buttons.add(name, [button])
    buttons.save()
