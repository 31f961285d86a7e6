"""Draws the ground of the player's city and writes the layouts that stand on it, from one list of plots:
map/city/ROW_COLUMN.svg, map/city/wall_*.svg, ui/map_bg_new.csb and city/*.csb of the sample's resources.
Run it with Debian's python3-shapely; what it writes is not edited by hand."""
import math, random, re, sys
from lib import ART, INK, Iso
from shapely.geometry import Polygon, box

OUT = ART + '../resource/'
W, H, TILE = 2560, 3072, 512
CX, CY = 1330, 1270          # the castle
COLUMN, ROW = 140, 78        # half the width of a plot, and how far the next one stands behind it
rnd = random.Random(11)

def at(s, d): return CX + d * COLUMN, CY + s * ROW   # a plot: rows from the castle southwards, columns eastwards

# position: (picture, x, y, size)
PLOTS = {1: ('castle_2', CX, CY + 70, 450)}
for position, picture, s, d, size in (
        (33, 'temple', -3.3, -1.1, 230), (21, 'academy', -3.3, 1.1, 230),
        (25, 'embassy', -2.3, -2.45, 230), (10, 'bank', -2.3, 2.45, 215), (27, 'training_ground', -.1, -2.45, 235), (34, 'hospital', -.1, 2.45, 230),
        (32, 'house', 2.1, -2.3, 225), (6, 'house', 2.1, 2.3, 225), (28, 'barracks', 4.4, -2.25, 235), (29, 'stable', 4.4, 2.25, 235),
        (30, 'archery_range', 6.65, -2.2, 230), (31, 'siege_workshop', 6.65, 2.2, 235),
        (4, 'watchtower', -1.2, -3.75, 250), (58, 'prison', -1.2, 3.75, 215), (5, 'warehouse', 1, -3.75, 230), (22, 'smithy', 1, 3.75, 230),
        (23, 'trap_workshop', 3.25, 3.75, 225), (26, 'market', 3.3, -1.12, 215), (7, 'market', 3.3, 1.12, 215),
        (24, 'fountain', 4.6, 0, 165), (8, 'statue', 7.1, 0, 175), (3, 'watchtower', 8.7, -1.25, 205), (68, 'watchtower', 8.7, 1.25, 205)):
    PLOTS[position] = (picture, *at(s, d), size)
PLOTS[13] = ('harbour', 255, 1500, 215)
FIELDS = [(x * side, s) for s, x in ((11.6, 1.35), (12.6, 2.85), (14.1, 1.35), (15.1, 2.85)) for side in (-1, 1)]
FIELDS += [(-4.4, 13.9), (-4.4, 16.2), (-5.85, 15), (-5.85, 17.3), (4.4, 13.9), (4.4, 16.2), (5.85, 15), (5.85, 17.3)]
for i, (d, s) in enumerate(FIELDS): PLOTS[71 + i] = ('empty_plot', *at(s, d), 230)
for i, (x, y) in enumerate(((470, 780), (820, 560), (1330, 470), (1840, 560), (2190, 780), (2300, 1250))):
    PLOTS[100 + i] = (('farm', 'sawmill', 'iron_mine', 'silver_mine', 'market', 'house')[i], x, y, 225)
AREAS = {1: range(71, 79), 2: range(79, 83), 3: range(83, 87)}

# ------------------------------------------------------------------ drawing
layers = []  # (bounds, svg)
def put(svg, x0, y0, x1, y1): layers.append(((x0, y0, x1, y1), svg))
def f(v): return ('%.1f' % v).rstrip('0').rstrip('.')
def path(points, closed=True): return 'M' + 'L'.join(f(x) + ' ' + f(y) for x, y in points) + ('Z' if closed else '')
def smooth(points, closed=True):  # a curve through the middles of the sides
    n = len(points); d = ''
    for i in range(n):
        a, b = points[i], points[(i + 1) % n]; m = ((a[0] + b[0]) / 2, (a[1] + b[1]) / 2)
        if i == 0:
            p = points[-1]; d = 'M%s %s' % (f((p[0] + a[0]) / 2), f((p[1] + a[1]) / 2))
        d += 'Q%s %s %s %s' % (f(a[0]), f(a[1]), f(m[0]), f(m[1]))
    return d + 'Z'
