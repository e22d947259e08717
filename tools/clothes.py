"""The demo's clothes: how each kind is drawn, and which item is which.

Slots and bones of clothes are numbers: the part of the body, the kind of cloth, and for some a layer (01 before, 02 behind
the body): 40701 is a dress on the chest, 207 its sleeve on the left upper arm.
"""
from bodies import cap, eyes, foot, hem, mouth, upper_arm


# --- Kinds. Those that look different from behind ask b.back.

def bangs(color, parting=0.15, length=0.0):
    def draw(p, b):
        x, y = b.face
        w, h = b.head
        if b.back:
            return cap(p, b, color)
        low = y - h * length
        p.shape([(x, y + h * 1.16), (x + w * 0.88, y + h * 0.88), (x + w * 1.16, y + h * 0.1), (x + w * 1.06, low - h * 0.45), (x + w * 0.9, low - h * 0.2),
                 (x + w * 0.84, y + h * 0.3), (x + w * 0.5, y + h * 0.16), (x + w * 0.42, y + h * 0.34), (x + w * parting, y + h * 0.2),
                 (x + w * (parting - 0.2), y + h * 0.4), (x - w * 0.42, y + h * 0.14), (x - w * 0.52, y + h * 0.34), (x - w * 0.84, y + h * 0.26),
                 (x - w * 0.9, low - h * 0.2), (x - w * 1.06, low - h * 0.45), (x - w * 1.16, y + h * 0.1), (x - w * 0.88, y + h * 0.88)],
                color, sharp=(3, 5, 6, 7, 8, 9, 10, 11, 12, 14))
        p.open([(x - w * 0.55, y + h * 0.78), (x - w * 0.1, y + h * 0.88), (x + w * 0.4, y + h * 0.82)], "#ffffff", 0.98, 2.2)
        p.open([(x + w * 0.1, y + h * 1.1), (x + w * 0.28, y + h * 0.7), (x + w * 0.42, y + h * 0.36)], color, 0.8, 0.8)
        p.open([(x - w * 0.1, y + h * 1.1), (x - w * 0.36, y + h * 0.7), (x - w * 0.5, y + h * 0.36)], color, 0.8, 0.8)
    return draw


def long_hair(color, length):
    """The hair behind the head; from behind it hides the back."""
    def draw(p, b):
        x, y = b.face
        w, h = b.head
        low = y - h * length
        p.shape2([(0, y + h * 1.1), (w * 0.95, y + h * 0.8), (w * 1.2, y - h * 0.2), (w * 1.22, (y + low) / 2), (w * 1.12, low + h * 0.25),
                  (w * 0.7, low), (w * 0.45, low + h * 0.18), (0, low - h * 0.04)], color, sharp=(4, 5, 6))
        for s in (1, -1):
            p.open([(s * w * 0.55, y - h * 0.5), (s * w * 0.62, (y + low) / 2), (s * w * 0.5, low + h * 0.3)], color, 0.85, 0.8)
    return draw


def tails(color):
    def draw(p, b):
        x, y = b.face
        w, h = b.head
        for s in (1, -1):
            p.shape([(s * w * 0.95, y + h * 0.5), (s * w * 1.6, y + h * 0.45), (s * w * 1.95, y - h * 0.5), (s * w * 1.75, y - h * 1.7), (s * w * 1.45, y - h * 2.3),
                     (s * w * 1.35, y - h * 1.5), (s * w * 1.2, y - h * 0.4)], color, sharp=(0, 4))
            p.open([(s * w * 1.4, y + h * 0.1), (s * w * 1.6, y - h * 0.7), (s * w * 1.5, y - h * 1.6)], color, 0.85, 0.8)
            p.oval(s * w * 1.05, y + h * 0.48, w * 0.17, w * 0.17, "#ff8fa8", 0.75)
    return draw


