#!/usr/bin/python3
"""The title screen: the pier by night, the logo over it, Morrow on the left, Wick on the right."""
import morrow
import stage
import wick
from kit import *
from logo import logo

CHEER = {**wick.SINGS[2], "mouth": "laugh", "flame": 1.75}
CHEER_LOW = {**CHEER, **dict(squash=1.02, hip=(0, 0), head=(0, 12), left_hand=(-182, -274), left_elbow=(-138, -186),
                             right_hand=(182, -274), right_elbow=(138, -186), flame=1.3, handle=8, tilt=-3)}
HAIL = {**morrow.SINGS[0], **dict(mouth="laugh", lid=.34)}
HAIL_LOW = {**HAIL, **dict(squash=.95, hip=(-12, 8), fore=(14, 72), hind=(44, 80), head=(-12, 16), antennae=24, bell=22,
                           left_hand=(-184, -352), left_elbow=(-100, -306), staff_hand=(90, -252),
                           staff_elbow=(106, -314))}


def back():
    """Sky, Lens and town. What lies before them comes from the stage's own pictures."""
    d = Drawing(stage.WIDTH, stage.SHORE + 30)
    d.stamp(stage.sky())
    for i in range(len(stage.LENS)):
        d.stamp(stage.lens(i), stage.MIDDLE, 338)
    for look in stage.STREETS.values():
        d.stamp(stage.street(*look))
    d.glow(1086, 430, 330, LAMP, .4)
    d.glow(stage.MIDDLE, 232, 430, "#FFB347", .3, flat=.5)
    return d


def dancer(draw, pose, scale, rim):
    d = Drawing(860, 640, origin=(430, 620), scale=scale)
    draw(d, pose)
    return d.finish(rim=rim)


def prompt(glow, pressed=False):
    """The game puts the picture 100 pixels from the left edge: the words are in the middle of the screen."""
    look = dict(top=WHITE, bottom="#FFFBE8" if pressed else "#FFE199", side="#E0672F" if pressed else "#C4552B")
    words, size = "PRESS ENTER TO BEGIN", dict(pen=22, gap=16)
    text = lettering(words, 36, **look, **size, contour=5, deep=4, room=40)
    if glow:
        text.halo("#FFD26A", 24, 7, glow)
    d = Drawing(1080, 124)
    d.stamp(text, 540 - text_width(words, 36, **size) / 2, 43)
    return d


def weather_vane():
    """The partner's sign: the word turns with the wind."""
    d = Drawing(560, 330, origin=(280, 150))
    d.part(box(-7, 20, 14, 150, 5), *IRON, away=(-5, 0), towards=(3, 0))
    for x, letter in ((-92, "W"), (92, "E")):
        d.rope(strokes((0, 98, x * .8, 98)), 7, BRASS.main, edge=3)
        with d.moved(x - GLYPHS[letter][0] * .16, 82, scale=.32):
            write(d, letter, 46, INK)
            write(d, letter, 24, CREAM)
    d.part(ellipse(0, 98, 15), *BRASS, away=(-5, -5), towards=(3, 3))
    d.part(smooth("-46,172! -30,154 30,154 46,172!"), *IRON, away=(0, -6), towards=(0, 3))
    d.part(smooth("-250,38! -196,38! -184,46! 206,46! 206,24! 256,54! 206,84! 206,62! -184,62! -196,70! -250,70! "
                  "-232,54!"), *BRASS, away=(0, -8), towards=(0, 4))
    with d.moved(0, -62, scale=.72):
        wick.flame(d, 78, 26, LAMPLIGHT)  # it blows where the arrow points
    d.part(ellipse(0, -56, 13), *BRASS, away=(-5, -5), towards=(3, 3))
    d.finish(5, rim=rgba(WHITE, .5), rim_width=2)
    word = lettering("BREVANE", 66, WHITE, "#A6E1F2", "#1E4C86", contour=6, deep=8, dance=.5)
    d.stamp(word, -text_width("BREVANE", 66) / 2, -34)
    return d


if __name__ == "__main__":
    save_picture("menus/titlescreen/town", back(), 2)
    # On the beat it is 4 % larger; between beats the Lens turns and the flame flickers.
    sheet = Sheet("menus/titlescreen/logo")
    looks = [(1.04, 0), (1.028, 7), (1.01, -5), (.996, 4), (1, -8), (1, 6), (1, -3), (1, 8)]
    drawings = []
    for i, (size, sway) in enumerate(looks):
        cell = Drawing(880, 390, origin=(440, 195))
        cell.stamp(logo(.55 * size, 3.75 * i, sway))
        drawings.append(cell)
    sheet.add("beat", drawings[:4]).add("burn", drawings[4:]).save()
    for name, draw, scale, rim, high, low in (
            ("wick", wick.draw, .8, rgba("#FFE7A8", .85), CHEER, CHEER_LOW),
            ("morrow", morrow.draw, .75, rgba("#BFF3E6", .8), HAIL, HAIL_LOW)):
        Sheet(f"menus/titlescreen/{name}").add("beat", [dancer(draw, between(high, low, depth), scale, rim)
                                                        for depth in IDLE]).save()
    breath = [prompt(.9 * glow) for glow in (0, .25, .5, .75, 1)]
    lit = [prompt(glow, True) for glow in (1.5, 1)]
    Sheet("menus/titlescreen/titleEnter").add(
        "Press Enter to Begin", [breath[i] for i in (0, 1, 2, 3, 4, 3, 2, 1) for _ in range(4)]).add(
        "ENTER PRESSED", [lit[i] for i in (0, 1) for _ in range(4)]).save()
    save_picture("menus/titlescreen/brevane_logo", weather_vane())
