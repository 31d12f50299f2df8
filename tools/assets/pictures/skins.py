#!/usr/bin/python3
"""The editors' skins: panels in nine pieces, of which the corners keep their size while the others are stretched.

A skin has one to three looks. The pieces of a look are one panel seen through nine windows, so they fit together at any
size; "tools/assets/panels" shows them put together. Flat and quiet, edges on whole pixels, and lamp yellow only for
what is active.
"""
import cairo

from kit import *

STRETCHED = 4  # pixels of an edge
FIELD, BOARD, EDGE, HOVERED = "#0C2430", "#173D4A", "#58B0A6", "#2B7F80"


def panel(fill, top, radius=5, band=None):
    """Ink around and a light upper edge; "band" is a title's colour, and that of the line below it."""
    def draw(d, width, height):
        inner = box(1, 2, width - 2, height - 3, radius - 1)
        d.fill(box(0, 0, width, height, radius), INK)
        d.fill(box(1, 1, width - 2, height - 2, radius - 1), top)
        d.fill(inner, fill)
        if band:
            with d.clipped(inner):
                d.fill(box(0, 0, width, TITLE - 2), band[0])
                d.fill(box(0, TITLE - 2, width, 2), band[1])

    return draw


def bar(d, width, height):
    """From one side of the screen to the other, so it has no corners."""
    d.fill(box(0, 0, width, height), INK)
    d.fill(box(0, 0, width, height - 1), "#3A8F90")
    d.fill(box(0, 1, width, height - 2), "#143643")


def rubber_band(d, width, height):
    d.c.set_operator(cairo.OPERATOR_SOURCE)
    d.fill(box(0, 0, width, height), rgba(LAMP, .9))
    d.fill(box(1, 1, width - 2, height - 2), rgba(LAMP, .16))


def grey(share):
    return mix("#000000", WHITE, share)


def pieces(draw, corner, top):
    """Row by row, each from left to right."""
    width, height = 2 * corner + STRETCHED, top + STRETCHED + corner
    for y, high in (0, top), (top, STRETCHED), (top + STRETCHED, corner):
        for x, wide in (0, corner), (corner, STRETCHED), (corner + STRETCHED, corner):
            piece = Drawing(wide, high, origin=(-x, -y))
            draw(piece, width, height)
            yield piece


TITLE = 30
# Corners are smaller where a panel can be so low that larger ones wouldn't find room.
SKINS = {
    "ui/button": (8, 8, panel("#1F5F6C", EDGE), panel(HOVERED, LAMP), panel("#0F2A37", "#0B1B2B")),
    "ui/grayscale-button": (8, 8, panel(grey(.62), grey(.9)), panel(grey(.78), WHITE), panel(grey(.42), grey(.4))),
    "ui/inputbox": (7, 7, panel(FIELD, "#0B1B2B", 4), panel("#10303F", EDGE, 4), panel(FIELD, LAMP, 4)),
    "ui/normal-popup": (8, TITLE, panel(BOARD, EDGE, 7, ("#22707A", LAMP))),
    "ui/grayscale-popup": (8, TITLE, panel(grey(.2), grey(.75), 7, (grey(.6), WHITE))),
    "ui/context-bg": (4, 4, panel(BOARD, EDGE, 4)),
    "ui/menu-item": (5, 5, panel("#6B9A9B", "#B5D9CC", 4), panel(HOVERED, LAMP, 4)),
    "ui/topmenu": (8, 8, bar),
    "ui/scrollbar": (5, 5, panel("#22707A", EDGE, 4), panel(HOVERED, "#8CC9A9", 4), panel(HOVERED, LAMP, 4)),
    "ui/selection": (4, 4, rubber_band),
    "charter/event-spr": (8, 8, panel("#D98A36", BRASS.light, 6)),
    "charter/event-spr-add": (8, 8, panel("#A8835A", "#E5CDA2", 6), panel("#EE9C3C", CREAM, 6)),
}

if __name__ == "__main__":
    for name, (corner, top, *looks) in SKINS.items():
        Sheet(f"editors/{name}", step=1).add(
            "piece", [piece for look in looks for piece in pieces(look, corner, top)], full=True, sideways=True).save()
