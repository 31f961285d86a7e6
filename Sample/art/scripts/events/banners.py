"""Draws the pictures of the listed events, 720 x 300, from pictures that exist: python3 banners.py."""
import os
import re

ART = os.path.join(os.path.dirname(__file__), "..", "..")
SKY = {
    "day": ("#bfe3f2", "#fff1cf", "#9cc069", "#7ea651"),
    "dusk": ("#f3b27a", "#ffe2ae", "#a9934f", "#8a7440"),
    "night": ("#3c4a78", "#8d87b8", "#556b4a", "#41563a"),
    "sand": ("#f7d8a0", "#fff0cc", "#e2b56a", "#c99749"),
}
# name: sky, then pictures with their x, y and size
BANNERS = {
    "county_quiz": ("day", [("icons/scroll", 60, 90, 170), ("icons/quiz", 265, 50, 190), ("icons/book", 490, 100, 160)]),
    "uncle_boulder": ("dusk", [("people/boss_giant_idle", 240, 20, 250), ("icons/tree", 60, 130, 130), ("icons/tree", 540, 140, 120)]),
    "emperor_war": ("dusk", [("map/throne_castle", 250, 30, 220), ("icons/crown", 148, 96, 100), ("icons/banner", 476, 86, 104)]),
    "knights_at_the_gate": ("night", [("icons/gate", 276, 70, 168), ("icons/wolf_knight", 90, 100, 134), ("icons/wolf_knight", 496, 100, 134)]),
    "camel_weeks": ("sand", [("icons/camel", 60, 80, 190), ("icons/camel", 290, 110, 150), ("icons/camel", 500, 70, 180)]),
    "kings_road": ("day", [("icons/castle", 470, 40, 200), ("icons/flag", 60, 110, 130), ("icons/crown", 260, 70, 150)]),
    "swap_stall": ("day", [("icons/shop", 250, 40, 220), ("icons/ticket", 80, 120, 130), ("icons/chest", 510, 110, 140)]),
    "league_war": ("dusk", [("icons/sword", 90, 84, 140), ("icons/league", 280, 70, 160), ("icons/shield", 490, 84, 140)]),
    "weather_war_1": ("day", [("icons/sword", 195, 88, 135), ("icons/league", 345, 70, 160)]),
    "weather_war_2": ("dusk", [("icons/sword", 195, 88, 135), ("icons/league", 345, 70, 160)]),
    "weather_war_3": ("night", [("icons/sword", 195, 88, 135), ("icons/league", 345, 70, 160)]),
    "weather_war_4": ("sand", [("icons/sword", 195, 88, 135), ("icons/league", 345, 70, 160)]),
    "holy_places": ("night", [("map/ruins", 250, 40, 220), ("icons/bell", 90, 100, 130), ("map/holy_monster", 500, 80, 160)]),
    "busy_weeks": ("day", [("icons/calendar", 270, 50, 180), ("icons/pickaxe", 90, 110, 130), ("icons/saw", 510, 110, 130)]),
    "giant_on_the_road": ("sand", [("map/boss", 230, 20, 260), ("icons/spear", 80, 90, 140), ("icons/bow", 520, 90, 140)]),
    "fastest_builder": ("day", [("icons/hammer", 70, 90, 160), ("icons/builder_busy", 270, 50, 190), ("icons/blueprint", 500, 100, 150)]),
    "penny_throne": ("dusk", [("map/throne_castle", 240, 20, 240), ("icons/gold", 100, 130, 110), ("icons/gold", 510, 130, 110)]),
    "guest_from_the_sand": ("sand", [("map/anubis", 240, 20, 240), ("icons/moon", 80, 40, 120), ("icons/torch", 530, 110, 130)]),
    "all_hands": ("day", [("icons/league", 270, 40, 200), ("icons/hammer", 90, 110, 140), ("icons/wheat", 510, 100, 150)]),
    "war_of_kings": ("dusk", [("icons/trophy", 270, 40, 200), ("icons/castle", 60, 90, 170), ("icons/castle", 500, 90, 170)]),
    "grand_expedition": ("sand", [("icons/map", 260, 60, 200), ("icons/banner", 90, 80, 150), ("icons/flag", 510, 80, 150)]),
    "uninvited_uncles": ("dusk", [("people/enemy_lord", 260, 50, 200), ("icons/kitchen_pot", 90, 110, 140), ("icons/tent", 500, 100, 150)]),
}


def picture(name, number, x, y, size):
    with open(os.path.join(ART, name + ".svg")) as file:
        text = file.read()
    width, height = map(float, re.search(r'viewBox="0 0 ([\d.]+) ([\d.]+)"', text).groups())
    body = re.sub(r"^.*?<svg[^>]*>|</svg>\s*$", "", text, flags=re.S)
    for gradient in set(re.findall(r'id="([^"]+)"', body)):
        body = body.replace(f'id="{gradient}"', f'id="{gradient}_{number}"').replace(f"url(#{gradient})", f"url(#{gradient}_{number})")
    return f'<g transform="translate({x} {y}) scale({size / max(width, height):.4f})">{body}</g>'


def main():
    for name, (sky, pictures) in BANNERS.items():
        top, low, hill, ground = SKY[sky]
        parts = [picture(each[0], i, *each[1:]) for i, each in enumerate(pictures)]
        with open(os.path.join(ART, "events", name + ".svg"), "w") as file:
            file.write(
                f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 720 300"><defs><linearGradient id="sky" x1="0%" y1="0%" x2="0%" y2="100%">'
                f'<stop offset="0" stop-color="{top}"/><stop offset="1" stop-color="{low}"/></linearGradient></defs>\n'
                f'<rect x="0" y="0" width="720" height="300" rx="18" fill="url(#sky)"/>\n'
                f'<path d="M0 210Q140 150 300 200Q470 250 720 180V282Q720 300 702 300H18Q0 300 0 282Z" fill="{hill}"/>\n'
                f'<path d="M0 258Q200 224 400 256Q560 280 720 246V282Q720 300 702 300H18Q0 300 0 282Z" fill="{ground}"/>\n'
                + "\n".join(parts) + '\n<rect x="2" y="2" width="716" height="296" rx="18" fill="none" stroke="#3b2a1a" stroke-width="4"/></svg>\n')


main()