def shape(d, points, fill, stroke=None, width=3, extra='', opacity=1):
    xs, ys = [p[0] for p in points], [p[1] for p in points]
    put('<path d="%s" fill="%s"%s%s%s/>' % (d, fill, ' stroke="%s" stroke-width="%s" stroke-linejoin="round"' % (stroke, width) if stroke else '',
        ' opacity="%s"' % opacity if opacity != 1 else '', extra), min(xs) - width, min(ys) - width, max(xs) + width, max(ys) + width)
def blob(x, y, r, squash=.5, n=9, wild=.18):
    return [(x + math.cos(a * 2 * math.pi / n) * r * (1 + rnd.uniform(-wild, wild)),
             y + math.sin(a * 2 * math.pi / n) * r * squash * (1 + rnd.uniform(-wild, wild))) for a in range(n)]
ids = 0
def unique(svg):  # gradients of one drawing have names of their own
    global ids; ids += 1
    return re.sub(r'(id="|url\(#)(\w+)', lambda m: '%sg%d%s' % (m[1], ids, m[2]), svg)
def inner(svg): return re.sub(r'^<svg[^>]*>|</svg>\s*$', '', svg.strip())
def picture(name, x, y, size):  # its bottom middle
    folder = 'city' if name in ('tree_oak', 'tree_pine', 'bush', 'house') else 'map'
    text = open(ART + '%s/%s.svg' % (folder, name)).read()
    k = size / float(re.search(r'viewBox="0 0 (\d+)', text)[1])
    put('<g transform="translate(%s %s)scale(%.3f)">%s</g>' % (f(x - size / 2), f(y - size), k, unique(inner(text))), x - size / 2, y - size, x + size / 2, y)
def scatter(svg_of, count, inside, avoid=None):
    d = []
    while len(d) < count:
        x, y = rnd.uniform(0, W), rnd.uniform(0, H)
        if inside(x, y): d.append((x, y))
    for x, y in d: put(svg_of(x, y), x - 20, y - 20, x + 20, y + 20)

RING = [(-240, -400), (240, -400), (610, -230), (700, 380), (430, 680), (0, 780), (-430, 680), (-700, 380), (-610, -230)]
ring = [(CX + x, CY + y + 20) for x, y in RING]
town = Polygon(ring)
sea = [(-60, 1000), (80, 1040), (180, 1150), (280, 1270), (350, 1400), (340, 1560), (400, 1690), (360, 1850), (260, 1990), (210, 2150), (90, 2280), (-60, 2330)]
waters = Polygon(sea)

def ground():
    put('<rect width="%d" height="%d" fill="#8bbb58"/>' % (W, H), 0, 0, W, H)
    for _ in range(170):
        b = blob(rnd.uniform(0, W), rnd.uniform(0, H), rnd.uniform(60, 190)); shape(smooth(b), b, rnd.choice(('#83b352', '#83b352', '#93c260', '#7eae4e')))
    # the sea and its beach
    for grow, fill in ((46, '#b9a56c'), (40, '#e6cf98'), (8, '#bfe6ee'), (0, '#5fb0d0'), (-34, '#56a6c8'), (-80, '#4797bb')):
        p = list(waters.buffer(grow, 4).exterior.coords)[:-1]
        shape(smooth(p), p, fill)
    def wave(x, y): return '<path d="M%s %sq6-7 12 0t12 0" fill="none" stroke="#a9dcec" stroke-width="3" stroke-linecap="round"/>' % (f(x - 12), f(y))
    from shapely.geometry import Point
    deep = waters.buffer(-40)
    scatter(wave, 60, lambda x, y: x > 10 and deep.contains(Point(x, y)))
    # grass
    land = waters.buffer(60)
    free = lambda x, y: not land.contains(Point(x, y)) and not town.contains(Point(x, y))
    scatter(lambda x, y: '<path d="M%s %sl2-7m4 7v-9m4 9l3-7" fill="none" stroke="#6c9c42" stroke-width="2.4" stroke-linecap="round"/>' % (f(x), f(y)), 330, free)
    scatter(lambda x, y: '<path d="M%s %sl1-5m4 5l1-5" fill="none" stroke="#a9d277" stroke-width="2.4" stroke-linecap="round"/>' % (f(x), f(y)), 160, free)
    for colour in ('#fff3da', '#f6d36b', '#e98a7a'):
        scatter(lambda x, y: '<circle cx="%s" cy="%s" r="2.6" fill="%s"/><circle cx="%s" cy="%s" r="2.2" fill="%s"/>' % (f(x), f(y), colour, f(x + 8), f(y + 4), colour), 45, free)

