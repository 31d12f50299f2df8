"""Measures the finished sounds and charts in assets/, and reports values outside of their target range:

    python3 tools/assets/music/measure.py              everything
    python3 tools/assets/music/measure.py gust intro1  songs, loops or short sounds

This finds faults, such as notes that are late, out of tune, too loud or cut off. It doesn't prove that a song is good.
"""
import glob
import json
import os
import sys
from itertools import pairwise

import numpy as np
from ears import below, cents_off, edges, lateness, loudest, loudness, presence, slope, width
from files import ASSETS, HERE, read
from score import SINGERS, Score
from signals import RATE, decibels, rms, true_peak
from sounds import SOUNDS

# The functions below yield (label, value, lowest and highest accepted value).

def song_figures(score):
    inst = read(f"songs/{score.folder}/song/Inst")
    voices = {who: read(f"songs/{score.folder}/song/Voices-{SINGERS[who]}") for who in ("rival", "hero")}
    whole = inst + sum(voices.values())
    chart = json.load(open(f"{ASSETS}/songs/{score.folder}/charts/hard.json"))
    late = np.concatenate([lateness(voice, [note for note in line["notes"] if note["type"] == 0])
                           for voice, line in zip(voices.values(), chart["strumLines"])])
    cents = np.concatenate([cents_off(voice, score, who) for who, voice in voices.items()])
    (fall, off), (above, worst) = slope(whole), presence(sum(voices.values()), inst)
    yield "loudness, LUFS", loudness(whole), -14.3, -13.7
    yield "true peak, dB", max(true_peak(whole), *map(true_peak, (inst, *voices.values()))), -9, -1
    yield "crest factor, dB", decibels(np.abs(whole).max() / rms(whole)), 13, 16
    yield "slope, dB an octave", fall, -4.8, -4.2
    yield "worst octave off it, dB", off, 0, 3
    yield "sides to middle, dB", width(whole), -13, -9
    yield "the same below 120 Hz", width(below(whole, 120)), -99, -25
    yield "voice above backing, dB", above, 3, 7
    yield "its worst tenth", worst, -1, 99
    yield "instrumental alone, LUFS", loudness(inst), -17, -15
    verse, chorus = ([piece(whole, score, section) for section in score.sections if section.name.startswith(kind)]
                     for kind in ("verse", "chorus"))
    if verse and chorus:
        yield "verse to chorus, LU", loudness(np.concatenate(chorus)) - loudness(np.concatenate(verse)), 1, 2
    yield "chart to voice, ms", np.median(late), -5, 5
    yield "within 20 ms, %", 100 * np.mean(np.abs(late) <= 20), 90, 100
    yield "out of tune, cents", np.median(np.abs(cents)), 0, 5
    yield "clipped samples", int(sum((np.abs(x) > 0.9999).sum() for x in (whole, inst, *voices.values()))), 0, 0
    yield "cut edges in the voices", max(map(edges, voices.values())), 0, 1


def piece(x, score, section):
    return x[int(section.start * RATE):int((section.start + section.bars * 240 / section.tempo) * RATE)]


# Length in seconds; most hits in a second (easy, normal, hard); and on hard, in ms, the shortest time between two hits,
# and between two in one lane.
CHARTS = {"tutorial": (77, (2, 3, 3), 300, 600),
          "dusty wings": (90, (3, 4, 6), 268, 268),
          "copper bell": (89, (3, 5, 9), 92, 214),
          "gust": (90, (3, 6, 10), 87, 188)}


def chart_figures(score):
    length, fullest, pair, same = CHARTS[score.folder]
    yield "length, s", score.length, length - 3, length + 3
    yield "first sung note, s", score.time(min(score.tunes[who][0].step for who in ("rival", "hero"))), 2, 8
    levels = {level: json.load(open(f"{ASSETS}/songs/{score.folder}/charts/{level}.json"))["strumLines"]
              for level in ("easy", "normal", "hard")}
    for line, who in ((1, "hero"), (0, "rival")):
        easy, normal, hard = (level[line]["notes"] for level in levels.values())
        sung, full = len(score.tunes[who]), score.settings["hard"] == "full"
        limits = ((0, len(normal)), (len(easy), sung * 5 / 6 if full else sung),
                  (1.4 * len(normal), 1.8 * len(normal)) if full else (sung, sung))
        for level, notes, (low, high), most in zip(levels, (easy, normal, hard), limits, fullest):
            times = np.array([note["time"] for note in notes])
            yield f"{who}, {level}: hits", len(notes), low, high
            yield f"{who}, {level}: in a second", max(((times >= t) & (times < t + 1000)).sum() for t in times), 0, most
        yield from hard_figures(who, hard, full, pair, same)


