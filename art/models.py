#!/usr/bin/env python3
"""Builds the figures of content/Actors from balls, boxes and cones. The results are committed.

A figure stands on the origin and looks along +z. The light is painted into its colours.
"""
import json
import math
import pathlib

ACTORS = pathlib.Path(__file__).resolve().parent.parent / "content/Actors"
HIPS, BODY, HEAD, ARM, LEG = 0, 1, 2, 4, 6  # as Biped.object lists them; the left ones come before


def unit(v):
    length = math.hypot(*v) or 1
    return [x / length for x in v]


def cross(a, b):
    return [a[i - 2] * b[i - 1] - a[i - 1] * b[i - 2] for i in range(3)]


class Figure:
    """What lies right of the middle comes on the left, too, unless it is `single`."""

    def __init__(self, name, about, hips=0.42, neck=0.78, shoulder=(0.17, 0.72), stance=0.075,
                 width=0.6, controller=None):
        self.__dict__.update(locals())
        self.mesh = {key: [] for key in "positions normals colors triangles bones weights".split()}

    def surface(self, bone, color, rows, single):
        """Rows of (point, normal), each as long as the first."""
        mesh, width = self.mesh, len(rows[0])
        isAside = sum(point[0] for row in rows for point, _ in row) > 1e-3
        for side in (1, -1) if isAside and not single else (1,):
            first = len(mesh["positions"]) // 3
            for (x, y, z), normal in (vertex for row in rows for vertex in row):
                nx, ny, nz = unit(normal)
                light = 0.76 + 0.24 * ny + 0.1 * nz
                mesh["positions"] += [round(v, 3) for v in (x * side, y, z)]
                mesh["normals"] += [round(v, 1) for v in (nx * side, ny, nz)]
                mesh["colors"] += [min(255, round(c * light)) for c in bytes.fromhex(color)] + [255]
                mesh["bones"] += [bone - (side < 0 and bone in (ARM, LEG)), 0, 0, 0]
                mesh["weights"] += [1, 0, 0, 0]
            for row in range(len(rows) - 1):
                for i in range(width):
                    a, b = first + row * width + i, first + row * width + (i + 1) % width
                    mesh["triangles"] += [a, b, a + width, b, b + width, a + width][::side]

    def ball(self, bone, color, center, radii, single=False):
        radii = radii if isinstance(radii, tuple) else (radii,) * 3
        around, down = (10, 6) if max(radii) > 0.12 else (6, 4)

        def vertex(up, turn):
            way = math.sin(up) * math.cos(turn), math.cos(up), math.sin(up) * math.sin(turn)
            return ([c + w * r for c, w, r in zip(center, way, radii)],
                    [w / r for w, r in zip(way, radii)])

        rows = [[vertex(math.pi * i / down, math.tau * j / around) for j in range(around)]
                for i in range(down + 1)]
        self.surface(bone, color, rows, single)

    def cone(self, bone, color, start, end, radius, tip=0.0, single=False, sides=6):
        axis = unit([b - a for a, b in zip(start, end)])
        u = unit(cross(axis, (1, 0, 0) if abs(axis[0]) < 0.9 else (0, 1, 0)))
        v = cross(u, axis)
        turns = [math.tau * (i + 0.5) / sides for i in range(sides)]
        ways = [[a * math.cos(t) + b * math.sin(t) for a, b in zip(u, v)] for t in turns]

        def ring(at, size, normal=None):
            return [([p + w * size for p, w in zip(at, way)], normal or way) for way in ways]

        rows = [ring(start, 0, [-a for a in axis]), ring(start, radius), ring(end, tip)]
        self.surface(bone, color, rows + [ring(end, tip, axis), ring(end, 0, axis)] * (tip > 0), single)

    def rod(self, bone, color, start, end, radius, **more):
        self.cone(bone, color, start, end, radius, radius, **more)

    def box(self, bone, color, start, end, side, **more):
        self.rod(bone, color, start, end, side / math.sqrt(2), sides=4, **more)

    def eyes(self, color, center, radius, pupil="161a22"):
        x, y, z = center
        self.ball(HEAD, color, center, radius)
        self.ball(HEAD, pupil, (x, y + radius * 0.2, z + radius * 0.65), radius * 0.5)

    def __enter__(self):
        return self

    def write_mesh(self):
        mesh = f"Models/{self.name.lower()}.mesh"
        lists = (f'"{key}":{json.dumps(row, separators=",:")}' for key, row in self.mesh.items())
        (ACTORS / mesh).write_text("{\n" + ",\n".join(lists) + "\n}\n")
        return mesh

    def __exit__(self, *_):
        mesh = self.write_mesh()
        spine, (reach, arms) = self.hips + 0.06, self.shoulder
        joints = {"Pelvis": (0, self.hips), "Head": (0, self.neck - spine),
                  "L Arm": (-reach, arms - spine), "R Arm": (reach, arms - spine),
                  "L Leg": (-self.stance, -0.04), "R Leg": (self.stance, -0.04)}
        pelvis = "Bip001/Bip001 Pelvis"
        paths = {"Pelvis": "Bip001", "L Leg": pelvis, "R Leg": pelvis}
        parts = [f'"Mesh": {{"SkinnedMeshRenderer": {{"shape": "Assets/Actors/{mesh}"}}}}',
                 f'"Collider": {{"BoxCollider": {{"size": [{self.width}, 1, 1]}}}}']
        parts += [f'"{paths.get(joint, pelvis + "/Bip001 Spine")}/Bip001 {joint}": '
                  f'{{"position": [{x}, {round(y, 3)}, 0]}}' for joint, (x, y) in joints.items()]
        animator = f'\n  "Animator": {{"controller": "Assets/Actors/Models/{self.controller}.controller"}},'
        (ACTORS / f"Tovu/Model/{self.name}.object").write_text(
            f'// {self.about} Made by art/models.py.\n{{\n  "include": "Assets/Actors/Models/Biped.object",'
            + animator * bool(self.controller) + '\n  "children": {\n    ' + ",\n    ".join(parts) + "\n  }\n}\n")