roads_drawn = []
def road(points, width): roads_drawn.append((points, width))
def draw_roads():
    def strip(points, w, fill):
        pts = ' '.join(f(x) + ',' + f(y) for x, y in points)
        d = 'M%s %s' % (f(points[0][0]), f(points[0][1]))
        for i in range(1, len(points) - 1):
            a, b = points[i], points[i + 1]; last = i == len(points) - 2
            m = b if last else ((a[0] + b[0]) / 2, (a[1] + b[1]) / 2)
            d += 'Q%s %s %s %s' % (f(a[0]), f(a[1]), f(m[0]), f(m[1]))
        xs, ys = [p[0] for p in points], [p[1] for p in points]
        put('<path d="%s" fill="none" stroke="%s" stroke-width="%s" stroke-linecap="round" stroke-linejoin="round"/>' % (d, fill, w), min(xs) - w, min(ys) - w, max(xs) + w, max(ys) + w)
    for more, share, fill in ((12, 1, '#b59b66'), (0, 1, '#dcc48c'), (0, .45, '#e5d09d')):
        for points, width in roads_drawn: strip(points, width * share + more, fill)

def diamond(x, y, half, r=.16):  # a plot, with cut corners
    a, b = half, half / 2
    return [(x - a * r, y - b * (1 - r)), (x + a * r, y - b * (1 - r)), (x + a * (1 - r), y - b * r), (x + a * (1 - r), y + b * r),
            (x + a * r, y + b * (1 - r)), (x - a * r, y + b * (1 - r)), (x - a * (1 - r), y + b * r), (x - a * (1 - r), y - b * r)]

HILL = [[(CX, CY - 380), (CX + 14, CY - 500), (CX - 12, CY - 640), (CX, 500)], [(CX, 790), (1130, 720), (960, 640), (830, 590)], [(CX, 790), (1530, 720), (1700, 640), (1830, 590)],
        [(960, 640), (760, 770), (600, 810), (480, 800)], [(1700, 640), (1900, 770), (2060, 810), (2180, 800), (2300, 960), (2330, 1100), (2300, 1240)]]
def streets():
    road([(CX, CY + 700), (CX, CY + 860), (CX - 24, CY + 1000), (CX + 24, CY + 1170), (CX - 10, CY + 1340), (CX + 60, CY + 1500), (CX + 30, H + 60)], 78)
    for points in HILL: road(points, 44 if len(points) == 4 else 36)
    road([(CX - 620, CY + 150), (560, 1420), (440, 1500), (350, 1510)], 44)
    draw_roads()
    floor = list(town.buffer(-4, 2).exterior.coords)[:-1]
    shape(path(floor), floor, '#cdb98c')
    x, y = CX, CY + 250
    avenue = [(x - 62, y), (x + 62, y), (x + 66, y + 250), (x + 60, CY + 780), (x - 60, CY + 780), (x - 66, y + 250)]
    shape(path(avenue), avenue, '#dcca9e')
    for s, r in ((4.7, 165), (7.2, 120)):
        b = [(x + math.cos(a * math.pi / 8) * r, CY + s * ROW + math.sin(a * math.pi / 8) * r * .5) for a in range(16)]; shape(smooth(b), b, '#e2d4b3', '#b8a374', 4)
    def cobble(x, y):
        w = rnd.uniform(9, 15)
        return '<path d="M%s %sl%s %s %s %s %s %sZ" fill="%s"/>' % (f(x), f(y), f(w), f(w / 2), f(w * .8), f(-w * .4), f(-w), f(-w / 2), rnd.choice(('#c0ab7c', '#d8c69b', '#dccba3')))
    from shapely.geometry import Point
    inside = town.buffer(-24)
    scatter(cobble, 900, lambda x, y: inside.contains(Point(x, y)))

