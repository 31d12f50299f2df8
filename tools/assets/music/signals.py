"""Signal processing: waves, filters, dynamics and reverb.

A signal is an array of samples at RATE: one-dimensional for mono, or with two columns, left and right. Levels are in dB
relative to full scale. Loops over single samples are compiled with numba.
"""
import zlib

import numpy as np
from numba import njit
from scipy import signal
from scipy.ndimage import minimum_filter1d, uniform_filter1d

RATE = 44100


def noise_source(*name):
    """Random generator seeded with a name: sounds are reproducible, and a change to one doesn't affect the others."""
    return np.random.default_rng(zlib.crc32(repr(name).encode()))


def seconds(duration):
    return np.arange(int(duration * RATE)) / RATE


def gain(decibels):
    return 10 ** (decibels / 20)


def decibels(level):
    return 20 * np.log10(np.maximum(level, 1e-9))


def hertz(pitch):
    return 440 * 2 ** ((np.asarray(pitch, float) - 69) / 12)


def rms(x):
    return np.sqrt(np.mean(x ** 2))


# ---- Waves

def phase(frequency, n):
    return np.cumsum(np.broadcast_to(np.asarray(frequency, float), n)) / RATE


def sine(frequency, n, start=0.0):
    return np.sin(2 * np.pi * (phase(frequency, n) + start))


@njit(cache=True)
def _corner(at, step):
    """PolyBLEP: smooths the jump of a saw wave, which would otherwise cause aliasing."""
    if at < step:
        at /= step
        return at + at - at * at - 1
    if at > 1 - step:
        at = (at - 1) / step
        return at * at + at + at + 1
    return 0.0


@njit(cache=True)
def _saw(frequency, at, width):
    out = np.empty(len(frequency))
    for i in range(len(frequency)):
        step = frequency[i] / RATE
        at = (at + step) % 1
        out[i] = 2 * at - 1 - _corner(at, step)
        if width > 0:
            other = (at + width) % 1
            out[i] -= 2 * other - 1 - _corner(other, step)
    return out


def saw(frequency, n, start=0.0):
    return _saw(np.ascontiguousarray(np.broadcast_to(np.asarray(frequency, float), n)), start, 0.0)


def pulse(frequency, n, width, start=0.0):
    return _saw(np.ascontiguousarray(np.broadcast_to(np.asarray(frequency, float), n)), start, width)


# ---- Filters

@njit(cache=True)
def _sweep(x, cutoff, damping, between):
    out = np.empty(len(x))
    a = b = 0.0
    for i in range(len(x)):
        g = np.tan(np.pi * min(cutoff[i], 20000.0) / RATE)
        band = (a + g * (x[i] - b)) / (1 + g * (g + damping))
        low = b + g * band
        a, b = 2 * band - a, 2 * low - b
        out[i] = damping * band if between else low
    return out


def sweep(x, cutoff, resonance=0.707, band=False):
    """Low-pass or band-pass filter. The cutoff frequency may be a curve, with one value per sample."""
    curve = np.ascontiguousarray(np.broadcast_to(np.asarray(cutoff, float), len(x)))
    return _sweep(np.ascontiguousarray(x), curve, 1 / resonance, band)


def within(x, low, high, order=2):
    return signal.sosfilt(signal.butter(order, [low, high], "band", fs=RATE, output="sos"), x, axis=0)


def section(kind, frequency, boost=0.0, q=0.707):
    """One filter of an equaliser: a "low" or "high" shelf, a "peak", "cut" (high-pass) or "roof" (low-pass)."""
    a, w = 10 ** (boost / 40), 2 * np.pi * frequency / RATE
    c, alpha = np.cos(w), np.sin(w) / (2 * q)
    if kind == "peak":
        b, a = (1 + alpha * a, -2 * c, 1 - alpha * a), (1 + alpha / a, -2 * c, 1 - alpha / a)
    elif kind in ("low", "high"):
        side, root = (1 if kind == "low" else -1), 2 * np.sqrt(a) * alpha
        up, down = (a + 1) + side * (a - 1) * c, (a + 1) - side * (a - 1) * c
        b = a * (down + root), side * 2 * a * ((a - 1) - side * (a + 1) * c), a * (down - root)
        a = up + root, -side * 2 * ((a - 1) + side * (a + 1) * c), up - root
    else:
        edge = (1 + c) / 2 if kind == "cut" else (1 - c) / 2
        b, a = (edge, -2 * edge if kind == "cut" else 2 * edge, edge), (1 + alpha, -2 * c, 1 - alpha)
    return np.array([*b, *a]) / a[0]


def equalise(x, *sections):
    """equalise(x, ("cut", 90), ("peak", 300, -3, 1))"""
    return signal.sosfilt(np.array([section(*s) for s in sections]), x, axis=0)


# ---- Dynamics

@njit(cache=True)
def _follow(level, attack, release):
    out = np.empty(len(level))
    now = 0.0
    for i in range(len(level)):
        now += (level[i] - now) * (attack if level[i] > now else release)
        out[i] = now
    return out


