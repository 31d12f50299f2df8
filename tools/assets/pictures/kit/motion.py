"""Interpolation between poses, which are dictionaries of numbers."""

# For each frame of a sing animation: how far the pose and its loose parts have moved. The first frame exaggerates the
# pose, so that players recognise it at once.
SING = [(1.16, .10), (1.08, .75), (.97, 1.30), (.99, 1.12)]
# For each frame of the idle animation, from beat to beat: how far the body is lowered.
IDLE = [1.0, .92, .62, .30, .06, -.10, -.06, .25]


def between(first, second, share, late=None, loose=()):
    """Interpolates numbers by "share", or by "late" if "loose" lists them. Feet and texts change at once."""
    def blend(a, b, t):
        if isinstance(b, tuple):
            return tuple(blend(x, y, t) for x, y in zip(a, b))
        if isinstance(a, (int, float)) and isinstance(b, (int, float)) and not isinstance(b, bool):
            return a + (b - a) * t
        return b

    at = lambda name: 1 if name == "feet" else late if late is not None and name in loose else share
    return {name: blend(first[name], to, at(name)) for name, to in second.items()}
