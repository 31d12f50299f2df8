"""Renders a score's patterns, chords and tunes as audio, with one track for each part."""
from concurrent.futures import ThreadPoolExecutor

import numpy as np

import instruments
from drums import TAKES, hit, impact
from score import BAR, SINGERS, VELOCITY, ScoreError
from signals import RATE, noise_source, place
from voice import LANES, SINGERS as VOICES, Syllable, recorded as at_the_microphone, sing

# Track and pan of each drum.
KIT = {"kick": ("kick", 0), "snare": ("snare", 0), "clap": ("snare", 0), "rim": ("snare", -0.2),
       "tomh": ("toms", -0.3), "toml": ("toms", 0.3), "hat": ("tops", 0.25), "open": ("tops", 0.25),
       "shaker": ("tops", -0.4), "ride": ("tops", 0.35), "hey": ("crowd", 0)}
# Lowest and highest pitch of each instrument's chords, and the pan of its two takes (one left, one right).
CHORDS = {"epiano": (55, 74, 0.55), "rhodes": (55, 74, 0.55), "guitar": (60, 79, 0.85), "nylon": (57, 76, 0.7),
          "brass": (60, 78, 0.6), "strings": (55, 81, 0.6), "accordion": (57, 76, 0.7), "harp": (55, 76, 0.45),
          "pad": (52, 74, 0)}
TUNES = {"trumpet": 0.12, "clarinet": 0.15, "bell": 0.3, "accordion": 0.7}
PLUCKED = {"arp": instruments.pluck, "box": instruments.music_box}

players = ThreadPoolExecutor(3)  # threads are enough, because another program plays the sound font


def perform(score, length):
    """Returns a stereo track for each part except the singers."""
    for section in score.sections:
        if unknown := set(section.parts) - {"drums", "bass", *CHORDS, *PLUCKED}:
            raise ScoreError(f"{score.title}, section {section.name}: nobody plays {', '.join(unknown)}")
    recorded = [(part, pan, take) for part, spread, notes in recorded_notes(score) if notes
                for pan, take in two_takes(part, spread, notes, length)]
    tracks = {}
    for play in (drums, bass, pads, plucks, effects):
        play(score, lambda part, *sound: add(tracks, length, part, *sound))
    for part, pan, take in recorded:
        add(tracks, length, part, take.result(), 0, 1, pan)
    return tracks


def add(tracks, length, part, x, at, level=1.0, pan=0.0):
    track = tracks.setdefault(part, np.zeros((int(length * RATE), 2)))
    x = place(x, pan) if x.ndim == 1 else x
    start = int(round(at * RATE))
    x = x[max(0, -start):len(track) - start]
    start = max(0, start)
    track[start:start + len(x)] += x * level


def two_takes(part, spread, notes, length):
    """Renders the notes once for each side: small differences in timing and velocity make the sound wide."""
    early = instruments.RECORDED[part].early
    for side in (-1, 1):
        random = noise_source(part, side)
        take = [(max(0, at - early + 0.0035 * random.normal()), duration, pitch, velocity * random.uniform(0.9, 1.1))
                for at, duration, pitch, velocity in notes]
        yield side * spread, players.submit(instruments.recorded, part, take, length)


def recorded_notes(score):
    for part, (low, high, spread) in CHORDS.items():
        if part in instruments.RECORDED:
            yield part, spread, chords(score, part, low, high)
    for part, spread in TUNES.items():
        tune = score.tunes[part]
        middle = np.mean([note.pitch for note in tune]) if tune else 0
        yield part, spread, [(score.time(note.step), score.duration(note) * 0.94, note.pitch,
                              0.74 + 0.17 * note.accent + 0.01 * (note.pitch - middle)) for note in tune]


def held(pattern, i):
    """Length in steps of the note at index i: "-" holds it."""
    return 1 + len(pattern[i + 1:]) - len(pattern[i + 1:].lstrip("-"))


def voicing(chord, low, high, before):
    """The inversion nearest to the previous chord, if possible without semitones between its tones. Chords with five
    tones leave the root to the bass."""
    tones = chord.tones[len(chord.tones) > 4:]
    shapes = []
    for octave in range(2, 7):
        close = sorted(tone % 12 + 12 * octave for tone in tones)
        for turn in range(len(close)):
            shape = close[turn:] + [tone + 12 for tone in close[:turn]]
            if low <= shape[0] and shape[-1] <= high + 3:
                harsh = any(upper - lower == 1 for lower, upper in zip(shape, shape[1:]))
                way = sum(min(abs(tone - other) for other in before) for tone in shape) if before else 0
                shapes.append((harsh, way, abs(np.mean(shape) - (low + high) / 2), shape))
    return min(shapes)[3]


