"""The drawing kit of all pictures.

A program draws figures on a Drawing with paths and parts, finishes them with contour and rim light, and saves them
as one picture or as a Sheet of frames. The same input gives the same bytes.

    drawing = Drawing(160, 160, origin=(80, 80))
    drawing.part(smooth("0,-77! 72,38 0,50 -72,38"), LANES[0].main, shade=LANES[0].deep)
    drawing.contour()
    save_picture("game/example", drawing)
"""
from .colours import *
from .drawing import *
from .letters import *
from .motion import *
from .paths import *
from .sheet import *