def short_hair(color):
    """For boys: tousled, with the ears free."""
    def draw(p, b):
        x, y = b.face
        w, h = b.head
        if b.back:
            return cap(p, b, color)
        p.shape([(x - w * 0.1, y + h * 1.24), (x + w * 0.5, y + h * 1.16), (x + w * 0.62, y + h * 1.02), (x + w * 1.05, y + h * 0.74), (x + w * 1.0, y + h * 0.58),
                 (x + w * 1.2, y + h * 0.26), (x + w * 1.02, y - h * 0.12), (x + w * 0.88, y + h * 0.26), (x + w * 0.56, y + h * 0.28), (x + w * 0.3, y + h * 0.46),
                 (x + w * 0.06, y + h * 0.24), (x - w * 0.22, y + h * 0.48), (x - w * 0.52, y + h * 0.22), (x - w * 0.86, y + h * 0.36), (x - w * 1.02, y - h * 0.12),
                 (x - w * 1.18, y + h * 0.3), (x - w * 1.02, y + h * 0.62), (x - w * 1.08, y + h * 0.8), (x - w * 0.62, y + h * 1.04)],
                color, sharp=(1, 2, 3, 4, 6, 7, 8, 9, 10, 11, 12, 13, 14, 16, 17, 18))
        p.open([(x - w * 0.5, y + h * 0.86), (x, y + h * 0.94), (x + w * 0.45, y + h * 0.84)], "#ffffff", 0.95, 1.6)
    return draw


def dress(color, trim, knee=0.25):
    def draw(p, b):
        (cx, cy), (wx, wy), (hx, hy), (sx, sy) = b.chest, b.waist, b.hips, b.shoulder
        low = b.knee[1] + (b.crotch - b.knee[1]) * knee
        wide = hx * 1.75
        neck = -4 if b.back else -20
        p.shape2([(0, sy + neck), (14, sy + neck + 6), (23, sy + 8), (sx - 4, sy + 2), (sx, sy - 14), (cx + 3, cy - 6), (wx + 3, wy), (hx + 10, hy + 8),
                  (wide, low + 6), (wide * 0.62, low - 5), (wide * 0.3, low + 2), (0, low - 6)], color, sharp=(2, 3, 8))
        for x in (0.25, 0.62):
            for s in (1, -1):
                p.open([(s * wx * x * 1.2, wy - 12), (s * hx * x * 1.3, hy - 10), (s * wide * x, low + 8)], color, 0.86, 0.8)
        p.open([(-wide + 3, low + 16), (-wide * 0.62, low + 5), (0, low + 4), (wide * 0.62, low + 5), (wide - 3, low + 16)], trim, 0.98, 2.4)
        p.shape2([(0, wy + 6), (wx + 4, wy + 8), (wx + 5, wy - 6), (0, wy - 8)], trim, 0.82, sharp=(1, 2))
        if not b.back:
            bow(p, 0, sy + neck - 6, 13, trim)
    return draw


def bow(p, x, y, size, color):
    for s in (1, -1):
        p.shape([(x, y), (x + s * size, y + size * 0.6), (x + s * size * 1.1, y - size * 0.5)], color, 0.78, sharp=(0,))
    p.oval(x, y, size * 0.28, size * 0.3, color, 0.78)


def sleeve(color, end=0.42, grow=5.0):
    return lambda p, b: upper_arm(p, b, color, shade(color, 0.72), grow, end)


def cuff(color, grow=4.0):
    """A long sleeve's lower half."""
    def draw(p, b):
        end = (b.elbow[0] + (b.wrist[0] - b.elbow[0]) * 0.96, b.elbow[1] + (b.wrist[1] - b.elbow[1]) * 0.96)
        p.limb(b.elbow, end, b.arm[1] + grow, b.arm[2] + grow + 1, color, shade(color, 0.72), (True, False))
        hem(p, b.elbow, end, b.arm[2] + grow + 1, color)
    return draw


def shade(color, factor):
    return "#" + "".join(f"{int(int(color[i:i + 2], 16) * factor):02x}" for i in (1, 3, 5))


def blouse(color, trim):
    def draw(p, b):
        (cx, cy), (wx, wy), (hx, hy), (sx, sy) = b.chest, b.waist, b.hips, b.shoulder
        p.shape2([(0, sy + 2), (b.neck + 3, sy + 14), (sx - 5, sy + 3), (sx, sy - 12), (cx + 3, cy), (wx + 4, wy), (hx + 2, hy + 14), (0, hy + 10)],
                 color, 0.78, sharp=(1, 2, 6))
        if b.back:
            return
        p.open([(0, sy), (0, hy + 12)], color, 0.82, 0.8)
        for i in range(4):
            p.oval(5, sy - 24 - i * (sy - hy - 40) / 4, 2, 2, trim)
        for s in (1, -1):
            p.shape([(0, sy - 2), (s * (b.neck + 2), sy + 17), (s * (b.neck + 9), sy + 4), (s * 12, sy - 12)], color, 0.78, sharp=(0, 1, 2, 3))
        bow(p, 0, sy - 7, 12, trim)
    return draw


