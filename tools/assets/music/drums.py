"""Drums, cymbals and other percussion. Velocity changes the timbre, not only the level. Each sound has several takes,
so that repeated hits differ."""
from functools import lru_cache

import numpy as np

from signals import drive, equalise, fade_out, noise_source, phase, seconds, sine, sweep, within
from voice import Singer, Syllable, sing

TAKES = 4


@lru_cache(None)
def hit(name, velocity, take=0):
    x = DRUMS[name](velocity, noise_source(name, take))
    return fade_out(x * velocity ** 1.25)


def ring(t, duration):
    return np.exp(-t / duration)


def falling(t, end, *drops):
    """A sine whose frequency falls to "end". Drops are (Hz above "end" at the start, decay time in seconds)."""
    return np.sin(2 * np.pi * phase(end + sum(height * ring(t, time) for height, time in drops), len(t)))


def both_sides(make):
    return np.stack([make(), make()], 1)


def kick(velocity, noise):
    t = seconds(0.42)
    body = falling(t, 49, (90, 0.022), (210, 0.005)) * np.minimum(1, t / 0.0008) * ring(np.maximum(0, t - 0.05), 0.085)
    beater = within(noise.normal(size=len(t)), 1800, 7000) * ring(t, 0.004)
    return drive(1.1 * body + 0.5 * (0.35 + 0.65 * velocity) * beater, 1.6)


def snare(velocity, noise):
    t, hard = seconds(0.34), 0.35 + 0.65 * velocity
    body = falling(t, 188, (70, 0.008)) * ring(t, 0.055) + 0.5 * sine(331, len(t)) * ring(t, 0.035)
    wires = within(noise.normal(size=len(t)), 1500, 5500 + 5500 * hard) * ring(t, 0.05 + 0.045 * hard)
    crack = within(noise.normal(size=len(t)), 2500, 9000) * ring(t, 0.007)
    return drive(0.7 * body + 0.75 * wires + 0.8 * hard * crack, 1.5)


def clap(velocity, noise):
    """Three bursts of noise for the hands, then a longer one for the room."""
    t = seconds(0.32)
    hands = sum(ring(np.maximum(0, t - at), 0.0055) * (t >= at) for at in (0, 0.0095, 0.0185))
    hands += 1.1 * ring(np.maximum(0, t - 0.027), 0.06) * (t >= 0.027)
    return both_sides(lambda: within(noise.normal(size=len(t)), 850, 4800) * hands * 0.7)


def hat(duration):
    def make(velocity, noise):
        length = duration * (0.75 + 0.45 * velocity)
        t = seconds(length * 7)
        metal = sum(np.sign(sine(f * 1.62, len(t), noise.random())) for f in (205, 304, 370, 523, 540, 800))
        x = within(metal * 0.32 + noise.normal(size=len(t)) * 0.8, 6500, 15500, 3) * ring(t, length)
        return equalise(x * np.minimum(1, t / 0.0006), ("high", 9000, -5 * (1 - velocity)))
    return make


def shaker(velocity, noise):
    t = seconds(0.11)
    swing = np.minimum(1, t / 0.018) * ring(np.maximum(0, t - 0.018), 0.02)
    return within(noise.normal(size=len(t)), 5000, 12000) * swing


def tom(frequency):
    def make(velocity, noise):
        t = seconds(0.4)
        stick = within(noise.normal(size=len(t)), 900, 4000) * ring(t, 0.012)
        return drive(falling(t, frequency, (0.6 * frequency, 0.03)) * ring(t, 0.12) + 0.35 * stick, 1.3)
    return make


def rim(velocity, noise):
    t = seconds(0.07)
    wood = (sine(1720, len(t)) + 0.7 * sine(2560, len(t))) * ring(t, 0.009)
    return wood + 0.5 * within(noise.normal(size=len(t)), 2000, 8000) * ring(t, 0.003)


def cymbal(duration, length, level, bell):
    def make(velocity, noise):
        t = seconds(length)

        def side():
            x = sum(within(noise.normal(size=len(t)), low, high) * ring(t, time * duration) * loud
                    for low, high, time, loud in ((2600, 5000, 0.45, 0.5), (5000, 9000, 0.75, 0.8),
                                                  (9000, 15500, 0.5, 0.7)))
            for f in noise.uniform(900, 6500, 26):
                x += bell * sine(f, len(t), noise.random()) * ring(t, noise.uniform(0.15, 0.8))
            return x * np.minimum(1, t / 0.002) * level
        return both_sides(side)
    return make


def shout(velocity, noise):
    """A small crowd that shouts "Hey!"."""
    def person():
        size = noise.uniform(0.88, 1.22)
        who = Singer(size, 3600, (5, 0), 2.5, "", 0.05, 4, rough=0.2)
        late, pitch = noise.uniform(0, 0.018), 57 + 12 * (size - 0.88) / 0.34 + noise.uniform(-1.5, 1.5)
        return sing([Syllable(0.012 + late, 0.15, pitch, "e", "y", 1.0, sink=4, ends="i")], 0.4, who)
    return equalise(both_sides(lambda: sum(person() for _ in range(4))), ("cut", 250), ("high", 5000, 4))


DRUMS = {"kick": kick, "snare": snare, "clap": clap, "hat": hat(0.04), "open": hat(0.17),
         "shaker": shaker, "tomh": tom(150), "toml": tom(98), "rim": rim, "crash": cymbal(1, 2.4, 0.6, 0.016),
         "ride": cymbal(0.45, 0.9, 0.35, 0.03), "hey": shout}


def impact():
    """A low boom and a burst of noise, for a dramatic moment."""
    t, noise = seconds(2.5), noise_source("impact")
    air = both_sides(lambda: sweep(noise.normal(size=len(t)), 300 + 6000 * ring(t, 0.25)) * ring(t, 0.45) * 0.35)
    return fade_out(air + 0.8 * (falling(t, 38, (60, 0.06)) * ring(t, 0.5))[:, None])
