#!/usr/bin/python3
"""Makes the menu sounds and the menu music in assets/. Needs python3-numpy and vorbis-tools.

The results are part of the sources: run this only after changing it.
"""
import os

import numpy as np

from synth import RATE, Track, bell, fade, lowpass, noise, phase, pitch, saw, seconds, write

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../../assets")


def notes(duration, *played, ring=0.16):
    """Short sounds: (time, tone, volume), left to right."""
    track = Track(duration)
    for i, (at, tone, volume) in enumerate(played):
        t = seconds(min(duration - at, ring * 5))
        track.add(fade(bell(pitch(tone), t, ring)), at, volume, pan=0.25 * (i - (len(played) - 1) / 2))
    return track.samples


def click(hertz, end):
    t = seconds(0.09)
    body = np.sin(2 * np.pi * phase(np.linspace(hertz, end, len(t)), t)) * np.exp(-t / 0.02)
    tick = noise.normal(size=len(t)) * np.exp(-t / 0.0015) * 0.3
    track = Track(0.09)
    track.add(fade(body + tick, 0.0005), 0)
    return track.samples


def warning():
    track = Track(0.5)
    for at in (0, 0.16):
        t = seconds(0.14)
        track.add(fade(lowpass(saw(pitch("F#4"), t) + saw(pitch("C5") * 1.003, t), 2200), 0.004, 0.04), at, 0.8)
    return track.samples


MENU = {
    "scroll": lambda: notes(0.16, (0, "E5", 1), ring=0.03),
    "confirm": lambda: notes(1.1, (0, "E5", 0.7), (0.07, "B5", 0.8), (0.14, "E6", 1), (0.21, "G#6", 0.5), ring=0.22),
    "cancel": lambda: notes(0.5, (0, "B4", 0.9), (0.08, "F#4", 1), ring=0.09),
    "volume": lambda: notes(0.2, (0, "A5", 1), ring=0.04),
    "checkboxChecked": lambda: click(500, 1100),
    "checkboxUnchecked": lambda: click(1000, 420),
    "warningMenu": warning,
}

BPM = 102
BEAT = 60 / BPM
# A bar each, bass first; played twice, the second time with the melody above.
CHORDS = [("A1", "A3 C4 E4 B4"), ("F1", "A3 C4 F4 G4"), ("C2", "G3 C4 E4 B4"), ("G1", "G3 B3 D4 A4"),
          ("A1", "A3 C4 E4 B4"), ("F1", "A3 C4 F4 G4"), ("D2", "A3 D4 F4 C5"), ("E2", "G#3 B3 E4 D5")]
MELODY = [("E5", 0, 1.5), ("D5", 1.5, 0.5), ("C5", 2, 1), ("B4", 3, 1), ("C5", 4, 2.5), ("A4", 6.5, 1.5),
          ("G4", 8, 1.5), ("C5", 9.5, 1.5), ("E5", 11, 1), ("D5", 12, 3), ("B4", 15, 1),
          ("E5", 16, 1.5), ("D5", 17.5, 0.5), ("C5", 18, 1), ("E5", 19, 1), ("A5", 20, 2.5), ("G5", 22.5, 1.5),
          ("F5", 24, 1.5), ("E5", 25.5, 1.5), ("D5", 27, 1), ("E5", 28, 2), ("G#5", 30, 2)]


def kick():
    t = seconds(0.32)
    return fade(np.sin(2 * np.pi * phase(48 + 130 * np.exp(-t / 0.022), t)) * np.exp(-t / 0.1), 0.001)


def snare():
    t = seconds(0.24)
    rattle = noise.normal(size=len(t))
    return fade((rattle - lowpass(rattle, 900)) * np.exp(-t / 0.055) * 0.5
                + np.sin(2 * np.pi * phase(185 + 60 * np.exp(-t / 0.01), t)) * np.exp(-t / 0.05) * 0.7, 0.001)


def hat(ring):
    t = seconds(ring * 6)
    hiss = noise.normal(size=len(t))
    return fade((hiss - lowpass(hiss, 7500)) * np.exp(-t / ring), 0.0005)


def menu_music():
    bars = len(CHORDS) * 2
    length = bars * 4 * BEAT
    drums, low, high, lead = (Track(length) for _ in range(4))
    thump, crack = kick(), snare()
    for bar in range(bars):
        bass, chord = CHORDS[bar % len(CHORDS)]
        start = bar * 4 * BEAT
        for beat in (0, 1.5, 2.5) if bar % 2 else (0, 2, 2.75):
            drums.add(thump, start + beat * BEAT, 0.95)
        for beat in (1, 3):
            drums.add(crack, start + beat * BEAT, 0.5)
        for eighth in range(8):
            swing = 0.06 if eighth % 2 else 0
            drums.add(hat(0.045 if eighth == 7 else 0.014), start + (eighth / 2 + swing) * BEAT,
                      0.16 if eighth % 2 else 0.1, pan=0.3)
        for beat, octave, held in ((0, 1, 0.9), (1.5, 1, 0.45), (2, 2, 0.4), (2.5, 1, 0.45), (3.5, 2, 0.4)):
            t = seconds(held * BEAT)
            low.add(fade(lowpass(saw(pitch(bass) * octave, t, 12), 420) * np.exp(-t / 0.5), 0.005, 0.03),
                    start + beat * BEAT, 0.75)
        tones = chord.split()
        for i, tone in enumerate(tones):
            t = seconds(4 * BEAT + 0.4)
            detuned = saw(pitch(tone) * 0.9975, t, 10) + saw(pitch(tone) * 1.0025, t, 10)
            duck = 1 - 0.45 * np.exp(-((t / BEAT) % 2) / 0.25)  # gives way to the drum
            high.add(fade(lowpass(detuned, 1300) * duck, 0.12, 0.4), start, 0.075, pan=(i - 1.5) * 0.4)
        for sixteenth in range(16):
            tone = tones[(0, 2, 1, 3, 2, 1, 3, 2)[sixteenth % 8]]
            t = seconds(0.5)
            lead.add(fade(bell(pitch(tone) * 2, t, 0.09)), start + sixteenth / 4 * BEAT,
                     0.1 if sixteenth % 4 else 0.15, pan=0.5 if sixteenth % 2 else -0.5)
    half = length / 2
    for tone, beat, held in MELODY:
        t = seconds(held * BEAT + 0.25)
        vibrato = pitch(tone) * (1 + 0.004 * np.sin(2 * np.pi * 5.2 * t) * np.clip(t / 0.4 - 0.5, 0, 1))
        voice = lowpass(saw(vibrato, t, 14), 2600) * np.exp(-t / 1.6)
        lead.add(fade(voice, 0.015, 0.2), half + beat * BEAT, 0.2)
    lead.echo(BEAT * 0.75, 3, 0.36)
    return drums.samples + low.samples + high.samples + lead.samples


if __name__ == "__main__":
    for name, make in MENU.items():
        write(f"{ASSETS}/sounds/menu/{name}.ogg", make(), loudest=0.6)
    write(f"{ASSETS}/music/freakyMenu.ogg", menu_music())
    with open(f"{ASSETS}/music/freakyMenu.ini", "w") as file:
        file.write(f"BPM={BPM}\nTimeSignature=4/4\n")
