"""A picture: flat parts with one shade and one highlight each, then contour, rim light and glow for the whole figure.

It is drawn at twice its size and scaled down at the end, which smooths the edges. The light comes from the top left of
the screen, even if a part is rotated or mirrored, so the offsets of shades and highlights are in screen directions.
"""
import math
from contextlib import contextmanager

import cairo
import numpy as np
from scipy import ndimage

from .colours import INK, rgba
from .paths import ellipse

FINE = 2  # supersampling factor, in each direction


class Drawing:
    def __init__(self, width, height, origin=(0, 0), scale=1.0):
        """Width and height are in pixels. "origin" is the pixel on which (0, 0) lies, "scale" is in pixels per unit."""
        self.width, self.height, self.origin, self.scale = int(width), int(height), origin, scale
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, self.width * FINE, self.height * FINE)
        self.c = cairo.Context(self.surface)
        self.c.set_line_join(cairo.LINE_JOIN_ROUND)
        self.c.set_line_cap(cairo.LINE_CAP_ROUND)
        self.c.scale(FINE, FINE)
        self.c.translate(*origin)
        self.c.scale(scale, scale)

    # ---- Transforms and clipping

    @contextmanager
    def moved(self, x=0, y=0, turn=0, scale=1, flip=False):
        """Moves what is drawn inside to (x, y) and rotates it by "turn" degrees. "scale" is a number or (x, y)."""
        sx, sy = scale if isinstance(scale, tuple) else (scale, scale)
        self.c.save()
        self.c.translate(x, y)
        self.c.rotate(math.radians(turn))
        self.c.scale(-sx if flip else sx, sy)
        yield
        self.c.restore()

    @contextmanager
    def clipped(self, path):
        self.c.save()
        self._trace(path)
        self.c.clip()
        yield
        self.c.restore()

    # ---- Shapes

    def _trace(self, path):
        self.c.new_path()
        path(self.c)

    def use(self, paint):
        if isinstance(paint, cairo.Pattern):
            self.c.set_source(paint)
        else:
            self.c.set_source_rgba(*rgba(paint))

    def fill(self, path, paint):
        self._trace(path)
        self.use(paint)
        self.c.fill()

    def stroke(self, path, width, paint):
        self._trace(path)
        self.use(paint)
        self.c.set_line_width(width)
        self.c.stroke()

    def rope(self, path, width, paint, edge=3.5):
        """Draws a line with an ink outline."""
        self.stroke(path, width + 2 * edge, INK)
        self.stroke(path, width, paint)

    def part(self, path, paint, shade=None, light=None, away=(-8, -8), towards=(4, 5), line=3, inside=None):
        """Draws one part of a figure: a flat fill, what "inside" draws on it, a crescent of shade on the side away from
        the light, a thinner highlight on the other side, and an ink outline. "away" and "towards" are the offsets of
        the crescents: each is the area of the path that its moved copy doesn't cover."""
        with self.clipped(path):
            self.use(paint)
            self.c.paint()
            if inside:
                inside()
            for colour, (dx, dy) in ((shade, away), (light, towards)):
                if colour:
                    self._crescent(path, colour, dx, dy)
        if line:
            self.stroke(path, line, INK)

    def _crescent(self, path, colour, dx, dy):
        self.c.push_group()
        self.use(colour)
        self.c.paint()
        self.c.set_operator(cairo.OPERATOR_DEST_OUT)
        unit = self.scale * FINE  # pixels per unit; the offset isn't rotated or mirrored with the part
        self.c.set_matrix(self.c.get_matrix() * cairo.Matrix(x0=dx * unit, y0=dy * unit))
        self._trace(path)
        self.c.set_source_rgba(0, 0, 0, 1)
        self.c.fill()
        self.c.pop_group_to_source()
        self.c.paint()

    def glow(self, x, y, radius, colour, strength, flat=1, add=False):
        """Draws a glow that fades with the power 2.2. For lamps, not for people."""
        red, green, blue, _ = rgba(colour)
        fall = cairo.RadialGradient(0, 0, 0, 0, 0, radius)
        for i in range(13):
            fall.add_color_stop_rgba(i / 12, red, green, blue, strength * (1 - i / 12) ** 2.2)
        with self.moved(x, y, scale=(1, flat)):
            self.c.set_operator(cairo.OPERATOR_ADD if add else cairo.OPERATOR_OVER)
            self.fill(ellipse(0, 0, radius), fall)

    def stamp(self, other, x=0, y=0, scale=1, turn=0, flip=False, alpha=1):
        """Draws another drawing, with its origin at (x, y)."""
        with self.moved(x, y, turn, scale / self.scale, flip):
            self.c.translate(-other.origin[0], -other.origin[1])
            self.c.scale(1 / FINE, 1 / FINE)
            self.c.set_source_surface(other.surface)
            self.c.get_source().set_filter(cairo.FILTER_GOOD)
            self.c.paint_with_alpha(alpha)

    # ---- The whole figure. Widths are in pixels of the finished picture

    @property
    def pixels(self):
        """RGBA values from 0 to 1, with premultiplied alpha, at FINE times the picture's size."""
        self.surface.flush()
        return self._memory()[:, :, [2, 1, 0, 3]].astype(np.float32) / 255

    @pixels.setter
    def pixels(self, values):
        self._memory()[:] = np.clip(values * 255 + .5, 0, 255).astype(np.uint8)[:, :, [2, 1, 0, 3]]
        self.surface.mark_dirty()

    def _memory(self):
        return np.ndarray((self.height * FINE, self.width * FINE, 4), np.uint8, self.surface.get_data(),
                          strides=(self.surface.get_stride(), 4, 1))

    def _depth(self):
        """Distance of each pixel from the figure's edge, negative outside. Blurred, so that contours are smooth."""
        alpha = self.pixels[:, :, 3]
        solid = alpha > .5
        if not solid.any():
            return np.full(alpha.shape, -1e6, np.float32)
        depth = np.where(solid, ndimage.distance_transform_edt(solid) - .5, .5 - ndimage.distance_transform_edt(~solid))
        depth = np.where(np.abs(depth) <= .5, alpha - .5, depth)
        return ndimage.gaussian_filter(depth.astype(np.float32), .55 * FINE)

    def finish(self, contour=5, ink=INK, rim=None, rim_width=3, rim_inset=1.5, rim_from=(-.7, -.7)):
        """Adds rim light to the edges that face the light, then one contour around the whole figure."""
        depth, pixels = self._depth(), self.pixels
        if rim:
            within = np.clip(depth - rim_inset * FINE + .5, 0, 1)
            beyond = shifted(within, -rim_from[0] * rim_width * FINE, -rim_from[1] * rim_width * FINE)
            colour = np.array(rgba(rim), np.float32)
            share = (ndimage.gaussian_filter(within * (1 - beyond), .5) * within * colour[3])[:, :, None]
            pixels[:, :, :3] = pixels[:, :, :3] * (1 - share) + colour[:3] * share * pixels[:, :, 3:]
        if contour:
            pixels = over(pixels, tinted(np.clip(depth + contour * FINE + .5, 0, 1), ink))
        self.pixels = pixels
        return self

    def halo(self, colour, width, blur, strength):
        """Adds a glow behind the figure: its blurred alpha, which ends at a distance of "width"."""
        pixels = self.pixels
        away = np.clip(-self._depth() / FINE / width, 0, 1)
        alpha = np.clip(ndimage.gaussian_filter(pixels[:, :, 3], blur * FINE) * strength, 0, 1) * (1 - away) ** 1.4
        self.pixels = over(pixels, tinted(alpha, colour))
        return self

    def finished(self):
        """The pixels at the picture's final size."""
        return self.pixels.reshape(self.height, FINE, self.width, FINE, 4).mean((1, 3))


