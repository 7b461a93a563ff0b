#!/usr/bin/env python3
"""Writes a terrain for each ground and layout, and the grid of where one can walk on it.

The results are committed. The pieces and grounds are templates in content/Battle/Terrain.
"""
import pathlib

CONTENT = pathlib.Path(__file__).resolve().parent.parent / "content"
TILE, LEFT, BOTTOM, COLUMNS, ROWS = 60, 45, 130, 11, 18  # in hundredths of a unit
WIDTH, HEIGHT, CELL = 750, 1460, 10
CLEARANCE = 25  # that ways keep from walls and obstacles

GROUNDS = {"Street": "Crate", "Forest": "Rock", "Lab": "Tank"}  # and what stands on them: #
PIECES = {"~": "Water", "^": "Spikes", "s": "Saw", "m": "Mine"}
OBSTACLES = "#~"
LAYOUTS = {  # the rows from the top, from the fifth one on
    "Open": [],
    "Pillars": ["...........",
                "..##...##..",
                "..#.....#..",
                "...........",
                "...........",
                "...........",
                "..#.....#..",
                "..##...##.."],
    "Ditch": ["...........",
              "...........",
              "...........",
              "~~~~...~~~~",
              "~~~~...~~~~",
              "...........",
              "...........",
              "...........",
              "....###...."],
    "Traps": [".#.......#.",
              "...........",
              "..s........",
              "...........",
              "^^^.....^^^",
              "###.....###",
              "...........",
              "...........",
              ".m.......m."],
}


def pieces(layout):
    """Each one's sign and middle."""
    return [(sign, LEFT + TILE * column + TILE // 2, BOTTOM + TILE * (ROWS - 5 - row) + TILE // 2)
            for row, signs in enumerate(layout) for column, sign in enumerate(signs) if sign != "."]


def template(ground, layout):
    lines = []
    for number, (sign, x, y) in enumerate(pieces(layout), 1):
        piece = PIECES.get(sign, GROUNDS[ground])
        lines.append(f'\n    "{piece}{number}": {{"include": "Assets/Battle/Terrain/{piece}.object", '
                     f'"position": [{x / 100}, {y / 100}, 0]}}')
    children = ',\n  "children": {' + ",".join(lines) + "\n  }" if lines else ""
    return f'// Made by art/terrains.py.\n{{\n  "include": "Assets/Battle/Terrain/{ground}.object"{children}\n}}\n'


def varint(number):
    return bytes([number]) if number < 128 else bytes([number & 127 | 128]) + varint(number >> 7)


def grid(layout):
    obstacles = [(x, y) for sign, x, y in pieces(layout) if sign in OBSTACLES]

    def isFree(x, y):
        return (LEFT + CLEARANCE <= x <= LEFT + TILE * COLUMNS - CLEARANCE
                and BOTTOM + CLEARANCE <= y <= BOTTOM + TILE * ROWS - CLEARANCE
                and all(max(abs(x - a), abs(y - b)) >= TILE / 2 + CLEARANCE for a, b in obstacles))

    cells = [isFree(x, y) for y in range(0, HEIGHT, CELL) for x in range(0, WIDTH, CELL)]
    bits = sum(cell << i for i, cell in enumerate(cells))
    return varint(WIDTH // CELL) + varint(HEIGHT // CELL) + bits.to_bytes((len(cells) + 7) // 8, "little")


def write(path, content):
    (CONTENT / path).parent.mkdir(parents=True, exist_ok=True)
    (CONTENT / path).write_bytes(content)


for ground in GROUNDS:
    for name, layout in LAYOUTS.items():
        write(f"Battle/Tovu/Terrain/{ground}{name}.object", template(ground, layout).encode())
        write(f"Data/Scene/Terrain/{ground}{name}.bytes", grid(layout))
