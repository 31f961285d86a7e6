"""The effects: small layouts whose pictures move. Writes resource/effect/*.csb and their rows in effect.xml.
An effect's origin is its middle. "autoplay" plays once, then the effect is gone; with a loop behind it, it stays."""
import math
import re
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2] / 'resource'
GOLD, WARM, GREEN, BLUE, RED, PURPLE = '#ffd76a', '#fff0b0', '#a6ec7a', '#8fd4f7', '#ff6a52', '#d19cf5'
FILES = {}


def num(v):
    text = f'{v:.2f}'.rstrip('0').rstrip('.')
    return '0' if text in ('-0', '') else text


class Effect:
    """Pictures, then what moves. `ends` of a sequence of animations: {name: last frame}."""
    def __init__(self, name, about, ids=(), kind='0', gravity=None, scale=1, speed=1):
        self.name, self.about, self.nodes, self.tracks, self.count, self.size = name, about, [], [], 0, 0
        self.rows = [(i, kind, gravity, scale, speed) for i in ids]
        self.turns = ''  # ' turn=yes': its text reads the other way in Arabic
        FILES[name] = self

    def image(self, picture, size, x=0, y=0, words='', name=None):
        w, h = size if isinstance(size, tuple) else (size, size)
        self.count += 1
        name = name or f'p{self.count}'
        self.nodes.append(f'  image {name} {num(x - w / 2)} {num(y - h / 2)} {num(w)} {num(h)} image={picture}{" " + words if words else ""}')
        return name

    def text(self, name, x, y, w, h, text, words):
        self.nodes.append(f'  text {name} {num(x - w / 2)} {num(y - h / 2)} {w} {h} "{text}" {words} align=centre valign=centre')
        return name

    def move(self, control, what, keys, curve=''):
        """keys: {frame: value or (x, y)}"""
        def value(v):
            return ','.join(num(n) for n in v) if isinstance(v, tuple) else v if isinstance(v, str) else num(v)
        self.tracks.append(f'  {control} {what} ' + ' '.join(f'{f}:{value(v)}' for f, v in sorted(keys.items())) + (f' {curve}' if curve else ''))

    def play(self, name, first, last):
        self.tracks.append(f'anim {name} {first} {last}')

    def once(self, last):
        self.play('autoplay', 0, last)

    def loop(self, last):
        self.play('autoplay_autoplay', 0, last)

    def burst(self, picture, count, size, reach, start, end, colors=('',), squeeze=1, spin=0, fall=0, grow=(0.3, 1, 0.4), first=90):
        """pictures that fly out of the middle; call what it returns within the animation"""
        parts = []
        for i in range(count):
            color = colors[i % len(colors)]
            parts.append((i, self.image(picture, size, 0, 0, ' '.join(filter(None, [f'color={color}' if color else '', 'opacity=0' if start else ''])))))

        def tracks():
            for i, p in parts:
                a = math.radians(first + 360 * i / count)
                far = reach * (1 if i % 2 == 0 else 0.72)
                x, y = math.cos(a) * far, math.sin(a) * far * squeeze
                middle = (start + end) // 2
                keys = {start: (0, 0), middle: (x * .8, y * .8), end: (x, y - fall)} if fall else {start: (0, 0), end: (x, y)}
                self.move(p, 'position', keys, 'out')
                self.move(p, 'scale', {start: grow[0], middle: grow[1], end: grow[2]})
                if start:
                    self.move(p, 'opacity', {0: 0, start: 0, start + 1: 255, middle: 255, end: 0})
                else:
                    self.move(p, 'opacity', {start: 255, middle: 255, end: 0})
                if spin:
                    self.move(p, 'rotation', {start: 0, end: spin * (1 if i % 2 else -1)})
        return tracks

    def write(self, name):
        text = f'# {self.about}\npanel - 0 0 {self.size} {self.size}{self.turns}\n' + '\n'.join(self.nodes + self.tracks) + '\n'
        (ROOT / 'effect' / f'{name}.csb').write_text(text)


def bounce(e, p, at, gone=None, size=1):
    e.move(p, 'scale', ({0: 0} if at else {}) | {at: 0.01, at + 8: 1.2 * size, at + 13: 0.94 * size, at + 17: size})
    if gone:
        e.move(p, 'opacity', {0: 255, gone - 12: 255, gone: 0})


def grow(e, p, start, end, small, large, full=255):
    e.move(p, 'scale', {start: small, end: large}, 'out')
    e.move(p, 'opacity', ({0: 0, start - 1: 0} if start > 1 else {}) | {start: full, end: 0})


# ---- joy
e = Effect('e_level_up', 'a building, a hero or the castle has a new level', (99001, 1005, 1225, 1223, 1224, 14210))
rays = e.image('theme/rays', 260, 0, 20, f'color={GOLD}')
glow = e.image('theme/glow', 220, 0, 20, f'color={WARM}')
halo = e.image('theme/halo', 220, 0, 20, f'color={GOLD}')
stars = e.burst('theme/spark', 8, 44, 120, 8, 52, squeeze=.9)
arrow = e.image('theme/arrow_up', 96, 0, 20)
e.once(80)
e.move(rays, 'rotation', {0: 0, 80: 60}); e.move(rays, 'scale', {0: 0.2, 16: 1.1, 80: 1}); e.move(rays, 'opacity', {0: 0, 8: 230, 56: 200, 80: 0})
grow(e, glow, 0, 60, 0.4, 1.3); grow(e, halo, 4, 40, 0.2, 1.3); stars()
e.move(arrow, 'position', {0: (0, -40), 20: (0, 28), 60: (0, 34), 80: (0, 70)}, 'out'); bounce(e, arrow, 2, 80)

e = Effect('e_sparkle', 'twinkles on something fine; stays', (99002, 1097, 1151, 1222, 7200, 7204, 7205, 7251, 7262, 7263, 7264, 8131, 8175, 8190, 8218, 8226, 8312, 8315, 14508, 20013))


def twinkle(e):
    twinkles = [e.image('theme/sparkle', s, x, y, f'color={WARM}') for x, y, s in ((-34, 30, 62), (36, 8, 76), (-12, -34, 56), (22, 42, 50))]
    e.loop(120)
    for i, p in enumerate(twinkles):
        t = i * 26 + 2
        e.move(p, 'scale', {0: 0, t: 0, t + 14: 1.1, t + 22: 0.9, t + 40: 0} | ({120: 0} if t < 80 else {})); e.move(p, 'rotation', {0: 0, t: 0, t + 40: 60})


twinkle(e)

e = Effect('e_face_king', 'a face of the chat that moves; stays', (99011,))
king = e.image('faces/king', 118)
twinkle(e)
e.move(king, 'rotation', {0: 0, 15: -6, 45: 6, 60: 0})

e = Effect('e_dust', 'something heavy was put down', (99003, 1036, 1092, 1130, 10007, 61102))
puffs = e.burst('theme/puff', 8, 56, 92, 0, 34, squeeze=.42, grow=(0.3, 1, 1.25), first=0)
e.once(36)
puffs()

e = Effect('e_coins', 'coins jump out and fall', (99004, 50001, 50002))
coins = [e.image('icons/gold' if i % 3 == 2 else 'theme/coin', 40) for i in range(9)]
e.once(76)
for i, p in enumerate(coins):
    t, x, y = i * 2, (i * 4 % 9 - 4) * 26 + (i % 2) * 8, 92 + (i * 37 % 48)
    e.move(p, 'position', {0: (0, 0), t: (0, 0), t + 13: (x * .45, y * .84), t + 24: (x * .75, y), t + 35: (x * 1.02, y * .72), t + 56: (x * 1.4, -90)})
    e.move(p, 'scale', {0: 0, t: 0.3, t + 10: 1, t + 56: 0.9}); e.move(p, 'rotation', {0: 0, t: 0, t + 56: 260 * (1 if i % 2 else -1)}); e.move(p, 'opacity', {0: 255, t + 46: 255, t + 56: 0})

e = Effect('e_confetti', 'a small feast', (99005,))
paper = e.burst('theme/confetti', 18, (15, 22), 170, 0, 78, colors=(RED, GOLD, GREEN, BLUE, PURPLE), spin=420, fall=130, grow=(0.6, 1, 0.9))
e.once(80)
paper()

e = Effect('e_fireworks', 'three rockets in the sky; stays', (99006, 1087, 1300))
groups = []
for x, y, c, t in ((-70, 30, (RED, GOLD), 0), (64, 60, (BLUE, '#ffffff'), 26), (6, -20, (GREEN, GOLD), 52)):
    groups.append((t, x, y, e.image('theme/glow', 150, x, y, f'color={c[0]}'), [e.image('theme/spark', 26, x, y, f'color={c[i % 2]}') for i in range(10)]))
e.loop(100)
for t, x, y, light, sparks in groups:
    e.move(light, 'scale', {0: 0, t: 0, t + 10: 1, t + 40: 1.2}); e.move(light, 'opacity', {0: 0, t: 0, t + 6: 220, t + 40: 0})
    for i, p in enumerate(sparks):
        a, r = math.radians(i * 36), 62 if i % 2 else 44
        e.move(p, 'position', {0: (x, y), t: (x, y), t + 26: (x + math.cos(a) * r, y + math.sin(a) * r), t + 44: (x + math.cos(a) * r * 1.08, y + math.sin(a) * r - 16)}, 'out')
        e.move(p, 'opacity', {0: 0, t: 0, t + 1: 255, t + 28: 255, t + 44: 0}); e.move(p, 'scale', {0: 1, t: 0.4, t + 20: 1, t + 44: 0.3})

e = Effect('e_rays', 'light that turns behind a reward; stays', (99007, 20020))
glow = e.image('theme/glow', 420, 0, 0, f'color={WARM}')
rays = e.image('theme/rays', 420, 0, 0, f'color={GOLD}')
more = e.image('theme/rays', 330, 0, 0, 'color=#ffffff opacity=110')
e.loop(600)
e.move(rays, 'rotation', {0: 0, 600: 120}); e.move(more, 'rotation', {0: 0, 600: -120}); e.move(glow, 'scale', {0: 1} | {t: 1.12 if t % 120 else 1 for t in range(60, 601, 60)}, 'inout')

