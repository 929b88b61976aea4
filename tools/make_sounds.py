#!/usr/bin/env python3
"""Makes the game's sounds and its music from nothing, into content/sounds. Needs sox (Debian's sox and
libsox-fmt-base) to write .ogg files.

    make_sounds.py [name...]

All of it stays in C major, so that what sounds at the same time agrees with the music.
"""

import cmath
import math
import random
import subprocess
import sys
import wave
from array import array
from itertools import accumulate, repeat
from operator import mul
from pathlib import Path

FOLDER = Path(__file__).resolve().parents[1] / "content" / "sounds"
RATE = 44100
NOTES = {name: i for i, name in enumerate(("C", "C#", "D", "D#", "E", "F", "F#", "G", "G#", "A", "A#", "B"))}


def pitch(note):
    """"A4" is 440 hertz."""
    return 440 * 2 ** ((NOTES[note[:-1]] - 9) / 12 + int(note[-1]) - 4)


class Sound:
    """Samples between about -1 and 1. What reaches past the end of a loop goes on at its beginning."""

    def __init__(self, seconds, loop=False):
        self.samples = [0.0] * round(seconds * RATE)
        self.loop = loop

    def add(self, at, voice, volume=1.0):
        samples, start = self.samples, round(at * RATE)
        if start + len(voice) > len(samples) and not self.loop:
            voice = voice[:max(0, len(samples) - start)]
        for i, value in enumerate(voice, start):
            samples[i % len(samples)] += value * volume
        return self

    def room(self, amount=0.25, size=1.0):
        """A few soft echoes."""
        dry = self.samples
        wet = [0.0] * len(dry)
        for seconds, gain in ((.031, .6), (.053, .5), (.083, .42), (.127, .32), (.181, .24), (.257, .16)):
            delay = round(seconds * size * RATE)
            shifted = dry[-delay:] + dry[:-delay] if self.loop else [0.0] * delay + dry[:-delay]
            wet = [a + b * gain for a, b in zip(wet, shifted)]
        wet = soften(wet, 3200)
        self.samples = [a + b * amount for a, b in zip(dry, wet)]
        return self


def ring(frequency, seconds, fade, volume=1.0, attack=0.002):
    """A sine that dies away; fade is the time after which a third is left."""
    count = round(seconds * RATE)
    step = cmath.exp(complex(-1 / (fade * RATE), 2 * math.pi * frequency / RATE))
    tone = [z.imag for z in accumulate(repeat(step, count - 1), mul, initial=complex(volume, 0))]
    return edges(tone, attack, min(.02, seconds / 4))


def edges(tone, attack, release):
    rise, fall = max(1, round(attack * RATE)), max(1, round(release * RATE))
    for i in range(min(rise, len(tone))):
        tone[i] *= i / rise
    for i in range(min(fall, len(tone))):
        tone[-1 - i] *= i / fall
    return tone


def mix(*voices):
    longest = max(len(voice) for voice in voices)
    return [sum(values) for values in zip(*(voice + [0.0] * (longest - len(voice)) for voice in voices))]


def marimba(frequency, volume=1.0, length=1.0):
    return mix(ring(frequency, .9 * length, .22 * length, volume), ring(frequency * 3.93, .25, .045, volume * .28), ring(frequency * 9.2, .08, .012, volume * .1))


def celesta(frequency, volume=1.0, length=1.0):
    return mix(ring(frequency, 1.6 * length, .42 * length, volume * .8), ring(frequency * 2, 1.0 * length, .22 * length, volume * .22),
               ring(frequency * 4.07, .4, .07, volume * .14))


def glide(start, end, seconds, volume=1.0, fade=None, attack=0.004, wobble=0.0, wobbles=0.0):
    count, phase, tone = round(seconds * RATE), 0.0, []
    fade = fade or seconds / 2
    for i in range(count):
        t = i / count
        frequency = start * (end / start) ** t * (1 + wobble * math.sin(2 * math.pi * wobbles * i / RATE))
        phase += 2 * math.pi * frequency / RATE
        tone.append(math.sin(phase) * volume * math.exp(-i / RATE / fade))
    return edges(tone, attack, min(.03, seconds / 4))


