#!/usr/bin/python3
"""Makes the framework's own pictures in assets/flixel. The results are part of the sources."""
import os
import struct
import zlib

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../../assets")


def write(path, size, alpha):
    """A white picture whose alpha is a function of the pixel's middle."""
    rows = b"".join(b"\0" + b"".join(bytes((255, 255, 255, alpha(x + 0.5, y + 0.5))) for x in range(size))
                    for y in range(size))
    chunk = lambda kind, data: (struct.pack(">I", len(data)) + kind + data
                                + struct.pack(">I", zlib.crc32(kind + data)))
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with open(path, "wb") as file:
        file.write(b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", struct.pack(">IIBBBBB", size, size, 8, 6, 0, 0, 0))
                   + chunk(b"IDAT", zlib.compress(rows, 9)) + chunk(b"IEND", b""))


def edge(distance):
    """Smooth over a pixel."""
    return round(255 * min(1, max(0, distance + 0.5)))


if __name__ == "__main__":
    # Stands for pictures that are missing: a frame with a cross.
    write(f"{ASSETS}/flixel/images/logo/default.png", 16,
          lambda x, y: edge(max(1.5 - min(x, y, 16 - x, 16 - y), 1 - abs(x - y) / 2 ** 0.5, 1 - abs(x + y - 16) / 2 ** 0.5)))