e = Effect('e_gift_open', 'a present shakes and bursts open', (99008,))
light = e.image('theme/glow', 260, 0, 10, f'color={WARM}')
rays = e.image('theme/rays', 260, 0, 10, f'color={GOLD}')
box = e.image('icons/gift', 110)
halo = e.image('theme/halo', 200, 0, 10, f'color={GOLD}')
paper = e.burst('theme/confetti', 14, (14, 20), 140, 44, 100, colors=(RED, GOLD, GREEN, BLUE), spin=360, fall=90, grow=(0.6, 1, 0.9))
stars = e.burst('theme/spark', 6, 42, 96, 44, 84)
e.once(104)
e.move(box, 'rotation', {0: 0, 6: -9, 12: 9, 18: -11, 24: 11, 30: -13, 36: 13, 42: 0}); e.move(box, 'scale', {0: 1, 34: 1.08, 42: 0.86, 47: 1.35, 54: 0.01})
e.move(light, 'opacity', {0: 0, 30: 90, 46: 255, 104: 0}); e.move(light, 'scale', {0: 0.5, 46: 1, 104: 1.3}); e.move(rays, 'opacity', {0: 0, 44: 0, 50: 230, 104: 0}); e.move(rays, 'rotation', {0: 0, 104: 80})
grow(e, halo, 44, 72, 0.3, 1.3); paper(); stars()

e = Effect('e_done', 'a task is done: a tick is stamped', (99009, 1035, 1100, 8313))
halo = e.image('theme/halo', 130, 0, 0, f'color={GREEN}')
tick = e.image('theme/check_on', 84)
stars = e.burst('theme/spark', 6, 28, 74, 8, 36)
e.once(64)
e.move(tick, 'scale', {0: 2.2, 9: 0.9, 14: 1.08, 18: 1}, 'in'); e.move(tick, 'opacity', {0: 0, 8: 255, 52: 255, 64: 0}); grow(e, halo, 8, 34, 0.4, 1.3); stars()

e = Effect('e_fond', 'somebody is fond of somebody', (99010, 20023))
hearts = [e.image('icons/favourite', 34 + i % 3 * 8) for i in range(6)]
e.once(84)
for i, p in enumerate(hearts):
    t, x = i * 7, (i * 41 % 90) - 45
    e.move(p, 'position', {0: (x * .4, -20), t: (x * .4, -20), t + 16: (x, 22), t + 32: (x * .6, 62), t + 48: (x * 1.1, 104)}, 'inout')
    e.move(p, 'scale', {0: 0, t: 0, t + 10: 1.1, t + 48: 0.8}); e.move(p, 'opacity', {0: 255, t + 34: 255, t + 48: 0})

# ---- what shows where to look
e = Effect('e_button_glow', 'behind a button that wants to be tapped; stays', (99020, 1096, 1104, 8052, 8106, 8174, 8203, 14208))
light = e.image('theme/glow', (330, 170), 0, 0, f'color={GOLD}')
ring = e.image('theme/halo', (210, 110), 0, 0, f'color={WARM}')
e.loop(90)
e.move(light, 'scale', {0: 0.85, 45: 1.05, 90: 0.85}, 'inout'); e.move(light, 'opacity', {0: 130, 45: 235, 90: 130}, 'inout')
e.move(ring, 'scale', {0: 0.8, 60: 1.35, 90: 1.4}, 'out'); e.move(ring, 'opacity', {0: 0, 8: 200, 60: 0, 90: 0})

e = Effect('e_chosen', 'the frame of what is chosen, with a light that runs round; stays', (99021, 5033, 7002, 8143, 14505, 50000))
frame = e.image('theme/frame_chosen', 112, 0, 0, 'slices=24,24,24,24')
light = e.image('theme/sparkle', 44, 0, 0, 'color=#ffc53a')
more = e.image('theme/sparkle', 44, 0, 0, 'color=#ffc53a')
e.loop(120)
r = 50
e.move(frame, 'opacity', {0: 160, 30: 255, 60: 160, 90: 255, 120: 160}, 'inout')
e.move(light, 'position', {0: (-r, r), 30: (r, r), 60: (r, -r), 90: (-r, -r), 120: (-r, r)}); e.move(more, 'position', {0: (r, -r), 30: (-r, -r), 60: (-r, r), 90: (r, r), 120: (r, -r)})

e.play('state_state', 0, 120)

e = Effect('e_arrow_next', 'more pages lie to the right (turn it for the left); stays', (99022, 8228))
first, second = e.image('theme/arrow_right', 56, -14, 0), e.image('theme/arrow_right', 56, 14, 0)
e.loop(60)
e.move(first, 'position', {0: (-18, 0), 30: (-6, 0), 60: (-18, 0)}, 'inout'); e.move(first, 'opacity', {0: 60, 30: 160, 60: 60}, 'inout')
e.move(second, 'position', {0: (8, 0), 30: (22, 0), 60: (8, 0)}, 'inout')

e = Effect('e_invite', 'an arrow that bounces over what comes next; stays', (99023, 1116, 14603))
ring = e.image('theme/halo', (120, 60), 0, -34, f'color={GOLD}')
arrow = e.image('theme/arrow_down', 72, 0, 30)
e.loop(50)
e.move(arrow, 'position', {0: (0, 44), 22: (0, 18), 30: (0, 16), 50: (0, 44)}, 'inout'); e.move(arrow, 'scale', {0: (1, 1), 22: (1, 1), 28: (1.12, 0.88), 36: (1, 1), 50: (1, 1)})
e.move(ring, 'scale', {0: 0.3, 22: 0.3, 50: 1.2}, 'out'); e.move(ring, 'opacity', {0: 0, 22: 0, 24: 255, 50: 0})

e = Effect('e_alarm', 'red light at the edges of the whole screen while enemies come; stays', (99024, 1027))
light = e.image('theme/edge_light', (768, 1366), 0, 0, f'color={RED} slices=64,64,64,64')
e.loop(80)
e.move(light, 'opacity', {0: 30, 40: 215, 80: 30}, 'inout')

e = Effect('e_stamp_away', 'a hero has marched off', (99025, 1061))
flag = e.image('icons/flag', 70)
wind = [e.image('theme/streak_line', (46, 6), -52, y) for y in (20, 2, -16)]
e.once(24) # nobody marches before it is over
bounce(e, flag, 0); e.move(flag, 'position', {0: (0, 0), 12: (0, 0), 24: (70, 12)}, 'in'); e.move(flag, 'opacity', {0: 255, 16: 255, 24: 0})
for i, p in enumerate(wind):
    e.move(p, 'opacity', {0: 0, 10: 0, 14: 230, 24: 0}); e.move(p, 'position', {0: (-30, 20 - i * 18), 10: (-30, 20 - i * 18), 24: (26, 20 - i * 18)})

e = Effect('e_stamp_full', 'a place in the team is taken', (99026, 1064))
light = e.image('theme/glow', 130, 0, 0, f'color={GOLD}')
ring = e.image('theme/halo', 120, 0, 0, f'color={GOLD}')
e.once(36)
e.move(light, 'scale', {0: 0.5, 10: 1.1, 36: 1.2}, 'out'); e.move(light, 'opacity', {0: 0, 6: 255, 14: 255, 36: 0}); grow(e, ring, 4, 32, 0.4, 1.2)

e = Effect('e_stamp_lack', 'there is not enough', (99027, 1226))
mark = e.image('icons/warning', 72)
e.once(24) # nobody marches before it is over
bounce(e, mark, 0); e.move(mark, 'position', {0: (0, 0), 10: (0, 0), 13: (-8, 0), 17: (8, 0), 21: (-6, 0), 24: (0, 0)})

e = Effect('e_busy', 'an hourglass over who works elsewhere; stays', (99028, 7267))
glass = e.image('icons/hourglass', 56)
e.loop(150)
e.move(glass, 'rotation', {0: 0, 60: 0, 75: 180, 135: 180, 150: 360}, 'inout')

e = Effect('e_sleep', 'nobody works here; stays', (99029,))
letters = [e.image('theme/letter_z', 30 + 8 * i) for i in range(3)]
e.loop(120)
for i, p in enumerate(letters):
    t = i * 36
    e.move(p, 'position', {0: (-20, -24), t: (-20, -24), t + 22: (4, 6), t + 44: (-4, 34), 120: (10, 62)} if t + 44 < 120 else {0: (-20, -24), t: (-20, -24), 120: (2, 40)})
    e.move(p, 'opacity', {0: 0, t: 0, t + 8: 255, t + 30: 255, min(t + 48, 120): 0}); e.move(p, 'scale', {0: 0.4, t: 0.4, t + 40: 1.1})

# ---- work
e = Effect('e_study', 'a research begins, then goes on: "ani0", "autoplay"', (99040, 7004, 8202))
glow = e.image('theme/glow', 190, 0, 0, f'color={BLUE}')
halo = e.image('theme/halo', 150, 0, 0, f'color={BLUE}')
drops = [e.image('theme/sparkle', 44, 0, 0, f'color={BLUE}') for i in range(3)]
e.play('ani0', 0, 40)
grow(e, halo, 0, 40, 1.6, 0.5); e.move(glow, 'opacity', {0: 0, 40: 220}); e.move(glow, 'scale', {0: 1.4, 40: 0.9})
for i, p in enumerate(drops):
    e.move(p, 'opacity', {0: 255, 40: 255}); a = i * math.tau / 3; e.move(p, 'position', {0: (math.cos(a) * 130, math.sin(a) * 130), 40: (math.cos(a) * 62, math.sin(a) * 62)}, 'out')
e.play('autoplay_autoplay', 41, 137)
e.move(glow, 'opacity', {41: 220, 89: 130, 137: 220}, 'inout'); e.move(halo, 'opacity', {41: 0, 137: 0})
for i, p in enumerate(drops):
    e.move(p, 'position', {41 + k * 8: (math.cos(i * math.tau / 3 + k * math.tau / 12) * 62, math.sin(i * math.tau / 3 + k * math.tau / 12) * 62) for k in range(13)})

