"""Draws what the events' pages need: python3 events.py. Same palette, outline and light as the other pictures."""
import math
import os
import random

OUT = os.path.join(os.path.dirname(__file__), "..", "..", "events")
INK = "#3b2a1a"
GOLD = ("g", "#f6d36b", "#b9802a")


def save(name, width, height, body, gradients=(GOLD,), outline=4.5):
    defs = "".join(
        f'<linearGradient id="{i}" x1="0%" y1="0%" x2="{0 if i[0] == "v" else 70}%" y2="100%">'
        f'<stop offset="0" stop-color="{a}"/><stop offset="1" stop-color="{b}"/></linearGradient>'
        for i, a, b in gradients)
    with open(os.path.join(OUT, name + ".svg"), "w") as file:
        file.write(
            f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width} {height}"><defs>{defs}</defs>'
            f'<g fill="none" stroke="{INK}" stroke-width="{outline}" stroke-linejoin="round" stroke-linecap="round">\n'
            f'{body}\n</g></svg>\n')


def at(x, y, radius, degrees):
    a = math.radians(degrees)
    return x + radius * math.sin(a), y - radius * math.cos(a)


def circle(x, y, r, fill, more=""):
    return f'<circle cx="{x:.1f}" cy="{y:.1f}" r="{r}" fill="{fill}" {more}/>'


def wheel():
    """Ten fields; the first is in the middle at the top."""
    c, r, parts = 300, 262, []
    parts.append(circle(c, c, 294, "url(#g)", 'stroke-width="7"'))
    parts.append(circle(c, c, r, "#8c2c26", 'stroke-width="5"'))
    colours = ["#fff3da", "#d2574a", "#f6e2b0", "#5a8ac8", "#fff3da", "#d2574a", "#f6e2b0", "#6f9e4c", "#fff3da", "#5a8ac8"]
    for i, colour in enumerate(colours):
        (x1, y1), (x2, y2) = at(c, c, r, i * 36 - 18), at(c, c, r, i * 36 + 18)
        parts.append(f'<path d="M{c} {c}L{x1:.1f} {y1:.1f}A{r} {r} 0 0 1 {x2:.1f} {y2:.1f}Z" fill="{colour}" stroke-width="3"/>')
    for i in range(20):
        x, y = at(c, c, 278, i * 18 + 9)
        parts.append(circle(x, y, 7, "#fff8dc" if i % 2 else "#d2574a", 'stroke-width="2.5"'))
    parts.append(circle(c, c, 46, "url(#g)", 'stroke-width="5"'))
    parts.append(circle(c, c, 26, "#d2574a", 'stroke-width="4"'))
    save("wheel", 600, 600, "\n".join(parts))
    save("wheel_pointer", 90, 110, '<path d="M12 8H78L45 100Z" fill="url(#r)"/><path d="M24 18H62L45 66Z" fill="#f08c7a" stroke="none" opacity="0.6"/>',
         [("r", "#d2574a", "#8c2c26")], 6)


DIGITS = {1: "M58 70L66 63V92", 2: "M54 70C56 60 74 62 73 71C72 78 60 84 54 92H75", 3: "M55 65C62 60 73 63 72 70C71 76 64 77 62 77C70 77 75 80 74 86C73 94 60 95 54 90"}


def medals():
    metals = {1: ("#f6d36b", "#b9802a"), 2: ("#eef2f6", "#8e9aa8"), 3: ("#e5a56b", "#8d5426")}
    for place, (light, dark) in metals.items():
        save(f"medal_{place}", 128, 128,
             '<path d="M30 8H56L72 50L52 60Z" fill="#c04a40"/><path d="M98 8H72L56 50L76 60Z" fill="#46719f"/>'
             + circle(64, 80, 36, "url(#m)") + circle(64, 80, 27, "none", f'stroke-width="3" stroke="{dark}"')
             + f'<path d="{DIGITS[place]}" stroke-width="8"/>', [("m", light, dark)])


def rays():
    """Light behind something precious."""
    body = "".join(
        f'<path d="M300 300L{at(300, 300, 298, i * 22.5 - 6.5)[0]:.1f} {at(300, 300, 298, i * 22.5 - 6.5)[1]:.1f}'
        f'L{at(300, 300, 298, i * 22.5 + 6.5)[0]:.1f} {at(300, 300, 298, i * 22.5 + 6.5)[1]:.1f}Z" fill="url(#light)" stroke="none"/>'
        for i in range(16))
    light = ('<radialGradient id="light" gradientUnits="userSpaceOnUse" cx="300" cy="300" r="296">'
             '<stop offset="0.2" stop-color="#ffe9a0" stop-opacity="0.95"/><stop offset="1" stop-color="#ffe9a0" stop-opacity="0"/></radialGradient>')
    save("rays", 600, 600, light + body, [])


