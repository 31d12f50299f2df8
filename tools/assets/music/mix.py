"""Mixes and masters the tracks. A fader sets a track's measured loudness, so its value means the same in every song."""
from dataclasses import dataclass

import numpy as np
from scipy import signal
from scipy.ndimage import convolve1d

import band
from ears import loudness, thirds
from signals import (RATE, compress, compression, decibels, double, drive, echoes, equalise, follow, gain, limit,
                     loudest_side, noise_source, place, rms, room, sound_in, true_peak)

CEILING = -2.2  # dB; encoding can raise peaks by up to 1 dB


@dataclass
class Strip:
    fader: float  # loudness relative to the kick, in dB
    cut: float = 150  # frequency of the high-pass filter, in Hz
    push: float = 0  # how much each kick lowers this track, from 0 to 1
    room: float = 0  # send levels: this and the next three
    plate: float = 0
    hall: float = 0
    echo: float = 0
    rhythm: bool = False  # stays as loud while a singer sings
    wide: bool = False  # plays chords in the singers' frequency range, which is lowered
    even: bool = False  # has loud attacks, which are compressed


DESK = {
    "kick": Strip(0, 28, room=0.04, rhythm=True),
    "snare": Strip(-1, 110, room=0.22, plate=0.10, rhythm=True),
    "toms": Strip(-3, 60, room=0.2, plate=0.1, rhythm=True),
    "tops": Strip(-8, 2500, room=0.12, rhythm=True),
    "crash": Strip(-9, 700, hall=0.12, rhythm=True),
    "bass": Strip(0.5, 30, push=0.55, rhythm=True),
    "effects": Strip(-7, 35, hall=0.25, rhythm=True),
    "crowd": Strip(-7, 250, room=0.2, plate=0.25),
    "guitar": Strip(-7, 220, plate=0.12, wide=True, even=True),
    "nylon": Strip(-7, 200, plate=0.14, wide=True, even=True),
    "epiano": Strip(-5, push=0.2, plate=0.16, wide=True, even=True),
    "rhodes": Strip(-5, push=0.2, plate=0.16, wide=True),
    "accordion": Strip(-7.5, plate=0.12, wide=True),
    "brass": Strip(-5, 200, plate=0.2, wide=True),
    "strings": Strip(-7.5, push=0.35, hall=0.25, wide=True),
    "pad": Strip(-7.5, 180, push=0.5, hall=0.25, wide=True),
    "harp": Strip(-6.5, plate=0.18),
    "box": Strip(-9, plate=0.2, echo=1),
    "arp": Strip(-10, 350, push=0.25, plate=0.22, hall=0.1, echo=1),
    "wind": Strip(-12, 200, hall=0.3),
    "bell": Strip(-4, plate=0.25),
    "trumpet": Strip(-3, plate=0.25, echo=1),
    "clarinet": Strip(-4, plate=0.25),
    "friend": Strip(-7, 220, plate=0.3, echo=0.4),
}
VOICE = -1.5
DRUM_ROOM, PLATE, HALL = room(0.45, 8000, 0.004), room(1.3), room(2.2, 5000, 0.025)


def mix(score, loud=-14.0):
    """Returns the mastered tracks, "inst" and one per singer. Their sum is the complete song."""
    length, beat = score.length + 2.5, 60 / score.sections[0].tempo
    singers = {who: sung(score, who, length, pan)
               for who, pan in (("rival", -0.22), ("hero", 0.22)) if score.tunes[who]}
    tracks = {"inst": backing(score, length, beat, singers)}
    for who, dry in singers.items():  # each voice has its own reverb, which is muted with it
        wet = equalise(sound_in(PLATE, dry * 0.13), ("cut", 300))
        tracks[who] = dry + wet + sound_in(echoes(beat * 0.75, 0.3, 500, 3200, 3), dry * 0.35)
    return master(tracks, loud)


def sung(score, who, length, pan):
    x = band.sung(score, who, length)
    return double(place(x * gain(VOICE - 20 - loudness(x)), pan), 8, 0.014, 0.3)


def backing(score, length, beat, singers):
    tracks = band.perform(score, length)
    if score.tunes["friend"]:
        tracks["friend"] = double(place(band.sung(score, "friend", length)), 10, 0.018, 0.9)
    rhythm, music, room_, plate, hall, echo = (np.zeros((int(length * RATE), 2)) for _ in range(6))
    push = kick_curve(band.kicks(score), len(rhythm))
    for part, x in tracks.items():
        strip = DESK[part]
        x = channel(x, strip, push)
        for bus, amount in ((rhythm if strip.rhythm else music, 1), (room_, strip.room), (plate, strip.plate),
                            (hall, strip.hall), (echo, strip.echo)):
            if amount:
                bus += x * amount
    echo = sound_in(echoes(beat * 0.75, 0.42), echo)
    music += 0.5 * echo + equalise(sound_in(PLATE, plate + 0.2 * echo) + sound_in(HALL, hall), ("cut", 220))
    give_way(music, singers.values())
    sides = equalise((music[:, 0] - music[:, 1]) / 4, ("cut", 250))
    out = rhythm + equalise(sound_in(DRUM_ROOM, room_), ("cut", 150)) + music + np.stack([sides, -sides], 1)
    for step, name, steps in score.effects:
        if name == "far":
            across_the_water(out, int(score.time(step) * RATE), int(score.time(step + steps, False) * RATE))
    # Compresses the sum. The slow attack preserves the drums' attacks.
    return drive(out * compression(out, decibels(rms(out)) + 5, 2, 0.025, 0.16)[:, None], 0.9)


