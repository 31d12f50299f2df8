"""The drawing library of all pictures.

A program draws figures on a Drawing with paths and parts, finishes them with contour and rim light, and saves them
as one picture or as a Sheet of frames. The same input gives the same bytes.

    drawing = Drawing(160, 160, origin=(80, 80))
    drawing.part(smooth("0,-77! 72,38 0,50 -72,38"), LANES[0].main, shade=LANES[0].deep)
    drawing.finish(contour=5)
    save_picture("game/example", drawing)

colours   the palette: INK, LAMP, BRASS, LANES…
paths     outlines from points: smooth, line, polygon, box, ellipse, tube, ring…
drawing   Drawing: part, fill, stroke, rope, glow, stamp; then finish (contour, rim light) and halo
letters   lettering: words in the house style
motion    poses, and interpolation between them
sheet     save_picture, strip, Sheet, and the check that nothing is cut off

Characters and objects have their own modules outside of the kit, so that all screens show the same ones: wick, morrow
and oona, the town (houses, lanterns, people), signs, notes, the editors' skins. Draw them at the size in which the game
shows them. Look at every sheet frame by frame with tools/assets/look before you commit it.
"""
from .colours import *
from .drawing import *
from .letters import *
from .motion import *
from .paths import *
from .sheet import *
