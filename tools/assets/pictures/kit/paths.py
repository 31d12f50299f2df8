"""Paths: functions that add an outline to a cairo context, so that one outline can be filled, clipped and stroked.

Points are lists of (x, y), or text such as "0,-77! 30,-42 62,2", where "!" marks a corner. y grows downwards.
"""
import math


def points(given):
    """Converts points to (x, y, whether it is a corner)."""
    if isinstance(given, str):
        given = [tuple(float(n) for n in word.rstrip("!").split(",")) + (word.endswith("!"),) for word in given.split()]
    return [(p[0], p[1], bool(p[2]) if len(p) > 2 else False) for p in given]


def smooth(given, closed=True):
    """A smooth curve through all points (Catmull-Rom), except at corners."""
    through = points(given)
    count = len(through)

    def path(c):
        at = (lambda i: through[i % count]) if closed else (lambda i: through[max(0, min(count - 1, i))])
        c.move_to(*through[0][:2])
        for i in range(count if closed else count - 1):
            before, start, end, after = at(i - 1), at(i), at(i + 1), at(i + 2)
            out = (0, 0) if start[2] else ((end[0] - before[0]) / 6, (end[1] - before[1]) / 6)
            back = (0, 0) if end[2] else ((after[0] - start[0]) / 6, (after[1] - start[1]) / 6)
            c.curve_to(start[0] + out[0], start[1] + out[1], end[0] - back[0], end[1] - back[1], end[0], end[1])
        if closed:
            c.close_path()

    return path


def line(given):
    return smooth(given, closed=False)


def polygon(given):
    corners = points(given)

    def path(c):
        for i, (x, y, _) in enumerate(corners):
            (c.line_to if i else c.move_to)(x, y)
        c.close_path()

    return path


def polyline(given):
    """Straight from point to point."""
    return line([(x, y, 1) for x, y, _ in points(given)])


def strokes(*pairs):
    """Separate straight lines, each (x0, y0, x1, y1)."""
    def path(c):
        for x0, y0, x1, y1 in pairs:
            c.move_to(x0, y0)
            c.line_to(x1, y1)

    return path


def ellipse(x, y, rx, ry=None, turn=0):
    def path(c):
        c.save()
        c.translate(x, y)
        c.rotate(math.radians(turn))
        c.scale(rx, ry if ry is not None else rx)
        c.new_sub_path()
        c.arc(0, 0, 1, 0, 2 * math.pi)
        c.close_path()
        c.restore()

    return path


def box(x, y, width, height, radius=0):
    def path(c):
        r = min(radius, width / 2, height / 2)
        c.new_sub_path()
        for i, (cx, cy) in enumerate(((x + width - r, y + r), (x + width - r, y + height - r), (x + r, y + height - r),
                                      (x + r, y + r))):
            c.arc(cx, cy, r, (i - 1) * math.pi / 2, i * math.pi / 2)
        c.close_path()

    return path


def tube(start, pull, end, width0, width1, round_start=False):
    """A limb: a curve from start to end with the control point "pull". Its width changes from width0 to width1."""
    curve = []
    for i in range(25):
        t, u = i / 24, 1 - i / 24
        curve.append((u * u * start[0] + 2 * u * t * pull[0] + t * t * end[0],
                      u * u * start[1] + 2 * u * t * pull[1] + t * t * end[1], width0 + (width1 - width0) * t))
    return hose(curve, round_start)


def hose(curve, round_start=False):
    """The outline of a line of varying width, through points (x, y, width)."""
    left, right = [], []
    for i, (x, y, width) in enumerate(curve):
        (ax, ay, _), (bx, by, _) = curve[max(0, i - 1)], curve[min(len(curve) - 1, i + 1)]
        length = math.hypot(bx - ax, by - ay) or 1
        nx, ny = -(by - ay) / length * width / 2, (bx - ax) / length * width / 2
        left.append((x + nx, y + ny))
        right.append((x - nx, y - ny))

    def path(c):
        c.move_to(*left[0])
        for p in left[1:] + right[::-1]:
            c.line_to(*p)
        if round_start:
            x, y, width = curve[0]
            angle = math.atan2(right[0][1] - y, right[0][0] - x)
            c.arc_negative(x, y, width / 2, angle, angle - math.pi)
        c.close_path()

    return path


def through(given, steps=10):
    """Interpolates points of any dimension smoothly (Catmull-Rom), with "steps" points from each one to the next."""
    at = lambda i: given[max(0, min(len(given) - 1, i))]
    found = []
    for i in range(len(given) - 1):
        p0, p1, p2, p3 = at(i - 1), at(i), at(i + 1), at(i + 2)
        for j in range(steps + (i == len(given) - 2)):
            t = j / steps
            found.append(tuple(.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t
                                     + (3 * b - a - 3 * c + d) * t ** 3) for a, b, c, d in zip(p0, p1, p2, p3)))
    return found


def both(*paths):
    def path(c):
        for each in paths:
            each(c)

    return path


def placed(matrix, path):
    """A path in coordinates of its own, such as a body's. The matrix doesn't change the width of strokes."""
    def moved(c):
        c.save()
        c.transform(matrix)
        path(c)
        c.restore()

    return moved


def ring(x, y, radius, teeth, depth, turn=0):
    """A disc with a wavy edge. "depth" is the depth of the waves, relative to the radius."""
    edge = []
    for i in range(teeth * 2):
        angle, r = math.pi * i / teeth + turn, radius * (1 if i % 2 else 1 - depth)
        edge.append((x + math.cos(angle) * r, y + math.sin(angle) * r))
    return smooth(edge)