def soften(samples, frequency):
    """Takes away what is higher."""
    share, value, out = 1 - math.exp(-2 * math.pi * frequency / RATE), 0.0, []
    for sample in samples:
        value += (sample - value) * share
        out.append(value)
    return out


def air(seconds, low, high, volume=1.0, attack=0.01, fade=None, end=None, seed=1):
    """Noise between two pitches; end moves the upper one while it sounds."""
    dice, count = random.Random(seed), round(seconds * RATE)
    fade = fade or seconds / 2.5
    a = b = 0.0
    low_share = 1 - math.exp(-2 * math.pi * low / RATE)
    tone = []
    for i in range(count):
        if i % 64 == 0:
            top = high * ((end or high) / high) ** (i / count)
            high_share = 1 - math.exp(-2 * math.pi * top / RATE)
        sample = dice.uniform(-1, 1)
        a += (sample - a) * high_share
        b += (a - b) * low_share
        tone.append((a - b) * volume * math.exp(-max(0, i / RATE - attack) / fade))
    return edges(tone, attack, seconds / 4)


def run(sound, notes, start=0.0, step=0.07, voice=celesta, volume=0.5, length=1.0):
    for i, note in enumerate(notes.split()):
        sound.add(start + i * step, voice(pitch(note), volume, length))
    return sound


# --- short sounds -------------------------------------------------------------------------------------------------

def tap():
    return Sound(.16).add(0, glide(720, 520, .09, .5, .03)).add(0, ring(1560, .05, .01, .15))


def button():
    return Sound(.22).add(0, glide(430, 620, .07, .5, .04)).add(.045, marimba(pitch("G5"), .3, .5))


def pick_up():
    return Sound(.25).add(0, glide(330, 700, .11, .55, .08)).add(.05, marimba(pitch("E5"), .25, .5))


def drop():
    return Sound(.3).add(0, glide(210, 95, .16, .8, .06)).add(0, air(.09, 200, 1800, .35, .002, .025))


def invalid():
    return Sound(.4).add(0, soften(marimba(pitch("E4"), .6, .5), 1500)).add(.11, soften(marimba(pitch("C4"), .7, .6), 1300))


def merge(level):
    notes = ("C5 E5 G5", "D5 G5 B5", "E5 G5 C6 E6", "G5 C6 E6 G6")[level - 1]
    sound = Sound(.9 + .12 * level).add(0, glide(260 + 50 * level, 620 + 90 * level, .13, .45, .09))
    run(sound, notes, .05, .055, marimba, .38)
    return run(sound, notes.split()[-1], .05 + .055 * len(notes.split()), 1, celesta, .4).room(.2)


def merge_big():
    sound = run(Sound(1.7), "C5 E5 G5 C6 E6 G6", .03, .055, marimba, .36).add(0, glide(180, 760, .2, .45, .14))
    for note in ("C6", "E6", "G6"):
        sound.add(.38, celesta(pitch(note), .26))
    return sound.add(.36, air(.7, 5000, 12000, .14, .02, .2)).room(.3)


def discover():
    sound = run(Sound(2.2), "G5 C6 D6 E6", 0, .11, celesta, .4)
    for note in ("C5", "G5", "C6", "G6"):
        sound.add(.46, celesta(pitch(note), .24, 1.2))
    return sound.room(.35, 1.3)


def dragon():
    """A small one says hello."""
    sound = Sound(.85)
    for at, start, end, seconds in ((0, 520, 940, .16), (.2, 700, 1180, .13), (.36, 980, 620, .3)):
        sound.add(at, glide(start, end, seconds, .4, seconds, .02, .035, 32)).add(at, glide(start * 2, end * 2, seconds, .1, seconds, .02, .035, 32))
    return sound.room(.2)