e = Effect('e_complete', 'nothing higher is left: a wreath of light; stays', (99041, 8204))
halo = e.image('theme/halo', 150, 0, 0, f'color={GOLD}')
stars = [e.image('theme/star_on', 30 if i else 40, (i - 1) * 36 if i < 3 else 0, -52 if i != 1 else -60) for i in range(3)]
light = e.image('theme/sparkle', 60, 0, 0, f'color={WARM}')
e.play('autoplay_shine', 0, 36)
e.move(halo, 'scale', {0: 0.2, 16: 1.2, 26: 1}); e.move(halo, 'opacity', {0: 255, 36: 255}); e.move(light, 'opacity', {0: 0, 36: 0})
for i, p in enumerate(stars):
    bounce(e, p, i * 8)
e.play('shine_shine', 37, 157)
e.move(halo, 'opacity', {37: 255, 97: 150, 157: 255}, 'inout')
e.move(light, 'opacity', {37: 255, 157: 255}); e.move(light, 'position', {37 + k * 10: (math.cos(k * math.tau / 12) * 66, math.sin(k * math.tau / 12) * 66) for k in range(13)})

for i, (word, color, ids) in enumerate((('plain', '#ffffff', (8157,)), ('good', GREEN, (8158,)), ('rare', BLUE, (8159,)), ('precious', PURPLE, (8160,)), ('splendid', '#ffb04a', (8161,)))):
    e = Effect(f'e_quality_{i + 1}', f'the glow of a {word} piece; stays', ids)
    glow = e.image('theme/glow', 260, 0, 0, f'color={color}')
    ring = e.image('theme/halo', (190, 80), 0, -20, f'color={color}')
    rise = [e.image('theme/sparkle', 46, 0, 0, f'color={color}') for k in range(2 + i)]
    e.loop(90)
    e.move(glow, 'opacity', {0: 150, 45: 240, 90: 150}, 'inout'); e.move(ring, 'scale', {0: 0.9, 45: 1.05, 90: 0.9}, 'inout')
    for k, p in enumerate(rise):
        t, x = k * 45 // len(rise), (k * 53 % 130) - 65
        e.move(p, 'position', {0: (x, -30), t: (x, -30), t + 45: (x * .9, 78)}); e.move(p, 'opacity', {0: 0, t: 0, t + 8: 255, t + 45: 0})

e = Effect('e_forge', 'a hammer on the anvil, sparks; stays', (99042, 8162))
fire = e.image('theme/glow', 240, 0, 0, 'color=#ff9a3c')
anvil = e.image('icons/anvil', 130, 0, -30)
hammer = e.image('icons/hammer', 96, 60, 54, 'anchor=0.5,0.5')
sparks = [e.image('theme/spark', 24, -6, 14, f'color={GOLD if i % 2 else "#ffffff"}') for i in range(7)]
e.loop(56)
e.move(hammer, 'rotation', {0: 30, 20: 46, 28: -30, 34: -14, 56: 30}, 'inout'); e.move(hammer, 'position', {0: (52, 62), 20: (56, 70), 28: (34, 38), 34: (38, 46), 56: (52, 62)}, 'inout')
e.move(fire, 'opacity', {0: 120, 27: 120, 29: 255, 56: 120}); e.move(anvil, 'scale', {0: (1, 1), 28: (1, 1), 30: (1.03, .95), 34: (1, 1), 56: (1, 1)})
for i, p in enumerate(sparks):
    a, r = math.radians(20 + i * 24), 62 + i * 29 % 34
    e.move(p, 'position', {0: (-6, 14), 28: (-6, 14), 42: (-6 + math.cos(a) * r, 14 + math.sin(a) * r * .8), 54: (-6 + math.cos(a) * r * 1.3, -24)}); e.move(p, 'opacity', {0: 0, 28: 0, 29: 255, 42: 255, 54: 0})

e = Effect('e_reveal', 'a piece takes shape; "end" shows it', (62009,))
glow = e.image('theme/glow', 230, 0, 0, f'color={WARM}')
rays = e.image('theme/rays', 230, 0, 0, f'color={GOLD}')
halo = e.image('theme/halo', 170, 0, 0, f'color={GOLD}')
lights = [e.image('theme/sparkle', 48, 0, 0, f'color={WARM}') for i in range(4)]
e.nodes.append('  panel m_pEquipAnimate -50 -50 100 100\n    image eff_zbjx_bz_AA 0 0 100 100')
stars = e.burst('theme/spark', 8, 40, 110, 98, 132)
e.loop(96)
e.move(rays, 'opacity', {0: 0}); e.move(halo, 'opacity', {0: 0}); e.move(glow, 'opacity', {0: 130, 48: 220, 96: 130}, 'inout')
for i, p in enumerate(lights):
    e.move(p, 'position', {k * 8: (math.cos(i * math.tau / 4 + k * math.tau / 12) * 66, math.sin(i * math.tau / 4 + k * math.tau / 12) * 66) for k in range(13)})
e.play('end', 97, 160)
e.move(rays, 'opacity', {97: 0, 106: 255, 134: 230, 160: 0}); e.move(rays, 'rotation', {97: 0, 160: 50}); grow(e, halo, 97, 126, 0.3, 1.3); e.tracks[-1] = e.tracks[-1].replace(' 0:0 96:0', ''); stars(); e.move(glow, 'opacity', {97: 130, 104: 255, 160: 0})
for i, p in enumerate(lights):
    e.move(p, 'opacity', {97: 255, 110: 0})

e = Effect('e_bar', 'light that runs along a bar', (1098, 8122))
light = e.image('theme/sheen', (70, 34), -140, 0)
e.once(34)
e.play('animation0', 0, 34)
e.move(light, 'position', {0: (-150, 0), 34: (150, 0)}, 'inout'); e.move(light, 'opacity', {0: 0, 8: 255, 26: 255, 34: 0})

e = Effect('e_streak', 'a piece of light on its way; it looks to the right', (99043, 8121, 8163))
e.image('battle/streak', (120, 60), -40, 0)
p = e.image('theme/sparkle', 60, 0, 0, f'color={WARM}')
e.loop(30)
e.move(p, 'rotation', {0: 0, 30: 90}); e.move(p, 'scale', {0: 1, 15: 1.2, 30: 1})

e = Effect('e_embers', 'the forge rests: embers; stays', (99044, 8169))
glow = e.image('theme/glow', (260, 130), 0, -20, 'color=#e8652e')
rise = [e.image('theme/spark', 16, 0, 0, 'color=#ffb45a') for i in range(4)]
e.loop(140)
e.move(glow, 'opacity', {0: 90, 40: 150, 80: 100, 110: 145, 140: 90}, 'inout')
for i, p in enumerate(rise):
    t, x = i * 30, (i * 47 % 110) - 55
    e.move(p, 'position', {0: (x, -30), t: (x, -30), t + 24: (x + 9, 8), t + 48: (x - 5, 50)}); e.move(p, 'opacity', {0: 0, t: 0, t + 6: 230, t + 48: 0})

# ---- weather and mist
e = Effect('e_mist_opens', 'the mist over a new part of the city opens', (99050,))
clouds = [(e.image('theme/mist', (300, 200), x, y), x, y) for x, y in ((-90, 50), (90, 60), (0, 0), (-100, -50), (100, -44), (0, 84), (0, -84))]
e.once(90)
for i, (p, x, y) in enumerate(clouds):
    e.move(p, 'position', {0: (x, y), 20: (x, y), 90: (x * 2.6 + (i % 2 * 2 - 1) * 60, y * 2.2 + 30)}, 'in'); e.move(p, 'opacity', {0: 255, 30: 255, 90: 0}); e.move(p, 'scale', {0: 1, 90: 1.6})

for name, about, ident, style in (
        ('rain', 'rain over the whole screen; stays', 99051, 'picture theme/raindrop.png\nmost 160\nrate 150\narea 560 40\nlife 1.1 0.2\nspeed 1450 180\nangle 262 1\nstartSize 84 24\nendSize 84 24\nstartColor 255 255 255 255\nendColor 255 255 255 200\n'),
        ('snow', 'snow over the whole screen; stays', 99052, 'picture theme/flake.png\nmost 130\nrate 16\narea 480 20\nlife 8 1.5\nspeed 170 50\nangle 262 16\nspin 0 60\nstartSize 20 10\nendSize 20 10\nstartColor 255 255 255 235\nendColor 255 255 255 200\n')):
    e = Effect('e_' + name, about, (ident,))
    e.nodes.append(f'  particles - 0 720 0 0 file=effect/{name}.txt')
    (ROOT / 'effect' / f'{name}.txt').write_text(style)

# ---- battle
e = Effect('e_cast', 'a hero strikes', (61107,))
light, star = e.image('theme/glow', 110, words=f'color={GOLD}'), e.image('theme/sparkle', 70, 16, 16)
e.once(34)
grow(e, light, 0, 26, 0.4, 1.5, 255); e.tracks[-1] += ' 34:0'
e.move(star, 'scale', {0: 0, 12: 1.1, 26: 0, 34: 0}); e.move(star, 'rotation', {0: 0, 34: 90})

e = Effect('e_heal', 'wounds close', (99060,))
glow = e.image('theme/glow', 190, 0, 0, f'color={GREEN}')
ring = e.image('theme/halo', (170, 70), 0, -46, f'color={GREEN}')
crosses = [e.image('theme/cross', 26 + i * 17 % 18) for i in range(6)]
e.once(72)
e.move(glow, 'opacity', {0: 0, 16: 220, 72: 0}); grow(e, ring, 0, 50, 0.4, 1.2)
for i, p in enumerate(crosses):
    t, x = i * 5, (i * 43 % 110) - 55
    e.move(p, 'position', {0: (x, -44), t: (x, -44), t + 42: (x, 66)}, 'out'); e.move(p, 'opacity', {0: 0, t: 0, t + 6: 255, t + 26: 255, t + 42: 0})

e = Effect('e_fire', 'something burns; stays', (99061,))
glow = e.image('theme/glow', 210, 0, 10, 'color=#ff8a3a')
flames = [(e.image('theme/flame', (s, s * 1.25), x, y, 'anchor=0.5,0'), i) for i, (x, y, s) in enumerate(((-32, 0, 62), (34, -2, 56), (0, -10, 84)))]
smoke = [e.image('theme/puff', 40, 0, 0, 'color=#8a8078') for i in range(2)]
e.loop(64)
e.move(glow, 'opacity', {0: 150, 16: 220, 30: 160, 48: 230, 64: 150}, 'inout')
for p, i in flames:
    a, b = (1.12, .9) if i % 2 else (.9, 1.12)
    e.move(p, 'scale', {0: (1, 1), 16: (1 / a, a), 32: (1, 1), 48: (1 / b, b), 64: (1, 1)}, 'inout'); e.move(p, 'rotation', {0: 0, 16: 4 * (-1) ** i, 48: -4 * (-1) ** i, 64: 0}, 'inout')
