"""The logo: VANTOR as a row of lit houses. The O is the Great Lens, and a wire from V to R makes the word a lantern."""
import math

from kit import *

PEN, LETTERS, GAP = 30, 206, 5  # the pen and the gap on the grid of a glyph
PLACES = [(16, -3.4), (4, -2), (-3, -.7), (-3, .7), (4, 2), (16, 3.4)]  # lower at the edges, and turned
SIDE = "#C23F2C", "#5E1A33"


def logo(scale, spin=0.0, sway=0.0):
    """Its middle is the drawing's origin. "spin" turns the Lens by degrees, "sway" bends the flame on the roof."""
    room = lambda: Drawing(1500 * scale, 640 * scale, origin=(750 * scale, 320 * scale), scale=scale)
    whole = room()
    for draw, contour, rim in ((_handle, 10, None), (lambda d: _flame(d, sway), 10, None),
                               (lambda d: _word(d, spin), 14, rgba(WHITE, .95)), (_plaque, 12, None)):
        layer = room()
        draw(layer)
        layer.finish(contour * scale, rim=rim, rim_from=(-.5, -.8), rim_width=5 * scale)
        whole.stamp(layer)
    engine = lettering("ENGINE", 60 * scale, WHITE, "#FFE199", side="#0B3345", pen=24, gap=48, deep=4 * scale,
                       contour=5 * scale)
    whole.stamp(engine, -text_width("ENGINE", 60, 24, 48) / 2, 154)
    return whole


def _handle(d):
    wire = line("-608,-85 -602,-172 -390,-246 0,-264 390,-246 602,-172 608,-85")
    d.stroke(wire, 17, BRASS.main)
    d.stroke(line("-598,-178 -390,-250 0,-268 320,-258"), 4.5, BRASS.light)
    d.part(box(-76, -284, 152, 42, 21), *IRON, away=(0, -14), towards=(0, 6), line=0)


def _columns():
    """Each letter, its width and the middle of its place."""
    size, widths = LETTERS / 100, [78 if letter == "O" else GLYPHS[letter][0] for letter in "VANTOR"]
    x = -sum(width + PEN + GAP for width in widths) * size / 2
    for letter, width, (lower, turn) in zip("VANTOR", widths, PLACES):
        yield letter, width, x + (width + PEN) / 2 * size, lower - 21, turn
        x += (width + PEN + GAP) * size


def _word(d, spin):
    size, deep = LETTERS / 100, 24
    for face in (False, True):
        for letter, width, x, y, turn in _columns():
            for lower in (0,) if face else range(deep, 0, -1):
                paint = down(-10, 112, (0, "#FFFDF0"), (.42, "#FFE7A6"), (1, "#F7942F")) if face \
                    else mix(*SIDE, lower / deep)
                with d.moved(x, y, turn, size), d.moved(0, lower / size):
                    if letter != "O":
                        with d.moved(-width / 2, -50):
                            write(d, letter, PEN, paint)
                    elif face:
                        _lens(d, 63, spin)
                    else:
                        d.fill(ellipse(0, 0, 58), paint)


def _lens(d, radius, spin):
    d.fill(ring(0, 0, radius, 12, .1, math.radians(spin)), down(-radius, radius, "#FFE9B0", OIL))
    d.fill(ellipse(0, 0, radius * .72), "#7A2A2A")
    d.fill(ellipse(0, 0, radius * .66), radial(0, radius * .1, radius * .66, (0, WHITE), (.35, CREAM), (.7, LAMP),
                                               (1, EMBER)))
    for i in range(12):
        with d.moved(turn=spin + 30 * i + 15):
            d.stroke(strokes((radius * .78, 0, radius * .89, 0)), radius * .045, "#C4552B")
    with d.moved(0, radius * .36, scale=radius / 92):
        d.fill(smooth("-17,0 -29,-22 -17,-50 3,-84! 11,-54 20,-44 30,-20 17,0"), EMBER)
        d.fill(smooth("-11,0 -17,-17 -8,-36 3,-58! 9,-34 17,-15 11,0"), WHITE)


def _flame(d, sway):
    x = next(x for letter, _, x, _, _ in _columns() if letter == "A")
    with d.moved(x + 3, -136, scale=1.12):
        for paint, base, wide, high, lean in ((EMBER, 14, 1, 1, 1), (LAMP, 10, .63, .75, .7), (WHITE, 8, .32, .46, .4)):
            tip = (8 + sway) * lean
            d.fill(smooth([(-22 * wide, base), (-37 * wide, -18 * high), (-22 * wide + sway * .2, -52 * high),
                           (tip, -98 * high, 1), (15 * wide + sway * .3, -62 * high), (28 * wide, -50 * high),
                           (39 * wide, -20 * high), (22 * wide, base)]), paint)


def _plaque(d):
    board = smooth("-316,150! -280,132! 0,143 280,132! 316,150! 350,186! 316,224! 280,238! 0,228 -280,238! -316,224! "
                   "-350,186!")
    d.part(board, down(136, 230, "#2B8C8A", "#145262"), "#0E3F50", "#8FE0C8", away=(0, -8), towards=(0, 4.5), line=0)
    for x in (-308, 308):
        d.part(ellipse(x, 186, 9), LAMP, BRASS.shade, away=(-3, -3))
