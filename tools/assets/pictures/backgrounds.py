#!/usr/bin/python3
"""What lies behind the menus, and the wipe between two screens.

The backgrounds are one drawing in three dyes. The game shows them a little enlarged, so nothing that matters comes near
the edges, and quiet in the middle, where the text stands.
"""
import random

import oona
import town
import wick
from kit import *

WIDTH, HEIGHT = 1280, 720
DYES = {"warm": ("#8E3B2E", "#C9602F", "#F09A3E", "#FFD47A"), "blue": ("#12315C", "#1D5A96", "#3C97CF", "#A6E1F2"),
        "grey": ("#5E5E5E", "#8C8C8C", "#B9B9B9", "#EDEDED")}  # dark, middle, light, glow


def sheet_of_paper(draw, **look):
    layer = Drawing(WIDTH, HEIGHT)
    draw(layer)
    return town.paper(layer, **look)


def rings(count=7):
    """The Great Lens, from the outer ring to the inner one: (radius, turn)."""
    return [(HEIGHT * (.98 - .125 * i), i * .11) for i in range(count)]


def background(dye):
    dark, middle, light, glow = DYES[dye]
    d = Drawing(WIDTH, HEIGHT)
    d.fill(box(0, 0, WIDTH, HEIGHT), down(0, HEIGHT, mix(middle, light, .25), mix(dark, middle, .6)))
    for i, (radius, turn) in enumerate(rings()):
        paint = mix(middle, light, .12 + .13 * i)
        disc = ring(640, 360, radius, 28, .035, turn)
        d.stamp(sheet_of_paper(lambda l: l.fill(disc, paint), shadow=.14, blur=9, fall=3))
    d.stamp(sheet_of_paper(lambda l: _lanterns(l, dark, middle, light, glow), shadow=.12, blur=6))
    for seed, tone, ground, heights, widths in ((5, .8, 698, (20, 120), (58, 88)), (9, .5, 734, (10, 110), (80, 124))):
        def street(l):
            town.row(l, seed, -40, WIDTH + 80, 640, ground, heights, widths, mix(dark, middle, tone),
                     mix(light, middle, .25), lit=.5, stilts=0)
            l.fill(box(0, ground - 1, WIDTH, HEIGHT), mix(dark, middle, tone))
        d.stamp(sheet_of_paper(street, edge=rgba(light, .6), shadow=.18, blur=10, fall=-4))
    return d


def _lanterns(d, dark, middle, light, glow):
    """A few rise at the edges."""
    rising = ((58, 115, 1.5, -6), (173, 274, 1.05, 7), (70, 418, .93, 3), (1222, 144, 1.57, 6), (1114, 288, 1.08, -7),
              (1216, 403, .9, -2), (1024, 94, .82, 5))
    for i, (x, y, size, turn) in enumerate(rising):
        with d.moved(x, y, turn, size):
            d.fill(town.LANTERNS[i % 3], radial(0, 40, 34, mix(glow, WHITE, .45), mix(light, glow, .5)))
            d.fill(box(-14, 0, 28, 8, 3), mix(dark, middle, .75))
            d.fill(smooth("-6,50 -10,40 0,18! 10,40 6,50"), mix(light, glow, .15))
            d.stroke(strokes((0, 56, 0, 70)), 3, mix(dark, middle, .75))


def with_friends(d):
    """Oona and Wick beside the main menu's boards, within what is seen: x from 84 to 1196, y from 47 to 673. The
    version is written below the quay."""
    d.glow(1062, 450, 290, "#FFE9A0", .45, add=True)
    d.glow(212, 430, 250, "#FFE9A0", .3, add=True)

    def quay(l):
        for x in (110, 280):
            l.fill(box(x, 558, 26, 172, 4), "#5E2430")
        l.fill(box(-20, 556, 354, 26, 5), "#7C2F33")

    d.stamp(sheet_of_paper(quay, edge=rgba("#FFC27A", .8), shadow=.25, blur=10, fall=-3))
    friend = Drawing(400, 420, origin=(200, 400), scale=.57)
    oona.draw(friend, {**oona.SINGS[2], **dict(
        squash=1, cord=16, swing=-9, bend=14, hands=(-150, -112, 176, -234), elbows=(-164, -170, 172, -150),
        fans=(.7, .62), tassels=4, spread=8, legs=(-4, -30), knees=(-30, -14), mouth="smile")})
    d.stamp(friend.finish(4.5, rim=rgba("#FFF3C0", .8)), 218, 558)
    hero = Drawing(400, 600, origin=(200, 580), scale=.84)
    wick.draw(hero, wick.REST)
    d.stamp(hero.finish(rim=rgba("#FFE7A8", .85)), 1060, 706)
    return d


def clear_rings():
    """For a running screen behind a menu: only the rings' edges."""
    d = Drawing(WIDTH, HEIGHT)
    for radius, turn in rings():
        d.fill(ring(640, 360, radius, 28, .035, turn), rgba(WHITE, .16))
    return d


def wipe():
    """It comes down over the screen: night above, and roofs whose lamps lead the way. The game stretches it to the
    screen, lets black follow above it, and shows it upside down on the way out."""
    d, black, roofs = Drawing(WIDTH, HEIGHT), "#000000", random.Random(4)
    d.fill(box(0, 0, WIDTH, 536), black)
    with d.moved(0, 470, scale=(1, -1)):
        x = -20
        while x < WIDTH + 40:
            width = roofs.uniform(70, 110)
            town.house(d, x, 0, width, roofs.uniform(70, 140), black, LAMP, roofs, lit=.55)
            x += width * 1.05
    return d


if __name__ == "__main__":
    save_picture("menus/menuBG", with_friends(background("warm")), 2)
    save_picture("menus/menuBGBlue", background("blue"), 2)
    save_picture("menus/menuDesat", background("grey"), 2)
    save_picture("menus/menuTransparent", clear_rings())
    save_picture("menus/transitionSpr", wipe())