for i, p in enumerate(smoke):
    t = i * 32
    e.move(p, 'position', {0: (i * 20 - 10, 56), t: (i * 20 - 10, 56), t + 32: (i * 34 - 6, 120)}); e.move(p, 'opacity', {0: 0, t: 0, t + 8: 120, t + 32: 0}); e.move(p, 'scale', {0: 0.5, t: 0.5, t + 32: 1.3})

e = Effect('e_frozen', 'caught in ice; stays until it is removed', (99062,))
mist = e.image('theme/glow', 190, 0, 0, f'color={BLUE}')
ice = e.image('battle/ice_block', 130, 0, 0, 'opacity=225')
flakes = e.burst('theme/flake', 6, 30, 90, 2, 40, spin=120)
light = e.image('theme/sparkle', 50, -22, 26)
e.play('autoplay_stay', 0, 42)
e.move(ice, 'scale', {0: (0.2, 0.1), 10: (1.1, 1.15), 16: (0.97, 0.96), 20: (1, 1)}); e.move(mist, 'opacity', {0: 255, 42: 130}); flakes(); e.move(light, 'opacity', {0: 0, 42: 0})
e.play('stay_stay', 43, 163)
e.move(light, 'opacity', {43: 0, 63: 255, 90: 0, 163: 0}); e.move(light, 'position', {43: (-22, 26), 90: (20, -14), 163: (20, -14)}); e.move(mist, 'opacity', {43: 130, 103: 190, 163: 130}, 'inout')

e = Effect('e_blast', 'a shot bursts', (99063, 6006, 10006, 10010, 10018, 14209))
light = e.image('theme/glow', 200, 0, 0, 'color=#ffb050')
smoke = e.burst('theme/puff', 6, 50, 66, 4, 44, colors=('#d8c8b0',), squeeze=.8, grow=(0.4, 1, 1.3), first=30)
star = e.image('battle/hit_02', 120)
ring = e.image('theme/halo', 170, 0, 0, 'color=#ffdf90')
sparks = e.burst('theme/spark', 8, 22, 96, 0, 30)
e.once(46)
grow(e, light, 0, 30, 0.5, 1.3); e.move(star, 'scale', {0: 0.3, 6: 1.2, 16: 0.8}); e.move(star, 'opacity', {0: 255, 8: 255, 16: 0}); e.move(star, 'rotation', {0: 0, 16: 40}); grow(e, ring, 0, 24, 0.2, 1.2); smoke(); sparks()

e = Effect('e_hit', 'a blow or an arrow hits; a battle shows hundreds', (99068, 10004, 10005, 61103))
star = e.image('battle/hit_02', 64)
puff = e.image('theme/puff', 40, 0, -8)
e.once(20)
e.move(star, 'scale', {0: 0.3, 6: 1.1, 14: 0.7}); e.move(star, 'opacity', {0: 255, 8: 255, 14: 0}); e.move(puff, 'scale', {0: 0.4, 20: 1.2}); e.move(puff, 'opacity', {0: 0, 5: 220, 20: 0})

e = Effect('e_cloud', 'the dust of a fight; stays', (99064, 1056, 1086))
puffs = [(e.image('theme/puff', 74, x, y), x, y) for x, y in ((-46, -12), (44, -16), (0, 16), (-22, -34), (26, -36))]
hits = [e.image('theme/spark', 46, x, y) for x, y in ((-44, 36), (50, 22), (6, 54))]
e.loop(60)
for i, (p, x, y) in enumerate(puffs):
    d = 1 if i % 2 else -1
    e.move(p, 'scale', {0: 1, 15: 1 + .16 * d, 30: 1, 45: 1 - .16 * d, 60: 1}, 'inout'); e.move(p, 'rotation', {0: 0, 15: 8 * d, 45: -8 * d, 60: 0}, 'inout')
for i, p in enumerate(hits):
    e.move(p, 'scale', {0: 0, i * 20: 0, i * 20 + 6: 1.1, i * 20 + 18: 0, 60: 0} if i else {0: 0, 6: 1.1, 18: 0, 60: 0})

e = Effect('e_story_baron', 'more enemies arrive, before their lord speaks')
dust = [e.image('theme/puff', 90, x, -66) for x in (190, 100, 10, -80)]
places = ((130, 60), (10, 44), (-110, 30), (70, -36), (-50, -50))
runs = [e.image('people/infantry_enemy_run_01', 190, x, y) for x, y in places]
mark = e.image('icons/warning', 90, 10, 190)
e.once(100)
for i, (p, (x, y)) in enumerate(zip(runs, places)):
    e.move(p, 'scale', {0: (-1, 1)}); e.move(p, 'position', {0: (x + 520, y), 46: (x, y), 100: (x, y)}, 'out')
    e.move(p, 'image', {f: f'people/infantry_enemy_run_0{1 + (f // 8 + i) % 4}' for f in range(0, 41, 8)} | {46: 'people/infantry_enemy_idle'})
for i, p in enumerate(dust):
    e.move(p, 'opacity', {0: 0, 4 + i * 10: 0, 8 + i * 10: 230, 42 + i * 10: 0}); e.move(p, 'scale', {0: 0.4, 8 + i * 10: 0.4, 42 + i * 10: 1.5})
e.move(mark, 'scale', {0: 0, 52: 0, 60: 1.3, 68: 1, 100: 1})

e = Effect('e_story_command', 'how a troop is told whom to fight; stays')
own, enemy = e.image('people/infantry_idle', 190, -170, 0), e.image('people/infantry_enemy_idle', 190, 170, 60)
dots = [e.image('battle/waypoint', 22, -80 + i * 42, -10 + i * 8) for i in range(5)]
rings = [e.image('theme/halo', 130, x, y, f'color={GOLD}') for x, y in ((-170, -40), (170, 20))]
hand = e.image('theme/finger', 110, -150, -70)
e.loop(170)
e.move(enemy, 'scale', {0: (-1, 1)})
e.move(hand, 'position', {0: (-130, -90), 20: (-146, -74), 34: (-130, -90), 76: (210, -30), 88: (194, -14), 102: (210, -30), 170: (210, -30)}, 'inout')
e.move(hand, 'opacity', {0: 0, 8: 255, 110: 255, 124: 0, 170: 0})
for p, t in zip(rings, (20, 88)):
    e.move(p, 'scale', {0: 0.2, t: 0.2, t + 26: 1.2}, 'out'); e.move(p, 'opacity', {0: 0, t - 1: 0, t: 255, t + 26: 0, 170: 0})
for i, p in enumerate(dots):
    e.move(p, 'opacity', {0: 0, 90 + i * 6: 0, 96 + i * 6: 255, 156: 255, 168: 0})

e = Effect('e_arrow', 'an arrow in flight', (10002,), 'flyer', 500)
e.image('map/arrow_shot', 60)
e = Effect('e_arrow_back', 'an arrow that comes back; it points up, as all that flies over a battlefield', (10101, 10008), 'flyer', 300)
e.image('map/arrow_shot', 60, words='rotation=-90')
e.image('battle/streak', (70, 30), 0, -44, 'rotation=-90')
e = Effect('e_stone', 'a thrown stone, and the dust that stays where it was thrown', (10003,), 'flyer', 700)
puffs = [e.image('theme/puff', 70, x, 0, 'opacity=0') for x in (-34, 30, 0)]
e.nodes.append('  panel EffRootNode 0 0 0 0\n    image p4 -28 -28 56 56 image=map/stone_shot')
e.play('autoplay_fly', 0, 40)
for i, p in enumerate(puffs):
    e.move(p, 'opacity', {0: 230, 12: 200, 38: 0}); e.move(p, 'scale', {0: 0.4, 38: 1.5}, 'out'); e.move(p, 'position', {0: (0, 0), 38: ((-46, 44, 4)[i], (10, 6, 34)[i])}, 'out')
e.move('p4', 'rotation', {0: 0, 40: 360})
e.play('fly_fly', 41, 81)
e.move('p4', 'rotation', {41: 0, 81: 360})
e = Effect('e_fireball', 'a ball of fire in flight', (10009,), 'flyer', 600)
e.image('theme/glow', 130, 0, 0, 'color=#ff9a3c')
p = e.image('battle/fireball_01', 96)
e.loop(18)
e.move(p, 'image', {0: 'battle/fireball_01', 6: 'battle/fireball_02', 12: 'battle/fireball_03'})

for name, about, picture, ids in (('e_mark_own', 'under a chosen troop of ours; stays', 'battle/circle_green', (61101,)), ('e_mark_enemy', 'under an enemy that was chosen; stays', 'battle/circle_red', (61104,))):
    e = Effect(name, about, ids)
    ring, wave = e.image(picture, 150), e.image(picture, 150)
    e.loop(60)
    e.move(ring, 'scale', {0: 1, 30: 1.06, 60: 1}, 'inout'); grow(e, wave, 0, 50, 0.9, 1.5, 200); e.tracks[-1] += ' 60:0'

e = Effect('e_aimed', 'four corners close around the target; stays', (99065, 61105, 61106))
corners = [e.image('theme/aim_corner', 40, x, y, f'rotation={r}') for x, y, r in ((-40, 40, 0), (40, 40, 90), (40, -40, 180), (-40, -40, 270))]
e.play('autoplay_stay', 0, 20)
for i, p in enumerate(corners):
    x, y = ((-1, 1), (1, 1), (1, -1), (-1, -1))[i]
    e.move(p, 'position', {0: (x * 96, y * 96), 14: (x * 36, y * 36), 20: (x * 40, y * 40)}, 'out'); e.move(p, 'opacity', {0: 0, 10: 255})
e.play('stay_stay', 21, 81)
for i, p in enumerate(corners):
    x, y = ((-1, 1), (1, 1), (1, -1), (-1, -1))[i]
    e.move(p, 'position', {21: (x * 40, y * 40), 51: (x * 46, y * 46), 81: (x * 40, y * 40)}, 'inout')