def chords(score, part, low, high):
    notes, before, random = [], None, noise_source(part)
    for section, bar, pattern in score.playing(part):
        for i, mark in enumerate(pattern):
            if mark not in VELOCITY:
                continue
            end = i + held(pattern, i)
            middle = i < 8 < end and score.chord(bar + i) is not score.chord(bar + 8)
            for a, b in ((i, 8), (8, end)) if middle else ((i, end),):
                before = voicing(score.chord(bar + a), low, high, before)
                at, duration = score.time(bar + a), score.time(bar + b) - score.time(bar + a)
                strum = before if a % 4 == 0 else before[::-1]  # downstrokes on the beat, upstrokes between beats
                for n, pitch in enumerate(strum):
                    late = n * (0.006 if part in ("guitar", "nylon") else 0.002) + abs(0.001 * random.normal())
                    short = b - a == 1 or part == "brass" and b - a < 4
                    notes.append((at + late, duration * (0.55 if short else 0.95), pitch,
                                  VELOCITY[mark] * section.level * random.uniform(0.86, 0.94)))
    return notes


def drums(score, add):
    random, hits = noise_source("drummer"), 0
    for section, bar, rows in score.playing("drums"):
        for drum, row in rows.items():
            part, pan = KIT[drum]
            for i, mark in enumerate(row):
                if mark not in VELOCITY:
                    continue
                velocity, late = VELOCITY[mark], 0
                if drum != "kick":  # kicks are exact, because the other parts follow them
                    velocity *= random.uniform(0.94, 1)
                    late = 0.0012 * random.normal() + 0.004 * (drum == "snare")
                hits += 1
                sound = hit(drum, round(velocity, 1), hits % TAKES)
                add(part, sound, score.time(bar + i) + late, section.level ** 0.5, pan)


def kicks(score):
    """(seconds, strength) of each kick. The mix lowers other tracks at these times."""
    return [(score.time(bar + i), VELOCITY[mark]) for _, bar, rows in score.playing("drums")
            for i, mark in enumerate(rows.get("kick", "")) if mark in VELOCITY]


def bass(score, add):
    low = lambda pitch: 30 + (pitch - 6) % 12  # F#1 to F2, which are still audible on small speakers
    for section, bar, pattern in score.playing("bass"):
        for i, mark in enumerate(pattern):
            if mark in "-.":
                continue
            chord, end = score.chord(bar + i), bar + i + held(pattern, i)
            root, tones = low(chord.bass), [tone - chord.root for tone in chord.tones]
            if mark == "a":
                following = low(score.chord(min(bar + BAR, score.bars * BAR - 1)).bass)
                pitch = following + (-1 if following > root else 1)
            else:
                pitch = root + {"1": 0, "3": tones[1], "5": 7, "7": tones[3] if len(tones) > 3 else 10, "8": 12}[mark]
            at = score.time(bar + i)
            duration = (score.time(end) - at) * (0.8 if end - bar - i == 1 else 0.92)
            velocity = (0.95 if i % 4 == 0 else 0.75) * (0.8 if mark in "8a" else 1)
            add("bass", instruments.bass(pitch, round(duration, 3), round(velocity, 2)), at, section.level)


def pads(score, add):
    for at, duration, pitch, velocity in chords(score, "pad", *CHORDS["pad"][:2]):
        add("pad", instruments.pad(pitch, round(duration, 3)), at, velocity)


def plucks(score, add):
    """Plays the chords' tones one by one, alternating between left and right."""
    for part, pluck in PLUCKED.items():
        before, low = None, 76 if part == "box" else 64
        for section, bar, pattern in score.playing(part):
            for i, mark in enumerate(pattern):
                if mark != "0":
                    before = voicing(score.chord(bar + i), low, low + 17, before)
                    n = "1357".find(mark)
                    pitch = before[n] if 0 <= n < len(before) else before[0] + 12
                    sound = pluck(pitch, round((0.8 if i % 4 == 0 else 0.55) * section.level, 2))
                    add(part, sound, score.time(bar + i), 1, 0.55 if i % 2 else -0.55)


def effects(score, add):
    for step, name, steps in score.effects:
        at = score.time(step)
        if name == "riser":
            add("effects", instruments.riser(score.time(step + steps) - at), at)
        elif name == "wind":
            add("wind", instruments.wind(score.time(step + steps) - at), at)
        elif name in ("impact", "crash"):
            add("crash", hit("crash", 0.9, step % TAKES), at, 1, 0.15)
            if name == "impact":
                add("effects", impact(), at, 0.8)


def sung(score, singer, length):
    """The singer's track, mono."""
    who, notes, syllables = VOICES[SINGERS[singer]], score.tunes[singer], []
    for i, (note, following) in enumerate(zip(notes, notes[1:] + [None])):
        tied = following is not None and following.step == note.end
        consonant = "" if note.slur else who.consonants[(i * 5 + note.lane) % len(who.consonants)]
        loud = min(1, 0.62 + 0.1 * (note.step % 4 == 0) + 0.28 * note.accent)
        syllables.append(Syllable(score.time(note.step), score.duration(note) - (0.012 if tied else 0.05), note.pitch,
                                  LANES[note.lane], consonant, loud, fall=2 * note.fall,
                                  shouted=score.section(note.step) is score.finale))
    x = at_the_microphone(sing(syllables, length + 0.1, who), who)
    return x[:int(length * RATE)]
