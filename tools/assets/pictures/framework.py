#!/usr/bin/python3
"""The framework's own picture: it stands for those that are missing."""
from kit import *

if __name__ == "__main__":
    cross = Drawing(16, 16)
    cross.stroke(box(.75, .75, 14.5, 14.5), 1.5, WHITE)
    cross.stroke(strokes((1, 1, 15, 15), (15, 1, 1, 15)), 1.5, WHITE)
    save_picture("../flixel/images/logo/default", cross)