def gardens():
    for s, d, r in ((3.9, -3.75, 150), (5.6, -3.5, 120), (5.6, 3.5, 120), (7.7, -3.0, 90), (7.7, 3.0, 90), (-3.3, -2.5, 80), (-3.3, 2.5, 80), (-2.2, -3.6, 70), (-2.2, 3.6, 70), (-3.7, .1, 95), (6.4, -1, 70), (6.4, 1, 70)):
        x, y = at(s, d); b = blob(x, y + 8, r, .5, 9, .08); shape(smooth(b), b, '#9fc968', '#a08a5c', 4)
        b = blob(x, y + 8, r * .66, .5, 9, .1); shape(smooth(b), b, '#94c05d')
def lawns():
    order = sorted(PLOTS.items(), key=lambda p: p[1][2])
    for position, (name, x, y, size) in order:
        if name in ('harbour', 'statue', 'fountain') or position in (3, 4, 68): continue
        half = size * .54 if name not in ('fountain', 'statue') else size * .62
        if position >= 100: half = size * .56
        colours = ('#8a7446', '#b59b66') if 71 <= position <= 86 else ('#6f6450', '#a3cd6c') if name not in ('fountain', 'statue', 'castle_2') else ('#8f8268', '#e2d4b3')
        low = diamond(x, y + 5, half + 4); top = diamond(x, y, half)
        if 71 <= position <= 86: low, top = diamond(x, y + 4, half), diamond(x, y, half - 3)
        shape(smooth(low), low, colours[0], opacity=.55); shape(smooth(top), top, colours[1])
        if colours[1] == '#a3cd6c':
            b = diamond(x, y, half * .72); shape(smooth(b), b, '#97c361')

def wall(part):  # "back" into the ground; the others are pictures of their own
    s = Iso(vb=W + 800, ow=4.5, iw=2.4, dp=0)
    g = lambda x, y: ((x + 2 * y) / 2, (2 * y - x) / 2)   # from the picture to the ground plan
    h, t = 46, 17
    def run(a, b, gate=False):
        (ax, ay), (bx, by) = g(*a), g(*b)
        n = math.hypot(bx - ax, by - ay); ux, uy = (bx - ax) / n, (by - ay) / n
        nx, ny = uy, -ux
        if nx + ny < 0: nx, ny = -nx, -ny               # towards the viewer
        nx, ny = nx * t / 2, ny * t / 2
        light = 'sl' if nx < ny else 'sd'
        def strip(ox, oy, fill, z, low=0):              # a battlement
            k = max(3, round(n / 26)); pts = []
            for i in range(2 * k - 1):
                for u in (i, i + 1):
                    q = u / (2 * k - 1) * n; pts.append(s.P(ax + ux * q + ox, ay + uy * q + oy, z + (15 if i % 2 == 0 else 6)))
            s.poly(pts + [s.P(bx + ox, by + oy, z - low), s.P(ax + ox, ay + oy, z - low)], fill)
        strip(-nx, -ny, '#a4977a', h)
        s.q([(ax - nx, ay - ny, h), (bx - nx, by - ny, h), (bx + nx, by + ny, h), (ax + nx, ay + ny, h)], '#c9bb9b')
        strip(nx, ny, light, h, h)
        d = ''
        for i in range(int(n / 24)):
            q = rnd.uniform(8, n - 16); z = rnd.uniform(8, h - 8)
            x0, y0 = s.P(ax + ux * q + nx, ay + uy * q + ny, z); x1, y1 = s.P(ax + ux * (q + 9) + nx, ay + uy * (q + 9) + ny, z)
            d += 'M%g %gL%g %g' % (x0, y0, x1, y1)
        if d: s.l(d, 2.2, '#a89a7e' if light == 'sl' else '#75694f')
    def tower(p, roof=None, r=24, high=70):
        s.tower(*g(*p), r, 0, high, roof, rh=r * 2.1, n=5)
        if roof: s.flag(*g(*p), high + r * 2.6, 20)
    p = ring
    if part == 'back':
        for a, b in ((8, 0), (1, 2), (0, 1)): run(p[a], p[b])
        tower(p[0], 'bc'); tower(p[1], 'bc')
        run(p[8], p[7]); run(p[2], p[3]); tower(p[8], 'rc'); tower(p[2], 'rc')
    gate = p[5]
    if part == 'left': tower(p[7]); run(p[7], p[6]); run(p[6], (gate[0] - 86, gate[1] - 18)); tower(p[6], 'rc')
    if part == 'right': tower(p[3]); run(p[3], p[4]); run(p[4], (gate[0] + 86, gate[1] - 18)); tower(p[4], 'rc')
    if part == 'gate':
        x, y = gate
        s.f = None
        s.p('M%g %gV%gH%gV%gZ' % (x - 62, y + 2, y - 84, x + 62, y + 2), 'sl')
        k = 7; d = 'M%g %g' % (x - 66, y - 76)
        for i in range(k): d += 'V%gH%gV%gH%g' % (y - 100, x - 66 + (2 * i + 1) * 132 / (2 * k - 1), y - 90, x - 66 + min(2 * i + 2, 2 * k - 1) * 132 / (2 * k - 1))
        s.p(d + 'V%gZ' % (y - 76), '#e0d3b6')
        s.p('M%g %gV%gC%g %g %g %g %g %gV%gZ' % (x - 36, y + 2, y - 40, x - 36, y - 84, x + 36, y - 84, x + 36, y - 40, y + 2), '#4a3524')
        s.p('M%g %gV%gC%g %g %g %g %g %gV%gZ' % (x - 28, y + 2, y - 38, x - 28, y - 74, x + 28, y - 74, x + 28, y - 38, y + 2), '#dcc48c')
        s.l(''.join('M%g %gV%g' % (x + i * 11, y - 66 + abs(i) * 5, y - 42) for i in (-2, -1, 0, 1, 2)) + 'M%g %gH%g' % (x - 27, y - 50, x + 27), 4, '#6f6450')
        s.p('M%g %gh26v24l-13 9l-13-9Z' % (x - 13, y - 86), '#c4473a'); s.e(x, y - 72, 6, 6, '#f6d36b')
        for side in (-1, 1): s.tower(*g(x + side * 78, y + 6), 26, 0, 96, 'bc', rh=58); s.flag(*g(x + side * 78, y + 6), 164, 22)
    bounds = s.sil().buffer(6).bounds
    return unique(inner(s._svg(.4, 0))), bounds

