"""The faces that players send in chat: round, one outline, one light from the upper left."""
from pathlib import Path

OUT = Path(__file__).resolve().parent.parent / 'faces'
INK = '#3b2a1a'
EYES = f'<g fill="{INK}" stroke="none"><ellipse cx="35" cy="42" rx="5" ry="7"/><ellipse cx="61" cy="42" rx="5" ry="7"/></g>'
SHUT = '<path d="M28 43q7 -7 14 0M54 43q7 -7 14 0"/>'
CHEEKS = '<g fill="#e8743c" stroke="none" opacity="0.35"><circle cx="25" cy="55" r="7"/><circle cx="71" cy="55" r="7"/></g>'


def heart(x, y, s):
    return (f'<path transform="translate({x} {y}) scale({s})" fill="#d8434e" stroke-width="2.4" '
            'd="M0 7C-5 -1 -14 -1 -14 -9C-14 -16 -5 -18 0 -10C5 -18 14 -16 14 -9C14 -1 5 -1 0 7Z"/>')


FACES = {
    'smile': ('smile happy glad hello', EYES + CHEEKS + '<path d="M31 57q17 17 34 0"/>'),
    'laugh': ('laugh joy funny haha', SHUT + CHEEKS + '<path d="M29 54h38q-2 22 -19 22t-19 -22z" fill="#7a2a26"/>'
              '<path d="M38 70q10 -8 20 0q-4 6 -10 6t-10 -6z" fill="#e8807a" stroke="none"/>'),
    'love': ('love heart adore', heart(34, 46, 0.9) + heart(62, 46, 0.9) + '<path d="M32 60q16 15 32 0"/>'),
    'soup': ('soup bowl hungry eat', EYES + '<path d="M40 55q8 6 16 0"/>'
             '<path d="M20 66h56q-3 22 -28 22t-28 -22z" fill="#8fb8c9"/><path d="M20 66q28 -9 56 0q-28 8 -56 0z" fill="#e9a23b"/>'),
    'wink': ('wink joke', f'<ellipse cx="35" cy="42" rx="5" ry="7" fill="{INK}" stroke="none"/><path d="M54 43q7 -6 14 0M34 58q16 13 29 -2"/>' + CHEEKS),
    'cool': ('cool glasses proud', '<path d="M20 37h56v6q-2 12 -13 12t-13 -12q-2 -3 -4 0q-2 12 -13 12t-13 -12z" fill="#33241a"/>'
             '<path d="M26 41l5 8M58 41l5 8" stroke="#fff" stroke-width="2.4" opacity="0.6"/><path d="M36 64q14 9 26 -2"/>'),
    'sleepy': ('sleepy tired night bed', '<path d="M28 43q7 6 14 0M54 43q7 6 14 0"/><ellipse cx="48" cy="62" rx="6" ry="7" fill="#7a2a26"/>'
               '<path d="M70 22h12l-12 12h12" stroke-width="4"/>'),
    'cry': ('cry sad tears', EYES + '<path d="M34 67q14 -13 28 0"/><path d="M30 52q-8 12 0 17q8 -5 0 -17z" fill="#79b7dc" stroke-width="2"/>'),
    'angry': ('angry cross furious', EYES + '<path d="M25 30l15 7M71 30l-15 7" stroke-width="4"/><path d="M36 66q12 -9 24 0"/>'),
    'surprised': ('surprised wow oh', '<g fill="#fff"><circle cx="35" cy="41" r="8"/><circle cx="61" cy="41" r="8"/></g>'
                  f'<g fill="{INK}" stroke="none"><circle cx="35" cy="41" r="3.5"/><circle cx="61" cy="41" r="3.5"/></g>'
                  '<ellipse cx="48" cy="65" rx="7" ry="9" fill="#7a2a26"/>'),
    'party': ('party celebrate feast birthday', SHUT + CHEEKS + '<path d="M32 57q16 15 32 0"/>'
              '<path d="M34 17L54 -1L62 20Q48 10 34 17z" fill="#3f7fbf"/><circle cx="54" cy="1" r="4" fill="#f2b93b"/>'),
    'king': ('king crown royal', EYES + '<path d="M33 59q15 12 30 0"/>' + CHEEKS +
             '<path d="M24 24L22 3L36 13L48 -1L60 13L74 3L72 24Q48 15 24 24z" fill="#f2b93b"/><circle cx="48" cy="13" r="3.4" fill="#d8434e"/>'),
}
# how content the people of a hold are: from red and grim to green and glad
MOODS = [('#f0a08a', '#c9452f', EYES + '<path d="M25 30l15 7M71 30l-15 7" stroke-width="4"/><path d="M32 70q16 -16 32 0"/>'),
         ('#ffc88a', '#dd7a2c', EYES + '<path d="M34 67q14 -10 28 0"/>'),
         ('#ffe9a0', '#e3a42e', EYES + '<path d="M34 63h28"/>'),
         ('#dff0a0', '#96b83a', EYES + CHEEKS + '<path d="M32 58q16 14 32 0"/>'),
         ('#c4eca0', '#5da33c', SHUT + CHEEKS + '<path d="M29 54h38q-2 22 -19 22t-19 -22z" fill="#7a2a26"/>')]


def main():
    OUT.mkdir(exist_ok=True)
    for name, (_, inside) in FACES.items():
        (OUT / f'{name}.svg').write_text(
            '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 -6 96 102"><defs><linearGradient id="f" gradientUnits="userSpaceOnUse" x1="30" y1="12" x2="60" y2="92">'
            '<stop offset="0" stop-color="#ffe9a0"/><stop offset="0.6" stop-color="#f9c94e"/><stop offset="1" stop-color="#e39a2e"/>'
            f'</linearGradient></defs><g fill="none" stroke="{INK}" stroke-width="3.4" stroke-linejoin="round" stroke-linecap="round">\n'
            f'<circle cx="48" cy="52" r="40" fill="url(#f)"/>{inside}\n</g></svg>\n')
    for i, (light, dark, inside) in enumerate(MOODS, 1):
        (OUT / f'happy_{i}.svg').write_text(
            '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 -6 96 102"><defs><linearGradient id="f" gradientUnits="userSpaceOnUse" x1="30" y1="12" x2="60" y2="92">'
            f'<stop offset="0" stop-color="{light}"/><stop offset="1" stop-color="{dark}"/>'
            f'</linearGradient></defs><g fill="none" stroke="{INK}" stroke-width="3.4" stroke-linejoin="round" stroke-linecap="round">\n'
            f'<circle cx="48" cy="52" r="40" fill="url(#f)"/>{inside}\n</g></svg>\n')
    (OUT / 'index.txt').write_text(''.join(f'{name}\t{words}\n' for name, (words, _) in FACES.items()) + ''.join(f'happy_{i}\n' for i in range(1, 6)))


main()
