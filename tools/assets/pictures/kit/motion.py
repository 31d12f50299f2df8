"""Poses are dictionaries of numbers; a drawing between two poses mixes them."""

# How far a sing pose has come, and its loose things, a drawing each. The first is the widest, so that it is read at once.
SING = [(1.16, .10), (1.08, .75), (.97, 1.30), (.99, 1.12)]
# How deep the idle lies between two beats.
IDLE = [1.0, .92, .62, .30, .06, -.10, -.06, .25]


def between(first, second, share, late=None, loose=()):
    """Numbers move by "share", the names in "loose" by "late"; feet stand at once, and so do words."""
    def blend(a, b, t):
        if isinstance(b, tuple):
            return tuple(blend(x, y, t) for x, y in zip(a, b))
        if isinstance(a, (int, float)) and isinstance(b, (int, float)) and not isinstance(b, bool):
            return a + (b - a) * t
        return b

    at = lambda name: 1 if name == "feet" else late if late is not None and name in loose else share
    return {name: blend(first[name], to, at(name)) for name, to in second.items()}
