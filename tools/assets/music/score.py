"""Parses a score and computes the time of each step. Music, voices, charts and events all use these times, so that they
stay in sync.

    song Copper Bell           the title. The folder is assets/songs/copper bell, unless "folder" gives another name
    tempo 140                  in beats per minute; a section may change it with its own "tempo"
    swing 57                   the second of two sixteenths starts at 57 % of the eighth; 50 is straight
    transpose -3               semitones added to all notes and chords below, which are written in a simpler key
    key A minor                a note for readers, not used by the program
    scroll 2.3                 scroll speed on hard
    hard sung                  on hard, only the sung notes; otherwise also chords and notes for what the band plays
    icon bf                    icon and colour of the song in the menus
    color #FF8A5C
    chords A Am7 | Fmaj7 | Dm7 | E7 G     "|" separates bars; several chords divide their bar equally
    drums beat                 one line per drum with 16 steps: X loud, x normal, o soft, . nothing
      kick X.....x.x.......
    bass walk 1--.1.8.5-1.7-a. chord tones 1 3 5 7 8; "a" is a semitone from the next bar's root; - holds, . rests
    comp stab x.-x..x...x...x. rhythm of chords, whose inversions the program chooses
    arp up    1308051803108051 chord tones one by one, 0 rests; for the parts "arp" (synthesiser) and "box" (music box)

    section verse 8            name and number of bars; the lines below say what is played
      play A A drums=beat*3,fill bass=walk guitar=stab box=up level=0.9
      rival 1 E3:2 A3:2 _:2 A3:2 C4=8 | …
      event 1.3 Add Camera Zoom 0.05 camGame

"play" lists the section's chords, and for each part its patterns: one per bar, repeated until the section ends
("beat*3" is three bars, "-" a silent one). A tune has the name of a singer ("rival", "hero", "friend") or instrument
("bell", "trumpet", …), the bar of the section in which it starts, and notes. Only singers get notes in the chart. A
note is a pitch, ":" (tap) or "=" (hold), its length in sixteenths, and optional marks: < v ^ > set its lane, ~ slurs
it, ! accents it, and \\ lets its pitch fall at the end. "_" is a rest. "fx" is followed by a sound effect, its first
bar and its length in bars; "event" by a bar, or bar.beat, and a chart event with its parameters.
"""
import copy
import re
from dataclasses import dataclass, field, replace

BAR = 16  # sixteenths
SCALE = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}
CHORDS = {"": (0, 4, 7), "m": (0, 3, 7), "5": (0, 7, 12), "dim": (0, 3, 6), "sus4": (0, 5, 7), "6": (0, 4, 7, 9),
          "m6": (0, 3, 7, 9), "7": (0, 4, 7, 10), "m7": (0, 3, 7, 10), "maj7": (0, 4, 7, 11), "7sus4": (0, 5, 7, 10),
          "m7b5": (0, 3, 6, 10), "dim7": (0, 3, 6, 9), "add9": (0, 4, 7, 14), "9": (0, 4, 7, 10, 14),
          "m9": (0, 3, 7, 10, 14), "maj9": (0, 4, 7, 11, 14), "7b9": (0, 4, 7, 10, 13)}
VELOCITY = {"X": 1.0, "x": 0.72, "o": 0.34}
SINGERS = {"rival": "morrow", "hero": "wick", "friend": "oona"}
INSTRUMENTS = ("trumpet", "clarinet", "bell", "accordion")
DEFAULTS = {"swing": "50", "transpose": "0", "icon": "face", "color": "#FFC24A", "scroll": "2",
            "hard": "full"}


class ScoreError(Exception):
    pass


@dataclass
class Note:
    step: int  # sixteenths from the start of the song
    length: int
    pitch: int  # 60 is the middle C
    hold: bool = False
    slur: bool = False
    accent: bool = False
    fall: bool = False
    lane: int = None
    sung: bool = True  # False for notes that only the chart has

    @property
    def end(self):
        return self.step + self.length


@dataclass
class Chord:
    name: str
    root: int
    bass: int
    tones: list


@dataclass
class Section:
    name: str
    bars: int
    first: int  # index of its first bar
    tempo: float
    start: float = 0  # seconds
    level: float = 1
    chords: list = field(default_factory=list)
    parts: dict = field(default_factory=dict)

    @property
    def step(self):
        return self.first * BAR

    @property
    def chorus(self):
        return self.name.startswith("chorus")