def skirt(color, trim, knee=0.45):
    def draw(p, b):
        (wx, wy), (hx, hy) = b.waist, b.hips
        top = wy - 12
        low = b.knee[1] + (b.crotch - b.knee[1]) * knee
        wide = hx * 1.5
        p.shape2([(0, top), (wx + 5, top + 2), (hx + 6, hy), (wide, low + 4), (0, low - 4)], color, sharp=(1, 3))
        for i in range(-3, 4):
            p.open([(i * wx * 0.3, top - 8), (i * wide * 0.29, low + 1)], color, 0.84, 0.8)
        p.open([(-wide + 2, low + 12), (0, low + 4), (wide - 2, low + 12)], trim, 0.98, 1.8)
        p.shape2([(0, top + 1), (wx + 5, top + 4), (wx + 7, top - 8), (0, top - 11)], shade(color, 0.85), 0.8, sharp=(1, 2))
    return draw


def coat(color, lining, hem_at=0.75):
    """Open in front."""
    def draw(p, b):
        (cx, cy), (wx, wy), (hx, hy), (sx, sy) = b.chest, b.waist, b.hips, b.shoulder
        low = b.knee[1] + (b.crotch - b.knee[1]) * hem_at
        if b.back:
            return p.shape2([(0, sy + 10), (b.neck + 4, sy + 15), (sx - 1, sy + 5), (sx + 4, sy - 14), (cx + 7, cy), (wx + 10, wy), (hx + 11, hy),
                             (hx + 15, low), (0, low - 3)], color, sharp=(1, 2, 7))
        for s in (1, -1):
            p.shape([(s * (b.neck + 2), sy + 17), (s * (sx - 1), sy + 5), (s * (sx + 4), sy - 14), (s * (cx + 7), cy), (s * (wx + 10), wy), (s * (hx + 11), hy),
                     (s * (hx + 15), low), (s * 27, low - 3), (s * 21, wy), (s * 16, cy - 8)], color, sharp=(0, 1, 6, 7))
            p.shape([(s * (b.neck + 2), sy + 17), (s * (b.neck + 14), sy + 4), (s * 30, cy - 2), (s * 16, cy - 24)], lining, 0.8, sharp=(0, 2, 3))
            p.open([(s * (hx - 14), hy + 12), (s * (hx + 4), hy + 16)], color, 0.8)
    return draw


def trouser_top(color):
    def draw(p, b):
        (wx, wy), (hx, hy) = b.waist, b.hips
        top = (wy + hy) / 2 + 6
        p.shape2([(0, top), (hx - 1, top + 2), (hx + 3, hy), (hx + 4, b.crotch - 16), (6, b.crotch - 18), (0, b.crotch - 6)], color, 0.75, sharp=(1, 3, 4))
        p.open([(-hx, top - 8), (0, top - 11), (hx, top - 8)], color, 0.8, 0.9)
        if not b.back:
            p.open([(0, top - 10), (0, b.crotch + 2)], color, 0.8, 0.9)
    return draw


def trouser_leg(color):
    return lambda p, b: p.limb(b.thigh, b.knee, b.leg[0] + 3, b.leg[1] + 5, color, shade(color, 0.75), (False, True))


def trouser_end(color):
    def draw(p, b):
        end = (b.ankle[0], b.ankle[1] - 2)
        p.limb(b.knee, end, b.leg[1] + 5, b.leg[2] + 7, color, shade(color, 0.75), (True, False))
        hem(p, b.knee, end, b.leg[2] + 7, color)
    return draw


def sock(color, height=0.45):
    def draw(p, b):
        (kx, ky), (ax, ay) = b.knee, b.ankle
        top = (ax + (kx - ax) * height, ay + (ky - ay) * height)
        foot(p, b, color, 0.82, 1)
        p.limb(top, b.ankle, b.leg[2] + (b.leg[1] - b.leg[2]) * height + 5, b.leg[2] + 1.5, color, shade(color, 0.82), (False, True))
        hem(p, b.ankle, top, b.leg[2] + (b.leg[1] - b.leg[2]) * height + 5, color)
    return draw