def follow(level, attack, release):
    """Envelope of a level. It follows a rise within "attack" seconds and a fall within "release" seconds."""
    return _follow(np.ascontiguousarray(level), 1 - np.exp(-1 / (attack * RATE)), 1 - np.exp(-1 / (release * RATE)))


def loudest_side(x):
    return np.abs(x).max(axis=1) if x.ndim == 2 else np.abs(x)


def spread(curve, x):
    """Reshapes a curve so that it can be multiplied by x, mono or stereo."""
    return curve[:, None] if x.ndim == 2 else curve


def compression(x, threshold, ratio, attack, release, knee=6.0):
    """The gain curve of a compressor."""
    over = decibels(follow(loudest_side(x), 0.0005, 0.04)) - threshold
    over = np.where(over > knee / 2, over, np.maximum(over + knee / 2, 0) ** 2 / (2 * knee))
    return gain(-follow(over * (1 - 1 / ratio), attack, release))


def compress(x, threshold, ratio, attack, release):
    return x * spread(compression(x, threshold, ratio, attack, release), x)


def limit(x, ceiling, ahead=0.004, release=0.08):
    """The gain curve of a limiter that looks ahead. It also detects peaks between samples (true peaks)."""
    peaks = loudest_side(signal.resample_poly(x, 4, 1, axis=0)).reshape(-1, 4).max(axis=1)
    need = np.minimum(1, gain(ceiling) / np.maximum(peaks, 1e-9))
    window = int(ahead * RATE)
    low = minimum_filter1d(need, 2 * window + 1)
    return uniform_filter1d(np.minimum(low, 1 - follow(1 - low, 1e-5, release)), window)


def true_peak(x):
    return decibels(np.abs(signal.resample_poly(x, 4, 1, axis=0)).max())


def drive(x, amount):
    """Soft clipping, at twice the sample rate to reduce aliasing. Hardly changes quiet signals."""
    hot = np.tanh(signal.resample_poly(x, 2, 1, axis=0) * amount) / amount
    return signal.resample_poly(hot, 1, 2, axis=0)


def fade_out(x, duration=0.004):
    n = min(len(x), int(duration * RATE))
    x[len(x) - n:] *= spread(np.linspace(1, 0, n), x)
    return x


# ---- Stereo and reverb

def place(x, pan=0.0):
    """Converts mono to stereo. "pan" is from -1 (left) to 1 (right)."""
    angle = (pan + 1) * np.pi / 4
    return x[:, None] * np.array([np.cos(angle), np.sin(angle)]) * np.sqrt(2)


def double(x, cents, delay, amount):
    """Widens the sound: adds a delayed copy on each side, whose pitch varies by up to "cents"."""
    t, middle, sides = np.arange(len(x)) / RATE, x.mean(axis=1), []
    for side, rate in ((1, 0.53), (-1, 0.71)):
        depth = cents / 1200 * np.log(2) / (2 * np.pi * rate)
        late = delay + 0.002 + side * depth * np.sin(2 * np.pi * rate * t + side)
        sides.append(np.interp(t - late, t, middle, left=0))
    return x * (1 - 0.3 * amount) + np.stack(sides, 1) * amount


def room(duration, bright=6000, ahead=0.015, low=250):
    """Impulse response of a room: noise, different on each side, whose high frequencies decay faster."""
    t, sides = seconds(duration * 1.3), []
    for side in (0, 1):
        x = noise_source("room", duration, side).normal(size=len(t))
        tail = sum(within(x, *edges) * level * np.exp(-6.9 * t / (duration * ring)) for edges, ring, level in (
            ((low, 900), 1, 1), ((900, 2800), 0.85, 0.9), ((2800, bright), 0.55, 0.9), ((bright, 14000), 0.3, 0.9)))
        sides.append(np.concatenate([np.zeros(int(ahead * RATE)), tail * np.minimum(1, t / 0.012)]))
    answer = np.stack(sides, 1)
    return answer / np.sqrt(np.sum(answer ** 2) / 2)


def echoes(delay, loss, low=300, high=3500, times=6):
    """Impulse response of an echo that alternates between the sides. Each repeat is softer and duller."""
    step, click = int(delay * RATE), np.zeros(3000)
    answer, click[0] = np.zeros((step * times + len(click), 2)), 1
    for n in range(times):
        click = equalise(click * loss, ("cut", low), ("roof", high))
        answer[step * (n + 1):][:len(click)] += click[:, None] * ([0.5, 1] if n % 2 else [1, 0.5])
    return answer


def sound_in(answer, x):
    """Reverb or echo of x, without x itself: "answer" is the impulse response from room() or echoes()."""
    x = x if x.ndim == 2 else np.stack([x, x], 1)
    return np.stack([signal.oaconvolve(x[:, side], answer[:, side])[:len(x)] for side in (0, 1)], 1)