def harvest():
    """The banner of the harvest race: fields, a barn, two carts in a hurry."""
    random.seed(4)
    w, h = 720, 300
    p = [f'<rect x="0" y="0" width="{w}" height="{h}" fill="url(#vs)" stroke="none"/>',
         circle(600, 66, 34, "#fff0b8", 'stroke="none"'), circle(600, 66, 46, "#fff0b8", 'stroke="none" opacity="0.4"')]
    for x, y, s in ((110, 58, 1), (330, 40, 0.8), (470, 84, 0.6)):
        p.append(f'<path d="M{x} {y}c{-26*s} 0 {-26*s} {-24*s} {-4*s} {-24*s}c{4*s} {-22*s} {40*s} {-22*s} {46*s} {-4*s}c{26*s} {-6*s} {34*s} {28*s} {6*s} {28*s}Z" fill="#fffdf4" stroke="none" opacity="0.9"/>')
    p.append('<path d="M0 150C90 96 190 120 290 142C400 100 520 96 720 150V300H0Z" fill="#8fb85c" stroke-width="4"/>')
    p.append('<path d="M0 190C160 150 300 168 430 182C560 160 650 168 720 184V300H0Z" fill="url(#vf)" stroke-width="4"/>')
    for i in range(9):  # furrows
        x = 20 + i * 90
        p.append(f'<path d="M{x} 300C{x + 20} 250 {x + 40} 214 {x + 76} 186" stroke="#c8922e" stroke-width="4" opacity="0.7"/>')
    # the barn
    p.append('<path d="M70 172V112L112 78L154 112V172Z" fill="#c04a40"/><path d="M60 118L112 74L164 118" stroke-width="9" stroke="#7a4e28"/>'
             '<path d="M94 172V132H130V172Z" fill="#fff3da"/><path d="M94 132L130 172M130 132L94 172" stroke="#c04a40" stroke-width="4"/>')
    for x in (196, 236, 664):  # sheaves
        p.append(f'<path d="M{x - 19} 146Q{x} 132 {x + 19} 146L{x + 7} 172L{x + 15} 198H{x - 15}L{x - 7} 172Z" fill="url(#g)" stroke-width="3.5"/>'
                 f'<path d="M{x - 8} 150L{x - 3} 168M{x} 146V168M{x + 8} 150L{x + 3} 168" stroke="#b9802a" stroke-width="2.5"/>'
                 f'<path d="M{x - 8} 172H{x + 8}" stroke="#d2574a" stroke-width="6"/>')

    def cart(x, y, s, colour, coat, mane):
        def q(a, b):
            return f"{x + a * s:.1f} {y + b * s:.1f}"

        def limb(path, width, fill):
            p.append(f'<path d="{path}" stroke-width="{(width + 7) * s:.1f}"/>'
                     f'<path d="{path}" stroke="{fill}" stroke-width="{width * s:.1f}"/>')
        p.append(f'<path d="M{q(0, 0)}C{q(10, -46)} {q(90, -50)} {q(104, 0)}Z" fill="url(#g)"/>'
                 f'<path d="M{q(-6, 0)}H{x + 110 * s:.1f}L{q(98, 30)}H{x + 8 * s:.1f}Z" fill="{colour}"/>')
        for wheel_x in (26, 80):
            p.append(circle(x + wheel_x * s, y + 34 * s, 17 * s, "#a8703c") + circle(x + wheel_x * s, y + 34 * s, 4 * s, INK))
        limb(f"M{q(158, 10)}L{q(140, 24)}L{q(134, 42)}", 8, coat)  # a horse with places to be
        limb(f"M{q(206, 10)}L{q(228, 20)}L{q(222, 40)}", 8, coat)
        limb(f"M{q(148, -8)}Q{q(126, -16)} {q(122, 6)}", 7, mane)
        p.append(f'<path d="M{q(144, -6)}C{q(146, -24)} {q(186, -22)} {q(200, -24)}L{q(216, -54)}L{q(218, -66)}L{q(227, -56)}'
                 f'L{q(248, -40)}Q{q(252, -30)} {q(242, -30)}L{q(228, -34)}L{q(216, 4)}C{q(206, 20)} {q(146, 22)} {q(144, -6)}Z" fill="{coat}"/>')
        limb(f"M{q(164, 12)}L{q(156, 30)}L{q(140, 42)}", 8, coat)
        limb(f"M{q(200, 12)}L{q(216, 30)}L{q(234, 36)}", 8, coat)
        p.append(f'<path d="M{q(196, -28)}Q{q(200, -52)} {q(216, -60)}" stroke="{mane}" stroke-width="{9 * s:.1f}"/>'
                 + circle(x + 231 * s, y - 45 * s, 2.4 * s, INK, 'stroke="none"')
                 + f'<path d="M{q(108, 10)}L{q(176, 0)}" stroke="#5a3a1e" stroke-width="{6 * s:.1f}"/>')
    cart(270, 222, 1, "#5a8ac8", "#b5783f", "#5f3b20")
    cart(500, 180, 0.62, "#d2574a", "#e9dcc4", "#a8937a")
    for x, y in ((246, 238), (232, 250), (252, 258)):
        p.append(f'<path d="M{x} {y}h-34" stroke="#fff8dc" stroke-width="4" opacity="0.8"/>')
    save("harvest_race", w, h, "\n".join(p), [GOLD, ("vs", "#8cc3e6", "#e8f3e0"), ("vf", "#f0c95a", "#dfa93c")], 4)


if __name__ == "__main__":
    os.makedirs(OUT, exist_ok=True)
    wheel()
    medals()
    rays()
    harvest()