for name, about, ident, picture, color in (('e_fallen', 'a troop is beaten', 61108, 'icons/skull', '#d9d4cc'), ('e_strong', 'this troop beats the kind that it fights; stays', 61109, 'theme/arrow_green', '#a6ec7a')):
    e = Effect(name, about, (ident,))
    p = e.image(picture, 54, 0, 26)
    label = e.text('m_Text01', 0, -20, 150, 34, '', f'size=22 color={color} outline=2')
    if ident == 61108:
        e.once(70)
        bounce(e, p, 0, 70); e.move(label, 'opacity', {0: 0, 10: 255, 58: 255, 70: 0})
    else:
        e.loop(50)
        e.move(p, 'position', {0: (0, 32), 25: (0, 22), 50: (0, 32)}, 'inout')

e = Effect('e_victory', 'the battle is won: "m_Text01" holds the word; stays', (99066,))
rays = e.image('theme/rays', 620, 0, 40, f'color={GOLD}')
light = e.image('theme/glow', 560, 0, 40, f'color={WARM}')
stars = [e.image('theme/star_on', s, x, y) for x, y, s in ((-110, 112, 92), (110, 112, 92), (0, 146, 122))]
ribbon = e.image('theme/ribbon_victory', (560, 175))
label = e.text('m_Text01', 0, -14, 400, 70, '', 'size=44 color=#fff3da outline=4')
paper = e.burst('theme/confetti', 20, (18, 26), 330, 22, 110, colors=(RED, GOLD, GREEN, BLUE, PURPLE), spin=420, fall=240, grow=(0.6, 1, 0.9))
e.play('autoplay_stay', 0, 112)
e.move(ribbon, 'scale', {0: (0.05, 0.9), 14: (1.08, 1), 22: (0.98, 1), 28: (1, 1)}, 'out'); e.move(label, 'opacity', {0: 0, 12: 0, 24: 255})
for i, p in enumerate(stars):
    t = 20 + i * 12
    e.move(p, 'scale', {0: 0, t: 0, t + 1: 2.4, t + 10: 0.9, t + 15: 1}); e.move(p, 'rotation', {0: 0, t: -60, t + 10: (14, -14, 0)[i]})
e.move(rays, 'opacity', {0: 0, 30: 0, 60: 220}); e.move(rays, 'rotation', {0: 0, 112: 28}); e.move(light, 'opacity', {0: 0, 10: 230, 112: 160}); paper()
e.play('stay_stay', 113, 473)
e.move(rays, 'rotation', {113: 28, 473: 118}); e.move(light, 'opacity', {113: 160, 203: 220, 293: 160, 383: 220, 473: 160}, 'inout')

e = Effect('e_defeat', 'the battle is lost: "m_Text01" holds the word; stays', (99067,))
dark = e.image('theme/glow', 560, 0, 20, 'color=#20242c')
ribbon = e.image('theme/ribbon_defeat', (560, 175))
label = e.text('m_Text01', 0, -14, 400, 70, '', 'size=44 color=#fff3da outline=4')
drops = [e.image('theme/raindrop', 56, (i * 83 % 420) - 210, 0) for i in range(12)]
e.play('autoplay_stay', 0, 50)
for p in (ribbon, label):
    y = 0 if p == ribbon else -14
    e.move(p, 'position', {0: (0, 420), 18: (0, y), 24: (0, y + 16), 30: (0, y), 50: (0, y)}, 'in'); e.move(p, 'rotation', {0: 0, 18: 0, 26: -3, 34: 2, 50: -1.5})
e.move(dark, 'opacity', {0: 0, 30: 210}); [e.move(p, 'opacity', {0: 0, 50: 0}) for p in drops]
e.play('stay_stay', 51, 111)
for i, p in enumerate(drops):
    t, x = 51 + i * 5 % 30, (i * 83 % 420) - 210
    e.move(p, 'position', {51: (x, 190), t + 1: (x, 190), t + 28: (x - 12, -150)}); e.move(p, 'opacity', {51: 0, t + 1: 160, t + 24: 160, t + 28: 0})

# ---- chests of rewards: waiting, ready, opened, empty, locked
for i, (picture, ids) in enumerate((('league/chest_1', (8123, 8135, 8219)), ('league/chest_2', (8124, 8133, 6035)), ('league/chest_3', (8125, 8134, 8317)), ('league/chest_4', (8126, 8136)), ('league/chest_5', (8127, 8137)))):
    e = Effect(f'e_chest_{i + 1}', 'a chest of rewards', ids)
    light, rays = e.image('theme/glow', 170, 0, 0, f'color={WARM}'), e.image('theme/rays', 170, 0, 0, f'color={GOLD}')
    chest = e.image(picture, 92)
    opened = e.image('icons/chest_open', 92)
    lock = e.image('theme/lock', 44, 24, -24)
    paper = e.burst('theme/spark', 7, 30, 80, 170, 204)

    def still(first, last, lit, shown, locked=0):
        e.move(light, 'opacity', {first: lit, last: lit}); e.move(rays, 'opacity', {first: lit, last: lit})
        e.move(chest, 'visible', {first: int(shown == 'shut')}); e.move(opened, 'visible', {first: int(shown == 'open')}); e.move(lock, 'visible', {first: locked}); e.move(chest, 'color', {first: '#ffffff' if not locked else '#9a9088'})
    e.play('autoplay_autoplay', 0, 60); still(0, 60, 0, 'shut'); e.move(chest, 'scale', {0: 1, 30: 1.03, 60: 1}, 'inout'); e.move(chest, 'rotation', {0: 0})
    e.play('receiveTip_receiveTip', 61, 151); still(61, 151, 230, 'shut'); e.move(rays, 'rotation', {61: 0, 151: 30}); e.move(chest, 'rotation', {61: 0, 70: -8, 79: 8, 88: -8, 97: 8, 106: 0, 151: 0}, 'inout')
    e.play('openBox_endBox', 152, 212); e.move(light, 'opacity', {152: 230, 172: 255, 212: 0}); e.move(rays, 'opacity', {152: 230, 172: 255, 212: 0}); e.move(chest, 'visible', {152: 1, 170: 0}); e.move(opened, 'visible', {152: 0, 170: 1}); e.move(lock, 'visible', {152: 0}); e.move(chest, 'rotation', {152: 0, 158: -10, 164: 10, 170: 0})
    e.move(opened, 'scale', {152: 1, 170: 0.8, 176: 1.2, 184: 1}); paper()
    e.play('endBox_endBox', 213, 273); still(213, 273, 0, 'open')
    e.play('endBox2_endBox2', 274, 334); still(274, 334, 0, 'open'); e.move(opened, 'color', {274: '#b5aca2'})
    e.play('lock_lock', 335, 395); still(335, 395, 0, 'shut', 1)
    e.play('open_endBox', 152, 212)
    FILES[f'e_ui_gift1_{i + 1}'] = e  # the boxes that a league's energy fills

# ---- signs over roofs: their tail stands at the middle of the lower edge of a box of 92 that begins at the origin
SIGNS = {'sleep': (1006,), 'train': (1152, 1153, 1154, 1155, 8011), 'research': (1134,), 'trap': (1135,), 'hide': (8303,), 'wish': (7112,), 'forge': (8171,), 'armour': (8170,),
         'prison': (8172,), 'heal': (1115,), 'pub': (7111,), 'event': (20035,), 'love': (99074,), 'bank': (9041,), 'gold': (9042,), 'map': (8304,), 'trap_done': (7005,), 'token': (7268,),
         'collect_soldier': (8009,), 'collect': (1138, 1304), 'friends': (8216,), 'goods': (8310,), 'box': (99075,), 'fight': (8311, 1088), 'alert': (8006, 8173), 'idle_hammer': (99070,), 'help': (99071,), 'free': (99072,), 'upgrade': (99073,)}
for name, ids in SIGNS.items():
    e = Effect('e_sign_' + name, 'over a roof; stays', ids)
    p = e.image('icons/sign_' + name, 92, 46, 46)
    e.loop(80)
    e.move(p, 'position', {0: (46, 46), 20: (46, 55), 40: (46, 46), 80: (46, 46)}, 'inout')
    if name not in ('sleep', 'bank', 'hide'):
        e.move(p, 'rotation', {0: 0, 36: 0, 42: -7, 48: 7, 54: -5, 60: 4, 66: 0, 80: 0})

# ---- the HUD
for name, ids in (('builder', (8221,)), ('second_builder', (8222,))):
    e = Effect('e_' + name, 'a builder on the HUD: "autoplay" he sleeps, "autoplay2" he works; stays', ids)
    man = e.image('icons/builder_idle', 74)
    busy = e.image('theme/builder_head', 66, -8, -4)
    hammer = e.image('icons/hammer', 44, 22, 6)
    spark = e.image('theme/spark', 22, 26, -16)
    e.loop(120)
    e.move(man, 'visible', {0: 1}); e.move(busy, 'visible', {0: 0}); e.move(hammer, 'visible', {0: 0}); e.move(spark, 'visible', {0: 0}); e.move(man, 'scale', {0: (1, 1), 60: (1.02, 0.97), 120: (1, 1)}, 'inout')
    e.play('autoplay2_autoplay2', 121, 157)
    e.move(man, 'visible', {121: 0}); e.move(busy, 'visible', {121: 1}); e.move(hammer, 'visible', {121: 1}); e.move(spark, 'visible', {121: 0, 138: 1, 147: 0})
    e.move(hammer, 'rotation', {121: -6, 131: -34, 138: 52, 142: 40, 157: -6}, 'inout'); e.move(busy, 'position', {121: (-8, -4), 138: (-8, -7), 157: (-8, -4)}, 'inout'); e.move(spark, 'scale', {138: 0.4, 142: 1.1, 147: 0.6})

e = Effect('e_work', 'hammers and dust while something is made; stays', (1041, 5080, 5081))
puffs = [(e.image('theme/puff', 46, x, -20), x) for x in (-34, 34)]
tools = [e.image('icons/hammer', 62, x, 20) for x in (-26, 26)]
e.loop(48)
for i, p in enumerate(tools):
    d = -1 if i else 1
    e.move(p, 'rotation', {0: -20 * d, 16 + i * 8: -44 * d, 24 + i * 8: 40 * d, 48: -20 * d}, 'inout')
for i, (p, x) in enumerate(puffs):
    t = 24 + i * 8
    e.move(p, 'opacity', {0: 0, t: 0, t + 1: 230, 48: 0}); e.move(p, 'scale', {0: 0.4, t: 0.4, 48: 1.1})

