#!/usr/bin/python3
"""What lies over a song: ratings, combo, count-in, health bar and the faces beside it."""
from types import SimpleNamespace

import morrow
import oona
import wick
from kit import *

RATINGS = {"sick": ("BLAZE!", "#FFFBE0", LAMP, "#E0472F"), "good": ("BRIGHT", "#F2FFC8", "#8BE04E", "#237A45"),
           "bad": ("DIM", "#D6F1FF", "#5AA9D6", "#1E4C86"), "shit": ("SMOKE", "#DDE3E6", "#8796A3", "#3F4A63")}
COUNT = {"ready": ("READY", 112, WHITE, "#CDF3FF", "#1E4C86"), "set": ("SET", 126, "#FFFBE0", LAMP, "#C4552B"),
         "go": ("GLOW!", 140, WHITE, "#FFB14A", "#B01744")}
GOLD = dict(top=WHITE, bottom="#FFD978", contour=8, side="#C4552B")


def digit(character):
    """All of one width: they stand 43 pixels apart at half their size."""
    letter = lettering(character, 78, deep=8, **GOLD)
    cell = Drawing(90, letter.height)
    cell.stamp(letter, 45 - letter.width / 2 + letter.origin[0], letter.origin[1])
    return cell


def combo():
    """The game puts this picture's corner on the rating and the digits below it; the word belongs behind the digits."""
    word = lettering("COMBO", 46, deep=6, **{**GOLD, "contour": 6})
    cell = Drawing(word.width + 46, word.height + 123)
    cell.stamp(word, 46 + word.origin[0], 123 + word.origin[1])
    return cell


def bar():
    """The fill lies 4 pixels inside the edge, and the game draws it flat."""
    frame = Drawing(600, 20)
    frame.fill(box(0, 0, 600, 20, 5), INK)
    frame.fill(box(1, 1, 598, 18, 4), down(0, 20, BRASS.light, BRASS.main, BRASS.shade))
    frame.fill(box(3, 3, 594, 14), INK)
    return frame


def keycap(width):
    """For a letter of the keyboard, or a word, written by the game."""
    key = Drawing(width + 14, 60, origin=(width / 2 + 7, 28))
    key.part(box(-width / 2, -20, width, 46, 9), BRASS.main, line=0)
    key.part(box(-width / 2, -21, width, 39, 9), down(-21, 18, WHITE, CREAM), line=2)
    return key.finish(4)


# Normal, losing, winning. Faces end at row 106, since the score line runs below. They look to the right: the game
# mirrors the player's.

def wick_icon(tilt, dim=0.0, **look):
    cell = Drawing(150, 150, origin=(75, 102), scale=.41)
    with cell.moved(0, 0, tilt, flip=True):
        wick.head(cell, SimpleNamespace(**{**wick.REST, "look": (-4, 0), **look}), dimmed(LAMPLIGHT, dim), dim,
                  handle=False)
    return cell


def morrow_icon(turn, tilt=2, **look):
    cell = Drawing(150, 150, origin=(75, 74), scale=.66)
    with cell.moved(0, 0, tilt):
        morrow.antennae(cell, turn, .46)
        morrow.head(cell, SimpleNamespace(**{**morrow.REST, **look}), LAMPLIGHT)
    return cell


def oona_icon(dim=0.0, **look):
    pose = SimpleNamespace(**{**oona.REST, "spread": 6, **look})
    cell = Drawing(150, 150, origin=(75, 125), scale=.35)
    oona.figure(cell, pose, *oona.ribs(pose), dimmed(oona.PAPER, dim), limbs=False)
    return cell


def townsperson(dim=0.0, mouth="-18,-54 3,-46 24,-54"):
    """Any plain lantern head, where a character has no face of its own."""
    cell, light = Drawing(150, 150, origin=(75, 102), scale=.43), dimmed(LAMPLIGHT, dim)
    if not dim:
        with cell.moved(0, -178):
            wick.flame(cell, 26, 4, light)
    cell.part(box(-22, -184, 44, 26, 5), *BRASS, away=(-5, -5), towards=(3, 3))
    cell.part(smooth("-68,-146! 68,-146! 84,-24! -84,-24!"),
              radial(0, -80, 116, (0, WHITE), (.4, light.pale), (.8, light.main), (1, light.deep)),
              rgba(light.deep, .5))
    for x in (-1, 1):
        cell.rope(strokes((68 * x, -142, 82 * x, -26)), 9, BRASS.main, edge=3)
    cell.part(smooth("-96,-138! -40,-152 -28,-168 28,-168 40,-152 96,-138!"), *BRASS, away=(-4, -7), towards=(3, 4))
    cell.part(box(-96, -30, 192, 26, 9), *BRASS, away=(0, -9), towards=(0, 4))
    for x in (-26, 32):
        if dim:
            cell.stroke(strokes((x - 12, -92, x + 12, -92)), 9, INK)
        else:
            cell.fill(ellipse(x, -90, 11, 18), INK)
            cell.fill(ellipse(x - 4, -96, 4, 6), WHITE)
    cell.stroke(line(mouth), 8, INK)
    return cell


ICONS = {
    "bf": [wick_icon(3, flame=.4, bend=8), wick_icon(-8, .6, eyes="shut", mouth="wavy", flame=.2),
           wick_icon(7, eyes="happy", mouth="laugh", flame=.45, bend=-6)],
    "dad": [morrow_icon(14), morrow_icon(46, -8, eyes="shut", mouth="wavy"),
            morrow_icon(6, 5, lid=.16, mouth="laugh")],
    "gf": [oona_icon(eyes="open"), oona_icon(.45, squash=.84, bend=-8, mouth="sad", eyes="worried"),
           oona_icon(squash=1.03, bend=8, mouth="laugh")],
    "face": [townsperson(), townsperson(.6, "-18,-46 3,-54 24,-46"), townsperson(mouth="-30,-60 3,-42 36,-60")],
}


if __name__ == "__main__":
    for name, (word, *colours) in RATINGS.items():
        save_picture(f"game/score/{name}", lettering(word, 60, *colours, gap=7, contour=8, deep=10, dance=1))
    for character in "0123456789":
        save_picture(f"game/score/num{character}", digit(character))
    save_picture("game/score/combo", combo())
    for name, (word, height, *colours) in COUNT.items():
        save_picture(f"game/{name}", lettering(word, height, *colours, contour=11, deep=14, dance=1))
    save_picture("game/healthBar", bar())
    save_picture("game/keycap", keycap(42))
    save_picture("game/keycapWide", keycap(94))
    for name, faces in ICONS.items():
        for i, face in enumerate(faces):
            uncut(face.finish(4, rim=rgba("#FFF3C0", .8), rim_width=2), f"icon {i} of {name}")
        save_picture(f"icons/{name}", strip(faces))