def person(f, skin, top, trousers, boots):
    f.ball(BODY, top, (0, 0.59, 0), (0.16, 0.21, 0.125))
    f.ball(HIPS, trousers, (0, 0.42, 0), (0.145, 0.09, 0.115))
    f.cone(LEG, trousers, (0.075, 0.42, 0), (0.08, 0.1, 0), 0.07, 0.052)
    f.ball(LEG, boots, (0.08, 0.06, 0.03), (0.065, 0.07, 0.105))
    f.ball(HEAD, skin, (0, 0.96, 0.01), (0.2, 0.195, 0.19))


with Figure("Heroine", "A scout with a pony tail.") as f:
    person(f, "f6cfae", "3f9c9a", "4b4660", "6b4630")
    f.cone(ARM, "3f9c9a", (0.16, 0.73, 0), (0.235, 0.48, 0.02), 0.058, 0.042)
    f.ball(ARM, "f6cfae", (0.245, 0.44, 0.03), 0.05)
    f.ball(BODY, "f2b632", (0, 0.77, 0.01), (0.15, 0.05, 0.135))
    f.box(BODY, "8a6240", (0, 0.48, -0.15), (0, 0.7, -0.15), 0.17)
    f.ball(HEAD, "a8492c", (0, 1.02, -0.045), (0.222, 0.195, 0.205))
    f.ball(HEAD, "a8492c", (0.17, 0.92, 0.05), (0.05, 0.13, 0.07))
    f.ball(HEAD, "a8492c", (0, 0.94, -0.31), (0.085, 0.21, 0.09))
    f.ball(HEAD, "f2b632", (0, 1.11, -0.24), 0.055)
    f.ball(HEAD, "23303c", (0.075, 0.94, 0.18), (0.026, 0.04, 0.02))

