#!/usr/bin/python3
"""The small pictures of the editors' widgets. Icons that the game shows unsmoothed are drawn pixel by pixel, in
dots.txt."""
import os

from kit import *
from skins import EDGE, FIELD, HOVERED, panel


def _read():
    with open(os.path.join(os.path.dirname(os.path.abspath(__file__)), "dots.txt"), encoding="utf-8") as file:
        for block in file.read().split("\n\n"):
            name, *rows = block.split()
            yield name, rows


DOTS = dict(_read())


def icon(name, colour=CREAM, size=None):
    """In the middle of a cell, if it is larger."""
    rows = DOTS[name]
    width, height = len(rows[0]), len(rows)
    cell = Drawing(*(size or (width, height)))
    with cell.moved((cell.width - width) // 2, (cell.height - height) // 2):
        for y, row in enumerate(rows):
            for x, dot in enumerate(row):
                if dot == "#":
                    cell.fill(box(x, y, 1, 1), colour)
    return cell


def plate(width, height, look):
    """A skin's panel that is never stretched."""
    d = Drawing(width, height)
    look(d, width, height)
    return d


def tick():
    d = Drawing(20, 20)
    for width, colour in (7, INK), (3.5, LAMP):
        d.stroke(polyline("5,10 9,14.5 16,5"), width, colour)
    return d


def thumb():
    """A disc for sliders. The colour wheel lays one of 12 pixels on it, so that a ring is left."""
    d = Drawing(16, 16)
    d.fill(ellipse(8, 8, 8), INK)
    d.fill(ellipse(8, 8, 7), CREAM)
    return d


def track():
    """One row, stretched to the scroll bar's height."""
    d = Drawing(20, 1)
    d.fill(box(0, 0, 20, 1), INK)
    d.fill(box(1, 0, 18, 1), FIELD)
    return d


MENU_ICONS = ("tick", LAMP), ("dot", CREAM), ("bin", CREAM), ("pencil", CREAM), ("wave", CREAM), ("wave", LAMP)
EMPTY, FULL = panel(FIELD, "#0B1B2B", 4), panel(LAMP, BRASS.light, 4)
PICTURES = {
    "ui/checkbox": strip([*(plate(20, 20, panel(*look, 4)) for look in (
        (FIELD, EDGE), (HOVERED, LAMP), ("#0B1B2B", "#0B1B2B"))), tick()]),
    "ui/context-icons": strip([icon(*look, (20, 20)) for look in MENU_ICONS]),
    "ui/slider": thumb(),
    "ui/scrollbar-bg": track(),
    "ui/scrollbar-icon": icon("grip", "#8CC9A9"),
    "ui/upload-button": icon("upload"),
    "ui/audio-buttons": strip([icon("play"), icon("pause")]),
    "ui/audio-icon": icon("speaker"),
    "ui/audio-time-empty": plate(202, 14, EMPTY),
    "ui/audio-time-full": plate(202, 14, FULL),
    "ui/audio-volume-empty": plate(56, 10, EMPTY),
    "ui/audio-volume-full": plate(56, 10, FULL),
    "charter/add-button": icon("add"),
    "character/ghost-button": strip([icon("shown"), icon("hidden")]),
    "character/edit-button": icon("pencil"),
    "delete-button": icon("delete", "#FF8A7A"),  # it lies on buttons that are dyed red, which leaves them nearly black
    "autosave-icons": strip([icon(name) for name in ("waiting", "saved", "cancelled")]),
    "autosave-delete": icon("cancelled", WHITE, (15, 10)),  # the game dyes it
}

if __name__ == "__main__":
    for name, picture in PICTURES.items():
        save_picture(f"editors/{name}", picture, 1)
