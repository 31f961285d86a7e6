#!/usr/bin/env python3
"""Plays the sounds and tunes of Sample/resource/sound on plucked strings, drums and bells of its own.
Needs Debian's vorbis-tools. Run it here."""
import array, math, os, random, subprocess, sys, wave

RATE = 22050
HERE = os.path.dirname(os.path.abspath(__file__))
TARGET = os.path.join(HERE, '../../resource/sound')


def pitch(note):  # C4, A#3
    names = {'C': 0, 'D': 2, 'E': 4, 'F': 5, 'G': 7, 'A': 9, 'B': 11}
    step = names[note[0]] + (note[1] == '#') + 12 * (int(note[-1]) - 4)
    return 261.63 * 2 ** (step / 12)


def string(note, sec, loud=0.5, soft=0.5):  # plucked: noise that goes round and grows dull
    frequency = pitch(note)
    ring = [random.uniform(-1, 1) for _ in range(int(RATE / frequency))]
    for _ in range(int(soft * 6)):
        ring = [(ring[i] + ring[i - 1]) / 2 for i in range(len(ring))]
    out = []
    for i in range(int(sec * RATE)):
        k = i % len(ring)
        out.append(ring[k] * loud)
        ring[k] = 0.498 * (ring[k] + ring[(k + 1) % len(ring)])
    return out


def bell(note, sec, loud=0.3):
    f = pitch(note)
    parts = ((1, 1), (2.0, 0.6), (2.4, 0.35), (3.0, 0.25), (4.5, 0.15))
    return [loud * math.exp(-5 * i / RATE / sec) *
            sum(a * math.sin(2 * math.pi * f * p * i / RATE) for p, a in parts) / 2 for i in range(int(sec * RATE))]


def drum(sec=0.3, loud=0.8, low=70):
    return [loud * math.exp(-14 * i / RATE) * math.sin(2 * math.pi * low * (1 + 2 * math.exp(-40 * i / RATE)) * i / RATE)
            for i in range(int(sec * RATE))]


def horn(note, sec, loud=0.25):
    f = pitch(note)
    shape = lambda t: min(1, t * 12) * min(1, (sec - t) * 8)
    return [loud * shape(i / RATE) * sum(math.sin(2 * math.pi * f * k * i / RATE) / k for k in range(1, 7))
            for i in range(int(sec * RATE))]


def rustle(sec, loud=0.25, dull=3):
    noise = [random.uniform(-1, 1) for _ in range(int(sec * RATE))]
    for _ in range(dull):
        noise = [(noise[i] + noise[i - 1]) / 2 for i in range(len(noise))]
    return [n * loud * math.sin(math.pi * i / len(noise)) for i, n in enumerate(noise)]


def mix(parts, sec=None):  # (second, samples)
    length = int(sec * RATE) if sec else max(int(at * RATE) + len(s) for at, s in parts)
    out = [0.0] * length
    for at, samples in parts:
        start = int(at * RATE)
        for i, value in enumerate(samples):
            out[(start + i) % length if sec else start + i] += value  # a loop goes on where it began
    return out


def tune(beat, melody, bass, drums=(), soft=0.7):
    """Lines of notes, a beat each; "-" holds, "." rests."""
    parts, beats = [], melody.split()
    for line, loud, length in ((beats, 0.34, 2.4), (bass.split(), 0.4, 3.2)):
        parts += [(i * beat, string(note, beat * length, loud, soft)) for i, note in enumerate(line) if note not in '-.']
    parts += [(i * beat, drum(0.25, 0.35)) for i in range(len(beats)) if drums and i % len(drums) in drums]
    return mix(parts, beat * len(beats))