with Figure("Walker", "One of the dead who did not stay down.") as f:
    person(f, "93b56c", "7a6a9a", "4d5568", "3a332e")
    f.cone(ARM, "7a6a9a", (0.17, 0.72, 0), (0.2, 0.64, 0.17), 0.065, 0.055)
    f.cone(ARM, "93b56c", (0.2, 0.64, 0.17), (0.19, 0.6, 0.36), 0.042, 0.05)
    f.eyes("fff3b0", (0.08, 0.98, 0.165), 0.055, "a02020")
    f.ball(HEAD, "4a1f24", (0, 0.86, 0.16), (0.08, 0.035, 0.04))
    f.ball(HEAD, "e58a9a", (0.07, 1.11, -0.01), (0.1, 0.06, 0.11), single=True)

with Figure("Spitter", "A flower that spits acid.", 0.1, 0.55, (0.06, 0.25), width=0.75) as f:
    f.ball(HIPS, "5d4631", (0, 0.02, 0), (0.3, 0.08, 0.3))
    f.cone(BODY, "4f9a3c", (0, 0.05, 0), (0, 0.65, 0), 0.09, 0.06)
    f.ball(ARM, "63b846", (0.24, 0.26, 0), (0.21, 0.035, 0.12))
    f.ball(HEAD, "b04fc4", (0, 0.8, 0.03), (0.27, 0.25, 0.28))
    f.rod(HEAD, "e58ae0", (0, 0.82, 0.2), (0, 0.86, 0.36), 0.17, sides=8)
    f.ball(HEAD, "b6f04a", (0, 0.865, 0.36), (0.115, 0.115, 0.03))
    for x, y in (0, 0.42), (0.3, 0.3), (0.42, 0), (0.28, -0.28):
        f.cone(HEAD, "f6d24a", (x * 0.4, 0.8 + y * 0.4, -0.05), (x, 0.8 + y, -0.1), 0.11)


def dog(f, coat, belly, eyes):
    f.ball(HIPS, coat, (0, 0.38, -0.06), (0.19, 0.18, 0.33))
    f.ball(HEAD, coat, (0, 0.6, 0.27), (0.2, 0.18, 0.19))
    f.ball(HEAD, belly, (0, 0.54, 0.44), (0.1, 0.08, 0.12))
    f.ball(HEAD, "161a22", (0, 0.58, 0.55), 0.035)
    f.cone(HEAD, coat, (0.11, 0.72, 0.23), (0.17, 0.92, 0.2), 0.075)
    f.eyes(eyes, (0.09, 0.66, 0.41), 0.042)
    f.cone(HIPS, belly, (0, 0.44, -0.34), (0, 0.68, -0.5), 0.07, 0.02)
    for z in 0.14, -0.24:
        f.cone(LEG, coat, (0.12, 0.32, z), (0.13, 0.04, z), 0.07, 0.05)
        f.ball(LEG, belly, (0.13, 0.04, z + 0.02), (0.06, 0.045, 0.075))


with Figure("Hound", "A dog that the plague has made fast.", 0.34, 0.5, width=0.75) as f:
    dog(f, "9c4038", "d9a58a", "ffe14a")
    for z in 0.05, -0.1, -0.25:
        f.cone(HIPS, "f1e6cf", (0, 0.5, z), (0, 0.74, z - 0.08), 0.06)

with Figure("Puppy", "The survivors' best friend.", 0.34, 0.5) as f:
    dog(f, "e2a04c", "fff1dc", "ffffff")
    f.ball(HEAD, "d8403a", (0, 0.47, 0.22), (0.19, 0.05, 0.17))

with Figure("Turret", "A sentry gun that nobody has switched off.", 0.1, 0.45, width=0.8) as f:
    f.cone(HIPS, "46525e", (0, 0, 0), (0, 0.2, 0), 0.38, 0.28, sides=8)
    f.rod(HIPS, "f2b632", (0, 0.2, 0), (0, 0.27, 0), 0.24, sides=8)
    f.rod(BODY, "2f3942", (0, 0.25, 0), (0, 0.5, 0), 0.1)
    f.ball(HEAD, "a9b8c4", (0, 0.62, 0), (0.28, 0.22, 0.28))
    f.rod(HEAD, "2f3942", (0.13, 0.56, 0.15), (0.13, 0.56, 0.52), 0.055)
    f.ball(HEAD, "ff4a3a", (0, 0.73, 0.21), 0.08)

