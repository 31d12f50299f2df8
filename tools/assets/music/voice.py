"""Synthesises the characters' singing.

Each harmonic of a note is a sine, whose level is calculated from the formants of the mouth. Unlike a filtered waveform,
this has no aliasing, ringing or clicks. Pitch, formants, loudness and breath are curves with one value every HOP
samples. The vowel begins exactly on the note; its consonant comes before it.
"""
from dataclasses import dataclass

import numpy as np
from numba import njit
from scipy.ndimage import convolve1d

from signals import RATE, compress, decibels, equalise, fade_out, gain, hertz, noise_source, rms

HOP = 32
FRAMES = RATE / HOP  # per second

# The five formants of each vowel, in Hz. Each lane has its own vowel, so that players can hear a note's lane.
VOWELS = {"e": (500, 1800, 2560, 3450, 4400), "o": (460, 840, 2520, 3300, 4250), "i": (300, 2180, 2950, 3600, 4500),
          "a": (730, 1160, 2560, 3350, 4300), "u": (335, 720, 2400, 3250, 4200), "m": (250, 1050, 2200, 3200, 4200)}
LANES = "eoia"
WIDTHS = np.array([75, 95, 140, 230, 300])


@dataclass
class Consonant:
    first: float  # first formant in Hz
    second: float  # second formant in Hz; below 10, a factor of the vowel's
    before: float  # start before the vowel, in seconds
    glide: float  # transition to the vowel, in seconds
    voiced: float  # loudness before the vowel
    burst: tuple = None  # noise when the mouth opens: frequency, loudness
    third: float = None


CONSONANTS = {
    "b": Consonant(220, 0.70, 0.045, 0.035, 0.10, (900, 0.35)),
    "d": Consonant(230, 1750, 0.045, 0.040, 0.08, (3600, 0.5)),
    "g": Consonant(230, 2000, 0.050, 0.045, 0.07, (1900, 0.5)),
    "t": Consonant(300, 1800, 0.050, 0.035, 0.00, (4600, 1.0)),
    "m": Consonant(250, 0.85, 0.060, 0.030, 0.32),
    "n": Consonant(250, 1500, 0.055, 0.035, 0.32),
    "l": Consonant(330, 1250, 0.050, 0.035, 0.40),
    "r": Consonant(320, 1080, 0.060, 0.090, 0.35, third=1450),
    "w": Consonant(300, 620, 0.060, 0.100, 0.32),
    "y": Consonant(290, 2250, 0.060, 0.100, 0.32),
    "": Consonant(0, 1.0, 0.0, 0.055, 1.0),  # slurred, or a syllable without consonant
}


@dataclass
class Singer:
    mouth: float  # factor for the frequency of all formants
    tilt: float  # frequency in Hz above which the voice gets softer
    vibrato: tuple  # Hz, semitones
    scoop: float  # semitones below the note at which it starts
    consonants: str  # alternate, so that repeated notes differ
    breath: float
    ring: float  # boost around 3 kHz in dB (singer's formant)
    rise: float = 0.014
    rough: float = 0.0
    low: float = 190  # frequency of the high-pass filter, in Hz


SINGERS = {
    "wick": Singer(1.14, 4200, (5.9, 0.30), 0.9, "dbnydb", 0.012, 3),
    "morrow": Singer(0.93, 2600, (5.1, 0.42), 1.6, "bgmwbd", 0.010, 5, rise=0.018, rough=0.12, low=110),
    "oona": Singer(1.22, 4600, (6.1, 0.25), 0.6, "lnydn", 0.014, 2),
}


@dataclass
class Syllable:
    start: float  # seconds, where the vowel begins
    duration: float
    pitch: float
    vowel: str
    consonant: str
    loud: float = 0.8
    fall: float = 0  # semitones by which the pitch falls at the end
    sink: float = 0  # semitones by which the pitch falls from start to end, as in speech
    ends: str = None  # vowel, or "m", at the end of the syllable
    shouted: bool = False  # brighter

    @property
    def end(self):
        return self.start + self.duration