def channel(x, strip, push):
    x = equalise(x, ("cut", strip.cut), *[("peak", 1300, -2.5, 0.7)] * strip.wide)
    if strip.even:
        x = compress(x, decibels(np.abs(x).max()) - 14, 3, 0.005, 0.1)
    return x * gain(strip.fader - 20 - loudness(x)) * (1 - strip.push * push)[:, None]


def kick_curve(kicks, n):
    curve, t = np.zeros(n), np.arange(int(0.3 * RATE)) / RATE
    shape = np.minimum(1, t / 0.004) * np.exp(-np.maximum(0, t - 0.03) / 0.07)
    for at, strength in kicks:
        here = curve[int(at * RATE):][:len(shape)]
        np.maximum(here, shape[:len(here)] * strength, out=here)
    return curve


def give_way(music, singers):
    """Lowers the music between 450 and 3,200 Hz while a singer sings."""
    if singers:
        voice = follow(loudest_side(sum(singers)), 0.01, 0.18)
        voice = np.clip(voice / np.percentile(voice[voice > 1e-3], 60), 0, 1)
        between = signal.butter(1, [450, 3200], "band", fs=RATE, output="sos")
        music -= signal.sosfiltfilt(between, music, axis=0) * (0.42 * voice)[:, None]


def across_the_water(x, begin, end):
    """Makes a part of the song sound far away, with a fire crackling nearby."""
    random, n = noise_source("fire"), end - begin
    far = equalise(x[max(0, begin - 4410):end].mean(axis=1), ("cut", 420), ("cut", 420), ("roof", 3000), ("roof", 3600),
                   ("peak", 1100, 5, 1.2))[-n:] * 1.1
    far += equalise((random.random(n) < 14 / RATE) * random.normal(size=n) * 0.05, ("cut", 900), ("roof", 5000))
    far += equalise(random.normal(size=n) * 0.0012, ("cut", 600), ("roof", 4000))
    edge = np.minimum(1, np.minimum(np.arange(n), np.arange(n)[::-1]) / 220)[:, None]
    x[begin:end] += (far[:, None] - x[begin:end]) * edge


def house_curve(tracks, strength=0.7):
    """Applies one gentle filter to all tracks, so that their sum falls by about 4.5 dB per octave above 100 Hz."""
    centre, level = thirds(sum(tracks))
    aim = -1.5 * np.log2(np.maximum(centre, 100) / 1000)
    aim -= 12 * np.maximum(0, np.log2(45 / centre)) + 4 * np.maximum(0, np.log2(centre / 11000))
    miss = convolve1d(aim - level, [0.1, 0.24, 0.32, 0.24, 0.1], mode="nearest")
    miss -= np.median(miss[(centre > 60) & (centre < 12000)])
    boost = np.clip(miss * strength, -5, np.where(centre < 55, 1, 5))
    grid = np.linspace(0, RATE / 2, 2049)
    curve = np.interp(np.log(grid + 1), np.log(centre + 1), boost)
    answer = signal.firwin2(4095, grid, gain(curve), fs=RATE)
    return [np.stack([signal.oaconvolve(x[:, side], answer)[2047:2047 + len(x)] for side in (0, 1)], 1) for x in tracks]


def master(tracks, loud):
    """Applies one gain curve to all tracks, which gives their sum the loudness "loud" and limits its peaks."""
    names, tracks = list(tracks), house_curve(list(tracks.values()))
    whole = sum(tracks)
    lift = loud - loudness(whole)
    for _ in range(4):
        curve = gain(lift) * limit(whole * gain(lift), CEILING)[:, None]
        miss = loud - loudness(whole * curve)
        if abs(miss) < 0.05:
            break
        lift += miss * 1.15
    n = int(0.6 * RATE)
    curve[-n:] *= np.cos(np.linspace(0, np.pi / 2, n))[:, None] ** 2
    tracks = [x * curve for x in tracks]
    # A single track may have higher peaks than the sum.
    return {name: x * limit(x, CEILING)[:, None] if true_peak(x) > CEILING else x for name, x in zip(names, tracks)}