with Figure("Slime", "What has leaked from the tanks.", 0.02, 0.1, width=0.85) as f:
    f.ball(BODY, "49c6d8", (0, 0.3, 0), (0.42, 0.36, 0.4))
    f.ball(BODY, "39a8c0", (0, 0.07, 0), (0.48, 0.1, 0.46))
    f.ball(BODY, "49c6d8", (0, 0.64, -0.04), (0.12, 0.14, 0.12))
    f.eyes("ffffff", (0.14, 0.44, 0.31), 0.085)
    f.ball(HEAD, "17505e", (0, 0.28, 0.385), (0.1, 0.04, 0.03))

with Figure("Worm", "It travels below the ground.", 0.05, 0.6, controller="burrower") as f:
    f.cone(HIPS, "6b5238", (0, 0, 0), (0, 0.1, 0), 0.4, 0.26, sides=8)
    for i, color in enumerate(["d98a6a", "e8a582"] * 2):
        f.ball(BODY, color, (0, 0.16 + i * 0.16, i * i * 0.008), (0.21, 0.13, 0.21))
    f.ball(HEAD, "c9644e", (0, 0.82, 0.12), (0.24, 0.2, 0.25))
    f.cone(HEAD, "f1e6cf", (0.15, 0.76, 0.28), (0.06, 0.72, 0.52), 0.06)
    f.eyes("ffe14a", (0.1, 0.92, 0.3), 0.05)

with Figure("Butcher", "The lord of the streets.", 0.3, 0.85, (0.36, 0.76), 0.17, 0.95) as f:
    f.ball(BODY, "c98f7a", (0, 0.58, 0), (0.39, 0.37, 0.33))
    f.ball(BODY, "e9e2d0", (0, 0.5, 0.13), (0.3, 0.3, 0.24))
    f.ball(BODY, "a82a2a", (0.08, 0.52, 0.345), (0.09, 0.11, 0.03), single=True)
    f.cone(LEG, "3e4452", (0.17, 0.32, 0), (0.19, 0.06, 0), 0.14, 0.11)
    f.ball(LEG, "2a2622", (0.19, 0.05, 0.05), (0.12, 0.07, 0.16))
    f.cone(ARM, "c98f7a", (0.36, 0.76, 0), (0.5, 0.42, 0.06), 0.13, 0.1)
    f.ball(ARM, "56606c", (0.38, 0.82, 0), (0.17, 0.12, 0.17))
    f.cone(ARM, "f1e6cf", (0.42, 0.88, 0), (0.54, 1.08, 0), 0.06)
    f.ball(ARM, "a8705e", (0.51, 0.38, 0.07), 0.115)
    f.rod(ARM, "5a3c26", (0.51, 0.38, 0), (0.51, 0.38, 0.32), 0.035, single=True)
    f.ball(ARM, "cfd8e0", (0.51, 0.33, 0.5), (0.03, 0.17, 0.26), single=True)
    f.ball(HEAD, "8c2f2f", (0, 1.0, 0.08), (0.19, 0.19, 0.19))
    f.eyes("ffe14a", (0.075, 1.03, 0.24), 0.042)
    f.cone(HEAD, "f1e6cf", (0.09, 0.9, 0.23), (0.12, 1.0, 0.31), 0.03)

