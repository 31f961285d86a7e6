"""Waves for the shaders of water: pictures that repeat without a seam."""
import math, random, struct, zlib
from pathlib import Path

SIDE = 128


def save(file, channels, pixels):
    """A PNG of SIDE x SIDE pixels, each a tuple of numbers from 0 to 1."""
    rows = b''.join(
        b'\0' + bytes(round(255 * min(1, max(0, value))) for pixel in row for value in pixel) for row in pixels)
    kind = {1: 0, 3: 2}[channels]
    chunk = lambda name, data: struct.pack('>I', len(data)) + name + data + struct.pack('>I', zlib.crc32(name + data))
    with open(file, 'wb') as out:
        out.write(b'\x89PNG\r\n\x1a\n' + chunk(b'IHDR', struct.pack('>IIBBBBB', SIDE, SIDE, 8, kind, 0, 0, 0))
                  + chunk(b'IDAT', zlib.compress(rows, 9)) + chunk(b'IEND', b''))


def waves(seed, count, slowest, fastest):
    """The height of a sum of waves at a place of the picture, about -1 to 1."""
    numbers = random.Random(seed)
    all = []
    while len(all) < count:
        across, down = numbers.randint(-fastest, fastest), numbers.randint(-fastest, fastest)
        if slowest <= math.hypot(across, down) <= fastest:
            all.append((across, down, numbers.random(), 1 / math.hypot(across, down)))
    total = sum(wave[3] for wave in all)
    turn = 2 * math.pi
    return lambda x, y: sum(
        strength * math.sin(turn * (across * x / SIDE + down * y / SIDE + start))
        for across, down, start, strength in all) / total * 2


def grid(pixel):
    return [[pixel(x, y) for x in range(SIDE)] for y in range(SIDE)]


def caustics():
    """Bright lines where the cells of scattered points meet."""
    numbers = random.Random(5)
    points = [(numbers.random() * SIDE, numbers.random() * SIDE) for _ in range(24)]

    def pixel(x, y):
        near = sorted(
            math.hypot((x - px + SIDE / 2) % SIDE - SIDE / 2, (y - py + SIDE / 2) % SIDE - SIDE / 2)
            for px, py in points)
        return (max(0, 1 - (near[1] - near[0]) / 9) ** 2, )

    return grid(pixel)


def main(folder):
    height = waves(1, 24, 1, 6)

    def normal(x, y):
        across, down = (height(x + 1, y) - height(x - 1, y)) * 6, (height(x, y + 1) - height(x, y - 1)) * 6
        length = math.sqrt(across * across + down * down + 1)
        return (0.5 - across / length / 2, 0.5 - down / length / 2, 0.5 + 0.5 / length)

    save(folder + '/pmrt_new/ui3/water/shuimian_n.png', 3, grid(normal))
    mask = waves(2, 12, 1, 4)
    save(folder + '/map/water/mask.png', 1, grid(lambda x, y: (0.5 + mask(x, y) / 2, )))
    save(folder + '/map/water/caustictex.png', 1, caustics())


main(str(Path(__file__).resolve().parents[3] / 'resource'))
