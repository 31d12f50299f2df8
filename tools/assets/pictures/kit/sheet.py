"""Writes images, and sprite sheets: a PNG, and an XML file with the names and positions of the frames."""
import os
import subprocess

import numpy as np
from PIL import Image

from .drawing import Drawing

ASSETS = os.path.normpath(os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../../../assets"))


def as_image(drawing):
    pixels = drawing.finished()
    alpha = pixels[:, :, 3:]
    straight = np.concatenate([np.divide(pixels[:, :, :3], alpha, where=alpha > 0, out=np.zeros_like(pixels[:, :, :3])),
                               alpha], 2)
    return Image.fromarray((np.clip(straight, 0, 1) * 255 + .5).astype(np.uint8), "RGBA")


def uncut(drawing, name):
    """Converts a drawing to an image. Fails if the figure touches the edge, where it would be cut off."""
    image = as_image(drawing)
    bounds = image.getbbox()
    if not bounds:
        raise ValueError(f"{name} is empty")
    if bounds[0] == 0 or bounds[1] == 0 or bounds[2] == image.width or bounds[3] == image.height:
        raise ValueError(f"{name} is cut off: it fills {bounds} of {image.size}")
    return image


def write_png(name, image, step=4):
    """Writes to assets/images. Colours are rounded to multiples of "step": 4 is invisible in figures and halves the
    file; wide, dark gradients need 1 or 2. (A palette of 256 colours is even smaller, but makes glass look grainy.)"""
    path = f"{ASSETS}/images/{name}.png"
    os.makedirs(os.path.dirname(path), exist_ok=True)
    pixels = np.asarray(image.convert("RGBA")).astype(int)
    colours = np.minimum((pixels[:, :, :3] + step // 2) // step * step, 255)
    levels = 255 if step == 1 else 31
    alpha = (pixels[:, :, 3:] * levels + 127) // 255 * 255 // levels
    if alpha.min() == 255:
        image = Image.fromarray(colours.astype(np.uint8), "RGB")
    else:
        image = Image.fromarray(np.concatenate([np.where(alpha > 0, colours, 0), alpha], 2).astype(np.uint8), "RGBA")
    image.save(path, "PNG", compress_level=1)
    subprocess.run(["optipng", "-quiet", "-o2", "-strip", "all", path], check=True)


def save_picture(name, drawing, step=4):
    write_png(name, as_image(drawing), step)


def strip(drawings):
    """Drawings of equal size side by side, for images that the game cuts into frames of that size."""
    width, height = drawings[0].width, drawings[0].height
    whole = Drawing(width * len(drawings), height)
    for i, cell in enumerate(drawings):
        whole.stamp(cell, width * i + cell.origin[0], cell.origin[1])
    return whole


class Sheet:
    """A sprite sheet with named frames. Transparent borders are cut off; frameX and frameY keep the frames aligned if
    their drawings have the same size and origin. Equal frames are stored once.

    "body" is for figures: the frame size for the game, whose bottom centre is the drawings' origin. Arms and wings may
    reach beyond it."""

    def __init__(self, name, body=None, step=4):
        self.name, self.body, self.step = name, body, step
        self.frames = []  # name, index in cuts, left, top, frame size
        self.cuts = []    # images, each stored once
        self.full = {}    # "sideways" of the images that were added with "full", by index in cuts
        self._known = {}

    def add(self, animation, drawings, full=False, sideways=False, body=None):
        """Adds frames named "animation0000", "animation0001"… "full" is for images without a transparent border, such
        as pieces of hold notes: their outer rows are repeated on the sheet, so that texture filtering doesn't blend
        them with other frames. "sideways" also repeats the outer columns."""
        for number, drawing in enumerate(drawings):
            name = f"{animation}{number:04d}"
            image = as_image(drawing) if full else uncut(drawing, f"{self.name}: {name}")
            size, corner = image.size, (0, 0)
            if not full:
                # Keeps a transparent border of one pixel, so that edges stay smooth between two screen pixels.
                left, top, right, bottom = image.getbbox()
                corner = left - 1, top - 1
                image = image.crop((*corner, right + 1, bottom + 1))
            cut = self._known.setdefault((image.size, image.tobytes()), len(self.cuts))
            if cut == len(self.cuts):
                self.cuts.append(image)
            if full:
                self.full[cut] = sideways
            if body or self.body:
                size = body or self.body
                x, y = drawing.origin
                corner = round(corner[0] - x + size[0] / 2), round(corner[1] - y + size[1])
            self.frames.append((name, cut, *corner, size))
        return self

    def save(self):
        widest = max(picture.width for picture in self.cuts) + 2
        for width in (512, 1024, 2048, 3072, 4096):
            places, height = self._pack(width)
            if widest <= width and height <= width:
                break
        else:
            raise ValueError(f"{self.name} needs more than 4096 x 4096 pixels")
        picture = Image.new("RGBA", (width, height))
        for cut, (x, y) in enumerate(places):
            image = self.cuts[cut]
            if cut in self.full:
                beside = int(self.full[cut])
                image = Image.fromarray(np.pad(np.asarray(image), ((1, 1), (beside, beside), (0, 0)), "edge"))
                x, y = x - beside, y - 1
            picture.paste(image, (x, y))
        used = picture.getbbox()
        ends = [(x + cut.width, y + cut.height) for cut, (x, y) in zip(self.cuts, places)]  # also of transparent images
        picture = picture.crop((0, 0, *map(max, *ends, (used[2] + 1, used[3] + 1))))
        write_png(self.name, picture, self.step)
        lines = ['<?xml version="1.0" encoding="utf-8"?>',
                 f'<TextureAtlas imagePath="{os.path.basename(self.name)}.png">']
        for name, cut, left, top, size in sorted(self.frames):
            x, y = places[cut]
            image = self.cuts[cut]
            lines.append(f'  <SubTexture name="{name}" x="{x}" y="{y}" width="{image.width}" height="{image.height}"'
                         f' frameX="{-left}" frameY="{-top}" frameWidth="{size[0]}" frameHeight="{size[1]}"/>')
        with open(f"{ASSETS}/images/{self.name}.xml", "w", encoding="utf-8") as file:
            file.write("\n".join(lines + ["</TextureAtlas>", ""]))

    def _pack(self, width):
        """Arranges the images in rows, highest first, two pixels apart. Returns their positions and the height."""
        places, x, y, row = [None] * len(self.cuts), 1, 1, 0
        for cut in sorted(range(len(self.cuts)), key=lambda i: (-self.cuts[i].height, i)):
            picture = self.cuts[cut]
            if x + picture.width + 1 > width:
                x, y, row = 1, y + row + 2, 0
            places[cut] = x, y
            x, row = x + picture.width + 2, max(row, picture.height)
        return places, y + row + 1