def decor():
    from shapely.geometry import Point
    taken = [(x, y, size) for _, x, y, size in PLOTS.values()]
    roads = [(CX, y) for y in range(CY + 700, H, 50)]
    for points in HILL + [[(CX - 620, CY + 150), (560, 1420), (440, 1500)]]:
        for (x0, y0), (x1, y1) in zip(points, points[1:]): roads += [(x0 + (x1 - x0) * k / 5, y0 + (y1 - y0) * k / 5) for k in range(6)]
    trees = []
    def ok(x, y, r):
        return (not town.buffer(34).contains(Point(x, y)) and not waters.buffer(52).contains(Point(x, y))
                and all(abs(x - a) > s * .5 + r * .45 or not -s * .5 < y - b < s * .34 + r for a, b, s in taken)
                and all(math.hypot(x - a, (y - b) * 1.3) > 58 for a, b in roads)
                and all(math.hypot(x - a, (y - b) * 1.8) > (r + q) * .36 for a, b, q, _ in trees))
    for _ in range(14000):
        x, y = rnd.uniform(-20, W + 20), rnd.uniform(60, H + 60)
        edge = min(x, W - x) / 460; north = y / 900
        dense = max(0, 1 - min(edge, north * 1.2, (H + 80 - y) / 380))
        if rnd.random() > dense ** 1.3 * .9 + .006: continue
        kind = 'tree_pine' if rnd.random() < (.75 if y < 900 else .25) else rnd.choice(('tree_oak', 'tree_oak', 'bush'))
        r = rnd.uniform(84, 118) if kind != 'bush' else rnd.uniform(52, 70)
        if ok(x, y, r): trees.append((x, y, r, kind))
        if len(trees) > 270: break
    for x, y, size in ((190, 360, 350), (560, 290, 260), (960, 260, 290), (1560, 260, 300), (2010, 290, 270), (2380, 360, 350)): trees.append((x, y, size, 'mountain'))
    for x, y, r, kind in sorted(trees, key=lambda t: t[1]): picture(kind, x, y, r)
    # small things between the houses
    for s, d, r, kind in sorted(((-3.2, -2.55, 84, 'tree_oak'), (-3.2, 2.55, 84, 'tree_oak'), (-2.1, -3.6, 80, 'tree_pine'), (-2.1, 3.65, 80, 'tree_pine'),
            (3.0, -3.6, 150, 'house'), (3.5, -4.35, 74, 'tree_oak'), (4.1, -3.4, 60, 'bush'), (5.4, -3.75, 88, 'tree_oak'), (6.0, -3.4, 56, 'bush'), (5.5, 3.7, 88, 'tree_oak'), (6.1, 3.35, 56, 'bush'),
            (5.9, -.95, 62, 'bush'), (5.9, .95, 62, 'bush'), (7.8, -3.1, 70, 'tree_oak'), (7.8, 3.1, 70, 'tree_oak'), (1.9, -1.75, 50, 'bush'), (1.9, 1.75, 50, 'bush'),
            (7.2, -1.0, 76, 'tree_oak'), (7.2, 1.0, 76, 'tree_oak'), (-3.9, 0, 90, 'tree_pine'), (-3.6, .35, 60, 'bush')), key=lambda t: t[0]):
        picture(kind, *at(s, d), r)