def hatch():
    sound = Sound(1.6)
    for at, seed in ((0, 3), (.13, 4), (.2, 5), (.31, 6)):
        sound.add(at, air(.05, 900, 6000, .7, .001, .012, seed=seed)).add(at, ring(1300 + 90 * seed, .04, .008, .25))
    sound.samples = [a + b for a, b in zip(sound.samples, [0.0] * round(.5 * RATE) + dragon().samples + [0.0] * RATE)]
    return run(sound, "C6 E6 G6", .45, .07, celesta, .22).room(.2)


def coins():
    sound, dice = Sound(.8), random.Random(5)
    for i in range(6):
        base = dice.choice((2093, 2349, 2637, 3136))
        sound.add(i * .06 + dice.uniform(0, .02), mix(ring(base, .35, .07, .2), ring(base * 1.51, .25, .05, .14), ring(base * 2.76, .12, .02, .08)))
    return sound.room(.15)


def sell():
    sound = coins()
    return run(sound, "E6 B6", 0, .09, celesta, .35, .6)


def trash():
    return Sound(.45).add(0, air(.3, 250, 4200, .6, .03, .1, 500)).add(.2, glide(170, 80, .18, .6, .06))


def unlock():
    return run(Sound(.9).add(0, air(.03, 1200, 7000, .6, .001, .008)).add(.07, air(.03, 900, 5000, .7, .001, .01)), "G5 C6", .12, .09, celesta, .42, .8).room(.2)


def chest_open():
    sound = Sound(1.7).add(0, glide(120, 190, .22, .5, .2, .03, .05, 40)).add(.02, air(.2, 200, 1400, .3, .05, .1))
    return run(sound, "C5 E5 G5 B5 D6 G6", .2, .06, celesta, .32).add(.3, air(.8, 5000, 12000, .12, .05, .25)).room(.3)


def popup_open():
    return Sound(.35).add(0, air(.2, 400, 900, .5, .06, .12, 4200)).add(.06, glide(380, 760, .14, .3, .1)).add(.13, marimba(pitch("C6"), .2, .5))


def popup_close():
    return Sound(.3).add(0, air(.18, 300, 3800, .4, .02, .08, 700)).add(0, glide(700, 360, .13, .3, .08))


def swoop():
    return Sound(.35).add(0, air(.32, 500, 1200, .7, .1, .12, 5200))


def heal_land():
    sound = Sound(1.3).add(0, air(.7, 1500, 3000, .22, .25, .25, 9000))
    return run(sound, "G4 C5 D5 G5 C6", .02, .075, celesta, .26, .9).room(.4, 1.2)


def all_land_healed():
    sound = run(Sound(3), "C5 D5 E5 G5 A5 C6 D6 E6 G6", 0, .085, celesta, .28)
    for note in ("C4", "G4", "E5", "C6"):
        sound.add(.8, celesta(pitch(note), .3, 1.5))
    return sound.add(0, air(1.4, 1500, 2500, .2, .5, .5, 9000)).room(.4, 1.4)


def star():
    return Sound(1.1).add(0, glide(160, 70, .2, .6, .07)).add(0, celesta(pitch("E6"), .4)).add(.03, celesta(pitch("B6"), .25)).add(0, air(.4, 5000, 12000, .2, .002, .09)).room(.3)


def tile_killed():
    return Sound(.8).add(0, glide(240, 90, .5, .5, .25, .02, .03, 9)).add(0, soften(marimba(pitch("D#4"), .5), 1200)).add(.12, soften(marimba(pitch("C4"), .45), 1000)).room(.3)


def harvest():
    sound = Sound(.5)
    for at, seed in ((0, 1), (.08, 2), (.15, 3)):
        sound.add(at, air(.09, 1500, 6500, .35, .015, .03, seed=seed))
    return sound.add(.17, marimba(pitch("A5"), .35, .6)).add(.22, marimba(pitch("D6"), .3, .6))