for name, about, ids, picture, color, way in (('e_gain', 'more than before: green arrows rise', (1043, 1093, 1146, 1147, 7102, 8105), 'theme/arrow_green', GREEN, 1), ('e_loss', 'less than before: red arrows fall', (7103,), 'theme/arrow_red', RED, -1)):
    e = Effect(name, about, ids)
    light = e.image('theme/glow', 150, 0, 0, f'color={color}')
    arrows = [(e.image(picture, s, x, 0), x, t) for x, s, t in ((-32, 34, 8), (0, 46, 0), (32, 34, 14))]
    e.once(56)
    e.move(light, 'opacity', {0: 0, 14: 190, 56: 0})
    for p, x, t in arrows:
        e.move(p, 'position', {0: (x, -30 * way), t: (x, -30 * way), t + 40: (x, 48 * way)}, 'out'); e.move(p, 'opacity', {0: 0, t: 0, t + 6: 255, t + 24: 255, t + 40: 0})

e = Effect('e_item_used', 'an item of the bag is used: its picture rises and is gone', (1009,))
light = e.image('theme/glow', 190, 0, 0, f'color={WARM}')
item = e.image('icons/gift', 112, 0, 0, name='m_pImageItemIcon')
stars = e.burst('theme/spark', 8, 34, 96, 30, 70)
e.once(84)
e.move(item, 'scale', {0: 1, 18: 1.3, 34: 1.2, 44: 0.2}, 'inout'); e.move(item, 'opacity', {0: 255, 34: 255, 44: 0})
e.move(light, 'scale', {0: 0.4, 34: 1.2, 84: 0.6}, 'out'); e.move(light, 'opacity', {0: 0, 14: 210, 40: 230, 84: 0}); stars()

e = Effect('e_flash', 'a short blaze where something is won or arrives', (1094, 1302, 6036, 8023, 8041, 8042, 8044, 8046, 8051, 8120, 8201, 8316, 20110, 60101, 62010))
light = e.image('theme/glow', 200, 0, 0, f'color={WARM}')
rays = e.image('theme/rays', 200, 0, 0, f'color={GOLD}')
halo = e.image('theme/halo', 170, 0, 0, 'color=#ffffff')
stars = e.burst('theme/spark', 8, 34, 88, 0, 34)
e.once(44)
grow(e, light, 0, 40, 0.5, 1.3); e.move(rays, 'scale', {0: 0.2, 12: 1, 44: 1.1}); e.move(rays, 'opacity', {0: 255, 14: 255, 44: 0}); e.move(rays, 'rotation', {0: 0, 44: 40}); grow(e, halo, 0, 26, 0.3, 1.25); stars()

e = Effect('e_power_up', 'what a finished work has brought; stays', (8050,))
e.turns = ' turn=yes'
light = e.image('theme/glow', (560, 330), 0, 0, f'color={WARM}')
e.image('theme/panel', (360, 168), 0, 0)
for name, picture, y in (('m_pBMFPowerAdd', 'icons/experience', 34), ('m_pBMFPowerAdd_0', 'icons/power', -34)):
    e.image(picture, 56, -110, y)
    e.text(name, 40, y, 220, 56, '', 'size=40 color=#3f8f43')
e.loop(60)
e.move(light, 'scale', {0: 0.9, 30: 1.05, 60: 0.9}, 'inout')

e = Effect('e_finger', 'a hand shows where to tap; "right" shows how to wipe; stays', (8007, 8189, 9201))
ring = e.image('theme/halo', 90, 0, 0, f'color={WARM}')
hand = e.image('theme/finger', 96, 26, -26)
e.loop(64)
e.move(hand, 'position', {0: (38, -40), 22: (26, -26), 30: (26, -26), 64: (38, -40)}, 'inout'); e.move(hand, 'scale', {0: 1.06, 22: 0.94, 30: 0.94, 64: 1.06}, 'inout'); e.move(ring, 'scale', {0: 0.2, 22: 0.2, 50: 1.2, 64: 1.2}, 'out'); e.move(ring, 'opacity', {0: 0, 22: 0, 23: 255, 50: 0, 64: 0})
e.play('right_right', 65, 145)
e.move(ring, 'opacity', {65: 0}); e.move(hand, 'position', {65: (-50, -26), 77: (-50, -26), 117: (110, -26), 145: (110, -26)}, 'inout'); e.move(hand, 'opacity', {65: 0, 75: 255, 117: 255, 130: 0, 145: 0}); e.move(hand, 'scale', {65: 1})
FILES['e_ui_guide_finger_3'] = e

e = Effect('e_task', 'around the next task on the HUD; "complete" when it is done; stays', (1095,))
light = e.image('theme/glow', (560, 120), 0, 0, f'color={GOLD}')
e.loop(100)
e.move(light, 'opacity', {0: 0, 50: 110, 100: 0}, 'inout')
e.play('complete_complete', 101, 181)
e.move(light, 'opacity', {101: 130, 141: 240, 181: 130}, 'inout')

e = Effect('e_button_fire', 'sparks over the button of a burning city; stays', (1131,))
sparks = [(e.image('theme/flame', s, x, 0), x) for x, s in ((-22, 20), (-4, 26), (14, 18), (26, 22))]
e.loop(72)
for i, (p, x) in enumerate(sparks):
    t = i * 12
    e.move(p, 'position', {0: (x, -8), t: (x, -8), t + 18: (x + 6, 18), t + 36: (x - 4, 44)}); e.move(p, 'opacity', {0: 0, t: 0, t + 8: 255, t + 20: 230, t + 36: 0}); e.move(p, 'scale', {0: 0.5, t + 10: 1.1, t + 36: 0.5})

# ---- parts of the city that are still closed
e = Effect('e_lock', 'a closed part: "open" when it may be opened, "openNow" opens it', (8168,))
light = e.image('theme/glow', 190, 0, 0, f'color={WARM}')
lock = e.image('theme/lock', 84)
opened = e.image('icons/lock_open', 84)
stars = e.burst('theme/spark', 8, 34, 92, 200, 236)
e.loop(90)
e.move(light, 'opacity', {0: 0}); e.move(opened, 'visible', {0: 0}); e.move(lock, 'visible', {0: 1}); e.move(lock, 'rotation', {0: 0, 60: 0, 66: -6, 72: 6, 78: 0, 90: 0})
e.play('open_open', 91, 171)
e.move(light, 'opacity', {91: 120, 131: 250, 171: 120}, 'inout'); e.move(opened, 'visible', {91: 0}); e.move(lock, 'visible', {91: 1}); e.move(lock, 'scale', {91: 1, 131: 1.14, 171: 1}, 'inout'); e.move(lock, 'rotation', {91: 0, 111: -8, 131: 8, 151: -8, 171: 0}, 'inout')
e.play('openNow', 172, 250)
e.move(lock, 'visible', {172: 1, 200: 0}); e.move(opened, 'visible', {172: 0, 200: 1}); e.move(lock, 'rotation', {172: 0, 180: -12, 188: 12, 196: -12, 200: 0}); stars()
e.move(opened, 'scale', {172: 1, 200: 0.9, 208: 1.25, 216: 1, 250: 1}); e.move(opened, 'position', {172: (0, 0), 222: (0, 0), 250: (0, 70)}, 'in'); e.move(opened, 'opacity', {172: 255, 226: 255, 250: 0}); e.move(light, 'opacity', {172: 250, 204: 255, 250: 0})

e = Effect('e_mist', 'mist that drifts over a closed part; stays', (8307, 8308, 8309))
clouds = [(e.image('theme/mist', (420, 270), x, y, 'opacity=200'), x, y) for x, y in ((-130, 40), (130, 50), (0, -50), (-40, 90), (90, -90))]
e.loop(900)
for i, (p, x, y) in enumerate(clouds):
    d = 46 if i % 2 else -46
    e.move(p, 'position', {0: (x, y), 225: (x + d, y + 8), 450: (x, y), 675: (x - d, y - 8), 900: (x, y)}, 'inout')

# ---- soldiers who train before their house
for ident, kind in ((20009, 'infantry'), (20011, 'rider'), (20010, 'archer'), (20012, 'catapult')):
    e = Effect('e_drill_' + kind, 'new soldiers train; stays', (ident,))
    men = [e.image(f'people/{kind}_idle', 62, x, y) for x, y in ((-24, 14), (16, -8))]
    e.loop(96)
    for i, p in enumerate(men):
        t = i * 12
        e.move(p, 'image', {0: f'people/{kind}_idle', 24 + t: f'people/{kind}_attack_01', 34 + t: f'people/{kind}_attack_02', 50 + t: f'people/{kind}_idle'})

e = Effect('e_vip', 'the badge of a VIP level: "e_vip_Grade" takes its picture; stays', (99080,))
e.size = 48  # it is seen only while its place is
badge = e.image('icons/vip', 48, 24, 24, name='e_vip_Grade')
light = e.image('theme/sparkle', 34, 8, 38, f'color={WARM}')
e.loop(150)
e.move(light, 'position', {0: (6, 34), 50: (42, 34), 150: (42, 34)}); e.move(light, 'scale', {0: 0, 14: 1, 36: 1, 50: 0, 150: 0})

# ---- the map
e = Effect('e_shield', 'a city under protection; stays', (1058,))
dome = e.image('map/shield_bubble', 200)
light = e.image('theme/sparkle', 46, -40, 50, f'color={BLUE}')
e.loop(120)
e.move(dome, 'opacity', {0: 190, 60: 255, 120: 190}, 'inout'); e.move(dome, 'scale', {0: 1, 60: 1.03, 120: 1}, 'inout'); e.move(light, 'position', {0: (-62, 20), 50: (0, 78), 100: (62, 20), 120: (62, 20)}); e.move(light, 'opacity', {0: 0, 14: 255, 84: 255, 100: 0, 120: 0})

e = Effect('e_banner', 'a banner over a castle; stays', (1085,))
flag = e.image('icons/flag', 84)
e.loop(80)
e.move(flag, 'scale', {0: (1, 1), 20: (0.94, 1.02), 40: (1, 1), 60: (0.95, 1.01), 80: (1, 1)}, 'inout'); e.move(flag, 'rotation', {0: -3, 40: 4, 80: -3}, 'inout')