SOUNDS = {
    'tap': lambda: mix([(0, string('E5', 0.09, 0.5, 0.2)), (0, drum(0.06, 0.3, 180))]),
    'pop': lambda: mix([(0, drum(0.12, 0.5, 320))]),
    'coins': lambda: mix([(0, bell('E6', 0.4, 0.2)), (0.07, bell('B6', 0.5, 0.2))]),
    'reward': lambda: mix([(i * 0.09, string(n, 0.9, 0.4)) for i, n in enumerate(('C5', 'E5', 'G5', 'C6'))]),
    'bells': lambda: mix([(i * 0.35, bell(n, 1.6, 0.3)) for i, n in enumerate(('G5', 'E5', 'C5', 'G4', 'C5'))]),
    'horn': lambda: mix([(0, horn('G3', 0.3)), (0.3, horn('C4', 0.8))]),
    'won': lambda: mix([(0, horn('C4', 0.2)), (0.2, horn('C4', 0.15)), (0.36, horn('E4', 0.2)), (0.56, horn('G4', 0.9))]),
    'lost': lambda: mix([(0, horn('E4', 0.35)), (0.35, horn('D#4', 0.35)), (0.7, horn('D4', 0.9))]),
    'drums': lambda: mix([(i * 0.2, drum(0.3, 0.7 if i % 2 == 0 else 0.4)) for i in range(5)]),
    'hammer': lambda: mix([(0, bell('A5', 0.25, 0.35)), (0, drum(0.1, 0.5, 140)), (0.3, bell('A5', 0.3, 0.3))]),
    'page': lambda: rustle(0.35),
    'splash': lambda: mix([(0, drum(0.15, 0.5, 240)), (0.05, rustle(0.5, 0.5, 1)), (0.3, drum(0.1, 0.25, 420))]),
    'dice': lambda: mix([(at, drum(0.05, loud, 260)) for at, loud in ((0, 0.7), (0.13, 0.6), (0.22, 0.45), (0.28, 0.3), (0.32, 0.2))]),
    'swords': lambda: mix([(0, bell('D6', 0.3, 0.3)), (0.08, bell('G6', 0.4, 0.25))]),
    'bow': lambda: mix([(0, string('A3', 0.25, 0.6, 0.3)), (0.04, rustle(0.3, 0.3, 1))]),
    'hooves': lambda: mix([(at, drum(0.08, 0.7, 130)) for at in (0, 0.1, 0.2, 0.4, 0.5, 0.6)]),
    'cart': lambda: mix([(0, horn('C2', 0.5, 0.15)), (0, rustle(0.5, 0.2, 4)), (0.45, drum(0.2, 0.7, 80))]),
    'crash': lambda: mix([(0, rustle(0.5, 0.9, 5)), (0, drum(0.5, 0.9, 50))]),
    'siege': lambda: tune(  # drums first of all: it is also heard over other music
        0.25, 'A3 - . - C4 - . - B3 - . - G3 - . - A3 - . - E4 - . - D4 - C4 - B3 - . -',
        'A2 - - - - - - - E2 - - - - - - - F2 - - - - - - - E2 - - - - - - -', (0, 2, 3, 6), 0.4),
    'town': lambda: tune(
        0.28, 'C5 - E5 - G5 - E5 - F5 - A5 G5 F5 - D5 - E5 - G5 - C6 - G5 - F5 E5 D5 - C5 - . - '
              'A4 - C5 - E5 - C5 - D5 - F5 E5 D5 - B4 - C5 - E5 D5 C5 - A4 - G4 - B4 - C5 - . -',
        'C3 - G3 - C3 - G3 - F3 - C4 - G3 - D3 - C3 - G3 - E3 - C3 - F3 - G3 - C3 - G3 - '
        'A3 - E3 - A3 - E3 - D3 - A3 - G3 - D3 - A3 - E3 - F3 - C3 - G3 - G3 - C3 - C3 -'),
    'home': lambda: tune(
        0.36, 'E5 - G5 C5 - - D5 - F5 B4 - - C5 - E5 A4 - - B4 - D5 G4 - - '
              'A4 - C5 F5 - E5 D5 - - B4 - - C5 - E5 D5 - B4 C5 - - . - -',
        'C3 G3 C4 E3 G3 C4 G3 B3 D4 G3 B3 D4 A3 C4 E4 A3 C4 E4 G3 B3 D4 G3 B3 D4 '
        'F3 A3 C4 F3 A3 C4 G3 B3 D4 G3 B3 D4 C3 G3 C4 G3 B3 D4 C3 G3 C4 C3 G3 C4', soft=1),
    'march': lambda: tune(
        0.24, 'A4 - A4 C5 E5 - D5 C5 B4 - B4 D5 E5 - - - A4 - A4 C5 E5 - A5 G5 E5 - D5 B4 A4 - - - '
              'C5 - C5 E5 G5 - F5 E5 D5 - D5 F5 A5 - - - E5 - D5 C5 B4 - C5 D5 C5 - B4 - A4 - - -',
        'A2 - E3 - A2 - E3 - E3 - B3 - E3 - B3 - A2 - E3 - A2 - E3 - E3 - B3 - A2 - E3 - '
        'C3 - G3 - C3 - G3 - D3 - A3 - D3 - A3 - A2 - E3 - E3 - B3 - E3 - E3 - A2 - A2 -', (0, 4, 6), 0.4),
}

os.makedirs(TARGET, exist_ok=True)
for name in sys.argv[1:] or SOUNDS:
    random.seed(7)  # so each is the same, alone or with the others
    samples = SOUNDS[name]()
    peak = max(1.0, max(abs(s) for s in samples))
    with wave.open(name + '.wav', 'wb') as out:
        out.setnchannels(1), out.setsampwidth(2), out.setframerate(RATE)
        out.writeframes(array.array('h', (int(s / peak * 30000) for s in samples)).tobytes())
    subprocess.run(['oggenc', '-Q', '-q', '1', '-s', '1', '-o', os.path.join(TARGET, name + '.ogg'), name + '.wav'], check=True)
    os.remove(name + '.wav')
