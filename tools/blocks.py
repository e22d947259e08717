"""Furniture made of blocks. It is shown at half its size, so a tile is 128 × 64 here. A piece is drawn as it stands in orientation 1,
facing the lower right, with the front corner of its footprint in the middle of the picture's lower edge."""
from draw import *


def spot(a, b, z=0):
    """`a` tiles behind the front corner along x, `b` along y, and `z` points above the floor."""
    return (b - a) * 64, -(a + b) * 32 - z * 2


class Block:
    def __init__(self, a, b, z, color):
        self.a, self.b, self.z, self.color = a, b, z, color

    def turned(self, depth, length):
        return Block((depth - self.a[1], depth - self.a[0]), (length - self.b[1], length - self.b[0]), self.z, self.color)

    def is_behind(self, other):
        return self.a[0] >= other.a[1] - 1e-6 or self.b[0] >= other.b[1] - 1e-6 or self.z[1] <= other.z[0]

    def draw(self, c):
        (a0, a1), (b0, b1), (z0, z1) = self.a, self.b, self.z
        for light, corners in ((0.86, ((a0, b0, z0), (a1, b0, z0), (a1, b0, z1), (a0, b0, z1))),
                               (0.93, ((a0, b0, z0), (a0, b1, z0), (a0, b1, z1), (a0, b0, z1))),
                               (1, ((a0, b0, z1), (a1, b0, z1), (a1, b1, z1), (a0, b1, z1)))):
            shape(c, *(spot(*corner) for corner in corners))
            fill(c, darker(self.color, light), darker(self.color, 0.7), 2.5)


def draw_blocks(c, blocks):
    blocks = list(blocks)
    while blocks:
        hides = lambda block: sum(other.is_behind(block) and not block.is_behind(other) for other in blocks if other is not block)
        rearmost = min(blocks, key=hides)
        rearmost.draw(c)
        blocks.remove(rearmost)


@contextlib.contextmanager
def standing(out, name, depth, length, height):
    width, tall = max(depth, length) * 128, (depth + length) * 32 + height * 2
    with out.picture(f"furniture/{name}.png", width, tall, soft=False) as c:
        c.translate(width / 2, tall)
        yield c