with Figure("Spider", "The mother of the forest's brood.", 0.34, 0.42, (0.12, 0.36), 0.1, 1.0) as f:
    f.ball(BODY, "4a3568", (0, 0.52, -0.3), (0.35, 0.31, 0.38))
    f.ball(BODY, "b6f04a", (0, 0.8, -0.28), (0.1, 0.05, 0.2))
    f.ball(BODY, "b6f04a", (0.2, 0.74, -0.3), 0.06)
    f.ball(HEAD, "654a8c", (0, 0.42, 0.16), (0.23, 0.19, 0.23))
    f.eyes("ff4a3a", (0.08, 0.52, 0.33), 0.055, "ffd0a0")
    f.cone(HEAD, "f1e6cf", (0.09, 0.36, 0.34), (0.04, 0.22, 0.48), 0.045)
    for bone, z in (ARM, 0.42), (LEG, 0.15), (HIPS, -0.12), (LEG, -0.38):
        f.cone(bone, "392850", (0.15, 0.38, z * 0.3), (0.46, 0.6, z * 0.9), 0.05, 0.045)
        f.cone(bone, "8a68b8", (0.46, 0.6, z * 0.9), (0.62, 0, z * 1.3), 0.05, 0.012)

with Figure("Jailer", "The machine that guards the laboratory.", 0.42, 0.88, (0.33, 0.78), 0.16, 0.9) as f:
    f.box(BODY, "8fa1b0", (0, 0.46, 0), (0, 0.9, 0), 0.48)
    f.ball(BODY, "52e6ff", (0, 0.7, 0.24), (0.11, 0.11, 0.04))
    f.rod(BODY, "e2762e", (0.14, 0.6, -0.3), (0.14, 1.08, -0.3), 0.085)
    f.box(LEG, "46525e", (0.16, 0.46, 0), (0.16, 0.1, 0), 0.15)
    f.box(LEG, "e2762e", (0.17, 0.08, -0.1), (0.17, 0.08, 0.2), 0.18)
    f.ball(ARM, "e2762e", (0.36, 0.82, 0), 0.16)
    f.cone(ARM, "46525e", (0.39, 0.76, 0), (0.43, 0.36, 0.06), 0.08, 0.12)
    f.ball(HEAD, "c4d0da", (0, 0.98, 0.03), (0.18, 0.15, 0.18))
    f.ball(HEAD, "ff4a3a", (0, 1.0, 0.17), (0.12, 0.04, 0.05))

with Figure("Drone", "A flying helper.", 0.6, 0.62) as f:
    f.ball(HEAD, "e9eef2", (0, 0.62, 0), (0.24, 0.2, 0.24))
    f.eyes("52e6ff", (0, 0.66, 0.17), 0.1)
    f.rod(HEAD, "46525e", (0.2, 0.66, 0), (0.4, 0.76, 0), 0.03)
    f.rod(HEAD, "3d6fa5", (0.4, 0.77, 0), (0.4, 0.8, 0), 0.17, sides=10)
    f.rod(HEAD, "46525e", (0, 0.42, 0), (0, 0.42, 0.26), 0.04)

with Figure("Owl", "It sees what creeps up at night.", 0.16, 0.5, (0.22, 0.48), 0.09) as f:
    f.ball(BODY, "8a78c4", (0, 0.36, 0), (0.24, 0.28, 0.22))
    f.ball(BODY, "efe6ff", (0, 0.32, 0.1), (0.17, 0.2, 0.14))
    f.ball(ARM, "5f4f9a", (0.25, 0.35, -0.02), (0.06, 0.2, 0.15))
    f.cone(LEG, "f2b632", (0.09, 0.14, 0), (0.1, 0, 0.05), 0.03, 0.06)
    f.ball(HEAD, "8a78c4", (0, 0.7, 0.02), (0.26, 0.21, 0.22))
    f.cone(HEAD, "5f4f9a", (0.15, 0.84, 0), (0.26, 1.02, 0), 0.07)
    f.eyes("ffe14a", (0.105, 0.73, 0.18), 0.085)
    f.cone(HEAD, "f2b632", (0, 0.67, 0.21), (0, 0.6, 0.33), 0.045)

