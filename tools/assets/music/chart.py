"""Creates playable charts from the sung notes: lanes, difficulties, and events such as camera movements."""
import json
import math
import re
from dataclasses import dataclass

from score import BAR, INSTRUMENTS, SINGERS, Note


@dataclass
class Level:
    gap: float  # minimum time between two notes, in seconds
    again: float  # minimum time between two notes in one lane, in seconds
    share: float  # fraction of a phrase's notes that is kept
    rate: float  # notes per second that are allowed even if they exceed "share"
    speed: float


LEVELS = {"easy": Level(0.34, 0.34, 0.42, 1.7, 0.75), "normal": Level(0.17, 0.24, 0.72, 2, 0.88),
          "hard": Level(0, 0, 1, 99, 1)}
# Minimum time in seconds between a note that is added on hard and the others: of the same hand, and in the same lane.
HAND, LANE = 0.17, 0.24
# The strum lines. "vocalsSuffix" names the file of a voice that is muted when a note is missed.
LINES = {
    "rival": {"characters": ["dad"], "type": 0, "position": "dad", "vocalsSuffix": "-morrow"},
    "hero": {"characters": ["bf"], "type": 1, "position": "boyfriend", "vocalsSuffix": "-wick"},
    "friend": {"characters": ["gf"], "type": 2, "position": "girlfriend", "visible": False},
}


def phrases(notes):
    """Splits the notes into phrases. A phrase ends before a rest of at least one beat, or after two bars."""
    found = []
    for note in notes:
        if not found or note.step - found[-1][-1].end >= 4 or note.step - found[-1][0].step >= 32:
            found.append([])
        found[-1].append(note)
    return found


def give_lanes(score):
    for singer in SINGERS:
        before = None
        for phrase in phrases(score.tunes[singer]):
            for note, lane in zip(phrase, cheapest_path(phrase, score, before)):
                note.lane = lane
            before = phrase[-1].lane


def cheapest_path(phrase, score, before):
    """Chooses a phrase's lanes: low tones left, high tones right, and easy to play. Keeps lanes that the score sets."""
    low, high = min(note.pitch for note in phrase), max(note.pitch for note in phrase)
    paths = [(0.5 * (lane == before), [lane]) for lane in range(4)]
    for i, note in enumerate(phrase):
        place = (note.pitch - low) / (high - low) * 3 if high > low else 1.5
        own = [abs(lane - place) + 99 * (note.lane not in (None, lane)) for lane in range(4)]
        if i == 0:
            paths = [(cost + own[lane], path) for lane, (cost, path) in enumerate(paths)]
            continue
        gap = score.time(note.step) - score.time(phrase[i - 1].step)
        rise = (note.pitch > phrase[i - 1].pitch) - (note.pitch < phrase[i - 1].pitch)
        paths = [min((cost + own[lane] + effort(path[-1], lane, rise, gap), path + [lane]) for cost, path in paths)
                 for lane in range(4)]
    return min(paths)[1]


def effort(lane, following, rise, gap):
    cost = (1.6 if gap < 0.4 else 0.8) * ((following > lane) - (following < lane) != rise)
    if following == lane:
        return cost + (9 if gap < 0.16 else 2.5 if gap < 0.24 else 0)
    same_hand = following // 2 == lane // 2
    return cost + 0.8 * (same_hand and gap < 0.16)


def weight(note):
    """Importance of a note: on a strong beat, long, or accented."""
    place = 5 if note.step % 16 == 0 else 4 if note.step % 16 == 8 else 3 if note.step % 4 == 0 else 1.5
    return place * (note.step % 2 == 0) + min(note.length, 8) / 4 + 1.5 * note.accent + note.hold


def thin_out(notes, level, score):
    """Keeps the most important notes of each phrase, as many as the difficulty allows."""
    kept = []

    def near(note, other):
        gap = level.again if note.lane == other.lane else level.gap
        return abs(score.time(note.step) - score.time(other.step)) < gap

    for phrase in phrases(notes):
        seconds = score.time(phrase[-1].end) - score.time(phrase[0].step)
        most = max(math.ceil(len(phrase) * level.share), round(seconds * level.rate))
        last, chosen = kept[-1:], []
        for note in sorted(phrase, key=lambda note: (-weight(note), note.step)):
            if len(chosen) < most and not any(near(note, other) for other in last + chosen):
                chosen.append(note)
        kept += sorted(chosen, key=lambda note: note.step)
    return kept


