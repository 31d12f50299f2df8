#!/usr/bin/env -S /usr/bin/python3 -B
"""Renders the songs and loops from their scores:

    tools/assets/music/songs.py                  all
    tools/assets/music/songs.py gust menu        two of them
    tools/assets/music/songs.py --charts gust    only the charts, which takes a second
"""
import glob
import os
import sys

import numpy as np

import chart
from files import HERE, write, write_text
from mix import mix
from score import SINGERS, Score
from signals import RATE


def song(score, charts_only):
    folder = f"songs/{score.folder}"
    for level, data in chart.charts(score):
        write_text(f"{folder}/charts/{level}.json", chart.to_json(data))
    write_text(f"{folder}/meta.json", chart.to_json(chart.metadata(score)))
    if not charts_only:
        for name, x in mix(score).items():
            write(f"{folder}/song/" + ("Inst" if name == "inst" else f"Voices-{SINGERS[name]}"), x)


def loop(score):
    """Renders the score twice in a row and keeps the second half, so that its start contains the echoes of its end."""
    x = mix(score.twice(), float(score.settings["loudness"]))["inst"]
    n, seam = int(round(score.length * RATE)), int(0.03 * RATE)
    kept, fade = x[n:2 * n].copy(), np.linspace(0, 1, seam)[:, None]
    kept[-seam:] += (x[n - seam:n] - kept[-seam:]) * fade  # its end fades into what came before its start
    write(f"music/{score.settings['loop']}", kept)
    write_text(f"music/{score.settings['loop']}.ini", f"BPM={score.sections[0].tempo:g}\nTimeSignature=4/4\n")


if __name__ == "__main__":
    charts_only, names = "--charts" in sys.argv, [name for name in sys.argv[1:] if name != "--charts"]
    for path in sorted(glob.glob(f"{HERE}/scores/*.song")):
        if not names or os.path.basename(path)[:-5] in names:
            score = Score(path)
            if "loop" in score.settings:
                if not charts_only:
                    loop(score)
            else:
                song(score, charts_only)