with Figure("Chest", "What a cleared room leaves behind.", 0.02, 0.1, width=0.8) as f:
    f.box(BODY, "a8672f", (-0.36, 0.24, 0), (0.36, 0.24, 0), 0.48)
    f.rod(BODY, "c27f3c", (-0.36, 0.46, 0), (0.36, 0.46, 0), 0.25, sides=10)
    f.box(BODY, "ffd24a", (0.22, 0.24, 0), (0.3, 0.24, 0), 0.51)
    f.rod(BODY, "ffd24a", (0.22, 0.46, 0), (0.3, 0.46, 0), 0.27, sides=10)
    f.ball(BODY, "ffd24a", (0, 0.42, 0.26), (0.07, 0.09, 0.04))


class Held(Figure):
    """A weapon around the hand that holds it. Its name ends in its kind."""

    def __exit__(self, *_):
        mesh = self.write_mesh()
        (ACTORS / f"Tovu/Model/{self.name}.object").write_text(
            f'// {self.about} Made by art/models.py.\n{{\n  "include": "Assets/Actors/Tovu/Model/Crossbow_Nu.object",\n'
            f'  "children": {{"Mesh": {{"SkinnedMeshRenderer": {{"shape": "Assets/Actors/{mesh}"}}}}}}\n}}\n')


for gold, stock, steel, tube in ("", "8a5a34", "8794a1", "5f8a55"), ("Gold", "f2b632", "ffe9a3", "f2b632"):
    with Held(gold + "Shotgun_SanDan", "Two barrels.") as f:
        f.box(HIPS, stock, (0, -0.03, -0.18), (0, 0, 0.24), 0.065)
        f.rod(HIPS, steel, (0.02, 0.035, 0), (0.02, 0.035, 0.46), 0.022)
    with Held(gold + "Pistol_ShouQiang", "A pistol.") as f:
        f.box(HIPS, stock, (0, -0.08, -0.02), (0, 0.05, 0), 0.05)
        f.box(HIPS, steel, (0, 0.065, -0.04), (0, 0.065, 0.2), 0.055)
    with Held(gold + "Rocket_HuoJian", "A rocket in its tube.") as f:
        f.box(HIPS, steel, (0, -0.05, 0), (0, 0.06, 0), 0.045)
        f.cone(HIPS, tube, (0, 0.1, -0.26), (0, 0.1, 0.28), 0.07, 0.055, sides=8)
        f.cone(HIPS, "f2564e", (0, 0.1, 0.28), (0, 0.1, 0.48), 0.085, sides=8)

with Held("GoldCrossbow_Nu", "A crossbow of gold.") as f:
    f.box(HIPS, "f2b632", (0, 0, -0.16), (0, 0, 0.3), 0.06)
    f.cone(HIPS, "ffe9a3", (0, 0.02, 0.26), (0.24, 0.02, 0.14), 0.032, 0.012)
    f.cone(HIPS, "f2564e", (0, 0.045, 0.1), (0, 0.045, 0.4), 0.02)


def cowboy_hat(f):
    f.cone(HEAD, "c9965c", (0, 1.08, -0.01), (0, 1.11, -0.01), 0.37, 0.33, sides=10)
    f.rod(HEAD, "d13e34", (0, 1.1, -0.01), (0, 1.16, -0.01), 0.215, sides=10)
    f.cone(HEAD, "b07c48", (0, 1.16, -0.01), (0, 1.3, -0.01), 0.205, 0.16, sides=10)


def fire_helmet(f):
    f.cone(HEAD, "c93a34", (0, 1.05, -0.03), (0, 1.09, -0.03), 0.31, 0.25, sides=10)
    f.ball(HEAD, "f2564e", (0, 1.1, -0.02), (0.24, 0.17, 0.24))
    f.ball(HEAD, "f2b632", (0, 1.16, 0.2), (0.06, 0.07, 0.03))
    f.rod(BODY, "e9eef2", (0.06, 0.44, -0.17), (0.06, 0.76, -0.17), 0.06)


def crown(f):
    f.rod(HEAD, "f2b632", (0, 1.12, -0.02), (0, 1.22, -0.02), 0.19, sides=10)
    for x, z in (0, 0.13), (0.13, 0.05), (0.1, -0.13):
        f.cone(HEAD, "ffd866", (x, 1.22, z), (x * 1.2, 1.35, z * 1.2), 0.055)
    f.cone(BODY, "b3262e", (0, 0.16, -0.16), (0, 0.76, -0.08), 0.2, 0.1)


