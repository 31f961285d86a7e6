# Frames around a player's portrait: an edge with what tells where it comes from.
from math import cos, pi, sin
from pathlib import Path

INK = '#3b2a1a'
FOLDER = Path(__file__).resolve().parents[1] / 'icons'


def ring(colour, light):
    box = '<rect x="11" y="11" width="106" height="106" rx="12" fill="none"'
    return (f'{box} stroke="{INK}" stroke-width="14"/>{box} stroke="{colour}" stroke-width="8"/>'
            f'<path d="M11 60V23Q11 11 23 11H80" fill="none" stroke="{light}" stroke-width="3" stroke-linecap="round"/>')


def around(count, draw, first=0.0, last=360.0):
    step = (last - first) / (count if last - first == 360 else count - 1)
    places = []
    for angle in (first + i * step for i in range(count)):
        x, y = sin(angle * pi / 180), -cos(angle * pi / 180)
        reach = 53 / max(abs(x), abs(y))
        places.append((64 + reach * x, 64 + reach * y, angle))
    return ''.join(draw(*place) for place in places)


def leaf(colour):
    return lambda x, y, a: (f'<path transform="translate({x:.1f} {y:.1f}) rotate({a + 60:.0f})" d="M0 -10Q8 0 0 10Q-8 0 0 -10Z" '
                            f'fill="{colour}" stroke="{INK}" stroke-width="2.4" stroke-linejoin="round"/>')


def gem(colour):
    return lambda x, y, a: (f'<path transform="translate({x:.1f} {y:.1f}) rotate({a:.0f})" d="M0 -9L8 0L0 9L-8 0Z" '
                            f'fill="{colour}" stroke="{INK}" stroke-width="2.6" stroke-linejoin="round"/>')


def stone(x, y, a):
    return (f'<rect transform="translate({x:.1f} {y:.1f}) rotate({a:.0f})" x="-8" y="-9" width="16" height="14" rx="2" '
            f'fill="#c9bda4" stroke="{INK}" stroke-width="2.6"/>')


CROWN = (f'<path d="M42 26L38 4L52 13L64 0L76 13L90 4L86 26Z" fill="#f6d36b" stroke="{INK}" stroke-width="3.4" '
         'stroke-linejoin="round"/><circle cx="64" cy="17" r="4" fill="#c4473a"/>')
FRAMES = {
    1: ring('#a36e3a', '#d9a46a'),
    2: ring('#6b9c42', '#a3d06b') + around(16, leaf('#9cc964')),
    3: ring('#b9802a', '#fbe28d') + around(4, gem('#c4473a'), 90, 270) + CROWN,
    4: ring('#7a4fa0', '#b68ad6') + around(5, gem('#f6d36b'), 90, 270) + CROWN,
    5: ring('#8e8167', '#d3c7ae') + around(12, stone),
    6: ring('#b9802a', '#fbe28d') + around(14, leaf('#f6d36b')) + around(1, gem('#5f90cd')),
}
for number, shapes in FRAMES.items():
    (FOLDER / f'head_frame_{number}.svg').write_text(
        f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 128 128">{shapes}</svg>\n')
