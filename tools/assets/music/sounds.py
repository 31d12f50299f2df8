#!/usr/bin/env -S /usr/bin/python3 -B
"""Renders the short sounds of menus, countdown, misses, game over, dialogue and editors. Arguments are the names of the
sounds to render; without any, it renders all. Sounds that play often are short and soft, and have no clear key."""
import sys

import numpy as np

from drums import hit, impact, ring
from files import write
from instruments import lead, music_box, pad
from ears import loudest
from signals import (RATE, drive, fade_out, gain, hertz, noise_source, place, room, saw, seconds, sound_in, sweep,
                     within)
from voice import word

TONES = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}


def pitch(name):
    return 12 * int(name[-1]) + 12 + TONES[name[0]] + name.count("#")


def together(length, *sounds):
    """Mixes sounds, each given as (start in seconds, sound, level, pan)."""
    out = np.zeros((int(length * RATE), 2))
    for at, x, level, pan in sounds:
        x = place(x, pan) if x.ndim == 1 else x
        start = int(at * RATE)
        x = x[:len(out) - start]
        out[start:start + len(x)] += x * level
    return out


def glass(name, duration, bright=1.4):
    """A small bell, by frequency modulation that fades out."""
    t = seconds(duration * 6)
    turn = 2 * np.pi * hertz(pitch(name)) * t
    x = np.sin(turn + bright * ring(t, duration * 0.3) * np.sin(3.01 * turn))
    x += 0.3 * np.sin(2 * turn) * ring(t, duration * 0.5)
    return fade_out(x * ring(t, duration) * np.minimum(1, t / 0.001))


def tick(frequency, duration, noise):
    t = seconds(0.05)
    click = within(noise_source("tick", frequency).normal(size=len(t)), 2500, 9000) * ring(t, 0.0015)
    return fade_out(np.cos(2 * np.pi * frequency * t) * ring(t, duration) + noise * click)


def confirm():
    """Rising bells: a lamp is lit."""
    bells = [(0.065 * n, glass(name, 0.2), 0.7, 0.3 * (n - 1.5)) for n, name in enumerate(("E5", "B5", "E6", "G#6"))]
    return together(1.2, (0, hit("rim", 0.7), 0.5, 0), *bells)


def cancel():
    """Falling bells: the lamp goes out."""
    return together(0.4, (0, glass("B4", 0.07, 1), 0.8, -0.1), (0.07, glass("E4", 0.09, 1), 1, 0.1))


def turn_page():
    return together(0.3, (0, glass("E5", 0.05, 0.8), 0.8, 0), (0.06, glass("A5", 0.07, 0.8), 1, 0))


def switch(first, second):
    return together(0.12, (0, tick(first, 0.012, 0.25), 0.8, 0), (0.035, tick(second, 0.014, 0.25), 1, 0))


def warning():
    """Asks for attention, but doesn't sound like an error."""
    return together(0.6, *[(at, lead(pitch(name), 0.1, 0.5), 0.7, 0) for at in (0, 0.17) for name in ("F#4", "C5")])


def count(consonant, vowel, **ends):
    """Oona says a number. The click marks the beat."""
    number = word("oona", 67, consonant, vowel, 0.27, sink=3, **ends)
    return together(0.5, (0, hit("rim", 0.8), 0.2, 0), (0, number, 1, 0))


def go():
    shout = lambda who, tone: word(who, tone, "g", "o", 0.42, sink=2, ends="u")
    return together(0.7, (0, shout("wick", 72), 1, 0.2), (0, shout("oona", 72), 0.7, 0),
                    (0, shout("morrow", 60), 0.6, -0.2), (0, hit("clap", 0.9), 0.5, 0))


def bump(name, take):
    """Sound of a missed note. Muffled, because it plays over the song and shouldn't feel like a punishment."""
    t, f = seconds(0.24), hertz(pitch(name))
    x = saw(f * (1 - 0.6 * t), len(t)) + saw(f * (1.06 - 0.8 * t), len(t), 0.3)
    x = fade_out(sweep(x, 900 * ring(t, 0.12) + 250, 1.2) * ring(t, 0.06) * np.minimum(1, t / 0.001), 0.05)
    return together(0.26, (0, x, 0.7, 0), (0, hit("toml", 0.7, take), 0.8, 0))