def accompany(notes, score):
    """Adds notes for what the band plays between the sung notes, and a second arrow to accented notes."""
    notes = list(notes)

    def gap(step, note):
        """Seconds between the step and the note, whose hold must have ended."""
        return max(score.time(note.step) - score.time(step),
                   score.time(step) - score.time(note.end if note.hold else note.step))

    def add(step, lanes):
        """Adds a note in the lane that is free for the longest time, if the hand has time for it."""
        free = {lane: min((gap(step, note) for note in notes if note.lane == lane), default=99) for lane in range(4)}
        lane = max(lanes, key=free.get)
        if free[lane] >= LANE and free[lane ^ 1] >= HAND:
            notes.append(Note(step, 1, 0, lane=lane, sung=False))

    sung = {note.step for singer in SINGERS for note in score.tunes[singer]}
    heard = accents(score) - sung
    for phrase in phrases(notes):
        for step in range(phrase[0].step, phrase[-1].end + 4, 2):
            if step in heard and all(gap(step, note) >= HAND for note in notes):
                add(step, range(4))
    for note in [note for note in notes if note.sung and not note.hold]:
        section = score.section(note.step)
        shouted = 4 if section is score.finale else BAR
        if note.accent or section.chorus and note.step % shouted == 0:
            add(note.step, (2, 3) if note.lane < 2 else (0, 1))
    return sorted(notes, key=lambda note: (note.step, note.lane))


def accents(score):
    """Steps at which the band is clearly heard: loud drums, brass, music box and solo instruments."""
    steps = {note.step for part in INSTRUMENTS for note in score.tunes[part]}
    for part in ("drums", "brass", "box"):
        for _, bar, pattern in score.playing(part):
            rows = [pattern.get(drum, "") for drum in ("snare", "clap", "tomh", "toml")] if part == "drums" else [pattern]
            steps |= {bar + i for row in rows for i, mark in enumerate(row) if mark in "Xx13578"}
    return steps


def chart_notes(notes, score):
    """The chart's notes. Their times include the swing, so that they match the voice."""
    milliseconds = lambda step: round(score.time(step) * 1000, 3)
    for note, following in zip(notes, notes[1:] + [None]):
        end = note.end - (1 if note.length < 8 else 2)  # leaves time to release the key
        end = min(end, following.step - 2) if following else end
        held = round(milliseconds(end) - milliseconds(note.step), 3) if note.hold and end - note.step >= 2 else 0
        yield {"time": milliseconds(note.step), "id": note.lane, "type": 0 if note.sung else 1, "sLen": held}


def camera(score):
    """Moves the camera to the singer, one beat early. At the start and when both sing, it shows the middle."""
    looks = 2
    yield 0, "Camera Movement", looks
    for bar in range(score.bars):
        first = {line: next((note.step for note in score.tunes[who] if note.step // BAR == bar), None)
                 for line, who in enumerate(("rival", "hero"))}
        sung = {line: step for line, step in first.items() if step is not None}
        target = 2 if len(sung) == 2 else next(iter(sung), looks)
        if target != looks:
            yield min(sung.values()) - 4, "Camera Movement", target
            looks = target


def sections(score):
    """Events at the start of sections: tempo, flashes and more camera zooms in choruses, shouting in the finale."""
    for before, section in zip([None] + score.sections, score.sections):
        if before and section.tempo != before.tempo:
            yield section.step, "BPM Change", section.tempo
        if section.chorus:
            yield section.step, "Camera Flash", False, "#FFFFFF", 4.0, "camGame"
        if before is None or section.chorus != before.chorus:
            yield section.step, "Camera Modulo Change", 1 if section.chorus else 4, 1.0
        if score.finale and score.finale in (before, section):
            for line in (0, 1):
                yield section.step, "Alt Animation Toggle", section is score.finale, False, line


def strokes(score):
    """Calls "stroke" in the song's script at each bell note, so that the stage can react."""
    for note in score.tunes["bell"]:
        yield note.step, "VScript Call", "stroke", ""


def written(score):
    for step, text in score.events:
        name, parameters = re.fullmatch(r"([A-Z]\w*(?: [A-Z]\w*)*)(.*)", text).groups()
        yield step, name, *[json.loads(word) if re.fullmatch(r'-?[\d.]+|true|false|""', word) else word
                            for word in parameters.split()]


def events(score):
    return [{"time": round(score.time(step, False) * 1000, 3), "name": name, "params": parameters}
            for step, name, *parameters in sorted([*camera(score), *sections(score), *strokes(score), *written(score)],
                                                  key=lambda event: event[0])]


def charts(score):
    give_lanes(score)
    for name, level in LEVELS.items():
        full = name == "hard" and score.settings["hard"] == "full"
        lines = []
        for who, line in LINES.items():
            notes = score.tunes[who]
            if who != "friend":  # her line isn't playable and keeps all notes
                notes = thin_out(notes, level, score)
                notes = accompany(notes, score) if full else notes
            lines.append(dict(line, notes=list(chart_notes(notes, score))))
        yield name, {"vantorChart": True, "stage": "stage", "noteTypes": ["band"] if full else [],
                     "scrollSpeed": round(float(score.settings["scroll"]) * level.speed, 2),
                     "strumLines": lines, "events": events(score)}


def metadata(score):
    return {"displayName": score.title, "icon": score.settings["icon"], "color": score.settings["color"],
            "bpm": score.sections[0].tempo, "beatsPerMeasure": 4, "stepsPerBeat": 4, "needsVoices": False,
            "opponentModeAllowed": True, "coopAllowed": True, "difficulties": list(LEVELS)}


def to_json(data):
    """One line per note or event, so that diffs stay small."""
    return re.sub(r'(\{"(?:time|characters)"|\],"events")', r"\n\1", json.dumps(data, separators=(",", ":"))) + "\n"
