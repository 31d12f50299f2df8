"""The band's instruments: synthesisers, and recorded instruments from a sound font."""
import os
import struct
import subprocess
import tempfile
import warnings
from dataclasses import dataclass
from functools import lru_cache

import numpy as np
from scipy.io import wavfile

from signals import RATE, drive, fade_out, hertz, noise_source, pulse, saw, seconds, sine, sweep

warnings.filterwarnings("ignore", "Chunk")  # fluidsynth writes a chunk that scipy doesn't know
FONT = "/usr/share/sounds/sf2/FluidR3_GM.sf2"


@dataclass
class Recorded:
    program: int
    early: float = 0  # attack time in seconds: notes start that much before the beat
    vibrato: float = 0  # semitones, on long notes. Bends all sounding notes, so only for monophonic instruments
    damped: bool = False  # the player's hand stops the strings after each chord


RECORDED = {"accordion": Recorded(21, 0.036), "bell": Recorded(14), "harp": Recorded(46), "epiano": Recorded(4),
            "rhodes": Recorded(5), "guitar": Recorded(25, 0.006, damped=True), "nylon": Recorded(24, 0.006),
            "trumpet": Recorded(59, 0.008, 0.16), "clarinet": Recorded(71, 0.036, 0.09), "strings": Recorded(48, 0.05),
            "brass": Recorded(61, 0.024)}


def envelope(t, duration, attack, decay, sustain, release):
    body = np.minimum(1, t / attack) * (sustain + (1 - sustain) * np.exp(-np.maximum(0, t - attack) / decay))
    return body * np.clip(1 - (t - duration) / release, 0, 1) ** 1.5


@lru_cache(None)
def bass(pitch, duration, velocity):
    """A sine for the fundamental, and saw and pulse waves for harmonics that small speakers can play."""
    t, f = seconds(duration + 0.05), hertz(pitch)
    x = 0.55 * saw(f, len(t)) + 0.4 * pulse(f * 1.003, len(t), 0.42, 0.3)
    x = sweep(x, 140 + f * 1.5 + (500 + 2100 * velocity) * np.exp(-t / (0.05 + 0.09 * velocity)), 1.15)
    x = drive(x * 1.4, 1.3) + 0.62 * sine(f if pitch >= 33 else f * 2, len(t))
    return fade_out(x * envelope(t, duration, 0.003, 0.25, 0.72, 0.045) * (0.5 + 0.5 * velocity))


@lru_cache(None)
def pad(pitch, duration):
    """Seven detuned saw waves on each side."""
    t, f, start = seconds(duration + 0.5), hertz(pitch), noise_source("pad", pitch)
    sides = []
    for side in (1, -1):
        x = sum(saw(f * 2 ** (side * cents / 1200), len(t), start.random())
                for cents in (-13, -7.3, -3.1, 0.4, 4.2, 8.1, 12.2))
        sides.append(sweep(x, 900 + 1500 * np.clip(t / max(duration, 0.3), 0, 1), 0.8))
    swell = np.clip(t / 0.09, 0, 1) * np.clip((duration + 0.45 - t) / 0.45, 0, 1) ** 1.5
    return np.stack(sides, 1) * swell[:, None] * 0.08


@lru_cache(None)
def lead(pitch, duration, velocity):
    t = seconds(duration + 0.12)
    bend = -0.6 * np.exp(-t / 0.014)
    f = hertz(pitch + bend + 0.18 * np.clip((t - 0.18) / 0.25, 0, 1) * np.sin(2 * np.pi * 5.6 * t))
    x = pulse(f, len(t), 0.31) + 0.7 * saw(f * 1.005, len(t), 0.4) + 0.4 * pulse(f / 2, len(t), 0.5, 0.1)
    x = sweep(x, 1500 + 2600 * velocity * (0.5 + 0.5 * np.exp(-t / 0.18)), 0.9)
    return fade_out(x * envelope(t, duration, 0.006, 0.2, 0.7, 0.1) * (0.2 + 0.3 * velocity))


@lru_cache(None)
def pluck(pitch, velocity):
    t, f = seconds(0.45), hertz(pitch)
    x = saw(f * 0.997, len(t)) + saw(f * 1.003, len(t), 0.4) + 0.6 * pulse(f * 2, len(t), 0.3, 0.2)
    x = sweep(x, 300 + (1200 + 4200 * velocity) * np.exp(-t / 0.075), 1.0)
    return fade_out(x * np.minimum(1, t / 0.002) * np.exp(-t / 0.16) * velocity * 0.4, 0.05)


@lru_cache(None)
def music_box(pitch, velocity):
    """A steel tooth, plucked by a pin: a long fundamental and two short, inharmonic overtones."""
    t, f = seconds(1.6), hertz(pitch)
    ring = 0.42 * (880 / f) ** 0.5
    x = sum(level * sine(f * ratio, len(t)) * np.exp(-t / (ring * length))
            for ratio, level, length in ((1, 1, 1), (4.08, 0.2 + 0.3 * velocity, 0.35), (10.8, 0.15 * velocity, 0.1))
            if f * ratio < 15000)
    pin = noise_source("pin", pitch).normal(size=len(t)) * np.exp(-t / 0.0012) * 0.12
    return fade_out((x + pin) * np.minimum(1, t / 0.0005) * velocity, 0.1)