def sing(syllables, length, singer):
    """Renders the syllables, mono. "length" is in seconds."""
    n, random = int(length * FRAMES) + 2, noise_source("singer", singer.mouth)
    pitch, loudness, mouth = np.full(n, 60.0), np.zeros(n), np.tile(np.array(VOWELS["a"], float), (n, 1))
    breath, burst, tilt = np.zeros(n), np.full(n, 2000.0), np.full(n, float(singer.tilt))
    last = None
    for syllable, following in zip(syllables, [*syllables[1:], None]):
        consonant = CONSONANTS[syllable.consonant]
        begin = max(0, int((syllable.start - consonant.before) * FRAMES))
        end = min(n, int((syllable.end + 0.12) * FRAMES), int(following.start * FRAMES) if following else n)
        t = np.arange(begin, end) / FRAMES - syllable.start
        if len(t) < 2:
            continue
        tied = last is not None and syllable.start - last.end < 0.03
        pitch[begin:end] = tone(syllable, consonant, t, singer, last.pitch if tied else syllable.pitch - singer.scoop)
        tilt[begin:end] *= 1 + 0.6 * syllable.shouted
        mouth[begin:end] = shape(syllable, consonant, t, last)
        if tied:  # the end of the previous vowel moves towards this consonant
            leaning = slice(max(0, begin - int(0.03 * FRAMES)), begin)
            mouth[leaning] += (mouth[begin] - mouth[leaning]) * np.linspace(0, 0.8, begin - leaning.start)[:, None] ** 2
        loud = swell(syllable, consonant, t, singer, tied)
        loudness[begin:end] = loud
        breath[begin:end] = singer.breath * loud * (1 + 2.5 * np.exp(-np.maximum(t, 0) / 0.03))
        if consonant.burst:
            frames = slice(max(begin, int((syllable.start - 0.012) * FRAMES)), int((syllable.start + 0.012) * FRAMES))
            t = np.arange(frames.start, frames.stop) / FRAMES - syllable.start + 0.004
            frequency, level = consonant.burst
            breath[frames] += (0.29 * level * (0.55 + 0.45 * syllable.loud) * np.clip(t / 0.002, 0, 1)
                               * np.exp(-np.maximum(t, 0) / 0.006))
            burst[frames] = frequency
        last = syllable
    # Smooths all changes, and adds small random variations as in a real voice.
    pitch = smooth(pitch, 0.006) + 0.035 * wander(n, 9, random) + 0.02 * wander(n, 31, random)
    loudness = smooth(loudness, 0.004) * gain(0.5 * wander(n, 12, random))
    mouth = np.stack([smooth(column, 0.008) for column in mouth.T], 1) * singer.mouth
    base = hertz(pitch)
    mouth[:, 0] = np.maximum(mouth[:, 0], base * 1.06)  # singers open the mouth for high notes
    mouth[:, 1] = np.maximum(mouth[:, 1], mouth[:, 0] * 1.35)
    widths = WIDTHS * (1 + 0.25 * base / 440)[:, None]
    out = _harmonics(base, loudness, mouth, widths, tilt, gain(singer.ring))
    out += _hiss(random.normal(size=(n - 1) * HOP), breath, mouth, widths, base, burst)
    return out * (1 - singer.rough) + np.tanh(out * 3) / 2 * singer.rough


def tone(syllable, consonant, t, singer, origin):
    """Pitch curve: from "origin" to the syllable's pitch, with a vibrato that grows during long notes."""
    speed = 0.018 if syllable.duration < 0.2 else 0.028
    way = np.where(t < 0, 0.25 * (1 + t / max(consonant.before, 1e-3)), 1 - 0.75 * np.exp(-np.maximum(t, 0) / speed))
    held = np.clip((t - 0.22) / 0.35, 0, 1) * (syllable.duration > 0.3)
    rate, depth = singer.vibrato
    return (origin + (syllable.pitch - origin) * np.clip(way, 0, 1)
            + depth * held * np.sin(2 * np.pi * rate * (t - 0.22))
            - syllable.sink * np.clip(t / syllable.duration, -0.1, 1)
            - syllable.fall * np.clip((t - syllable.duration + 0.16) / 0.2, 0, 1.3) ** 2)


def shape(syllable, consonant, t, last):
    """Formant curves: from the consonant (or the previous vowel) to the vowel, and to the vowel at the end, if any."""
    vowel = np.array(VOWELS[syllable.vowel], float)
    origin = vowel.copy()
    if syllable.consonant:
        origin[0] = consonant.first
        origin[1] = consonant.second * (vowel[1] if consonant.second < 10 else 1)
        origin[2] = consonant.third or origin[2]
    elif last is not None:
        origin = np.array(VOWELS[last.vowel], float)
    moved = (1 - np.exp(-np.maximum(t, 0) / (consonant.glide * 0.55)))[:, None]
    if syllable.ends:
        vowel = vowel + (np.array(VOWELS[syllable.ends]) - vowel) * closing(syllable, t)[:, None] ** 1.5
    return origin + (vowel - origin) * moved


def closing(syllable, t):
    return np.clip((t / syllable.duration - 0.35) / 0.35, 0, 1)


def swell(syllable, consonant, t, singer, tied):
    """Loudness curve: soft consonant, quick rise with an accent, slow swell during long notes, soft end."""
    rise = np.sin(np.clip((t + 0.004) / singer.rise, 0, 1) * np.pi / 2) ** 2
    body = 0.74 + 0.46 * np.exp(-np.maximum(t, 0) / 0.09) + 0.2 * np.clip((t - 0.15) / 0.6, 0, 1)
    gone = np.clip((t - syllable.duration + 0.03) / (0.10 if syllable.duration > 0.25 else 0.055), 0, 1)
    loud = (consonant.voiced + (1 - consonant.voiced) * rise) * body * (0.5 + 0.5 * np.cos(gone * np.pi))
    if not tied:
        loud *= np.clip((t + consonant.before) / max(0.02, consonant.before * 0.6), 0, 1)
    elif consonant.burst:  # a very short gap separates fast notes
        loud *= np.where(t < 0, 0.2 + 0.8 * np.clip(1 - (t + consonant.before) / 0.012, 0, 1), 1)
    if syllable.ends == "m":
        loud *= 1 - 0.55 * closing(syllable, t)
    return loud * (0.55 + 0.45 * syllable.loud)