def hard_figures(who, notes, full, pair, same):
    lanes = {}  # of the hits at each time
    for note in notes:
        lanes.setdefault(note["time"], []).append(note["id"])
    times, chords = np.array(list(lanes)), [time for time, pressed in lanes.items() if len(pressed) > 1]
    held = sum(note["time"] <= time < note["time"] + note["sLen"] for time in chords for note in notes)
    again = [b - a for a, b in pairwise(chords) if set(lanes[a]) == set(lanes[b])]
    in_lane = [b - a for lane in range(4) for a, b in pairwise([note["time"] for note in notes if note["id"] == lane])]
    yield f"{who}: chords", len(chords), len(notes) / 10 * full, len(notes) / 6 * full
    yield f"{who}: chords during holds", held, 0, 0
    yield f"{who}: same chord again, ms", min(again, default=9999), 250, 9999
    yield f"{who}: fastest pair, ms", np.diff(times).min(), pair - 1, 9999
    yield f"{who}: the same in one lane", min(in_lane, default=9999), same - 1, 9999


def loop_figures(score):
    x = read(f"music/{score.settings['loop']}")
    loud = float(score.settings["loudness"])
    yield "loudness, LUFS", loudness(x), loud - 0.3, loud + 0.3
    yield "true peak, dB", true_peak(np.concatenate([x, x])), -40, -1
    jump = np.abs(np.diff(np.concatenate([x[-RATE // 50:], x[:RATE // 50]]), axis=0)).max(axis=1)
    if score.settings["loop"] == "freakyMenu":  # the title appears on beat 16
        beats = int(16 * 60 / score.sections[0].tempo * RATE)
        yield "quiet before beat 16, LU", loudness(x[:beats]) - loudness(x[beats:2 * beats]), -12, -6
    yield "seam to steps around it", jump[RATE // 50 - 1] / jump.max(), 0, 1


def sound_figures(name):
    x = read(f"sounds/{name}")
    level = np.abs(x).max(axis=1)
    yield "loudest 100 ms, LUFS", loudest(x), SOUNDS[name][0] - 0.5, SOUNDS[name][0] + 0.5
    yield "starts at, ms", np.argmax(level > level.max() / 10) / RATE * 1000, 0, 3
    yield "ends at, dB", decibels(level[-20:].max()), -200, -60
    yield "true peak, dB", true_peak(x), -40, -1


def table(columns):
    """Prints a row per value and a column per song or sound. "!" marks a missed target. Returns the number of these."""
    missed = 0
    if not columns:
        return missed
    for title, figures in columns.items():
        columns[title] = {what: (value, low, high) for what, value, low, high in figures}
    print(" " * 28 + "".join(f"{os.path.basename(title)[:12]:>13}" for title in columns))
    for what in dict.fromkeys(what for figures in columns.values() for what in figures):
        row = f"{what:28}"
        for figures in columns.values():
            value, low, high = figures.get(what, (None, 0, 0))
            wrong = value is not None and not low <= round(float(value), 2) <= high
            missed += wrong
            row += f"{'' if value is None else f'{value:.2f}':>12}{'!' if wrong else ' '}"
        print(row)
    print()
    return missed


if __name__ == "__main__":
    wanted = lambda name: len(sys.argv) == 1 or name in sys.argv
    songs, loops = {}, {}
    for path in sorted(glob.glob(f"{HERE}/scores/*.song")):
        if wanted(os.path.basename(path)[:-5]):
            score = Score(path)
            if "loop" in score.settings:
                loops[score.title] = loop_figures(score)
            else:
                songs[score.title] = [*song_figures(score), *chart_figures(score)]
    sounds = {name: sound_figures(name) for name in SOUNDS if wanted(name)}
    missed = table(songs) + table(loops)
    names = list(sounds)
    for first in range(0, len(names), 8):
        missed += table({name: sounds[name] for name in names[first:first + 8]})
    sys.exit(f"{missed} missed" if missed else 0)