def build():
    sound = Sound(.6)
    for at, base in ((0, 410), (.17, 370), (.34, 430)):
        sound.add(at, mix(ring(base, .1, .025, .6), ring(base * 2.3, .06, .012, .3))).add(at, air(.03, 600, 5000, .4, .001, .01))
    return sound


def glass_crack():
    return Sound(.4).add(0, air(.06, 2500, 11000, .6, .001, .015)).add(0, mix(ring(3300, .25, .05, .2), ring(4710, .2, .03, .15)))


def glass_shatter():
    sound, dice = Sound(1.1).add(0, air(.25, 2000, 11000, .7, .001, .05)), random.Random(9)
    for _ in range(22):
        sound.add(dice.uniform(0, .5) ** 1.5, ring(dice.uniform(2500, 7500), .2, .035, dice.uniform(.05, .16)))
    return sound.room(.2)


def points(level):
    return run(Sound(.6), ("E6", "G6", "C7")[level - 1], 0, 1, celesta, .4, .5).add(0, marimba(pitch(("E5", "G5", "C6")[level - 1]), .3, .6))


def upgrade():
    sound = run(Sound(2), "C5 G5 E6", 0, .1, marimba, .4)
    for note in ("C5", "E5", "G5", "C6", "E6"):
        sound.add(.34, celesta(pitch(note), .22, 1.1))
    return sound.add(0, glide(150, 600, .34, .35, .4, .05)).room(.35, 1.2)


def level_won():
    sound = run(Sound(3.6), "G4 C5 E5 G5", 0, .12, marimba, .45)
    for note in ("C5", "E5", "G5", "C6"):
        sound.add(.5, celesta(pitch(note), .26))
    for note in ("F4", "A5", "C6"):
        sound.add(.86, celesta(pitch(note), .24))
    for note in ("G4", "B5", "D6"):
        sound.add(1.1, celesta(pitch(note), .24))
    for note in ("C4", "C5", "G5", "E6", "C6"):
        sound.add(1.42, celesta(pitch(note), .3, 1.6))
    return run(sound, "G6 C7", 1.6, .12, celesta, .2).room(.4, 1.3)


def level_lost():
    return run(Sound(2.2), "G5 E5 D5 C5", 0, .22, marimba, .42, 1.3).add(.9, celesta(pitch("A4"), .3, 1.2)).room(.4, 1.3)


# --- music --------------------------------------------------------------------------------------------------------

def pad(notes, seconds):
    voices = []
    for note in notes:
        for detune in (.9985, 1.0015):
            count, frequency = round(seconds * 1.25 * RATE), pitch(note) * detune
            step = cmath.exp(2j * math.pi * frequency / RATE)
            voices.append([z.imag for z in accumulate(repeat(step, count - 1), mul, initial=complex(.5, 0))])
    return edges(mix(*voices), seconds * .35, seconds * .3)


CHORDS = {"C": "C3 G3 E4 G4 C5", "Em": "E3 G3 B3 E4 G4", "F": "F3 C4 A4 C5 F4", "G": "G3 D4 B4 D5 G4", "Am": "A3 E4 C5 E4 A4", "Dm": "D3 A3 F4 A4 D5"}


def tune(beat, bars, melody):
    """Bars that go round: a music box over soft chords. Four notes a bar; "-" goes on with the one before."""
    bars, melody = bars.split(), melody.split("|")
    left, right = (Sound(4 * len(bars) * beat, loop=True) for _ in range(2))

    def play(at, voice, volume, side=0.0):
        left.add(at, voice, volume * (1 - max(0, side)))
        right.add(at, voice, volume * (1 + min(0, side)))
    for i, chord in enumerate(bars):
        at, notes = i * 4 * beat, CHORDS[chord].split()
        play(at, soften(pad(notes[1:4], 4 * beat), 900), .022)
        play(at, soften(ring(pitch(notes[0]) / 2, 3 * beat, 1.1, 1, .03), 500), .11)
        for step, note in enumerate((0, 1, 2, 3, 4, 3, 2, 1)):
            accent = .07 if step % 4 == 0 else .045
            play(at + step * beat / 2, soften(marimba(pitch(notes[note]), 1, 1.1), 2600), accent, -.35 if step % 2 else .35)
        for step, note in enumerate(melody[i].split()):
            if note != "-":
                play(at + step * beat, celesta(pitch(note), 1, 1.25), .2, .12)
    return left.room(.35, 1.5), right.room(.35, 1.37)