e = Effect('e_ring', 'around what is chosen on the map; stays', (60100,))
ring, wave = e.image('map/selection_ring', 200), e.image('map/selection_ring', 200)
e.loop(70)
e.move(ring, 'scale', {0: 1, 35: 1.06, 70: 1}, 'inout'); e.move(wave, 'scale', {0: 0.7, 50: 1.3, 70: 1.3}, 'out'); e.move(wave, 'opacity', {0: 0, 6: 200, 50: 0, 70: 0})

e = Effect('e_holy', 'light around a holy place that can be taken, seen behind it; stays', (14601,))
glow = e.image('theme/glow', (820, 540), 0, 0, f'color={WARM}')
halo, wave = e.image('theme/halo', (620, 400), 0, 0, f'color={GOLD}'), e.image('theme/halo', (620, 400), 0, 0, f'color={GOLD}')
e.loop(120)
e.move(glow, 'opacity', {0: 150, 60: 255, 120: 150}, 'inout'); e.move(halo, 'scale', {0: 1, 60: 1.05, 120: 1}, 'inout'); e.move(wave, 'scale', {0: 0.8, 90: 1.35, 120: 1.35}, 'out'); e.move(wave, 'opacity', {0: 0, 14: 220, 90: 0, 120: 0})

e = Effect('e_taken', 'a dominion has a new owner: a flag goes up; stays', (1055,))
flag = e.image('icons/flag', 60, 0, 20)
light = e.image('theme/sparkle', 50, 18, 34, f'color={WARM}')
e.loop(90)
e.move(flag, 'skew', {0: (0, 0), 22: (4, 0), 45: (0, 0), 68: (-4, 0), 90: (0, 0)}, 'inout'); e.move(light, 'scale', {0: 0, 20: 0, 34: 1.1, 54: 0, 90: 0}); e.move(light, 'rotation', {0: 0, 90: 90})

e = Effect('e_b_map_city_burn', 'a burning city on the map; stays')
p = e.image('map/city_fire_01', 150)
e.loop(40)
e.move(p, 'image', {0: 'map/city_fire_01', 10: 'map/city_fire_02', 20: 'map/city_fire_03', 30: 'map/city_fire_04'})

e = Effect('e_calm', 'green light at both sides of any screen: only friends are coming; stays', (1122,))
light = e.image('theme/edge_light', (768, 2400), 0, 0, f'color={GREEN} slices=64,64,64,64')
e.loop(120)
e.move(light, 'opacity', {0: 20, 60: 130, 120: 20}, 'inout')

# ---- small signs of how a fight went, or a caravan fared
for name, word, won in (('e_ui_win_small', 'e_ui_win_wenzi', True), ('e_ui_lose_small', 'e_ui_lose_wenzi', False), ('e_maoyi_luedu_win', None, True), ('e_maoyi_luedu_lose', None, False)):
    e = Effect(name, 'a small banner: ' + ('won' if won else 'lost') + (f'; "{word}" is the word as a picture' if word else '; "Text_1" tells it'))
    if won:
        rays = e.image('theme/rays', 300, 0, 10, f'color={GOLD}')
    ribbon = e.image('theme/ribbon_victory' if won else 'theme/ribbon_defeat', (320, 100), 0, 0 if word else 70, name=word)
    if word:
        e.nodes.append(f'    text Text_1 40 24 240 56 "mail_battle_{"won" if won else "lost"}" size=34 color=#ffffff outline=2 align=centre valign=centre')
    else:
        plate = e.image('theme/tooltip', (560, 76), 0, -16)
        label = e.text('Text_1', 0, -16, 520, 60, '', 'size=26 color=#fff3da')
    stars = e.burst('theme/spark', 8, 34, 130, 10, 50, squeeze=.6) if won else None
    e.once(110 if word else 200)
    last = 110 if word else 200
    e.move(ribbon, 'scale', {0: (0.05, 0.9), 12: (1.08, 1), 20: (0.98, 1), 25: (1, 1)}, 'out'); e.move(ribbon, 'opacity', {0: 255, last - 16: 255, last: 0})
    if not word:
        for p in (plate, label):
            e.move(p, 'opacity', {0: 0, 10: 0, 20: 255, last - 16: 255, last: 0})
    if won:
        e.move(rays, 'opacity', {0: 0, 14: 220, last - 30: 180, last: 0}); e.move(rays, 'rotation', {0: 0, last: 50}); stars()

# ---- a gift that counts several times
e = Effect('e_league_bonus', 'a gift to the league counts "BitmapFontLabel_1_0" times; "bonus_txt" is the word as a picture', (8230,))
e.turns = ' turn=yes'
light = e.image('theme/glow', 460, 0, 0, f'color={WARM}')
rays = e.image('theme/rays', 460, 0, 0, f'color={GOLD}')
plate = e.image('theme/tooltip', (430, 190))
word = e.image('icons/donate', 150, -110, 0, name='bonus_txt')
sign = e.text('m_Text01', 15, -6, 80, 100, 'x', 'size=56 color=#fff3da')
number = e.text('BitmapFontLabel_1_0', 105, 0, 160, 150, '', 'size=96 color=#ffd976 outline=5')
stars = e.burst('theme/spark', 10, 40, 210, 12, 60)
e.once(130)
e.move(light, 'opacity', {0: 0, 12: 255, 100: 220, 130: 0}); e.move(rays, 'opacity', {0: 0, 16: 230, 100: 200, 130: 0}); e.move(rays, 'rotation', {0: 0, 130: 60}); stars()
bounce(e, word, 0, 130); bounce(e, number, 12, 130)
for p in (plate, sign):
    e.move(p, 'opacity', {0: 0, 10: 255, 118: 255, 130: 0})

# ---- the bosses of the ruins come and sneak off; the origin is below their feet
BOSSES = ((2, GREEN), (3, PURPLE), (4, GOLD))  # the last digit of their numbers
for boss, color in BOSSES:
    e = Effect(f'e_boss_comes_{boss}', 'a boss looks out of the ruins: "Text_1" who it is, "Text_2" what he is worth', (14105 + boss,))
    veil = e.image('theme/shade', (1800, 2800), 0, 200)
    light = e.image('theme/glow', 700, 0, 260, f'color={color}')
    rays = e.image('theme/rays', 700, 0, 260, f'color={color}')
    giant = e.image('people/boss_giant_down_idle', 380, 0, 260)
    ribbon = e.image('theme/ribbon_victory', (640, 200), 0, 20)
    label = e.text('Text_1', 0, 4, 440, 70, '', 'size=32 color=#fff3da outline=3')
    plate = e.image('theme/tooltip', (620, 70), 0, -100, name='img_bg')
    worth = e.text('Text_2', 0, -100, 590, 64, '', 'size=24 color=#ffd976')
    dust = e.burst('theme/puff', 8, 90, 260, 18, 60, squeeze=.3, grow=(0.3, 1, 1.3), first=0)
    e.once(156)
    e.move(veil, 'opacity', {0: 0, 10: 255, 136: 255, 156: 0}); e.move(rays, 'rotation', {0: 0, 156: 40})
    for p in (light, rays):
        e.move(p, 'opacity', {0: 0, 20: 0, 30: 230, 136: 200, 156: 0})
    e.move(giant, 'position', {0: (0, 900), 18: (0, 260), 156: (0, 260)}, 'in'); e.move(giant, 'scale', {0: (0.9, 1.1), 18: (1.15, 0.8), 26: (0.95, 1.06), 34: (1, 1), 156: (1, 1)}); e.move(giant, 'opacity', {0: 255, 136: 255, 156: 0})
    dust(); e.move(ribbon, 'scale', {0: (0.05, 0.9), 24: (0.05, 0.9), 36: (1.06, 1), 42: (1, 1)}, 'out'); e.move(ribbon, 'opacity', {0: 0, 24: 0, 25: 255, 136: 255, 156: 0}); e.move(label, 'opacity', {0: 0, 34: 0, 42: 255, 136: 255, 156: 0})
    for p in (plate, worth):
        e.move(p, 'opacity', {0: 0, 48: 0, 58: 255, 136: 255, 156: 0})

    e = Effect(f'e_boss_flees_{boss}', 'a boss sneaks off: "Text_1" tells who', (14109 + boss,))
    veil = e.image('theme/shade', (1800, 2800), 0, 200)
    light = e.image('theme/glow', 500, 0, 260, f'color={color}')
    giant = e.image('people/boss_giant_run_01', 340, 0, 240)
    puffs = [e.image('theme/puff', 80, 60 + i * 110, 90) for i in range(4)]
    ribbon = e.image('theme/ribbon_defeat', (640, 200), 0, 20)
    label = e.text('Text_1', 0, 4, 440, 70, '', 'size=30 color=#fff3da outline=3')
    e.once(130)
    e.move(veil, 'opacity', {0: 0, 10: 200, 112: 200, 130: 0}); e.move(light, 'opacity', {0: 0, 10: 200, 50: 0})
    e.move(giant, 'image', {i * 7: f'people/boss_giant_run_0{i % 4 + 1}' for i in range(15)}); e.move(giant, 'position', {0: (0, 240), 26: (0, 240), 100: (900, 240)}, 'in')
    for i, p in enumerate(puffs):
        t = 40 + i * 9
        e.move(p, 'opacity', {0: 0, t: 0, t + 2: 230, t + 26: 0}); e.move(p, 'scale', {0: 0.4, t: 0.4, t + 26: 1.4})
    e.move(ribbon, 'scale', {0: (0.05, 0.9), 12: (1.06, 1), 18: (1, 1)}, 'out'); e.move(ribbon, 'opacity', {0: 255, 112: 255, 130: 0}); e.move(label, 'opacity', {0: 0, 10: 0, 18: 255, 112: 255, 130: 0})

# ---- the war for the throne, and what leagues do on the map
e = Effect('e_cannon_ball', 'a cannon ball in flight', (6005,), 'flyer', 600)
e.image('map/cannon_ball', 46)

e = Effect('e_range', 'how far the help of a league building reaches: "blue" its own, "red" another league\'s', (1160,))
posts = [e.image('map/range_post_blue', 60, x, y) for x, y in ((-300, 0), (300, 0), (0, 150), (0, -150), (-150, 75), (150, 75), (-150, -75), (150, -75))]
for start, look in ((0, 'blue'), (61, 'red')):
    e.play(f'{look}_{look}', start, start + 60)
    for p in posts:
        e.move(p, 'image', {start: f'map/range_post_{look}'}); e.move(p, 'opacity', {start: 150, start + 30: 255, start + 60: 150})

