#!/usr/bin/python3
"""What is chosen in menus: the main menu's boards, and the options' check box, a lamp that is lit."""
import wick
from kit import *
from signs import sign

ITEMS = "story mode", "freeplay", "credits", "options"
CELL = 700, 198  # the game centres these, 160 pixels from row to row


def board(name, glow):
    """The chosen one is larger and burns with an unsteady light. The first hangs from above the screen."""
    width, height, letters = (666, 144, 62) if glow else (614, 132, 56)
    d = sign(name.upper(), width, height, bool(glow), letters, hooks=72 if name == ITEMS[0] else 26, glow=glow)
    # The column stands in the middle of the screen, so the boards hang higher than their cells.
    d.origin = d.origin[0] + width / 2, d.origin[1] + height / 2 + CELL[1] - 55
    return d


def lamp(burning, flame=1.0, size=1.0):
    """A small lantern without a face; "burning" goes from 0, dark, to 1."""
    d = Drawing(200, 200, origin=(100, 100), scale=.38 * size)
    light = Light(*(mix(dark, lit, burning) for dark, lit in zip(("#27506A", "#153449", "#5F93A6"), LAMPLIGHT)))

    def inside():
        if burning:
            with d.moved(0, -32, scale=1.05 * flame):
                d.fill(smooth("-17,0 -29,-22 -17,-50 3,-88! 11,-54 20,-44 30,-20 17,0"), EMBER)
                d.fill(smooth("-11,0 -17,-17 -8,-36 3,-60! 9,-34 18,-15 11,0"), WHITE)
        else:
            d.stroke(strokes((0, -30, 0, -50)), 8, "#0E2534")

    with d.moved(0, 140):
        with d.moved(0, 22, scale=(1, 1.24)):  # higher than his, so that the eye still sees through it
            wick.wire(d)
        wick.lamp(d, light, .4 + .35 * burning, inside=inside)
    d.finish(3.5, rim=rgba("#FFE7A8", .3 + .5 * burning), rim_width=2)
    return d.halo(LAMP, 22, 8, .95 * burning) if burning else d


def placed_at(x, y, drawing):
    """In a cell of 130 x 230. The game moves each of the three animations differently."""
    drawing.origin = drawing.origin[0] + 65 - x, drawing.origin[1] + 230 - y
    return drawing


if __name__ == "__main__":
    for item in ITEMS:
        boards = {glow: board(item, glow) for glow in (0, 1, .9, .76)}
        Sheet(f"menus/mainmenu/{item}", CELL).add(f"{item} basic", [boards[0]]).add(
            f"{item} white", [boards[glow] for glow in (1, .9, 1, .76, .9, 1, .9) for _ in range(4)]).save()
    box_sheet = Sheet("menus/options/checkboxThingie", (130, 230))
    box_sheet.add("Check Box unselected", [placed_at(48, 68, lamp(0))])
    box_sheet.add("Check Box Selected Static", [placed_at(61, 139, lamp(1))])
    box_sheet.add("Check Box selecting animation", [placed_at(72, 170, lamp(*look)) for look in (
        (.2, .35), (.5, .65, 1.03), (1, 1.35, 1.12), (1, 1.15, 1.05), (1, .94, .98))])
    box_sheet.save()
