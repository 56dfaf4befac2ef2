"""Draws SVG as PNG, within this process: starting a program takes longer than drawing most pictures. Any thread may."""
import math
import os
from contextlib import ExitStack
from ctypes import CDLL, POINTER, Structure, byref, c_char_p, c_double, c_int, c_size_t, c_void_p

ARGB32 = 0
DOTS_AN_INCH = 96


class Fault(Structure):
    _fields_ = [("domain", c_int), ("code", c_int), ("message", c_char_p)]


def _function(library, name, result, *arguments):
    function = getattr(CDLL(library), name)
    function.restype, function.argtypes = result, arguments
    return function


RSVG, CAIRO = "librsvg-2.so.2", "libcairo.so.2"
_read = _function(RSVG, "rsvg_handle_new_from_data", c_void_p, c_char_p, c_size_t, c_void_p)
_set_dpi = _function(RSVG, "rsvg_handle_set_dpi", None, c_void_p, c_double)
_measure = _function(RSVG, "rsvg_handle_get_intrinsic_size_in_pixels", c_int, c_void_p, c_void_p, c_void_p)
_render = _function(RSVG, "rsvg_handle_render_document", c_int, c_void_p, c_void_p, c_void_p, c_void_p)
_forget = _function("libgobject-2.0.so.0", "g_object_unref", None, c_void_p)
_new_surface = _function(CAIRO, "cairo_image_surface_create", c_void_p, c_int, c_int, c_int)
_save = _function(CAIRO, "cairo_surface_write_to_png", c_int, c_void_p, c_char_p)
_free_surface = _function(CAIRO, "cairo_surface_destroy", None, c_void_p)
_new_brush = _function(CAIRO, "cairo_create", c_void_p, c_void_p)
_scale = _function(CAIRO, "cairo_scale", None, c_void_p, c_double, c_double)
_free_brush = _function(CAIRO, "cairo_destroy", None, c_void_p)


def draw(svg, factor, target):
    """With so many pixels to a point. Raises ValueError for what cannot be drawn."""
    source, fault = svg.encode(), POINTER(Fault)()
    with ExitStack() as cleanup:
        drawing = _read(source, len(source), byref(fault))
        if not drawing:
            raise ValueError(fault.contents.message.decode().strip())
        cleanup.callback(_forget, drawing)
        _set_dpi(drawing, DOTS_AN_INCH)
        width, height = c_double(), c_double()
        if not _measure(drawing, byref(width), byref(height)) or width.value * height.value == 0:
            raise ValueError("the picture needs a width and a height")
        width, height = width.value, height.value

        surface = _new_surface(ARGB32, math.ceil(width * factor), math.ceil(height * factor))
        cleanup.callback(_free_surface, surface)
        brush = _new_brush(surface)
        cleanup.callback(_free_brush, brush)
        _scale(brush, factor, factor)
        if not _render(drawing, brush, (c_double * 4)(0, 0, width, height), byref(fault)):
            raise ValueError(fault.contents.message.decode().strip())
        if _save(surface, os.fsencode(target)) != 0:
            raise OSError(f"{target} cannot be written")
