"""Audio measurements: loudness, spectrum, stereo width, cut-off sounds, timing and tuning."""
import numpy as np
from scipy import signal
from scipy.ndimage import median_filter

from signals import RATE, decibels, rms, section

EAR = np.array([section("high", 1681.97, 3.99984, 0.70718), section("cut", 38.1355, 0, 0.50033)])


def powers(x, length=0.4, hop=0.1):
    """Power of each block, weighted like human hearing (K-weighting, ITU-R BS.1770)."""
    x = x if x.ndim == 2 else np.stack([x, x], 1) / np.sqrt(2)
    total = np.concatenate([[0], np.cumsum(np.sum(signal.sosfilt(EAR, x, axis=0) ** 2, axis=1))])
    n = min(len(x), int(length * RATE))
    at = np.arange(0, len(x) - n + 1, int(hop * RATE))
    return (total[at + n] - total[at]) / n


def loudness(x):
    """Integrated loudness in LUFS. Silence and quiet passages don't count."""
    power = powers(x)
    power = power[power > 10 ** (-69.3 / 10)]
    if not len(power):
        return -70.0
    return -0.691 + 10 * np.log10(power[power > power.mean() / 10].mean())


def loudest(x):
    """LUFS of the loudest tenth of a second."""
    return -0.691 + 10 * np.log10(powers(np.pad(x, ((0, RATE // 10), (0, 0))), 0.1, 0.01).max())


def thirds(x):
    """Centre frequencies and levels in dB of third-octave bands. Pink noise would be flat."""
    frequency, power = signal.welch(x.mean(axis=1), RATE, nperseg=16384)
    centre = 1000 * 2 ** (np.arange(-15, 13) / 3)
    return centre, np.array([10 * np.log10(power[(frequency >= c / 2 ** (1 / 6)) & (frequency < c * 2 ** (1 / 6))].sum()
                                           + 1e-14) for c in centre])


def slope(x):
    """Slope of the spectrum from 100 Hz to 10 kHz in dB per octave, and the largest deviation of an octave from it."""
    centre, level = thirds(x)
    use = (centre >= 99) & (centre <= 10100)
    octave, level = np.log2(centre[use] / 1000), level[use]
    line = np.polyfit(octave, level, 1)
    off = np.convolve(level - np.polyval(line, octave), np.ones(3) / 3, "valid")
    return line[0] - 3.01, np.abs(off).max()


def width(x):
    """Stereo width: level of the side signal relative to the mid signal, in dB."""
    return decibels(rms(x[:, 0] - x[:, 1])) - decibels(rms(x[:, 0] + x[:, 1]))


def below(x, frequency):
    return signal.sosfilt(signal.butter(4, frequency, "low", fs=RATE, output="sos"), x, axis=0)


def edges(x):
    """Number of clicks where a sound was cut off: isolated bursts of half a millisecond above 12 kHz. Drums have many,
    voices must not."""
    high = signal.sosfilt(signal.butter(6, 12000, "high", fs=RATE, output="sos"), x.mean(axis=1))
    level = 10 * np.log10((high[:len(high) // 22 * 22].reshape(-1, 22) ** 2).mean(axis=1) + 1e-9)
    return int((np.diff(np.flatnonzero(level - median_filter(level, 41) > 18), prepend=-99) > 20).sum())


def presence(voice, backing):
    """Level of the voice above the backing, in dB from 300 to 3,000 Hz, while it sings: median and 10th percentile."""
    between = signal.butter(4, [300, 3000], "band", fs=RATE, output="sos")

    def tenths(x):
        power = signal.sosfilt(between, x.mean(axis=1)) ** 2
        return power[:len(x) // 4410 * 4410].reshape(-1, 4410).mean(axis=1)

    voice, backing = tenths(voice), tenths(backing)
    sung = voice > voice.max() * 0.02
    above = 10 * np.log10(voice[sung] / (backing[sung] + 1e-9))
    return np.median(above), np.percentile(above, 10)


def lateness(voice, notes):
    """Milliseconds from each note of a chart to the steepest rise of the voice near it."""
    x = signal.sosfilt(signal.butter(2, [250, 5000], "band", fs=RATE, output="sos"), voice.mean(axis=1))
    level = np.sqrt(np.convolve(x ** 2, np.hanning(441) / 220, "same"))[::44]
    rise = np.convolve(np.diff(np.log(level + np.percentile(level, 95) * 0.4), prepend=0), np.ones(8), "same")
    late = []
    for note in notes:
        at = int(note["time"] / 1000 * RATE / 44)
        begin = max(0, at - 60)
        late.append((begin + np.argmax(rise[begin:at + 60]) - at) * 44 / RATE * 1000)
    return np.array(late)


def cents_off(voice, score, singer):
    """Tuning error in the middle of each note, in cents: the offset at which the harmonics are strongest."""
    x, found, guesses = voice.mean(axis=1), [], np.arange(-80, 81, 2)
    for note in score.tunes[singer]:
        begin, end = score.time(note.step) + 0.07, score.time(note.end) - 0.05
        if end - begin > 0.06:
            piece = x[int(begin * RATE):int(end * RATE)]
            strength = np.abs(np.fft.rfft(piece * np.hanning(len(piece)), 1 << 18))
            places = 440 * 2 ** ((note.pitch - 69 + guesses / 100) / 12) * (1 << 18) / RATE
            found.append(guesses[np.argmax(sum(strength[np.round(places * k).astype(int)] for k in range(1, 6)))])
    return np.array(found)