for names, about, top, trousers, trim, hat in (
        (("Cowboy", "Cowgirl"), "The hero in a broad hat.", "a9713c", "3d6fa5", "d13e34", cowboy_hat),
        (("Fireman", "Firewoman"), "The hero, dressed against fire.", "e2862e", "3a424e", "f6f06a", fire_helmet),
        (("King", "Queen"), "The hero with a crown.", "6f47b0", "2f2a44", "f4f0e6", crown)):
    for name, hair in zip(names, ("5a3c26", "a8492c")):
        with Figure(name, about) as f:
            person(f, "f6cfae", top, trousers, "4a3424")
            f.cone(ARM, top, (0.16, 0.73, 0), (0.235, 0.48, 0.02), 0.058, 0.042)
            f.ball(ARM, "f6cfae", (0.245, 0.44, 0.03), 0.05)
            f.ball(BODY, trim, (0, 0.77, 0.01), (0.15, 0.05, 0.135))
            f.ball(HEAD, hair, (0, 1.0, -0.045), (0.215, 0.18, 0.2))
            f.ball(HEAD, "23303c", (0.075, 0.94, 0.18), (0.026, 0.04, 0.02))
            if name == names[1]:
                f.ball(HEAD, hair, (0.19, 0.84, -0.02), (0.06, 0.19, 0.08))
            hat(f)


def machine(f, paint, steel, light):
    f.ball(HIPS, steel, (0, 0.42, 0), (0.17, 0.08, 0.12))
    f.box(BODY, paint, (-0.21, 0.63, 0), (0.21, 0.63, 0), 0.31)
    f.ball(BODY, light, (0, 0.64, 0.155), (0.07, 0.07, 0.03))
    f.box(HEAD, paint, (-0.18, 0.96, 0), (0.18, 0.96, 0), 0.29)
    f.box(HEAD, "16202a", (-0.14, 0.96, 0.1), (0.14, 0.96, 0.1), 0.12)
    f.ball(HEAD, light, (0.07, 0.96, 0.16), 0.036)
    f.ball(ARM, steel, (0.28, 0.73, 0), 0.105)
    f.box(ARM, paint, (0.29, 0.68, 0), (0.31, 0.42, 0.02), 0.12)
    f.rod(ARM, steel, (0.31, 0.44, 0), (0.31, 0.44, 0.3), 0.05, single=True)
    f.box(LEG, paint, (0.11, 0.4, 0), (0.11, 0.08, 0), 0.13)
    f.box(LEG, steel, (0.11, 0.07, -0.09), (0.11, 0.07, 0.17), 0.15)


with Figure("Scavenger", "A machine made of what was found.", shoulder=(0.28, 0.73), stance=0.11) as f:
    machine(f, "e0a63c", "6f8090", "7dff8a")
    f.rod(HEAD, "6f8090", (0.08, 1.1, 0), (0.08, 1.26, 0), 0.012, single=True)
    f.ball(HEAD, "f2564e", (0.08, 1.28, 0), 0.035, single=True)

with Figure("Warden", "A machine with a shield.", shoulder=(0.28, 0.73), stance=0.11) as f:
    machine(f, "5a8fd0", "c5d1db", "5ff0ff")
    f.ball(HEAD, "c5d1db", (0, 1.11, 0), (0.04, 0.09, 0.15))
    f.ball(ARM - 1, "c5d1db", (-0.33, 0.5, 0.12), (0.17, 0.24, 0.04))

with Figure("Ravager", "A machine with horns and cannons.", shoulder=(0.28, 0.73), stance=0.11) as f:
    machine(f, "c9443c", "4a5560", "ffd866")
    f.cone(HEAD, "e6edf2", (0.13, 1.08, 0), (0.24, 1.32, 0), 0.055)
    f.rod(BODY, "c9443c", (0.29, 0.87, -0.16), (0.29, 0.9, 0.26), 0.06)
