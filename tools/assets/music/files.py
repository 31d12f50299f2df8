"""Reads and writes the sounds in assets/, as Ogg Vorbis. The same sound always gives the same bytes."""
import os
import subprocess
import tempfile

import numpy as np
from scipy.io import wavfile

from signals import RATE

HERE = os.path.dirname(os.path.abspath(__file__))
ASSETS = os.path.normpath(os.path.join(HERE, "../../../assets"))


def write(name, x, quality=6):
    path = f"{ASSETS}/{name}.ogg"
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with tempfile.NamedTemporaryFile(suffix=".wav") as file:
        wavfile.write(file.name, RATE, x.astype(np.float32))
        subprocess.run(["oggenc", "--quiet", "--serial", "1", "-q", str(quality), "-o", path, file.name],
                       check=True, stderr=subprocess.DEVNULL)


def read(name):
    decoded = subprocess.run(["oggdec", "--quiet", "--raw", "-o", "-", f"{ASSETS}/{name}.ogg"],
                             capture_output=True, check=True).stdout
    return np.frombuffer(decoded, "<i2").reshape(-1, 2) / 32768


def write_text(name, text):
    path = f"{ASSETS}/{name}"
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with open(path, "w") as file:
        file.write(text)