def calm():
    return tune(.76, "C Em F G C Em F G Am Em F C Dm Am F G",
                "E5 - G5 - | G5 - - B4 | A4 - C5 D5 | D5 - - - | E5 - G5 A5 | G5 - E5 - | C5 - D5 C5 | B4 - - - |"
                "C5 - E5 - | B4 - D5 E5 | C5 - A4 - | G4 - - - | A4 - D5 F5 | E5 - C5 - | A4 - C5 D5 | D5 - - -")


def camp():
    return tune(.6, "C F C G Am F C G C F Am G F G C C",
                "G4 C5 E5 - | F5 E5 C5 - | E5 G5 E5 C5 | D5 - - - | C5 E5 A5 - | A5 G5 F5 - | E5 - G5 E5 | D5 - B4 - |"
                "G4 C5 E5 - | F5 A5 F5 - | E5 - C5 E5 | D5 - G5 - | A5 G5 F5 C5 | B4 D5 G5 - | E5 - D5 - | C5 - - -")


def tense():
    return tune(.66, "Am Dm Am Em Am F Dm Em Am Em F Dm Am F Em Em",
                "A4 - - C5 | D5 - F5 - | E5 - - - | B4 - - - | A4 C5 E5 - | F5 - - E5 | D5 - A4 - | B4 - E5 - |"
                "C5 - - A4 | B4 - G4 - | A4 - C5 F5 | D5 - - - | E5 C5 A4 - | A4 - F4 - | G4 - B4 - | E4 - - -")


SOUNDS = {"tap": tap, "button": button, "pick_up": pick_up, "drop": drop, "invalid": invalid, "merge_big": merge_big, "discover": discover,
          "dragon": dragon, "hatch": hatch, "coins": coins, "sell": sell, "trash": trash, "unlock": unlock, "chest_open": chest_open,
          "popup_open": popup_open, "popup_close": popup_close, "swoop": swoop, "heal_land": heal_land, "all_land_healed": all_land_healed,
          "star": star, "tile_killed": tile_killed, "harvest": harvest, "build": build, "glass_crack": glass_crack,
          "glass_shatter": glass_shatter, "upgrade": upgrade, "level_won": level_won, "level_lost": level_lost, "music_calm": calm, "music_camp": camp, "music_tense": tense}
SOUNDS |= {f"merge_{level}": lambda level=level: merge(level) for level in (1, 2, 3, 4)}
SOUNDS |= {f"points_{level}": lambda level=level: points(level) for level in (1, 2, 3)}


def save(name, *sides):
    for side in sides:
        if not side.loop:
            edges(side.samples, 0, len(side.samples) / RATE * .2)
    loudest = max(max(map(abs, side.samples)) for side in sides)
    volume = 32767 * (.5 if len(sides) > 1 else min(.7, loudest)) / loudest
    frames = array("h", (round(sample * volume) for moment in zip(*(side.samples for side in sides)) for sample in moment))
    path = FOLDER / f"{name}.wav"
    with wave.open(str(path), "wb") as file:
        file.setparams((len(sides), 2, RATE, 0, "NONE", ""))
        file.writeframes(frames.tobytes())
    # -R: the same input gives the same file.
    subprocess.run(["sox", "-R", path, "-C", "3", path.with_suffix(".ogg")], check=True)
    path.unlink()


def main():
    FOLDER.mkdir(parents=True, exist_ok=True)
    for name in sys.argv[1:] or SOUNDS:
        sound = SOUNDS[name]()
        save(name, *(sound if isinstance(sound, tuple) else (sound,)))


main()