def shoe(color, sole):
    def draw(p, b):
        x, y = b.ankle
        w = b.leg[2] + 3
        p.shape([(x - w, y - 4), (x - w * 1.1, 8), (x - w * 0.9, -3), (x + 3, -6), (x + w * 1.4, -3), (x + w * 1.4, 10), (x + w * 1.05, y - 6), (x + w * 0.5, y - 17),
                 (x - w * 0.4, y - 16)], color, sharp=(0, 6))
        p.open([(x - w * 1.05, 1), (x + 3, -3), (x + w * 1.45, 1)], sole, 0.95, 1.8)
    return draw


def hat(color, ribbon):
    def draw(p, b):
        x, y = b.face
        w, h = b.head
        p.shape2([(0, y + h * 1.62), (w * 0.7, y + h * 1.5), (w * 0.92, y + h * 0.86), (0, y + h * 0.74)], color, sharp=(2,))
        p.shape2([(0, y + h * 0.98), (w * 0.9, y + h * 1.08), (w * 0.94, y + h * 0.84), (0, y + h * 0.72)], ribbon, 0.8, sharp=(1, 2))
        p.shape2([(0, y + h * 0.78), (w * 1.0, y + h * 0.92), (w * 1.55, y + h * 0.72), (w * 0.9, y + h * 0.62), (0, y + h * 0.5)], color)
    return draw


def scarf(color):
    def draw(p, b):
        sy = b.shoulder[1]
        n = b.neck
        p.shape2([(0, sy + 16), (n + 6, sy + 22), (n + 14, sy + 10), (n + 6, sy - 2), (0, sy - 6)], color)
        if not b.back:
            p.shape([(4, sy + 2), (20, sy + 2), (26, sy - 62), (8, sy - 64)], color, sharp=(0, 1, 2, 3))
            p.open([(10, sy - 54), (25, sy - 52)], color, 1.12, 2)
    return draw


def handbag(color):
    def draw(p, b):
        x, y = -b.hand[0], b.hand[1]
        r = b.arm[2] * 3.4 if b.line < 5 else 36
        p.open([(x - r * 0.6, y - r * 0.7), (x, y + r * 0.4), (x + r * 0.6, y - r * 0.7)], color, 0.7, 1.5)
        p.shape([(x - r * 0.85, y - r * 0.6), (x + r * 0.85, y - r * 0.6), (x + r, y - r * 2), (x - r, y - r * 2)], color, sharp=(0, 1, 2, 3))
        bow(p, x, y - r, r * 0.4, "#ffffff")
    return draw


def earrings(color):
    def draw(p, b):
        (_, y), (w, h) = b.face, b.head
        for s in (1, -1):
            p.open([(s * w, y - h * 0.3), (s * w, y - h * 0.55)], "#f0c75e", 0.9)
            p.oval(s * w, y - h * 0.66, w * 0.15, w * 0.17, color, 0.75)
    return draw


def cloak(color):
    def draw(p, b):
        (sx, sy), low = b.shoulder, b.knee[1] + 30
        p.shape2([(0, sy + 12), (sx + 2, sy + 4), (sx * 1.7, (sy + low) / 2), (sx * 2.1, low), (0, low - 12)], color, sharp=(3,))
        for i in range(14):
            p.oval((i * 0.61 % 1 - 0.5) * sx * 3.2, low + (sy - low) * (0.05 + i * 0.035), b.line * 1.5, b.line * 1.5, "#fff2b8")
    return draw


def bracelet(color):
    def draw(p, b):
        (x, y), w = b.wrist, b.arm[2]
        for i in range(-2, 3):
            p.oval(x + i * w * 0.5, y + w * (0.5 + i * 0.08 + abs(i) * 0.12), w * 0.4, w * 0.4, color, 0.75)
    return draw


def sash(color):
    def draw(p, b):
        wx, wy = b.waist
        p.shape2([(0, wy + 7), (wx + 6, wy + 9), (wx + 7, wy - 7), (0, wy - 9)], color, sharp=(1, 2))
        bow(p, 0, wy, 24, color)
    return draw


# --- Who wears what: item, kind (1 hair, 2 face, 7 dress, 8 coat, 11 below, 12 socks, 13 shoes, 16 neck, 21 hat, 24 above), sex (2 both) and
# pieces by slot. Pieces of arms and legs are given for the left side and drawn for both.

def face(iris):
    def whole(p, b):
        eyes(p, b, iris)
        mouth(p, b)
    return {"302": whole, "30202": lambda p, b: eyes(p, b, iris), "30203": mouth}


