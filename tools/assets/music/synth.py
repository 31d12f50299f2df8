"""A small synthesiser: enough for menu sounds and a tune.

Everything is a float array at RATE. Tracks are stereo and wrap around: what rings on past the end sounds
at the beginning again, so that a looped piece has no seam.
"""
import os
import subprocess
import tempfile
import wave

import numpy as np

RATE = 44100
noise = np.random.default_rng(7)


def seconds(duration):
    return np.arange(int(duration * RATE)) / RATE


def pitch(name):
    """"C#4" in hertz."""
    tone = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}[name[0]]
    return 440 * 2 ** ((tone + name.count("#") - name.count("b") - 9) / 12 + int(name[-1]) - 4)


def phase(hertz, t):
    """Hertz may be one number or a curve over t."""
    return np.cumsum(np.broadcast_to(hertz, t.shape)) / RATE


def saw(hertz, t, partials=24):
    p = 2 * np.pi * phase(hertz, t)
    top = np.max(hertz)
    return sum(np.sin(n * p) / n for n in range(1, partials + 1) if n * top < RATE / 2.2) * 0.6


def bell(hertz, t, ring=0.25):
    """Two sines, the upper one modulating the lower: glass rather than organ."""
    p = 2 * np.pi * hertz * t
    return np.sin(p + 1.4 * np.exp(-t / (ring * 0.4)) * np.sin(3.01 * p)) * np.exp(-t / ring)


def lowpass(signal, hertz):
    """Gentle, without ringing; the curve may move."""
    spectrum = np.fft.rfft(signal)
    frequencies = np.fft.rfftfreq(len(signal), 1 / RATE)
    return np.fft.irfft(spectrum / (1 + (frequencies / hertz) ** 4), len(signal))


def fade(signal, attack=0.003, release=0.01):
    rise, fall = int(attack * RATE), int(release * RATE)
    signal = signal.copy()
    signal[:rise] *= np.linspace(0, 1, rise)
    signal[-fall:] *= np.linspace(1, 0, fall)
    return signal


class Track:
    def __init__(self, duration):
        self.samples = np.zeros((int(duration * RATE), 2))

    def add(self, signal, at, volume=1.0, pan=0.0):
        """Pan from -1, left, to 1."""
        places = (int(at * RATE) + np.arange(len(signal))) % len(self.samples)
        sides = np.sqrt([(1 - pan) / 2, (1 + pan) / 2]) * np.sqrt(2) * volume
        np.add.at(self.samples, places, signal[:, None] * sides)

    def echo(self, delay, times, loss):
        """Bounces from side to side."""
        wet = self.samples.copy()
        for n in range(1, times + 1):
            copy = np.roll(self.samples, int(delay * n * RATE), axis=0) * loss ** n
            wet += copy[:, ::-1] if n % 2 else copy
        self.samples = wet
        return self


def write(path, samples, loudest=0.85, quality=5):
    samples = np.tanh(samples / np.max(np.abs(samples)) * 1.2)
    samples = samples / np.max(np.abs(samples)) * loudest
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with tempfile.NamedTemporaryFile(suffix=".wav") as file:
        with wave.open(file, "wb") as out:
            out.setnchannels(2)
            out.setsampwidth(2)
            out.setframerate(RATE)
            out.writeframes((samples * 32767).astype("<i2").tobytes())
        file.flush()
        subprocess.run(["oggenc", "--quiet", "--serial", "1", "-q", str(quality), "-o", path, file.name], check=True)
