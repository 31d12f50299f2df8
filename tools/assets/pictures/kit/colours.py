"""The palette, and functions that mix colours. A colour is "#RRGGBB", or (red, green, blue, alpha) from 0 to 1."""
from typing import NamedTuple

INK = "#14172B"  # every contour; never pure black
NIGHT = ["#0B1B2B", "#10303F", "#1B5360", "#2F8481", "#8CC9A9"]  # far to near
CREAM, LAMP, OIL, EMBER = "#FFF0CC", "#FFC24A", "#F58A2E", "#E0472F"
WHITE = "#FFFFFF"


class Metal(NamedTuple):
    main: str
    shade: str
    light: str


BRASS = Metal("#D99A3C", "#8E5426", "#FFE0A0")
IRON = Metal("#2B5468", "#16303F", "#6FB3AE")


class Light(NamedTuple):
    """Colours of a flame or lamp: main colour, edge, centre."""
    main: object
    deep: object
    pale: object


LAMPLIGHT = Light(LAMP, OIL, CREAM)
LANES = [  # left, down, up, right
    Light("#A566FF", "#5B2BB8", "#E3CCFF"),
    Light("#33BEFF", "#1266C4", "#CDF3FF"),
    Light("#8BE04E", "#2F8F3A", "#EBFFC0"),
    Light("#FF4B5C", "#B01744", "#FFD0C4"),
]


def rgba(colour, alpha=None):
    if isinstance(colour, str):
        colour = tuple(int(colour[i:i + 2], 16) / 255 for i in (1, 3, 5)) + (1.0,)
    return colour if alpha is None else colour[:3] + (alpha,)


def mix(first, second, share):
    """Mixes two colours: the result is the first at share 0, the second at 1."""
    return tuple(a + (b - a) * share for a, b in zip(rgba(first), rgba(second)))


def dimmed(light, share):
    """Colours of a light that goes out: unchanged at share 0, grey glass at 1."""
    return Light(*(mix(colour, grey, share) for colour, grey in zip(light, ("#6B7F8C", "#33495E", "#A9B7B0"))))


def blazing(light):
    """Colours of a light that burns white-hot."""
    return Light(mix(light.main, WHITE, .45), light.main, WHITE)