def game_over():
    """The music box runs down, something falls, Wick sighs."""
    tune = [(0.1 * n, music_box(pitch(name), 0.8), 1, 0) for n, name in enumerate(("D6", "A5", "F5", "D5") * 2)]
    box, t = together(1.2, *tune, (0, music_box(pitch("D4"), 0.9), 1, 0)).mean(axis=1), seconds(1.1)
    speed = np.clip(1 - (t / 0.95) ** 1.7, 0.02, 1)
    box = np.interp(np.cumsum(speed), np.arange(len(box)), box) * np.clip((1.05 - t) / 0.2, 0, 1)
    sigh = word("wick", pitch("A4"), "w", "o", 0.75, sink=9, ends="u")
    x = together(2.6, (0, box / np.abs(box).max(), 0.8, 0), (0.95, impact(), 0.5, 0), (1.15, sigh, 0.8, 0.1))
    return x + sound_in(room(1.4, 4500, 0.02), x * 0.25)


def again():
    """The player tries again: Wick's flame flares up."""
    tones = ("D4", "A4", "D5", "F#5", "A5")
    bells = [(0.11 * n, glass(name, 0.4), 0.5, 0.25 * (n - 2)) for n, name in enumerate(tones)]
    chord = [(0.55, pad(pitch(name), 0.9), 1.5, 0) for name in ("D4", "F#4", "A4")]
    x = together(2.8, *bells, *chord, (0.55, hit("crash", 0.6), 0.3, 0), (0.55, hit("kick", 1.0), 0.9, 0),
                 (0.5, word("wick", pitch("D5"), "y", "a", 0.5), 0.5, 0.1))
    return x + sound_in(room(1.3), x * 0.2)


# Name: (loudness of the loudest tenth of a second in LUFS, function that renders the sound).
SOUNDS = {
    "menu/scroll": (-27, lambda: together(0.07, (0, tick(1320, 0.010, 0.25), 1, 0))),
    "menu/confirm": (-19, confirm),
    "menu/cancel": (-22, cancel),
    "menu/volume": (-24, lambda: together(0.12, (0, glass("A5", 0.03, 0.8), 1, 0))),
    "menu/checkboxChecked": (-23, lambda: switch(620, 1240)),
    "menu/checkboxUnchecked": (-23, lambda: switch(1240, 620)),
    "menu/warningMenu": (-20, warning),
    "editors/charter/hitsound": (-21, lambda: together(0.05, (0, tick(2100, 0.005, 1), 1, 0))),
    "editors/charter/metronome": (-21, lambda: together(0.05, (0, tick(1500, 0.008, 0.2), 1, 0))),
    "intro3": (-17, lambda: count("r", "i")),
    "intro2": (-17, lambda: count("t", "u")),
    "intro1": (-17, lambda: count("w", "a", ends="m")),
    "introGo": (-15, go),
    "missnote1": (-17, lambda: bump("F3", 0)),
    "missnote2": (-17, lambda: bump("E3", 1)),
    "missnote3": (-17, lambda: bump("G3", 2)),
    "gameOverSFX": (-16, game_over),
    "gameOverEnd": (-15, again),
    "dialogue/text": (-27, lambda: together(0.05, (0, word("wick", 69, "", "e", 0.03)[90:], 1, 0))),
    "dialogue/next": (-23, turn_page),
}


if __name__ == "__main__":
    for name, (loud, make) in SOUNDS.items():
        if len(sys.argv) == 1 or name in sys.argv:
            x = make()
            x = fade_out(x, min(0.03, len(x) / RATE / 3))
            x *= gain(loud - loudest(x))
            write(f"sounds/{name}", drive(x, 1) if np.abs(x).max() > 0.8 else x, 5)
