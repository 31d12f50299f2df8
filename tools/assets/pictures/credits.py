#!/usr/bin/python3
"""Portraits of the credits. The game shows them in a circle, half as large as they are drawn."""
import hud
import morrow
import stage
from kit import *

SIZE = 192


def disc(paints):
    """Rings of the Lens in the colours of whoever stands before it."""
    d = Drawing(SIZE, SIZE, origin=(SIZE / 2, SIZE / 2))
    d.fill(box(-SIZE / 2, -SIZE / 2, SIZE, SIZE), paints[0])
    for i, paint in enumerate(paints[1:]):
        d.fill(ring(0, 0, 92 - 26 * i, 20, .05, i * .11), paint)
    return d


def face(icon, paints, middle, scale):
    """"middle" is how low the face's middle lies in the icon's cell."""
    d = disc(paints)
    icon.finish(3.5, rim=rgba("#FFF3C0", .8), rim_width=2)
    d.stamp(icon, (icon.origin[0] - 75) * scale, (icon.origin[1] - middle) * scale, scale)
    return d


def thing(draw, paints, scale):
    d, figure = disc(paints), Drawing(SIZE, SIZE, origin=(SIZE / 2, SIZE / 2), scale=scale)
    draw(figure)
    d.stamp(figure.finish(5, rim=rgba(WHITE, .6), rim_width=2))
    return d


def bell(d):
    with d.moved(0, -26):
        morrow.bell(d)


def letters(d):
    with d.moved(-32, -50):
        write(d, "A", 25, down(-8, 108, WHITE, LAMP))


def pixels(d):
    """The same letter, in squares."""
    for y, row in enumerate((".###.", "#...#", "#...#", "#####", "#...#", "#...#")):
        for x, dot in enumerate(row):
            if dot == "#":
                d.fill(box(x * 19 - 47.5, y * 19 - 57, 19.5, 19.5), mix(WHITE, LAMP, y / 5))


WARM, PURPLE, GREEN = ("#8E3B2E", "#C9602F", "#F09A3E", "#FFD47A"), ("#2A1A5C", "#4A2C8C", "#7C4DC9", "#B58CFF"), \
    ("#14543F", "#2E8B57", "#5DB85A", "#C9F08A")
NIGHT_SKY = stage.LENS[0], stage.LENS[2], stage.LENS[4], stage.LENS[6]

if __name__ == "__main__":
    save_picture("credits/wick", face(hud.wick_icon(3, flame=.4, bend=8), WARM, 60, 1.45))
    save_picture("credits/morrow", face(hud.morrow_icon(14), PURPLE, 60, 1.22))
    save_picture("credits/oona", face(hud.oona_icon(eyes="open"), GREEN, 60, 1.25))
    save_picture("credits/band", thing(bell, NIGHT_SKY, 1.6))
    save_picture("credits/letters", thing(letters, NIGHT_SKY, 1))
    save_picture("credits/pixels", thing(pixels, NIGHT_SKY, 1))