ground(); streets()
svg, bounds = wall('back'); put(svg, *bounds)
gardens(); lawns(); decor()

for row in range(H // TILE):
    for column in range(W // TILE):
        x, y = column * TILE, H - (row + 1) * TILE
        seen = ''.join(s for (a, b, c, d), s in layers if a < x + TILE + 1 and c > x - 1 and b < y + TILE + 1 and d > y - 1)
        # Stretched by a hair: no gap between two tiles.
        open(OUT + 'map/city/%d_%d.svg' % (row, column), 'w').write('<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d" viewBox="%d %d %d %d">%s</svg>\n' % (TILE, TILE, x, y, TILE, TILE, seen))
# The sea once more, for the layout that moves its waves.
sea_now = [s for _, s in layers if s.startswith('<path') and any(c in s for c in ('#5fb0d0', '#56a6c8', '#4797bb', '#a9dcec'))]
open(OUT + 'map/city/sea.svg', 'w').write('<svg xmlns="http://www.w3.org/2000/svg" width="410" height="1350" viewBox="0 990 410 1350">%s</svg>\n' % ''.join(sea_now))
walls = {}
for part in ('left', 'right', 'gate'):
    svg, (a, b, c, d) = wall(part); a, b, c, d = math.floor(a), math.floor(b), math.ceil(c), math.ceil(d)
    walls[part] = (a, b, c, d)
    open(OUT + 'map/city/wall_%s.svg' % part, 'w').write('<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d" viewBox="%d %d %d %d">%s</svg>\n' % (c - a, d - b, a, b, c - a, d - b, svg))

# ------------------------------------------------------------------ layouts
def number(name, n): return name % n
def write(file, lines): open(OUT + file, 'w').write('\n'.join(lines) + '\n')
def r(v): return '%d' % round(v)

def panel(position):  # left, bottom, width, height: upwards, as in a layout
    if position == 2:
        a, b, c, d = (pick(w[i] for w in walls.values()) for i, pick in enumerate((min, min, max, max)))
        return a, H - d, c - a, d - b
    name, x, y, size = PLOTS[position]
    return x - size / 2, H - (y + size * .25 + 6), size, size

def wall_touch():  # along the wall, so that the ground before and behind it is free
    parts = [(CX - 74, H - CY - 826, 147, 237)]  # the gate
    (ax, ay), (bx, by) = RING[7], RING[6]
    left = [(CX + ax + (bx - ax) * i / 4, H - CY - 30 - ay - (by - ay) * (i + 1) / 4, (bx - ax) / 4, (by - ay) / 4 + 56) for i in range(4)]
    left += [(CX + bx, H - CY - 748, 160, 96), (CX + bx + 160, H - CY - 792, 196, 54)]  # the second one below a watchtower
    for x, y, w, h in left: parts += [(x, y, w, h), (2 * CX - x - w, y, w, h)]
    return parts

def slot(position, indent):
    x, y, w, h = panel(position)
    lines = []
    if position != 2:  # an empty plot can be tapped, too, and the sign on a field
        field = 71 <= position <= 86
        lines.append('panel Button_0%d %s %s %s %s touch' % (position, r(x + w * .1), r(y), r(w * .8), r(h * (.674 if field else .5))))
        if field: lines.append('image - %s %s %s %s image=city/empty_plot' % (r(x), r(y), r(w), r(h)))
    lines.append('panel Button_building_0%d %s %s %s %s' % (position, r(x), r(y), r(w), r(h)))
    if position == 2:
        for i, part in enumerate(wall_touch()): lines.append('panel m_pButtonWall_%d %s %s %s %s touch' % (i + 1, *map(r, part)))
    return ['  ' * indent + line for line in lines]

def main_layout():
    depth = lambda p: CY + 790 if p == 2 else PLOTS[p][2]
    area = {p: a for a, ps in AREAS.items() for p in ps}
    out = ['# The city as it stands on its ground: a plot for each building, from the back to the front.', '# Written by art/scripts/world/city_map.py from its list of plots.',
           'panel - 0 0 %d %d turn=no' % (W, H), '  panel Panel_content 0 0 %d %d' % (W, H)]
    plain = sorted([p for p in PLOTS if p not in area] + [2], key=depth)
    for p in plain: out += slot(p, 2)
    x, y, w, h = panel(10)  # until it is built
    out += ['    panel m_pBuildingMask_10 %s %s %s %s hidden' % (r(x), r(y), r(w), r(h)), '      image - 0 0 100% 100% image=city/bank opacity=110',
            '      node m_pBuildingEff_10 108 100 0 0', '      image m_pTxtBuildingLockBg_10 -96 26 191 68 image=theme/tooltip hidden',
            '      text m_pTxtBuildingLock_10 -86 30 171 60 "maincity_open_tip" size=20 color=#fff3da align=centre valign=centre hidden',
            '      panel m_pPanelClick_10 10% 0 80% 60% touch']
    for a, ps in AREAS.items():
        out.append('    panel m_pPanelFogBuilding_%d 0 0 %d %d' % (a, W, H))
        for p in sorted(ps, key=depth): out += slot(p, 3)
    for a, ps in AREAS.items():
        boxes = [panel(p) for p in ps]
        x0, y0 = min(b[0] for b in boxes) - 30, min(b[1] for b in boxes) - 30
        x1, y1 = max(b[0] + b[2] for b in boxes) + 30, max(b[1] + b[3] for b in boxes) - 30
        w, h = x1 - x0, y1 - y0
        out.append('    panel m_pPanelFog_%d %s %s %s %s hidden' % (a, r(x0), r(y0), r(w), r(h)))
        for fx, fy, k in ((.0, .42, 300), (.42, .5, 280), (.72, .3, 260), (.1, .12, 320), (.5, .1, 330), (.3, .3, 330)):
            out.append('      image - %s %s %d %d image=map/cloud opacity=235' % (r(w * fx - 50), r(h * fy - 40), k, k))
        out += ['      panel m_pPanelFogClick_%d 0 0 %s %s touch' % (a, r(w), r(h)), '      node m_pNodeFogEff_%d %s %s 0 0' % (a, r(w / 2), r(h / 2)),
                '      node m_pNodeFogLockTip_%d %s %s 0 0' % (a, r(w / 2), r(h / 2 + 44)),
                '      image m_pImgFogLockTipBg_%d %s %s 280 60 image=theme/tooltip' % (a, r(w / 2 - 140), r(h / 2 - 76)),
                '      text m_pTextFogLockTip_%d %s %s 260 52 "maincity_open_tip" size=22 color=#fff3da align=centre valign=centre' % (a, r(w / 2 - 130), r(h / 2 - 72))]
    out.append('    panel Panel_front 0 0 %d %d' % (W, H))
    for i, (x, y) in enumerate(((1130, 1370), (1284, 1572), (1410, 1340), (1330, 1100))): out.append('    panel m_pNpc_%d %d %d 72 72' % (i + 1, x, y))
    for i, (x, y) in enumerate(((1163, 1400), (1497, 1400), (1190, 1318), (1470, 1318))): out.append('    node m_pSoldierGetEffNode_%d %d %d 0 0' % (i + 1, x, y))
    out += ['    node m_pNpcScienceEff 1484 1990 0 0', '    node m_pNpcWishEff 1330 1396 0 0']  # short scenes of the tutorials
    out += ['    node m_pNodeFountain 1330 1490 0 0', '    panel Button_friend 1280 2012 100 80 touch', '      image - 4 2 76 76 image=people/townsman_02', '      image - 30 0 76 76 image=people/townswoman_02', '    panel build_friend_tip 1284 2092 92 92 hidden',
            '      button m_pPanelFriendBubble 0 0 92 92 ""', '        node build_friend_tip_eff 0 0 0 0', '    node node_build_friend_eff 1330 2046 0 0']
    # The carriers' ways from the holds to the gate; client_global.xml names their points.
    ways = [(480, 800), (600, 810), (760, 770), (960, 640), (1130, 720), (1330, 790), (1330, 885), (830, 590), (1338, 500), (1324, 640), (1830, 590), (1700, 640), (1530, 720), (2180, 800), (2060, 810), (1900, 770), (2300, 1240), (2330, 1100), (2300, 960)]
    for i, (x, y) in enumerate(ways): out.append('    node m_pWay_%d %d %d 0 0' % (i + 1, x, H - y))
    out += ['    node m_pCloud_1 -320 1500 0 0', '    node m_pCloud_2 %d 1900 0 0' % (W + 320)]
    out += ['    panel m_pPanelFortressMgr 1236 2404 140 140 touch', '      image - 0 0 100% 100% image=city/house'] # the keeper of the holds
    out += ['    panel node_fortress_get_tip 1260 2530 92 92 hidden', '      button m_pPanelCpartGet 0 0 92 92 ""', '        node node_fortress_get_eff 0 0 0 0', '    node node_translate_full_tip 1306 2630 0 0']
    for p in plain + sorted(area, key=depth):  # above all buildings
        x, y, w, h = panel(p)
        if p == 2: x, y, w, h = CX - 22, H - CY - 800, 110, 110
        out.append('    panel m_pLv_0%d %s %s 54 54' % (p, r(x + w * .66), r(y + h * .03)))
    for p in plain + sorted(area, key=depth):
        if p == 1: out += ['    node name_node_friend 1330 1984 0 0', '    node name_node_fortress_mgr 1306 2400 0 0'] # no places
        x, y, w, h = panel(p)
        if p == 2: x, y, w, h = CX - 80, H - CY - 800, 160, 160
        out.append('    node name_node_0%d %s %s 0 0' % (p, r(x + w / 2), r(y + h * .04)))
    gx, gy = CX, H - CY - 790
    out += ['    panel m_pLayerBonfire %s %s 500 130 hidden' % (r(gx - 250), r(gy + 60))] + ['      image - %d %d 90 90 image=map/fire' % (i * 135, 20 * (i % 2)) for i in range(4)]
    write('ui/map_bg_new.csb', out)

def building_layouts():
    names = sorted(set(re.findall(r'(?:csb_path|building_csb)="city/(\w+)\.csb"', open(OUT + 'xml/client_building.xml').read())))
    for name in names:
        if name == 'building_site':
            write('city/building_site.csb', ['# Stands before a building while it is being worked on.', 'panel - 0 0 256 256', '  image - 25% 0 62% 62% image=city/building_site'])
            continue
        out = ['panel - 0 0 256 256']
        if name == 'wall':
            a, y0, w, h = panel(2)
            for part, (x, y, c, d) in walls.items(): out.append('  image - %s %s %s %s image=map/city/wall_%s.svg' % (r(x - a), r(H - d - y0), r(c - x), r(d - y), part))
            out += ['  panel Panel_touch %s 0 147 213' % r(w / 2 - 74), '  node m_pNodeEff 50% 20% 0 0', '  panel m_pLayerTipIcon %s %s 90 90' % (r(w / 2 - 45), r(150)), '  panel m_pTimeBar %s 200 180 40' % r(w / 2 - 90), '  panel m_pLayerFences %s 0 150 150' % r(w / 2 - 75)] # before the gate, where no plot is
            out[0] = 'panel - 0 0 %s %s' % (r(w), r(h))
        else:
            out += ['  image - 0 0 100% 100% image=city/' + name, '  panel m_pLayerFences 0 0 100% 100%', '  panel Panel_touch 14% 3% 72% 85%', '  node m_pNodeEff 50% 45% 0 0',
                    '  panel m_pLayerTipIcon 31% 66% 38% 38%', '  panel m_pTimeBar 14% 74% 72% 16%', '  panel m_pLayerName 0 0 100% 12%']
        write('city/%s.csb' % name, out)
main_layout(); building_layouts()

if len(sys.argv) > 1:  # WHOLE.svg: the ground in one drawing, from which map/city/whole.png is made at a tenth of its size
    open(sys.argv[1], 'w').write('<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d" viewBox="0 0 %d %d">%s</svg>' % (W, H, W, H, ''.join(s for _, s in layers)))