def over(upper, lower):
    return upper + lower * (1 - upper[:, :, 3:])


def tinted(alpha, colour):
    colour = np.array(rgba(colour), np.float32)
    return np.dstack([alpha * c for c in colour[:3]] + [alpha]).astype(np.float32) * colour[3]


def shifted(values, dx, dy):
    """Moves the values by whole pixels and fills the gaps at the edges with zeros."""
    dx, dy = round(dx), round(dy)
    moved = np.zeros_like(values)
    height, width = values.shape[:2]
    moved[max(0, dy):height + min(0, dy), max(0, dx):width + min(0, dx)] = \
        values[max(0, -dy):height + min(0, -dy), max(0, -dx):width + min(0, -dx)]
    return moved


def _gradient(pattern, stops):
    for i, stop in enumerate(stops):
        at, colour = stop if len(stop) == 2 and not isinstance(stop, str) else (i / (len(stops) - 1), stop)
        pattern.add_color_stop_rgba(at, *rgba(colour))
    return pattern


def down(y0, y1, *stops):
    """Vertical gradient from y0 to y1. Stops are evenly spaced colours, or (position from 0 to 1, colour)."""
    return _gradient(cairo.LinearGradient(0, y0, 0, y1), stops)


def across(x0, y0, x1, y1, *stops):
    return _gradient(cairo.LinearGradient(x0, y0, x1, y1), stops)


def radial(x, y, radius, *stops, focus=None):
    """Radial gradient from the centre, or from "focus", outwards."""
    fx, fy = focus or (x, y)
    return _gradient(cairo.RadialGradient(fx, fy, 0, x, y, radius), stops)