# ---- the boss of a battle
e = Effect('boss_giant', 'the boss: idle, attack, skill, die, relive', (99069,))
giant = e.image('people/boss_giant_idle', 220, 0, 90)
glow = e.image('theme/glow', 260, 0, 90, f'color={RED} opacity=0')
e.play('idle_idle', 0, 80); e.move(giant, 'image', {0: 'people/boss_giant_idle'}); e.move(giant, 'scale', {0: (1, 1), 40: (1.02, 0.97), 80: (1, 1)}, 'inout'); e.move(giant, 'opacity', {0: 255}); e.move(glow, 'opacity', {0: 0})
e.play('attack_idle', 81, 125); e.move(giant, 'image', {81: 'people/boss_giant_attack_01', 99: 'people/boss_giant_attack_02', 115: 'people/boss_giant_idle'}); e.move(giant, 'scale', {81: 1, 99: 1.08, 125: 1})
e.play('skill', 126, 196); e.move(giant, 'image', {126: 'people/boss_giant_attack_01', 166: 'people/boss_giant_attack_02', 188: 'people/boss_giant_idle'}); e.move(glow, 'opacity', {126: 0, 160: 255, 196: 0}); e.move(glow, 'scale', {126: 0.4, 166: 1.3, 196: 1.5}); e.move(giant, 'scale', {126: 1, 160: 1.14, 166: 1.02, 196: 1})
e.play('die', 197, 267); e.move(giant, 'image', {197: 'people/boss_giant_die'}); e.move(giant, 'opacity', {197: 255, 247: 255, 267: 0}); e.move(giant, 'position', {197: (0, 90), 207: (0, 84), 267: (0, 84)})
e.play('relive', 268, 328); e.move(giant, 'image', {268: 'people/boss_giant_idle'}); e.move(giant, 'opacity', {268: 0, 298: 255}); e.move(giant, 'position', {268: (0, 90)}); e.move(giant, 'scale', {268: 0.4, 304: 1.1, 328: 1}); e.move(glow, 'opacity', {268: 255, 328: 0}); e.move(glow, 'scale', {268: 0.4, 328: 1.5})

# ---- what events show
e = Effect('e_meal', 'a pot on the fire; "receive" when it is ready, "open" when it is served', (15000,))
light = e.image('theme/glow', 190, 0, 0, f'color={WARM} opacity=0')
steam = [(e.image('theme/puff', s, x, 40), x) for x, s in ((-20, 34), (0, 42), (20, 34))]
pot = e.image('icons/kitchen_pot', 104)
stars = e.burst('theme/spark', 8, 34, 92, 210, 250)
e.loop(96)
e.move(light, 'opacity', {0: 0}); e.move(pot, 'scale', {0: (1, 1), 24: (1.02, 0.98), 48: (1, 1), 72: (1.02, 0.98), 96: (1, 1)}, 'inout')
for i, (p, x) in enumerate(steam):
    t = i * 16
    e.move(p, 'position', {0: (x, 40), t: (x, 40), t + 50: (x + 8, 96)}, 'out'); e.move(p, 'opacity', {0: 0, t: 0, t + 14: 150, t + 50: 0}); e.move(p, 'scale', {0: 0.4, t: 0.4, t + 50: 1.1})
e.play('receive_receive', 97, 193)
e.move(light, 'opacity', {97: 120, 145: 240, 193: 120}, 'inout'); e.move(pot, 'position', {97: (0, 0), 109: (0, 14), 121: (0, 0), 131: (0, 8), 141: (0, 0), 193: (0, 0)}, 'inout')
for i, (p, x) in enumerate(steam):
    t = 97 + i * 16
    e.move(p, 'position', {97: (x, 40), t: (x, 40), t + 50: (x + 8, 104)}, 'out'); e.move(p, 'opacity', {97: 0, t: 0, t + 10: 230, t + 50: 0})
e.play('open', 194, 254)
e.move(light, 'opacity', {194: 240, 210: 255, 254: 0}); e.move(pot, 'scale', {194: (1, 1), 204: (1.16, 0.82), 212: (0.94, 1.1), 222: (1, 1)}); stars()

e = Effect('e_full_line', 'along a line of cards that is full: "autoplay" as it becomes so, then "loop"', (14506,))
light = e.image('theme/glow', (640, 150), 0, 0, f'color={GOLD}')
blaze = e.image('theme/halo', (200, 190), -230, 0, f'color={WARM}')
e.once(50)
e.move(light, 'opacity', {0: 0, 16: 255, 50: 0}); e.move(blaze, 'position', {0: (-230, 0), 36: (230, 0)}, 'inout'); e.move(blaze, 'opacity', {0: 0, 6: 255, 30: 255, 42: 0, 50: 0})
e.play('loop_loop', 51, 141)
e.move(light, 'opacity', {51: 70, 96: 150, 141: 70}, 'inout'); e.move(blaze, 'opacity', {51: 0})

e = Effect('e_next_piece', 'the piece of a picture that is being filled; stays', tuple(range(8207, 8216)))
light = e.image('theme/glow', 150, 0, 0, f'color={GOLD}')
frame = e.image('theme/frame_chosen', 130, 0, 0, 'slices=24,24,24,24')
e.loop(100)
e.move(light, 'opacity', {0: 90, 50: 210, 100: 90}, 'inout'); e.move(frame, 'opacity', {0: 170, 50: 255, 100: 170}, 'inout')

e = Effect('e_cook', 'four plates are cooked: the pot boils until a cloud hides it', (99081,))
light = e.image('theme/glow', 520, 0, 0, f'color={WARM}')
pot = e.image('icons/kitchen_pot', 260)
steam = [(e.image('theme/puff', 90, x, 110), x) for x in (-60, 0, 60)]
cloud = e.burst('theme/puff', 12, 260, 250, 62, 130, grow=(0.5, 1.3, 1.7), first=0)
e.once(130)
e.move(light, 'opacity', {0: 0, 14: 230, 70: 230, 84: 0}); bounce(e, pot, 0)
e.move(pot, 'rotation', {17: 0, 25: -5, 33: 5, 41: -6, 49: 6, 57: -8, 65: 0}, 'inout'); e.move(pot, 'opacity', {0: 255, 72: 255, 76: 0})
for i, (p, x) in enumerate(steam):
    t = 16 + i * 9
    e.move(p, 'position', {0: (x, 110), t: (x, 110), t + 36: (x * 1.4, 220)}, 'out'); e.move(p, 'opacity', {0: 0, t: 0, t + 8: 220, t + 36: 0}); e.move(p, 'scale', {0: 0.4, t: 0.4, t + 36: 1.2})
cloud()

# ---- the weather over a battlefield's picture, 700 x 290
e = Effect('e_sunny', 'the war\'s picture: sunshine; stays', (8144,))
rays = [e.image('theme/rays', size, 0, 0, f'color={WARM} opacity={opacity}') for size, opacity in ((560, 70), (420, 90))]
e.loop(900)
for i, p in enumerate(rays):
    e.move(p, 'rotation', {0: 0, 900: -60 if i else 60})

e = Effect('e_windy', 'the war\'s picture: wind; stays', (8145,))
gusts = [(e.image('theme/streak_line', (190, 16), -460, y, 'opacity=150'), y, t) for y, t in ((96, 0), (30, 50), (-50, 20), (-104, 70))]
leaves = [(e.image('theme/leaf', 30, -400, y), y, t) for y, t in ((70, 10), (-10, 60), (-80, 36))]
e.loop(160)
for p, y, t in gusts:
    e.move(p, 'position', {0: (-460, y), t: (-460, y), t + 60: (460, y + 14), 160: (460, y + 14)})
for p, y, t in leaves:
    e.move(p, 'position', {0: (-400, y), t: (-400, y), t + 30: (-130, y + 40), t + 60: (140, y - 10), t + 90: (400, y + 30), 160: (400, y + 30)}, 'inout'); e.move(p, 'rotation', {0: 0, t: 0, t + 90: 540})

e = Effect('e_snowy', 'the war\'s picture: snow; stays', (8146,))
flakes = [(e.image('theme/flake', 18 + i % 3 * 6, x, 170), x, i * 37 % 200) for i, x in enumerate(range(-330, 331, 44))]
e.loop(400)
for p, x, t in flakes:
    e.move(p, 'position', {0: (x, 170), t: (x, 170), t + 100: (x + 24, 0), t + 200: (x - 8, -170), 400: (x - 8, -170)}); e.move(p, 'rotation', {0: 0, 400: 360})

e = Effect('e_foggy', 'the war\'s picture: fog; stays', (8147,))
banks = [(e.image('theme/mist', (460, 200), x, y, 'opacity=150'), x, y) for x, y in ((-190, -70), (180, -40), (0, -110))]
e.loop(900)
for i, (p, x, y) in enumerate(banks):
    d = 70 if i % 2 else -70
    e.move(p, 'position', {0: (x, y), 225: (x + d, y), 450: (x, y), 675: (x - d, y), 900: (x, y)}, 'inout')


def main():
    for name, e in FILES.items():
        e.write(name)
    table = ROOT / 'xml' / 'effect.xml'
    rows = {int(m[1]): m[0] for m in re.finditer(r' *<effect ID="(\d+)"[^>]*/>', table.read_text())}
    for e in dict.fromkeys(FILES.values()):
        for ident, kind, gravity, scale, speed in e.rows:
            if ident in rows and f'"effect/{e.name}.csb"' not in rows[ident]:
                continue  # somebody's own
            fall = f' Gravity="{gravity}"' if gravity else ''
            rows[ident] = f'    <effect ID="{ident}" File="effect/{e.name}.csb" Tag="{e.name[2:]}" Type="{kind}"{fall} Scale="{num(scale)}" FrameRate="{num(speed)}"/>'
    table.write_text('<?xml version="1.0" encoding="utf-8"?>\n<effects RootPath="">\n' + '\n'.join(rows[i] for i in sorted(rows)) + '\n</effects>\n')
    print(len(FILES), 'effects,', len(rows), 'rows')


main()