BLACK_SUIT, NAVY = "#5b6478", "#4a67a8"
CLOTHES = [
    # The girl's hair and face, and her housekeeper's first clothes.
    (200005, 1, 1, "Long hair", {"30101": bangs("#8a5a3c"), "30102": long_hair("#8a5a3c", 2.2)}),
    (200022, 2, 1, "Blue eyes", face("#6b8fd6")),
    (200335, 24, 1, "Blouse", {"40601": blouse("#ffffff", "#6d8fd6"), "206": sleeve("#ffffff", 0.5)}),
    (200336, 11, 1, "Pleated skirt", {"51101": skirt("#5f7fc4", "#ffffff")}),
    (200627, 13, 1, "School shoes", {"71301": shoe("#6b4433", "#3a2a22")}),
    # What a girl is given at the start.
    (200656, 1, 1, "Blonde tails", {"30101": bangs("#f2c36b", -0.1), "30102": tails("#f2c36b")}),
    (200660, 7, 1, "Rose dress", {"40701": dress("#ffb7c9", "#ffffff"), "207": sleeve("#ffb7c9")}),
    (200662, 13, 1, "Rose shoes", {"71301": shoe("#d9657f", "#ffffff")}),
    (200399, 12, 1, "White socks", {"712": sock("#ffffff")}),
    (200584, 8, 1, "Sand coat", {"40801": coat("#e9c99a", "#fff4e0"), "208": sleeve("#e9c99a", 1, 7), "108": cuff("#e9c99a", 7)}),
    (200654, 21, 1, "Straw hat", {"32101": hat("#fff0d0", "#d9657f")}),
    (200628, 7, 1, "Mint dress", {"40701": dress("#a8dcc8", "#fff7d6", 0.45), "207": sleeve("#a8dcc8", 0.3)}),
    (201668, 7, 1, "Ball gown", {"40701": dress("#c9b4ee", "#fff2b8", -0.55), "207": sleeve("#c9b4ee", 0.3, 8)}),
    # The boy's, in the same order.
    (201206, 1, 0, "Dark hair", {"30101": short_hair("#4b3a36")}),
    (200030, 2, 0, "Green eyes", face("#5f9e78")),
    (200410, 24, 0, "Shirt", {"40601": blouse("#e8f1fb", NAVY), "206": sleeve("#e8f1fb", 1), "106": cuff("#e8f1fb", 3)}),
    (200412, 11, 0, "Grey trousers", {"51101": trouser_top(BLACK_SUIT), "61101": trouser_leg(BLACK_SUIT), "71101": trouser_end(BLACK_SUIT)}),
    (200409, 8, 0, "Navy jacket", {"40801": coat(NAVY, "#3d5690", 1), "208": sleeve(NAVY, 1, 6), "108": cuff(NAVY, 6)}),
    (200513, 13, 0, "Brown shoes", {"71301": shoe("#7a5340", "#f4f4f4")}),
    (200669, 24, 0, "Green shirt", {"40601": blouse("#bfe0b4", "#ffffff"), "206": sleeve("#bfe0b4", 0.5)}),
    (200670, 11, 0, "Blue jeans", {"51101": trouser_top("#6f8fbd"), "61101": trouser_leg("#6f8fbd"), "71101": trouser_end("#6f8fbd")}),
    (200716, 13, 0, "White trainers", {"71301": shoe("#f4f6fa", "#e0705f")}),
    (200034, 1, 0, "Fair hair", {"30101": short_hair("#d9a860")}),
    (200073, 8, 0, "Red jacket", {"40801": coat("#c8605a", "#f2e2d2", 1), "208": sleeve("#c8605a", 1, 6), "108": cuff("#c8605a", 6)}),
    (200035, 2, 0, "Brown eyes", face("#a0714f")),
    (200036, 16, 0, "Scarf", {"416": scarf("#f0c75e")}),
    (201387, 24, 0, "Striped shirt", {"40601": blouse("#fbe3c0", "#d98a4e"), "206": sleeve("#fbe3c0", 0.5)}),
    # The fitting room's, so that no tab is empty.
    (203001, 5, 2, "Handbag", {"100501": handbag("#e8668a")}),
    (203002, 14, 2, "Earrings", {"314": earrings("#8fd0f0")}),
    (203003, 10, 2, "Cloak", {"41002": cloak("#5a5f9e")}),
    (203004, 17, 2, "Bracelets", {"117": bracelet("#8fd8b8")}),
    (203005, 19, 2, "Sash", {"519": sash("#f0a05e")}),
    (203006, 16, 1, "Rose scarf", {"416": scarf("#f08fa8")}),
    (203007, 21, 0, "Navy hat", {"32101": hat(NAVY, "#ffffff")}),
    (203008, 12, 0, "Blue socks", {"712": sock("#8fb4e8", 0.3)}),
    # The workshop's.
    (203101, 1, 1, "Pink hair", {"30101": bangs("#f5a8c0"), "30102": long_hair("#f5a8c0", 2.2)}),
    (203102, 1, 1, "Silver hair", {"30101": bangs("#cfd4e4"), "30102": long_hair("#cfd4e4", 2.2)}),
    (203103, 1, 1, "Black tails", {"30101": bangs("#454058", -0.1), "30102": tails("#454058")}),
    (203104, 7, 1, "Night gown", {"40701": dress("#4f5a9e", "#ffe9a0", -0.55), "207": sleeve("#4f5a9e", 0.3, 8)}),
    (203105, 1, 1, "Brown tails", {"30101": bangs("#a8724c", -0.1), "30102": tails("#a8724c")}),
    (203106, 1, 1, "Mint tails", {"30101": bangs("#9edcc4", -0.1), "30102": tails("#9edcc4")}),
    (203107, 1, 0, "Silver short hair", {"30101": short_hair("#cfd4e4")}),
]