def smooth(curve, duration):
    window = np.hanning(int(duration * FRAMES) * 2 + 3)
    return convolve1d(curve, window / window.sum(), mode="nearest")


def wander(n, rate, random):
    knots = random.normal(size=int(n / FRAMES * rate) + 4)
    return np.interp(np.arange(n) / FRAMES * rate, np.arange(len(knots)), knots)


@njit(cache=True, fastmath=True)
def _harmonics(base, loudness, mouth, widths, tilt, ring):
    frames, top = len(base) - 1, 110
    out = np.zeros(frames * HOP)
    sines, cosines, next_sines, next_cosines = np.zeros(top), np.zeros(top), np.zeros(top), np.zeros(top)
    at = 0.0
    for frame in range(frames + 1):
        power, used = 0.0, 0
        next_sines[:] = 0
        next_cosines[:] = 0
        if loudness[frame] > 1e-5:
            used = min(top, int(11000 / base[frame]))
        for k in range(used):
            f = base[frame] * (k + 1)
            real, imaginary = 1.0, 0.0
            for j in range(8):
                if j < 5:
                    F, B = mouth[frame, j], widths[frame, j]
                else:  # three higher formants, above those of the vowel
                    F, B = mouth[frame, 4] + 1050.0 * (j - 4), 450.0 + 120 * (j - 5)
                x, y = F * F - f * f, f * B
                m = F * F / (x * x + y * y)
                real, imaginary = (real * x + imaginary * y) * m, (imaginary * x - real * y) * m
            strength = loudness[frame] / (k + 1) / np.sqrt(1 + (f / tilt[frame]) ** 2)
            strength *= (1 + (ring - 1) * np.exp(-((f - 3000) / 700) ** 2)) * min(1.0, (11000 - f) / 2000)
            next_sines[k], next_cosines[k] = real * strength, imaginary * strength
            power += (real ** 2 + imaginary ** 2) * strength ** 2 * (1 + 1.2 * f * f / (f * f + 2.2e6))
        if power > 0:  # makes all vowels almost equally loud
            level = 0.22 * (np.sqrt(power) / loudness[frame]) ** -0.88
            next_sines *= level
            next_cosines *= level
        if frame > 0:
            for i in range(HOP):
                w = i / HOP
                at = (at + (base[frame - 1] * (1 - w) + base[frame] * w) / RATE) % 1
                c, s = np.cos(2 * np.pi * at), np.sin(2 * np.pi * at)
                x, y, total = c, s, 0.0
                for k in range(top):
                    if sines[k] == 0 and next_sines[k] == 0 and cosines[k] == 0 and next_cosines[k] == 0:
                        break
                    total += (sines[k] + (next_sines[k] - sines[k]) * w) * y
                    total += (cosines[k] + (next_cosines[k] - cosines[k]) * w) * x
                    x, y = x * c - y * s, x * s + y * c
                out[(frame - 1) * HOP + i] = total
        sines[:] = next_sines
        cosines[:] = next_cosines
    return out


@njit(cache=True, fastmath=True)
def _hiss(noise, level, mouth, widths, base, burst):
    """Noise of breath and consonants, filtered by the upper formants and pulsating at the voice's pitch."""
    out = np.zeros(len(noise))
    last, older = np.zeros(4), np.zeros(4)
    at = 0.0
    for i in range(len(noise)):
        frame, w = i // HOP, (i % HOP) / HOP
        at = (at + base[frame] / RATE) % 1
        x = noise[i] * (level[frame] * (1 - w) + level[frame + 1] * w) * (0.45 + 0.55 * at)
        for j in range(4):
            F = mouth[frame, j + 1] if j < 3 else burst[frame]
            B = widths[frame, j + 1] * 2.2 if j < 3 else 900.0
            r = np.exp(-np.pi * B / RATE)
            y = x * (1 - r) * 2 + 2 * r * np.cos(2 * np.pi * F / RATE) * last[j] - r * r * older[j]
            older[j], last[j] = last[j], y
            out[i] += y
    return out


def recorded(x, singer):
    """Equaliser and compressor for a singer's voice."""
    x = equalise(x, ("cut", singer.low), ("peak", 320, -2, 1), ("peak", 2600, 1.5, 0.8), ("high", 7500, 2))
    return compress(x, decibels(rms(x[np.abs(x) > 1e-4])) + 1, 3.5, 0.004, 0.09)


def word(singer, pitch, consonant, vowel, duration, **more):
    """A spoken or shouted syllable that begins at once."""
    singer = SINGERS[singer]
    lead = CONSONANTS[consonant].before * 0.5 if consonant else 0.002
    x = sing([Syllable(lead, duration, pitch, vowel, consonant, 1.0, **more)], duration + 0.2, singer)
    return fade_out(compress(equalise(x, ("cut", 150), ("peak", 2600, 3, 0.8), ("high", 6000, 3)), -20, 3, 0.003, 0.06))
