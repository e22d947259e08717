#!/usr/bin/python3
"""Draws what is shown while the game updates and loads: python3 tools/covers.py

Needs Debian's python3-cairo, and fonts-wqy-microhei for the title.
"""
import cairo

from figures import CONTENT, rgb, save_png
from login import WIDTH, background, gradient, text, write_plate


def write_cover(name, height):
    """The login screen's garden, as far as this shape shows it."""
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, 640, height)
    c = cairo.Context(surface)
    garden = background()
    scale = 640 / WIDTH
    c.save()
    c.scale(scale, scale)
    c.set_source_surface(garden, 0, (height / scale - garden.get_height()) / 2)
    c.paint()
    c.restore()
    text(c, "Sprigalla", 92, 320, height * 0.16, "#fffaf0", "#d9657f")
    save_png(surface, CONTENT / name)


def write_loading_background():
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, 640, 1136)
    c = cairo.Context(surface)
    gradient(c, 0, 1136, (0, "#fff3ee"), (0.5, "#ffdce6"), (1, "#fff3ee"))
    c.paint()
    save_png(surface, CONTENT / "animation/loadingXingXing/loadingBackground.png")


def write_drop(size):
    """Fills from below."""
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, size, size)
    c = cairo.Context(surface)
    c.arc(size / 2, size / 2, size / 2 - 3, 0, 7)
    gradient(c, 0, size, (0, "#ffb3c6"), (1, "#f0789a"))
    c.fill()
    save_png(surface, CONTENT / "animation/loadingXingXing/loadingBarBar.png")


def write_panel():
    """Stretched by its middle third."""
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, 120, 120)
    c = cairo.Context(surface)
    for x, y in ((40, 40), (80, 40), (80, 80), (40, 80)):
        c.arc(x, y, 36, 0, 7)
        c.close_path()
    c.rectangle(4, 40, 112, 40)
    c.rectangle(40, 4, 40, 112)
    c.set_source_rgb(*rgb("#fffaf4"))
    c.fill()
    save_png(surface, CONTENT / "ui/commonUI/commonUI_squareBG3.png")


if __name__ == "__main__":
    write_cover("cover16x9.png", 1136)
    write_cover("cover4x3.png", 853)
    write_loading_background()
    write_drop(130)
    write_panel()
    write_plate("picture/loadingLoadingBar.png", 460, 30, "", "#ff9fb6", "#e8668a")
    write_plate("ui/commonUI/commonUI_ellipseBG2.png", 180, 60, "", "#ff9fb6", "#e8668a")