# All slots of the large figure, the hindmost first; bodies' own parts are 1 to 11. Numbers without a "/" are clothes.
ORDER = """/shadow 32102 40302 30102 30103 30104 100502 10402 41002 40902 40802 40702 40602 41102 51102 61102 71102 81102 91102 61104
71104 81104 91104 61302 71302 81302 91302 /8 /6 /9 /7 812 612 912 712 81103 61103 91103 71103 818 618 918 718 /5 /homedress-51105 81101
61101 91101 71101 81301 61301 913 713 91301 71301 /4 /homedress-40601 /homedress-41101 40601 51101 40701 41101 519 40901 41001 40801 416 /11 /2 /10 /1
/homedress-1107 /homedress-207 1136 236 1036 136 1137 237 1037 137 1138 238 1038 138 1127 227 1027 127 1106 206 1006 106 1107 207 1007 107
1108 208 1008 108 1117 217 1017 117 100501 10401 /ears /3 /cap 302 30202 30203 30204 30205 30206 30207 /meimao 301 30101 40301 314
315 320 322 323 32101""".split()

# Bones of the small figure for clothes, as its two sides have them, in no order: ORDER sorts them.
FRONT = """107 108 207 208 217 301 302 314 315 320 322 323 416 519 612 618 712 713 718 812 818 912 913 918 1007 1008 1017 1107 1108 1117 10401 10402
30101 30102 30103 30104 32101 32102 40301 40302 40601 40602 40701 40702 40801 40802 40901 40902 41001 41002 41101 41102 51101 51102 61101 61102
61103 61104 61301 61302 71101 71102 71103 71104 71301 71302 81101 81102 81103 81104 81301 81302 91101 91102 91103 91104 91301 91302 100501
100502""".split()
BACK = """107 108 117 207 208 217 315 322 416 519 612 618 712 718 812 818 912 918 1007 1008 1017 1107 1108 1117 10401 10402 30101 30102 32101 32102
40302 40601 40602 40701 40702 40801 40802 40901 40902 41001 41002 41101 41102 51101 51102 61101 61102 61103 61104 61302 71101 71102 71103 71104
71301 71302 81101 81102 81103 81104 81302 91101 91102 91103 91104 91301 91302 100501 100502""".split()
OTHER_SIDE = {1: 10, 2: 11, 6: 8, 7: 9}


def part_of(slot):
    """The part of the body that a cloth's slot or bone follows."""
    return int(slot[:{3: 1, 4: 2, 5: 1, 6: 2}[len(slot)]])


def other_side(slot):
    part = part_of(slot)
    return str(OTHER_SIDE[part]) + slot[len(str(part)):] if part in OTHER_SIDE else None


def flipped(draw):
    def flip(p, b):
        p.c.scale(-1, 1)
        draw(p, b)
    return flip


def both_sides(pieces):
    result = dict(pieces)
    for slot, draw in pieces.items():
        if other_side(slot):
            result[other_side(slot)] = flipped(draw)
    return result