class Score:
    def __init__(self, path):
        self.settings, self.patterns, self.sections = dict(DEFAULTS), {}, []
        self.tunes = {who: [] for who in (*SINGERS, *INSTRUMENTS)}
        self.effects, self.events = [], []
        section = drums = None
        for number, line in enumerate(open(path), 1):
            word, _, rest = re.sub(r"(^|\s)# .*", "", line).strip().partition(" ")
            rest = rest.strip()
            try:
                if not word:
                    continue
                elif line[0] != " ":
                    section = self._section(rest) if word == "section" else None
                    drums = self._define(word, rest) if section is None else None
                elif section:
                    self._play(section, word, rest)
                elif len(rest) == BAR:
                    drums[word] = rest
                else:
                    raise ScoreError(f"{len(rest)} steps")
            except KeyError as error:
                raise ScoreError(f"{path}:{number}: unknown: {error}") from error
            except (ScoreError, ValueError, TypeError) as error:
                raise ScoreError(f"{path}:{number}: {error}") from error
        self.title, self.swing = self.settings["song"], float(self.settings["swing"]) / 100
        self.folder = self.settings.get("folder", self.title.lower())
        for tune in self.tunes.values():
            tune.sort(key=lambda note: note.step)
        self._wind()

    # ---- Parsing

    def _define(self, word, rest):
        """Stores a setting or a pattern. Returns the pattern, which the lines below "drums" extend."""
        if word not in ("chords", "drums", "bass", "comp", "arp"):
            self.settings[word] = rest
            return None
        name, _, body = rest.partition(" ")
        if word == "chords":
            pattern = [[self._chord(chord) for chord in bar.split()] for bar in body.strip(" |").split("|")]
        elif word == "drums":
            pattern = {}
        elif len(body.strip()) == BAR:
            pattern = body.strip()
        else:
            raise ScoreError(f"{len(body.strip())} steps")
        self.patterns[word, name] = pattern
        return pattern

    def _section(self, rest):
        name, bars = rest.split()
        before = self.sections[-1] if self.sections else None
        self.sections.append(Section(name, int(bars), before.first + before.bars if before else 0,
                                     before.tempo if before else float(self.settings["tempo"])))
        return self.sections[-1]

    def _play(self, section, word, rest):
        if word == "play":
            for item in rest.split():
                part, _, names = item.partition("=")
                if part == "level":
                    section.level = float(names)
                elif ("chords", part) in self.patterns:
                    section.chords += self.patterns["chords", part]
                else:
                    section.parts[part] = [self._pattern(part, name.partition("*")[0]) for name in names.split(",")
                                           for _ in range(int(name.partition("*")[2] or 1))]
        elif word == "tempo":
            section.tempo = float(rest)
        elif word == "fx":
            name, at, bars = rest.split()
            self.effects.append((self._at(section, at), name, float(bars) * BAR))
        elif word == "event":
            at, what = rest.split(" ", 1)
            self.events.append((self._at(section, at), what))
        else:
            bar, _, tune = rest.partition(" ")
            self.tunes[word] += self._tune(section.step + (int(bar) - 1) * BAR, tune)

    def _pattern(self, part, name):
        if name == "-":
            return None
        kind = {"drums": "drums", "bass": "bass", "arp": "arp", "box": "arp"}.get(part, "comp")
        if (kind, name) not in self.patterns:
            raise ScoreError(f"{part} has no pattern {name}")
        return self.patterns[kind, name]

    def _tune(self, step, text):
        notes = []
        for bar in text.split("|"):
            begin = step
            for word in bar.split():
                found = re.fullmatch(r"(_|[A-G][#b]?\d)([:=])(\d+)([<v^>]?)([~!\\]*)", word)
                if not found:
                    raise ScoreError(f"no note: {word}")
                tone, kind, length, lane, marks = found.groups()
                if tone != "_":
                    notes.append(Note(step, int(length), self._tone(tone), kind == "=", "~" in marks, "!" in marks,
                                      "\\" in marks, "<v^>".index(lane) if lane else None))
                step += int(length)
            if step - begin != BAR:
                raise ScoreError(f"bar of {step - begin} sixteenths: {bar.strip()}")
        return notes

    @staticmethod
    def _at(section, text):
        bar, _, beat = text.partition(".")
        return section.step + (int(bar) - 1) * BAR + (int(beat or 1) - 1) * 4

    def _tone(self, text):
        tone = SCALE[text[0]] + text.count("#") - text.count("b")
        return 12 * int(text[-1]) + 12 + tone + int(self.settings["transpose"])

    def _chord(self, text):
        body, _, low = text.partition("/")
        root = re.match(r"[A-G][#b]?", body)[0]
        tone = lambda name: self._tone(name + "0") % 12
        return Chord(text, tone(root), tone(low or root), [tone(root) + step for step in CHORDS[body[len(root):]]])

    # ---- Time

    def _wind(self):
        self.length = 0.0
        for section in self.sections:
            section.start = self.length
            self.length += section.bars * 240 / section.tempo
        self.bars = sum(section.bars for section in self.sections)
        choruses = [section for section in self.sections if section.chorus]
        self.finale = choruses[-1] if len(choruses) > 1 else None  # the singers shout here

    def section(self, step):
        return next((s for s in reversed(self.sections) if step >= s.step), self.sections[0])

    def time(self, step, swing=True):
        """Time of a step in seconds. The tempo is constant within a section."""
        section = self.section(step)
        inside = step - section.step
        if swing:
            eighth, rest = divmod(inside, 2)
            late = self.swing * 2
            inside = eighth * 2 + (rest * late if rest <= 1 else late + (rest - 1) * (2 - late))
        return section.start + inside * 15 / section.tempo

    def duration(self, note):
        return self.time(note.end) - self.time(note.step)

    def chord(self, step):
        section = self.section(step)
        bar = section.chords[(int(step) // BAR - section.first) % len(section.chords)]
        return bar[int(step % BAR * len(bar) // BAR)]

    def playing(self, part):
        """(section, first step, pattern) for each bar in which this part plays."""
        for section in self.sections:
            patterns = section.parts.get(part, [None])
            for bar in range(section.bars):
                pattern = patterns[bar % len(patterns)]
                if pattern:
                    yield section, section.step + bar * BAR, pattern

    def twice(self):
        """A copy of the score that plays everything twice in a row."""
        score, steps = copy.copy(self), self.bars * BAR
        score.sections = [replace(section, first=section.first + turn * self.bars)
                          for turn in (0, 1) for section in self.sections]
        score.tunes = {who: tune + [replace(note, step=note.step + steps) for note in tune]
                       for who, tune in self.tunes.items()}
        score.effects = self.effects + [(at + steps, *rest) for at, *rest in self.effects]
        score._wind()
        return score