def wind(duration):
    """A gust of wind that moves from left to right."""
    t, noise = seconds(duration), noise_source("wind")
    u = t / duration
    strength = np.sin(np.pi * u ** 0.8) ** 2
    howl = 250 + 1100 * strength * (1 + 0.2 * sine(1.7, len(t)))
    sides = [sweep(noise.normal(size=len(t)), howl, 3, band=True) for _ in (0, 1)]
    return fade_out(np.stack([sides[0] * np.sqrt(1 - u), sides[1] * np.sqrt(u)], 1) * strength[:, None], 0.05)


def riser(duration):
    """Noise and a tone that rise until the next section begins."""
    t, noise = seconds(duration), noise_source("riser")
    u = t / duration
    wind = np.stack([sweep(noise.normal(size=len(t)), 350 * 28 ** u, 1.6, band=True) for _ in (0, 1)], 1)
    tone = sweep(saw(110 * 4 ** u, len(t)) + saw(111.3 * 4 ** u, len(t), 0.3), 300 * 20 ** u, 0.9)
    return fade_out((0.8 * wind + 0.22 * tone[:, None]) * (u ** 2.2)[:, None], 0.012)


def wheel(semitones):
    value = int(8192 + 4096 * semitones)
    return bytes([0xE0, value & 127, value >> 7])


def volume(level):
    return bytes([0xB0, 11, int(127 * level ** 0.5)])


def breath(at, duration, vibrato):
    """Pitch and volume of a wind instrument's note: starts a bit flat, gets vibrato if it is long, and ends softly."""
    for t in np.arange(0, duration, 0.005):
        held = min(1, max(0, (t - 0.25) / 0.3)) * (duration > 0.35)
        yield at + t, wheel(vibrato * held * np.sin(2 * np.pi * 5.3 * (t - 0.25)) - 0.25 * np.exp(-t / 0.02))
        yield at + t, volume(min(1, (duration - t) / 0.05) * (0.7 + 0.3 * np.sin(np.pi * t / duration)))


def palm(notes):
    """Damps the strings after each chord, which would otherwise ring into the next one."""
    chords = []
    for at, duration, *_ in sorted(notes):
        if not chords or at - chords[-1][0] > 0.04:
            chords.append([at, 0])
        chords[-1][1] = max(chords[-1][1], at + duration)
    for (begin, end), (following, _) in zip(chords, [*chords[1:], (1e9, 0)]):
        yield max(0, begin - 0.002), b"\xB0\x78\x00"
        yield max(0, begin - 0.001), volume(1)
        for t in np.arange(0, 0.12, 0.004):
            if end + t < following - 0.003:
                yield end + t, volume(np.exp(-t / 0.03))


def recorded(name, notes, length):
    """Renders notes (start in seconds, duration, pitch, velocity up to 1) with the sound font, mono, without reverb."""
    instrument = RECORDED[name]
    events = list(palm(notes)) if instrument.damped else []
    for at, duration, pitch, velocity in notes:
        events.append((at, bytes([0x90, pitch, max(1, min(127, int(velocity * 127)))])))
        events.append((at + duration - 0.0001, bytes([0x80, pitch, 0])))
        if instrument.vibrato:
            events += breath(at, duration, instrument.vibrato)
    ticks, now = 19200, 0  # ticks per second; tick of the last event
    track = bytearray([0, 0xFF, 0x51, 3, 0x07, 0xA1, 0x20, 0, 0xC0, instrument.program])
    for at, event in sorted(events):
        wait, now = max(0, int(at * ticks) - now), max(now, int(at * ticks))
        track += bytes([wait >> shift & 127 | 128 for shift in (21, 14, 7) if wait >> shift] + [wait & 127]) + event
    track += b"\x00\xff\x2f\x00"
    with tempfile.TemporaryDirectory() as folder:
        score, sound = os.path.join(folder, "part.mid"), os.path.join(folder, "part.wav")
        with open(score, "wb") as file:
            file.write(b"MThd" + struct.pack(">IHHH", 6, 0, 1, 9600) + b"MTrk" + struct.pack(">I", len(track)) + track)
        subprocess.run(["fluidsynth", "-q", "-n", "-i", "-R", "0", "-C", "0", "-g", "0.5", "-r", str(RATE),
                        "-O", "float", "-T", "wav", "-o", "synth.dynamic-sample-loading=1", "-F", sound, FONT, score],
                       check=True, stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL)
        x = wavfile.read(sound)[1].mean(axis=1)
    return np.pad(x, (0, max(0, int(length * RATE) - len(x))))[:int(length * RATE)]
