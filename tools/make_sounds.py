#!/usr/bin/env python3
"""Makes the game's sounds and its music from nothing, into content/sounds. Needs numpy and sox (Debian:
python3-numpy, sox, libsox-fmt-base).

    make_sounds.py                   makes everything; takes a minute or two
    make_sounds.py merge music_calm  makes only what begins so
    make_sounds.py --check           measures what lies in the folder

From the bottom to the top: an instrument is a function that gives samples; a sound puts a few of them together; a piece
is a score. All of it has the seven notes of C major. Good news keeps to C D E G A, which agree with every chord of the
music; only the great celebrations, for which the music steps back, use more. F and B together belong to the zomblins.
"""

import re
import subprocess
import sys
from functools import cache
from multiprocessing import Pool
from pathlib import Path

import numpy as np

FOLDER = Path(__file__).resolve().parents[1] / "content/sounds"
RATE = 44100
NOTES = "C C# D D# E F F# G G# A A# B".split()
SCALE = "C D E G A".split()

# How loud a sound is in its loudest 0.4 seconds, in LUFS from two speakers. The more often it plays, the quieter and the
# shorter it is. Music: over the whole piece; the game plays it at half the volume, 6 less.
CONSTANT, OFTEN, NEWS, RARE, MUSIC = -29, -25, -21, -17, -20
PEAK = 10 ** (-3 / 20)


# --- samples ------------------------------------------------------------------------------------------------------

def steps(note):
    """Half steps above C0."""
    return NOTES.index(note[:-1]) + 12 * int(note[-1])


def pitch(note):
    """Hertz: "A4" is 440. Numbers stay as they are."""
    return 440 * 2 ** ((steps(note) - 57) / 12) if isinstance(note, str) else note


def times(seconds):
    return np.arange(round(seconds * RATE)) / RATE


def edges(samples, attack=.002, release=.02):
    """Rounds off the beginning and the end."""
    for side, seconds in ((slice(None), attack), (slice(None, None, -1), release)):
        count = min(len(samples), max(2, round(seconds * RATE)))
        samples[side][:count] *= .5 - .5 * np.cos(np.pi * np.arange(count) / count)
    return samples


def partials(note, seconds, *table):
    """Sines that die away: (times the pitch, volume, seconds until a third is left)."""
    t = times(seconds)
    return sum(volume * np.exp(-t / fade) * np.sin(2 * np.pi * pitch(note) * ratio * t)
               for ratio, volume, fade in table if pitch(note) * ratio < 16000)


def noise(seconds, low, high, seed=1):
    """Air between two pitches, as loud as a sine."""
    count = round(seconds * RATE)
    spectrum = np.fft.rfft(np.random.default_rng(seed).standard_normal(count))
    f = np.fft.rfftfreq(count, 1 / RATE) + 1e-9
    samples = np.fft.irfft(spectrum / (1 + (low / f) ** 4) / (1 + (f / high) ** 4), count)
    return samples / (np.std(samples) * 1.41 + 1e-12)


def glide(*notes, seconds, fade=None, bend=1.0):
    """A sine that slides from note to note."""
    t = times(seconds)
    path = np.interp((t / seconds) ** bend, np.linspace(0, 1, len(notes)), np.log([pitch(note) for note in notes]))
    return edges(np.sin(2 * np.pi * np.cumsum(np.exp(path)) / RATE) * np.exp(-t / (fade or seconds)), .003, seconds / 3)


# --- instruments --------------------------------------------------------------------------------------------------

@cache
def marimba(note, force=1.0):
    """Warm wood: the voice of the board."""
    ring = .34 * (330 / pitch(note)) ** .6
    bar = partials(note, ring * 6, (1, 1, ring), (4, .32 * force, ring * .24), (10, .13 * force, ring * .07))
    bar[:441] += edges(noise(.01, 300, 3500), .001, .008) * .25 * force
    return edges(bar, .002, ring)


@cache
def bell(note, force=1.0):
    """A small one of silver: what is new or precious."""
    ring = .62 * (1000 / pitch(note)) ** .5
    return edges(partials(note, ring * 5, (1, .8, ring), (2, .16, ring * .6), (2.756, .22 * force, ring * .2),
                          (5.404, .13 * force, ring * .08)), .002, ring)


@cache
def harp(note, force=1.0):
    """A plucked string: magic, letters, the ground of the music."""
    ring = .8 * (262 / pitch(note)) ** .45
    table = [(k * (1 + .00006 * k * k), np.sin(np.pi * k * .21) / k ** (1.5 - .5 * force), ring / (1 + .14 * k * k ** .5))
             for k in range(1, 20)]
    return edges(partials(note, ring * 4.5, *table), .0025, ring)


@cache
def bass(note, force=1.0):
    """A thick string, plucked with the thumb."""
    ring = .75 * (82 / pitch(note)) ** .3
    return edges(partials(note, ring * 4, (1, 1, ring), (2, .45, ring * .6), (3, .2, ring * .35),
                          (4, .08 * force, ring * .2), (5, .04 * force, ring * .12)), .006, ring)


@cache
def flute(note, seconds=.5):
    """A wooden one, with breath: it sings the tunes."""
    t = times(seconds + .09)
    sway = np.clip((t - .3) / .5, 0, 1) * np.sin(2 * np.pi * 4.9 * t)
    phase = 2 * np.pi * pitch(note) * np.cumsum(1 + .0035 * sway - .012 * np.exp(-t / .025)) / RATE
    loud = (1 - np.exp(-t / .04)) * (1 + .08 * sway) * (1 - .25 * np.clip(t / max(1, seconds), 0, 1))
    tone = sum(volume * loud ** (1 + .4 * k) * np.sin(k * phase)
               for k, volume in enumerate((1, .45, .3, .12, .08, .05, .03), 1))
    air = .11 * noise(len(t) / RATE, 5, 260) * np.sin(phase)
    air += .022 * noise(len(t) / RATE, 2500, 8000, 2) * (1 + 3 * np.exp(-t / .04))
    return edges(tone + air * loud, .012, .11)


@cache
def strings(note, seconds, swell=.9):
    """A soft carpet, wide: each side has its own players."""
    t = times(seconds + .7)
    sides = []
    for players in ((.9982, 1.0007, 1.0021), (.9979, .9994, 1.0018)):
        tone = sum(np.sin(2 * np.pi * pitch(note) * k * tune * t + 7 * k * tune) / k ** 1.25 for tune in players
                   for k in range(1, 15))
        sides.append(edges(tone / 3, min(swell, seconds * .5), .7))
    return np.array(sides)


@cache
def drum(note="A2", force=1.0):
    """A small one, played by hand."""
    skin = glide(pitch(note) * 1.5, note, note, note, seconds=.32, fade=.09)
    skin[:round(.03 * RATE)] += edges(noise(.03, 300, 2400), .001, .025) * .22 * force
    return skin


@cache
def shaker(_=None, force=1.0):
    """Seeds in a gourd."""
    return edges(noise(.09, 4500, 9500, 3), .018, .07) * .5 * force


@cache
def block(note="C5", force=1.0):
    """A knock on hollow wood."""
    knock = partials(note, .12, (1, 1, .022), (1.58, .4, .012), (2.9, .2 * force, .006))
    knock[:220] += edges(noise(.005, 800, 5000), .0005, .004) * .3 * force
    return edges(knock, .001, .04)


def strings_now(note):
    """Strings that come at once and soon go."""
    return strings(note, 1.2, .05) * np.exp(-times(1.9) / .8)


def muted(note):
    """A marimba under a hand."""
    bar = marimba(note, .3)
    return bar * np.exp(-np.arange(len(bar)) / RATE / .06)


def flute_long(note):
    return flute(note, .4)


def leaves(seconds, count, seed=1, high=6500):
    """Rustling: many small touches."""
    dice, out = np.random.default_rng(seed), np.zeros(round((seconds + .05) * RATE))
    for _ in range(count):
        at, size = int(dice.beta(1.4, 2.2) * seconds * RATE), dice.uniform(.008, .03)
        touch = edges(noise(size, dice.uniform(900, 2600), high * dice.uniform(.6, 1.2), int(dice.integers(1e6))),
                      size * .2, size * .7)
        out[at:at + len(touch)] += touch * dice.uniform(.2, .6)
    return out


def wind(seconds, *path, seed=1):
    """Air whose pitch wanders along a path, in hertz."""
    t, out = np.linspace(0, 1, round(seconds * RATE)), 0
    way = np.interp(t, np.linspace(0, 1, len(path)), np.log2(path))
    for i, step in enumerate(np.arange(min(way) - 1, max(way) + 1, .5)):
        out = out + noise(seconds, 2 ** (step - .2), 2 ** (step + .2), seed * 100 + i) * np.exp(-((way - step) / .5) ** 2)
    return edges(out * .6, seconds * .35, seconds * .5)


VOWELS = {"u": (380, 900), "o": (520, 1000), "a": (900, 1500), "e": (600, 2100), "i": (380, 2700)}


def dragon(notes, vowels, seconds, size=1.0, rough=0.0, breath=.08, seed=1):
    """A little throat: it slides along the notes while the mouth opens and closes. Bigger ones are deeper in colour."""
    t = times(seconds)
    place = t / seconds

    def along(values):
        return np.interp(place, np.linspace(0, 1, len(values)), values)
    sway = 1 + .012 * np.sin(2 * np.pi * 7 * t) + .02 * rough * np.sin(2 * np.pi * 31 * t)
    frequency = np.exp(along([np.log(pitch(note)) for note in notes.split()])) * sway
    phase = 2 * np.pi * np.cumsum(frequency) / RATE
    low, high = (along([VOWELS[v][i] for v in vowels]) / size for i in (0, 1))
    out = 0
    for k in range(1, 13):
        f = frequency * k
        mouth = np.exp(-((f - low) / 330) ** 2) + .45 * np.exp(-((f - high) / 480) ** 2) + .06
        out = out + np.sin(k * phase) * mouth * (f < 9000) / k ** .7
    loud = np.minimum(1, place * 7) * np.minimum(1, (1 - place) * 2.5) ** 1.3
    air = noise(seconds, 900 / size, 3800 / size, seed)
    return edges((out + air * breath) * loud * (1 - rough * .4 * (1 + np.sin(2 * np.pi * 27 * t)) / 2), .008, .03)


# --- putting together ---------------------------------------------------------------------------------------------

@cache
def echo(seconds, side):
    """What a room answers to a clap: high sounds die first."""
    t = times(seconds)
    answer = sum(noise(seconds, low, high, 10 * side + i) * np.exp(-6.9 * t / seconds / share) * volume
                 for i, (low, high, share, volume) in enumerate(((150, 500, 1, .7), (500, 2000, .85, 1),
                                                                 (2000, 5500, .5, .6))))
    answer = np.concatenate([np.zeros(round(.011 * RATE)), edges(answer, .012, seconds / 4)])
    return answer / np.sqrt(np.sum(answer ** 2))


class Sheet:
    """A stretch of time to put voices on. In a loop, what reaches past the end goes on at the beginning."""

    def __init__(self, seconds=6.0, loop=False, hall=.9):
        self.dry, self.wet = np.zeros((2, 2, round(seconds * RATE)))
        self.loop, self.hall = loop, hall

    def add(self, at, voice, volume=1.0, side=0.0, room=.2):
        """side: -1 is left, 1 is right. room: how much of it the walls give back."""
        count, start = self.dry.shape[1], round(at * RATE)
        sides = (voice if voice.ndim == 2 else np.array([voice, voice])) * volume
        sides = sides * np.array([[np.cos((side + 1) * np.pi / 4)], [np.sin((side + 1) * np.pi / 4)]]) * 1.414
        start %= count
        while sides.shape[1]:
            part = sides[:, :count - start]
            self.dry[:, start:start + part.shape[1]] += part
            self.wet[:, start:start + part.shape[1]] += part * room
            sides, start = sides[:, part.shape[1] if self.loop else sides.shape[1]:], 0
        return self

    def run(self, at, voice, notes, step=.06, volume=.5, room=.2, swell=0.0):
        """Notes one after the other; those joined by + together."""
        for i, chord in enumerate(notes.split()):
            chord = chord.split("+")
            for note in chord:
                self.add(at + i * step, voice(note), volume * (1 + swell * i) / len(chord) ** .5, room=room)
        return self

    def samples(self):
        count = self.dry.shape[1]
        size = count if self.loop else 2 * count
        answers = np.array([np.fft.rfft(echo(self.hall, side), size) for side in (1, 2)])
        return self.dry + np.fft.irfft(np.fft.rfft(self.wet, size) * answers, size)[:, :count]


# --- loudness -----------------------------------------------------------------------------------------------------

def weighted(sides):
    """As the ear hears it (ITU-R BS.1770): more of the treble, less of the deep bass."""
    count = sides.shape[1]
    z = np.exp(-2j * np.pi * np.arange(count // 2 + 1) / count)

    def biquad(b, a):
        return (b[0] + b[1] * z + b[2] * z * z) / (a[0] + a[1] * z + a[2] * z * z)
    k, q, boost = np.tan(np.pi * 1681.97 / RATE), .70718, 10 ** (3.99984 / 20)
    half = boost ** .49967
    shelf = biquad((boost + half * k / q + k * k, 2 * (k * k - boost), boost - half * k / q + k * k),
                   (1 + k / q + k * k, 2 * (k * k - 1), 1 - k / q + k * k))
    k, q = np.tan(np.pi * 38.1355 / RATE), .50033
    return np.fft.irfft(np.fft.rfft(sides) * shelf * biquad((1, -2, 1), (1 + k / q + k * k, 2 * (k * k - 1),
                                                                         1 - k / q + k * k)), count)


def loudness(sides):
    """LUFS over the whole, and in the loudest 0.4 seconds."""
    sides = np.pad(sides, ((0, 0), (round(.4 * RATE),) * 2))
    energy = np.concatenate([[0], np.cumsum(np.sum(weighted(sides) ** 2, axis=0))])
    window, step = round(.4 * RATE), round(.1 * RATE)
    starts = np.arange(0, len(energy) - window, step)
    blocks = -.691 + 10 * np.log10((energy[starts + window] - energy[starts]) / window + 1e-12)

    def mean(blocks):
        return 10 * np.log10(np.mean(10 ** (blocks / 10)))
    heard = blocks[blocks > -70]
    return mean(heard[heard > mean(heard) - 10]), max(blocks)


def limited(sides):
    """Holds down the moments that are louder than PEAK, gently; a loop stays a loop."""
    gain = PEAK / np.maximum(PEAK, np.max(np.abs(sides), axis=0))
    if min(gain) == 1:
        return sides
    for step in (1, 2, 4, 8, 16, 32, 64, 128, 256):
        gain = np.minimum(gain, np.roll(gain, step))
    window = np.zeros(len(gain))
    window[:512] = np.hanning(512) / np.sum(np.hanning(512))
    return sides * np.roll(np.fft.irfft(np.fft.rfft(gain) * np.fft.rfft(window), len(gain)), -511)


def master(sheet, target, music=False):
    """Music keeps its two sides. A sound becomes one, rings the shorter the quieter it is, and ends when it can't be heard."""
    sides = sheet.samples()
    if sheet.loop:
        # Begin where both sides are near silence, so that the very first start doesn't click.
        sides = np.roll(sides, np.argmin(np.abs(sides[:, :-900:-1]).sum(axis=0)) + 1, axis=1)
    if music:
        return limited(sides * 10 ** ((target - loudness(sides)[0]) / 20))
    one = sides.mean(axis=0)
    if not sheet.loop:
        hold = np.interp(target, (CONSTANT, OFTEN, NEWS, RARE), (.1, .4, 1.2, 3))
        one = one * np.exp(-np.maximum(0, times(len(one) / RATE) - hold) / (.06 + hold * .3))
        heard = np.nonzero(np.abs(one) > np.max(np.abs(one)) * .004)[0][-1] + 1
        one = edges(one[:heard], .0005, heard / RATE * .25)
    for _ in range(2):
        one = limited(one[None] * 10 ** ((target - loudness(np.array([one, one]))[1]) / 20))[0]
    return one[None]


def save(name, sides):
    """-R: the same samples give the same file."""
    FOLDER.mkdir(parents=True, exist_ok=True)
    subprocess.run(["sox", "-R", "-t", "f32", "-r", str(RATE), "-c", str(len(sides)), "-", "--comment", "", "-C",
                    "4" if len(sides) > 1 else "3",
                    FOLDER / f"{name}.ogg"], input=sides.T.astype("<f4").tobytes(), check=True)


# --- sounds -------------------------------------------------------------------------------------------------------

SOUNDS = {}


def sound(loud, takes=1, loop=None, hall=.9):
    """Enters a function that fills a sheet. With several takes it is called for each, and the files get numbers; two
    loudnesses are those of the first and the last."""
    first, last = loud if isinstance(loud, tuple) else (loud, loud)

    def enter(make):
        for take in range(takes):
            name = make.__name__ + (f"_{take + 1}" if takes > 1 else "")
            SOUNDS[name] = (make, take, first + (last - first) * take / max(1, takes - 1), loop, hall)
        return make
    return enter


# Touch: wood and paper, shorter than a blink.

@sound(CONSTANT)
def button(s, _):
    s.add(0, glide("G4", "C5", seconds=.06, fade=.03), .5).add(.012, marimba("G5", .5), .3, room=.05)


@sound(CONSTANT)
def button_up(s, _):
    s.add(0, glide("C5", "G4", seconds=.06, fade=.03), .5).add(.01, marimba("D5", .4), .2, room=.05)


@sound(CONSTANT)
def toggle_on(s, _):
    s.add(0, block("G5", .4), .25).run(.01, marimba, "G5 C6", .055, .4, .08)


@sound(CONSTANT)
def toggle_off(s, _):
    s.add(0, block("E5", .4), .25).run(.01, marimba, "C6 G5", .055, .4, .08)


@sound(CONSTANT, takes=3)
def letter(s, take):
    s.add(0, block(("C6", "D6", "A5")[take], .3), .5, room=.03)


@sound(CONSTANT, takes=3)
def tick(s, take):
    s.add(0, block(("E5", "G5", "D5")[take], .6), .6, room=.05).add(0, marimba(("E5", "G5", "D5")[take], .3), .15, room=.05)


@sound(CONSTANT, takes=4)
def page(s, take):
    s.add(0, wind(.15 + .012 * take, 900, 2800 + 250 * take, 1500, seed=take), .5, room=.05)
    s.add(.05, leaves(.1, 7, take + 5, 7500), .5, room=.05)


@sound(CONSTANT)
def popup_open(s, _):
    s.add(0, wind(.2, 500, 2400), .28).run(.045, harp, "G4 C5+G5", .05, .4, .15)


@sound(CONSTANT)
def popup_close(s, _):
    s.add(0, wind(.2, 2400, 500), .28).run(.02, harp, "C5 G4", .05, .35, .1)


@sound(OFTEN)
def menu_open(s, _):
    s.add(0, wind(.3, 500, 2600), .2).run(.03, harp, "C4 G4 C5 D5 G5", .04, .4)


# The hand: what lifts goes up, what lands goes down and rustles.

@sound(OFTEN, takes=3)
def pick_up(s, take):
    note = ("E5", "G5", "D5")[take]
    s.add(0, glide("C4", note, seconds=.1, fade=.08), .45, room=.05).add(.055, marimba(note, .5), .4, room=.1)


@sound(OFTEN, takes=4)
def drop(s, take):
    s.add(0, drum(("A2", "G2", "C3", "A2")[take], .6), .8, room=.05)
    s.add(.004, leaves(.1, 6 + take, take + 20), .4, room=.05)
    s.add(.01, marimba(("C4", "G3", "D4", "A3")[take], .4), .22, room=.1)


@sound(OFTEN, takes=3)
def swoop(s, take):
    s.add(0, wind(.3, 450, 1900 + 300 * take, 900, seed=take + 3), .7, room=.1)


@sound(OFTEN, takes=3)
def appear(s, take):
    notes = ("G4 C5", "A4 D5", "C5 E5")[take]
    s.add(0, glide("C4", notes[:2], seconds=.09, fade=.06), .5, room=.08).run(.05, marimba, notes, .06, .45)


@sound(OFTEN, takes=3)
def harvest(s, take):
    s.add(0, leaves(.17, 14, take + 40), .6, room=.08).run(.12, harp, ("A5 D6", "G5 C6", "E5 A5")[take], .05, .3)


@sound(OFTEN, takes=4)
def build(s, take):
    for at, note in ((0, ("C5", "D5", "A4", "C5")[take]), (.13, ("G4", "A4", "E5", "D5")[take])):
        s.add(at, block(note), .6, room=.12).add(at, drum("E3", .5), .2, room=.05)


@sound(NEWS)
def built(s, _):
    for at, note in ((0, "A4"), (.11, "C5"), (.22, "D5")):
        s.add(at, block(note), .4)
    s.run(.34, marimba, "C4+G4+C5+E5", volume=.9).run(.34, harp, "C5 E5 G5 C6", .05, .3)


@sound(OFTEN)
def order(s, _):
    s.add(0, flute("A4", .07), .35).add(.1, flute("E5", .12), .4).add(0, block("E5", .4), .2)


@sound(OFTEN)
def target(s, _):
    s.add(0, drum("E3"), .5).run(0, marimba, "E4 A4", .08, .5)


@sound(OFTEN)
def trash(s, _):
    s.add(0, wind(.32, 2400, 400), .5).add(.2, drum("G2", .7), .6).add(.2, leaves(.12, 8, 77), .3)


# Merging: three quick notes become one long note. Each level of a chain ends one step higher, and gets richer.

LADDER = [f"{note}{octave}" for octave in range(3, 8) for note in SCALE]


@sound((OFTEN, NEWS), takes=12)
def merge(s, level):
    top = LADDER.index("A4") + level
    s.add(0, glide(LADDER[top - 5], LADDER[top], seconds=.11, fade=.09), .3, room=.05)
    s.run(0, marimba, " ".join(LADDER[top - 3:top]), .042, .34, .15, .12)
    s.add(.126, marimba(LADDER[top]), .62, room=.22).add(.126, marimba(LADDER[top - 5]), .3, room=.15)
    if level >= 2:
        s.add(.13, bell(LADDER[top], .5), .05 + .018 * level, room=.35)
    if level >= 4:
        s.run(.126, harp, f"{LADDER[top - 7]}+{LADDER[top - 3]}", 0, .28)
    if level >= 6:
        s.run(.17, bell, " ".join(LADDER[top - 3:top + 1]), .06, .1, .4)
    if level >= 8:
        s.run(.126, harp, "C4+G4", 0, .22).add(.17, leaves(.5, 24, level, 9000), .05, room=.4)


@sound(NEWS, takes=3)
def merge_big(s, take):
    top = LADDER.index(("C6", "D6", "E6")[take])
    s.add(0, glide(LADDER[top - 9], LADDER[top], seconds=.26, fade=.25), .25)
    s.run(0, marimba, " ".join(LADDER[top - 5:top]), .05, .36, .2, .1).add(.25, drum("C3"), .4)
    s.run(.25, marimba, f"C4+G4+{LADDER[top - 5]}+{LADDER[top]}", volume=1)
    s.run(.25, harp, f"C3 G3 C4 {LADDER[top - 3]}", .02, .3)
    s.run(.36, bell, " ".join(LADDER[top - 3:top + 2]), .075, .2, .45)


@sound(RARE)
def merge_win(s, _):
    s.run(0, marimba, "G4 C5 D5", .08, .45, .2, .1).run(.24, marimba, "C4+G4+E5+C6", volume=1.1).add(.24, drum("C3"), .6)
    s.run(.24, strings_now, "C4+G4+E5", volume=.3).run(.34, bell, "E6 G6 A6 C7", .09, .2, .5)


# Riches: little bells and strings. Gains rise, payments fall.

@sound(OFTEN, takes=4)
def coin(s, take):
    note = ("C6", "D6", "E6", "G6")[take]
    s.add(0, bell(note), .4, room=.12).add(.045, bell(LADDER[LADDER.index(note) + 2]), .32, room=.15)


@sound(OFTEN, takes=3)
def stone(s, take):
    s.add(0, block(("D4", "E4", "C4")[take]), .7, room=.15).add(.06, block(("G4", "A4", "E4")[take], .7), .45, room=.15)
    s.add(0, drum("C3", .5), .3)


@sound(OFTEN)
def gem(s, _):
    s.run(0, bell, "E6 A6 E7", .05, .4, .35)


@sound(CONSTANT, takes=4)
def collect(s, take):
    s.add(0, bell(("G5", "A5", "C6", "E5")[take], .6), .4, room=.12)
    s.add(0, marimba(("G5", "A5", "C6", "E5")[take], .6), .4, room=.1)


@sound(OFTEN)
def sell(s, _):
    s.add(0, block("G5", .6), .25).run(.03, bell, "G5+D6 E6 G6 C7", .055, .34, .2)


@sound((OFTEN, NEWS), takes=4)
def spend(s, size):
    s.run(0, harp, ("G5 C5", "A5 E5 C5", "C6 G5 E5 C5", "E6 C6 G5 E5 C5")[size], .06, .4)
    s.add(.06 * (size + 1), drum("C3", .5), .35)
    s.run(.06 * (size + 1), bell, ("C6", "C6+E6", "C6+E6 G6", "C6+E6+G6 C7")[size], .08, .22, .3)


@sound(NEWS)
def buy(s, _):
    s.run(0, harp, "C5 G4", .07, .4).add(.14, drum("C3"), .4).run(.14, marimba, "C4+G4+E5", volume=.7)
    s.run(.22, bell, "C6 E6 G6", .07, .25, .35)


@sound((CONSTANT, OFTEN), takes=5)
def points(s, size):
    s.run(0, marimba, ("E5 G5", "G5 A5", "E5 G5 C6", "D5 E5 G5 A5 D6", "E5 G5 A5 C6 E6")[size], .06, .45, .15, .08)
    s.add(.06 * (size + 1), bell(("G6", "A6", "C7", "D7", "E7")[size]), .06 + .03 * size, room=.3)


@sound(OFTEN)
def refill(s, _):
    s.add(0, wind(.5, 400, 2000), .2).run(0, harp, "C4 D4 E4 G4 A4 C5 E5 G5", .05, .35, .25)
    s.add(.42, bell("C6"), .2, room=.4)


@sound(NEWS)
def gift(s, _):
    s.add(0, leaves(.22, 16, 31, 8000), .35).run(.16, harp, "G4 C5 E5", .06, .4).run(.34, bell, "G5+C6 E6", .12, .35, .35)


# No: soft and low, never a scolding.

@sound(OFTEN, takes=2)
def invalid(s, take):
    s.run(0, muted, ("D4 C4", "E4 D4")[take], .1, .8, .05)


@sound(OFTEN)
def need(s, _):
    s.run(0, muted, "G4 E4", .12, .6, .1).add(.26, flute("D4", .22), .35)


@sound(NEWS)
def time_up(s, _):
    s.run(0, bell, "C6 C6 C6", .16, .3, .2).run(.5, marimba, "A4 G4 E4 C4+C3", .14, .6)


@sound(NEWS)
def tile_killed(s, _):
    s.add(0, wind(.6, 1500, 250), .4).add(0, drum("F2"), .7).run(.02, muted, "B3 F3", .13, .7, .3)
    s.add(.1, leaves(.4, 20, 9, 3000), .25)


@sound(RARE)
def rumble(s, _):
    t = times(2.4)
    s.add(0, edges(noise(2.4, 45, 170, 4) * (1 + .5 * np.sin(2 * np.pi * 5.3 * t)), .25, 1.6), .6, room=.1)
    for at, note in ((0, "F2"), (.45, "E2"), (.95, "F2")):
        s.add(at, drum(note), .6, room=.3)


@sound(NEWS, hall=1.5)
def level_lost(s, _):
    s.run(0, flute_long, "E5 D5 C5 A4", .34, .4, .3).run(0, harp, "A3+E4 G3+D4 F3+C4 A2+E3+C4", .34, .5)
    s.run(1.7, marimba, "A3+E4+A4", volume=.3)


# Finds: harp and bells that climb and stay open.

@sound(NEWS)
def tip(s, _):
    s.add(0, wind(.25, 700, 2600, 1200), .2).run(.06, harp, "C5 E5 G5", .07, .45).add(.28, bell("D6"), .25, room=.4)


@sound(NEWS)
def unlock(s, _):
    s.add(0, block("C6"), .4).add(.07, block("G5"), .5).run(.13, harp, "G4 C5 G5", .05, .4)
    s.run(.26, bell, "C6+G6", volume=.35, room=.35)


@sound(NEWS)
def secret(s, _):
    s.run(0, harp, "E5 D5 A4 C5 E5 A5", .1, .4, .35).run(.6, bell, "E6+A6", volume=.35, room=.5)


@sound(NEWS, hall=1.2)
def discover(s, _):
    s.run(0, harp, "C5 D5 E5 G5", .08, .38).run(.32, bell, "C6+E6 G6 C7", .12, .35, .45)
    s.run(.32, marimba, "C4+G4+C5", volume=.6)


@sound(NEWS, hall=1.3)
def reveal(s, _):
    s.add(0, wind(.9, 400, 3000), .18).run(0, harp, "C4 E4 G4 A4 C5 E5 G5 A5 C6", .055, .3, .3)
    s.run(.5, bell, "C6+G6 E6+A6", .2, .4, .5).run(.5, strings_now, "C4+G4+E5", volume=.35)


@sound(OFTEN, takes=3)
def fog(s, take):
    s.add(0, wind(.55, 1500 + 200 * take, 500, seed=take + 50), .5, room=.3)
    s.add(.1, bell(("G5", "A5", "E5")[take], .4), .16, room=.6)


@sound(NEWS, hall=1.4)
def fog_area(s, _):
    s.add(0, wind(1.2, 500, 2800, 700), .3).run(0, harp, "G4 A4 C5 D5 E5 G5", .07, .35, .3)
    s.run(.45, bell, "C6+E6 A6", .15, .3, .5)


@sound(RARE, hall=1.5)
def world_unlock(s, _):
    s.add(0, drum("C3"), .6).run(0, strings_now, "F3+C4+A4", volume=.4).run(0, harp, "F3 C4 F4 A4 C5", .06, .4)
    s.run(.7, strings_now, "C3+G3+E4+C5", volume=.45).run(.7, harp, "C4 E4 G4 C5 E5 G5 C6", .06, .4)
    s.run(1.15, bell, "C6+G6 E6 C7", .14, .3, .5).add(.7, drum("C3"), .6)


# Opening: first the thing itself, then what it lets out.

@sound(NEWS)
def chest_open(s, _):
    s.add(0, glide("C3", "G3", seconds=.2), .4).add(0, block("A3"), .6).add(.05, wind(.25, 300, 1200), .3)
    s.run(.2, harp, "C5 E5 G5 C6", .05, .36).add(.4, bell("E6"), .25, room=.4)


@sound(NEWS, hall=1.2)
def chest_open_big(s, _):
    chest_open(s, 0)
    s.run(.42, marimba, "C4+G4+C5", volume=.7).run(.5, bell, "G6 C7 D7 E7", .07, .2, .45)
    s.run(.42, strings_now, "C4+E4+G4", volume=.3)


@sound(OFTEN, takes=3)
def orb(s, take):
    s.add(0, glide("G4", "C6", seconds=.07, fade=.04), .6)
    s.run(.05, harp, ("G5 C6 D6", "E5 A5 C6", "D5 G5 D6")[take], .05, .35)


@sound(NEWS)
def orb_big(s, _):
    s.add(0, glide("C4", "C6", seconds=.1, fade=.06), .6).run(.06, harp, "C5 E5 G5 A5 C6", .05, .36)
    s.run(.3, bell, "E6+G6 C7", .09, .35, .4)


@sound(NEWS)
def impact(s, _):
    s.add(0, wind(.25, 500, 1800), .25).add(.18, drum("C2"), .9).add(.18, edges(noise(.5, 70, 500, 12), .002, .45), .3)
    s.add(.2, leaves(.3, 18, 13, 4000), .3)
    s.run(.2, marimba, "C4+G4+C5", volume=.6).run(.27, bell, "G5 C6 E6", .07, .2, .45)


@sound(OFTEN, takes=2)
def glass_crack(s, take):
    s.add(0, block(("E6", "G6")[take]), .5).run(.01, bell, ("A6", "C7 A6")[take], .05, .3, .2)


@sound(NEWS)
def glass_shatter(s, _):
    dice = np.random.default_rng(9)
    s.add(0, edges(noise(.2, 3000, 9000), .001, .18), .2).add(0, block("C6"), .5)
    for _ in range(22):
        s.add(dice.uniform(0, .75) ** 1.6, bell(dice.choice(["C7", "D7", "E7", "G7", "A7", "A6", "G6"])),
              dice.uniform(.05, .18), room=.35)


@sound(OFTEN, takes=2)
def egg(s, take):
    s.run(0, marimba, ("E5 C5 G5", "G5 E5 A5")[take], .07, .4).add(.21, bell(("C6", "E6")[take], .5), .2, room=.3)


@sound(NEWS)
def egg_open(s, _):
    for at, note in ((0, "C6"), (.1, "D6"), (.17, "A5")):
        s.add(at, block(note), .45).add(at, leaves(.04, 4, int(at * 100), 8000), .4)
    s.run(.26, harp, "G4 C5 E5 G5", .045, .36).run(.44, bell, "C6+E6+G6", volume=.4, room=.4)


# Life: breath over the land, and notes that rise out of the ground.

@sound(OFTEN, takes=3)
def life(s, take):
    s.add(0, glide(("C5", "D5", "E5")[take], ("G5", "A5", "C6")[take], seconds=.12, fade=.07), .35)
    s.add(.04, bell(("G5", "A5", "C6")[take], .4), .3, room=.3).add(0, wind(.25, 900, 2600, seed=take), .15)


@sound(CONSTANT, takes=5)
def life_hit(s, take):
    note = SCALE[take] + "5"
    s.add(0, bell(note, .3), .3, room=.25).add(0, harp(note, .5), .3, room=.2)


@sound((OFTEN, NEWS), takes=5)
def heal(s, size):
    top = LADDER.index("G4") + size
    s.add(0, wind(.6, 500, 2400, 900, seed=size), .2, room=.3).run(0, harp, " ".join(LADDER[top - 4:top + 1]), .06, .34, .3)
    s.add(.3, flute(LADDER[top], .35), .25, room=.4)


@sound(OFTEN, takes=3)
def heal_land(s, take):
    notes = ("G4 C5 D5 G5", "A4 C5 E5 A5", "C5 D5 G5 C6")[take]
    s.add(0, wind(.5, 700, 2400, seed=take + 7), .2, room=.3).add(.02, leaves(.3, 14, take + 60), .15)
    s.run(.02, harp, notes, .06, .34, .3)


@sound(RARE, hall=1.5)
def all_land_healed(s, _):
    s.add(0, wind(1.6, 500, 3000, 900), .25).run(0, harp, "C4 D4 E4 G4 A4 C5 D5 E5 G5 A5 C6", .065, .34, .3)
    s.run(.72, strings_now, "C4+G4+E5", volume=.5)
    s.add(.72, flute("G5", .3), .3).add(1.0, flute("A5", .2), .3).add(1.2, flute("C6", .7), .35, room=.4)
    s.run(1.2, bell, "C6+E6+G6", volume=.4, room=.5).run(1.2, harp, "C3+G3+C4", volume=.5)


# Dragons: small throats that sing notes of the scale.

@sound(OFTEN, takes=4)
def dragon_hello(s, take):
    first, second, vowels = (("G4 C5", "D5 G5 E5", "ua"), ("A4 D5", "C5 E5 A4", "oe"), ("C5 A4", "D5 A5 G5", "ue"),
                             ("E5 G5", "C5 D5 C5", "oa"))[take]
    s.add(0, dragon(first, vowels, .14, .85), .4).add(.17, dragon(second, vowels + "o", .26, .85, seed=take), .45)


@sound(NEWS, takes=2)
def hatch(s, take):
    egg_open(s, take)
    s.add(.5, dragon(("G4 D5", "A4 E5")[take], "ua", .14, .8), .45)
    s.add(.68, dragon(("D5 A5 G5", "C5 G5 E5")[take], "uao", .34, .8), .5)


@sound(OFTEN)
def home_enter(s, _):
    s.add(0, block("E4"), .5).add(.06, dragon("G4 E4 C4", "aou", .34, 1, breath=.35), .35)


@sound(OFTEN)
def home_exit(s, _):
    s.add(0, block("G4"), .5).add(.06, dragon("C4 E4 A4", "uoa", .3, 1, breath=.25), .4)


@sound(OFTEN)
def dragons_sleep(s, _):
    s.add(0, dragon("E4 D4 C4 A3", "aoou", .8, 1.1, breath=.5), .4).run(.3, harp, "E5 C5 G4", .16, .25, .3)


@sound(OFTEN)
def dragons_wake(s, _):
    s.run(0, harp, "G4 C5 E5", .07, .3, .25).add(.14, dragon("A3 C4 G4 E4", "uoae", .45, 1, breath=.25), .45)


@sound(NEWS)
def dragon_comes(s, _):
    s.add(0, wind(.4, 400, 2200, 700), .35).run(0, harp, "G4 C5", .06, .3)
    s.add(.15, dragon("C4 G4 A4 G4", "uoaa", .5, 1.05), .4).run(.4, harp, "C4+G4+D5", volume=.5)
    s.run(.5, bell, "G5+D6", volume=.2, room=.4)


@sound(OFTEN)
def dragon_leaves(s, _):
    s.add(0, dragon("G4 E4 C4", "aou", .35, 1, breath=.3), .35).add(.1, wind(.6, 700, 2200), .35, room=.3)


@sound(OFTEN, takes=2)
def fire_breath(s, take):
    s.add(0, dragon(("C4 G4", "D4 A4")[take], "uo", .22, 1.1, .4, .7), .3).add(0, wind(.24, 300, 1400, seed=take), .4)


@sound(OFTEN, takes=3)
def fire_shoot(s, take):
    s.add(0, wind(.34, 500, 1700 + 150 * take, 400, seed=take + 11), .7, room=.15)
    s.add(0, glide("C4", "G4", "C4", seconds=.2), .3)


@sound(OFTEN, takes=3)
def fire_hit(s, take):
    s.add(0, drum(("C3", "D3", "A2")[take]), .6).add(0, wind(.22, 1500, 350, seed=take + 15), .5)
    s.add(.02, leaves(.16, 12, take + 80, 4000), .35)


@sound(CONSTANT, loop=2.4)
def fire_loop(s, _):
    dice = np.random.default_rng(5)
    for i in range(12):
        s.add(i * .2, edges(noise(.6, 150, dice.uniform(500, 900), i), .25, .3), .35, room=.1)
    for _ in range(46):
        s.add(dice.uniform(0, 2.4), edges(noise(.012, 1000, 5000, int(dice.integers(1e6))), .001, .01),
              dice.uniform(.1, .5), room=.1)


# The guide speaks with a throat of his own, deeper than the little ones.

def guide(mood, *phrases):
    """Each phrase: notes, vowels, seconds; spoken one after the other."""
    def speak(s, take):
        at = 0
        for notes, vowels, seconds in phrases[take]:
            s.add(at, dragon(notes, vowels, seconds, 1.25, .08, seed=take), .5, room=.12)
            at += seconds * .92
    speak.__name__ = f"guide_{mood}"
    sound(OFTEN, takes=len(phrases))(speak)


guide("happy", [("C4 E4", "ua", .13), ("G4 A4 G4", "aea", .3)], [("E4 G4", "oe", .14), ("E4 C5", "ea", .26)],
      [("G3 C4", "ua", .12), ("D4 G4", "ae", .14), ("E4 G4 E4", "aeo", .26)])
guide("worried", [("E4 D4", "ou", .2), ("E4 C4 D4", "uou", .4)], [("G4 D4 E4 C4", "ouou", .55)])
guide("excited", [("C4 G4", "ua", .1), ("D4 A4", "ua", .1), ("E4 C5 A4", "uae", .28)],
      [("G4 C5", "oa", .12), ("G4 C5", "oa", .12), ("A4 D5 C5", "eae", .26)])
guide("impressed", [("C4 A4 G4 E4", "uoao", .62)], [("D4 G4 A4 E4", "uaao", .58)])
guide("surprised", [("C4 C5", "oa", .16), ("A4 G4", "ao", .2)], [("E4 D5 C5", "uae", .3)])


# Zomblins: hollow and clumsy, on F and B, which nobody else sounds together.

@sound((OFTEN, NEWS), takes=4)
def zomblin(s, size):
    big = 1.1 + .16 * size
    s.add(0, dragon(("F3 B3 F3", "E3 B3 F3", "B2 F3 B2", "F2 B2 F2")[size], "oau", .4 + .08 * size, big, .5, .2), .5,
          room=.25)
    s.add(0, drum("F2"), .3 + .1 * size).run(.05, muted, "F3 B3", .09, .4)


@sound(OFTEN, takes=3)
def zomblin_laugh(s, take):
    for i in range(3 + take % 2):
        s.add(i * .13, dragon(("B3 F3", "F4 B3", "C4 F3")[take], "ao", .12, 1.2, .45, .18, i), .45 * (1 - .12 * i), room=.2)


@sound(OFTEN, takes=3)
def zomblin_dies(s, take):
    s.add(0, dragon(("B3 F3 B2", "F4 C4 F3", "B3 E3 B2")[take], "aou", .4, 1.2, .45, .25), .5, room=.2)
    s.add(.3, glide("C4", "C5", seconds=.08, fade=.05), .5).add(.3, leaves(.15, 10, take + 90, 5000), .4)


@sound(OFTEN, takes=2)
def dark_charge(s, take):
    s.add(0, wind(.5, 250, 900 + 200 * take, seed=take + 21), .5).run(0, muted, ("F3 B3 F4", "B3 F4 B4")[take], .1, .4, .4)


@sound(OFTEN)
def dark_shoot(s, _):
    s.add(0, wind(.35, 1300, 300, seed=31), .6).add(0, glide("B4", "F3", seconds=.28, fade=.15), .4, room=.3)


@sound(OFTEN)
def dark_hit(s, _):
    s.add(0, drum("F2"), .7).run(0, muted, "F3+B3", volume=.6, room=.4).add(0, wind(.3, 900, 250, seed=32), .35)


@sound(CONSTANT, loop=3.0)
def dark_loop(s, _):
    t = times(3)
    for note, turns, volume in (("F3", 3, .3), ("B3", 4, .2), ("F2", 2, .35)):
        f = round(pitch(note) * 3) / 3
        s.add(0, np.sin(2 * np.pi * f * t) * (1 + .5 * np.sin(2 * np.pi * turns * t / 3)), volume, room=.2)
    for i in range(10):
        s.add(i * .3, edges(noise(.8, 200, 700, i), .35, .4), .14, room=.2)


@sound(NEWS, hall=1.6)
def creepy(s, _):
    s.run(0, flute_long, "F4 B3", .4, .3, .5).run(.1, marimba, "F3 B3 E4 F3", .2, .4, .5).add(.7, drum("F2"), .5, room=.4)


@sound(OFTEN, takes=3)
def tower_hit(s, take):
    s.add(0, drum(("F2", "G2", "E2")[take]), .7).add(0, block(("B3", "A3", "F3")[take]), .6, room=.3)
    s.add(.03, leaves(.2, 10, take + 33, 2500), .35)


@sound(RARE)
def tower_falls(s, _):
    for i, note in enumerate(("B3", "A3", "F3", "E3", "C3")):
        s.add(i * .1, block(note), .6, room=.3).add(i * .1, drum("F2"), .4, room=.1)
    s.add(.1, edges(noise(.9, 60, 700, 8), .08, .8), .35).run(.75, marimba, "C4+G4+C5", volume=.8)
    s.run(.8, bell, "G5 C6 E6", .09, .25, .5)


# Celebrations: the three quick notes and the long one again, and the bigger the news, the longer the answer.

def fanfare(s, phrase, chords, step=.085, beat=.42, grand=0.0):
    """The phrase runs into chords; the last one rings and glitters."""
    phrase, chords = phrase.split(), chords.split()
    start = step * len(phrase)
    s.run(0, marimba, " ".join(phrase), step, .42, .2, .08).run(0, harp, " ".join(phrase), step, .22)
    for i, chord in enumerate(chords):
        at, notes, last = start + i * beat, chord.split("+"), i == len(chords) - 1
        s.run(at, marimba, chord, volume=.9, room=.25).add(at, drum("C3", .7), .25 + grand * .4)
        s.run(at, harp, " ".join(notes), .022, .3)
        s.add(at, flute(notes[-1], .7 if last else beat * .8), .14 + grand * .2, room=.35)
        if grand:
            s.run(at, strings_now, "+".join(notes[:3]), volume=.3 + grand * .3)
    top = LADDER.index(notes[-1])
    s.run(at + .1, bell, " ".join(LADDER[top - 2:top + 3]), .08, .16 + grand * .12, .45)


CHEERS = (("G4 C5 D5", "C4+G4+E5"), ("A4 C5 D5", "C4+E4+G5"), ("C5 D5 E5", "C4+G4+C5+A5"), ("E5 D5 E5", "A3+E4+C5+G5"),
          ("G4 A4 D5", "G3+D4+G5"))
FEASTS = (("G4 C5 D5", "C4+G4+E5 F4+A4+A5 C4+E4+G4+C6"), ("C5 D5 E5", "A3+E4+C5+G5 F3+C4+A5 C4+G4+C6"),
          ("G4 A4 C5", "G3+D4+D5 A3+E4+E5 C4+G4+G5"), ("E5 G5 A5", "F3+C4+A4+A5 G3+D4+G5 C4+G4+E5+C6"),
          ("G4 C5 E5", "C4+G4+G5 G3+D4+D5 C4+G4+E5"), ("D5 E5 G5", "G3+D4+A5 F3+C4+A5 C4+G4+E6"),
          ("G4 C5 D5", "C4+G4+E5 A3+E4+E5 F3+C4+A5 C4+G4+E5+C6"), ("A4 C5 D5", "F3+C4+E5 C4+G4+G5 C4+G4+C6"))
VICTORIES = ("C4+G4+E5", "C4+G4+E5 C4+G4+G5", "F3+C4+A5 G3+D4+D5 C4+G4+E5+C6", "C4+G4+E5 A3+E4+E5 F3+C4+A5 C4+G4+E5+C6",
             "C4+G4+E5 F3+C4+A5 G3+D4+D6 C4+G4+E5+C6")


@sound(NEWS, takes=5)
def cheer(s, take):
    fanfare(s, *CHEERS[take], step=.07)


@sound(RARE, takes=8, hall=1.2)
def feast(s, take):
    fanfare(s, *FEASTS[take], beat=.36, grand=.4)


@sound(RARE, hall=1.6)
def feast_major(s, _):
    fanfare(s, "G4 C5 D5 E5 G5", "F3+C4+A4+A5 G3+D4+G4+D6 A3+E4+C5+C6 F3+C4+A4+A5 C3+G3+C4+E5+C6", beat=.5, grand=1)


@sound((NEWS, RARE), takes=5, hall=1.4)
def level_won(s, take):
    fanfare(s, "G4 C5 D5", VICTORIES[take], beat=.46, grand=.4 + .1 * take)


@sound(NEWS, takes=3)
def star(s, take):
    note = ("E5", "G5", "C6")[take]
    s.add(0, drum("C3"), .8).run(0, marimba, f"C4+{note}", volume=.7)
    s.run(.02, bell, f"{note} {LADDER[LADDER.index(note) + 2]} {LADDER[LADDER.index(note) + 5]}", .06, .3, .4)
    s.add(0, leaves(.3, 20, take + 4, 9000), .12 + .04 * take, room=.4)


@sound(OFTEN)
def star_empty(s, _):
    s.add(0, drum("A2", .5), .6).run(0, muted, "E4", volume=.5)


@sound(NEWS, takes=4)
def stamp(s, take):
    s.add(0, drum("G2"), .8).add(0, block("A3"), .5).run(.03, marimba, f"C4+{('E5', 'G5', 'A5', 'C6')[take]}", volume=.7)


@sound(NEWS, takes=3)
def firework(s, take):
    s.add(0, wind(.45, 700, 2600 + 200 * take, seed=take + 61), .25).add(.42, drum("C3"), .5, room=.4)
    s.add(.42, leaves(.6, 34, take + 70, 8500), .3, room=.4)
    s.run(.43, bell, ("C6 G6 E6 A6", "D6 A6 G6 C7", "E6 C7 G6 D7")[take], .05, .16, .5)


@sound(RARE, hall=1.3)
def upgrade(s, _):
    s.add(0, glide("C3", "C4", seconds=.5), .3).add(0, wind(.6, 300, 2200), .25)
    fanfare(s, "C4 G4 C5 D5 E5", "F3+C4+A5 C4+G4+E5+C6", step=.075, grand=.5)


@sound(NEWS)
def quest_done(s, _):
    s.add(0, block("C5"), .3)
    fanfare(s, "E5 G5", "C4+G4+C6", step=.08)


@sound(OFTEN)
def quest_step(s, _):
    s.run(0, marimba, "G5 C6", .08, .5).add(.08, bell("C6", .5), .15, room=.3)


@sound(RARE, takes=2, hall=1.5)
def sting(s, take):
    s.run(0, strings_now, ("A3+E4+C5", "F3+C4+A4")[take], volume=.5)
    s.run(0, harp, ("A3 E4 A4 C5 E5", "F3 C4 F4 A4 C5")[take], .05, .4).run(.3, bell, ("E6 A6", "C6 A6")[take], .15, .3, .5)
    s.add(0, drum("C3"), .5)


# --- music --------------------------------------------------------------------------------------------------------

# Who plays: instrument, volume, side, room.
BAND = {
    "flute": (flute, .2, .1, .45),
    "bell": (bell, .19, .35, .5),
    "marimba": (marimba, .3, -.3, .3),
    "harp": (harp, .15, .3, .35),
    "strings": (strings, .05, 0, .35),
    "bass": (bass, .25, 0, .06),
    "drum": (drum, .34, -.1, .2),
    "shaker": (shaker, .16, .45, .15),
    "block": (block, .16, -.5, .3),
}
LOWEST = {"bass": "E2", "marimba": "G3"}
KINDS = {"": (0, 4, 7), "m": (0, 3, 7), "m7": (0, 3, 7, 10), "maj7": (0, 4, 7, 11), "sus": (0, 5, 7), "add9": (0, 4, 7, 14),
         "dim": (0, 3, 6)}


def above(lowest, tone):
    """The name of the first note from the lowest on that is this tone, in any octave."""
    found = steps(lowest) + (tone - steps(lowest)) % 12
    return NOTES[found % 12] + str(found // 12)


class Score:
    """Sections one after the other. Each has chords, one a bar, and what the players do: bars between |, each divided
    evenly among its signs. E5 plays that note, 1 to 9 climb through the chord, x strikes, - holds on, . is silent. Who has
    fewer bars than the section starts again. "60% ..." plays more softly."""

    def __init__(self, tempo, beats=4, swing=0.0):
        self.bar, self.beats, self.swing = beats * 60 / tempo, beats, swing
        self.bars, self.notes = 0, []

    def play(self, chords, **parts):
        chords = [chord.strip() for chord in chords.split("|")]
        for player, text in parts.items():
            share = re.match(r"(\d+)% ", text)
            bars = [bar.split() for bar in (text[share.end():] if share else text).split("|")]
            self.read(player, chords, bars, int(share[1]) / 100 if share else 1)
        self.bars += len(chords)
        return self

    def read(self, player, chords, bars, volume):
        last = None
        for i, chord in enumerate(chords):
            signs = bars[i % len(bars)]
            for step, sign in enumerate(signs):
                length = 1 / len(signs)
                if sign == "-" and last:
                    last[2] += length
                elif sign != ".":
                    for part in sign.split("+"):
                        last = [player, self.bars + i + step * length, length, self.sounding(player, part, chord),
                                volume * (1.0 if step == 0 else .86)]
                        self.notes.append(last)
                else:
                    last = None

    def sounding(self, player, sign, chord):
        """The note that a sign stands for; all notes of the chord for 0."""
        if not sign.isdigit():
            return None if sign == "x" else sign
        root, kind, low = re.fullmatch(r"([A-G])(m7|maj7|m|sus|add9|dim|)(?:/([A-G]))?", chord).groups()
        root, lowest = NOTES.index(root), LOWEST.get(player, "G2")
        if sign == "0":
            return [above("G3", root + step) for step in KINDS[kind]]
        if sign == "1" and low:
            return above(lowest, NOTES.index(low))
        octave, step = divmod(int(sign) - 1, 3)
        ground = above(lowest, root)
        return pitch(ground) * 2 ** (octave + KINDS[kind][step] / 12)

    def when(self, place):
        """Swing: the second half of each beat comes a little late."""
        beat, rest = divmod(place * self.beats + 1e-9, 1)
        rest = rest * (1 + self.swing) if rest < .5 else 1 - (1 - rest) * (1 - self.swing)
        return (beat + rest) / self.beats * self.bar

    def sheet(self):
        length = round(self.bars * self.bar * RATE / 2 ** 15) * 2 ** 15 / RATE  # a length that computes fast
        self.bar = length / self.bars
        sheet, dice = Sheet(length, True, 1.9), np.random.default_rng(7)
        for player, place, length, notes, volume in self.notes:
            instrument, loud, side, room = BAND[player]
            at = self.when(place) + dice.uniform(0, .009)
            breath = .9 + .2 * np.sin(np.pi * (place % 4) / 4)  # every four bars swell and sink
            for note in notes if isinstance(notes, list) else [notes]:
                if instrument in (flute, strings):
                    voice = instrument(note, round(length * self.bar * (.94 if instrument is flute else 1), 3))
                else:
                    voice = instrument(note) if note else instrument()
                sheet.add(at, voice, loud * volume * breath * dice.uniform(.93, 1.05), side, room)
        return sheet


def music_calm():
    """A level on a mild day. The tune begins with the figure of a merge: three quick notes, one long."""
    score = Score(tempo=84)
    walk, low = "1 3 4 5 6 5 4 3", "1 - - - - - 3 -"
    verse = "C | G/B | Am7 | F | C/E | Dm7 | F | G"
    score.play("F | C/E | Dm7 | G",
               harp=walk, bass=low, strings="0",
               bell="60% . . . . A5 - C6 - | . . . . G5 - - - | . . . . F5 - A5 - | . . . . D5 - - -")
    score.play(verse,
               harp=walk, bass=low, strings="0",
               flute="G4 C5 D5 E5 - - - - | D5 - - B4 G4 - - - | A4 C5 D5 E5 - - G5 - | A5 - - G5 E5 - C5 - |"
                     "E5 - D5 - C5 - G4 - | A4 C5 D5 F5 - - - - | E5 - D5 - C5 - A4 - | D5 - - - - - . .")
    score.play("C | G/B | Am7 | F | C/E | F | G | C",
               harp=walk, bass=low, strings="0", marimba="45% . . 4 . . 5 . 4", shaker="70% . . x . . . x .",
               flute="G4 C5 D5 E5 - - - - | D5 - - B4 G4 - - - | A4 C5 D5 E5 - - G5 - | A5 - - G5 E5 - C5 - |"
                     "C5 E5 G5 C6 - - - - | A5 - G5 - E5 - D5 - | D5 E5 D5 B4 - - G4 - | C5 - - - - - . .")
    score.play("Am7 | Em7 | F | C | Dm7 | Am7 | F | G",
               harp="70% 1 - 4 - 5 - 4 -", bass="1 - - - - - - -", strings="120% 0", marimba="35% 4 . 5 . 6 . 5 .",
               bell="C6 - - B5 A5 - E5 - | G5 - - - - - . . | A5 - - G5 F5 - C5 - | E5 - - - - - . . |"
                    "F5 A5 C6 D6 - - C6 - | A5 - G5 - E5 - - - | F5 - A5 - C6 - A5 - | B5 - - - - - . .",
               flute="55% . . . . . . . . | . . B4 - D5 - E5 - | . . . . . . . . | . . G4 - C5 - E5 - |"
                     ". . . . . . . . | . . . . . . C5 - | A4 - - - C5 - - - | D5 - - - - - . .")
    score.play("C | G/B | Am7 | F | C/E | F | G | C",
               harp=walk, bass=low, strings="0", shaker="70% . . x . . . x .",
               flute="G4 C5 D5 E5 - - - - | D5 - - B4 G4 - - - | A4 C5 D5 E5 - - G5 - | A5 - - G5 E5 - C5 - |"
                     "C5 E5 G5 C6 - - - - | A5 - G5 - E5 - D5 - | D5 E5 D5 B4 - - G4 - | C5 - - - - - . .",
               marimba="60% E4 G4 B4 C5 - - - - | B4 - - G4 D4 - - - | E4 A4 B4 C5 - - E5 - | F5 - - E5 C5 - A4 - |"
                       "G4 C5 E5 G5 - - - - | F5 - E5 - C5 - A4 - | B4 C5 B4 G4 - - D4 - | E4 - - - - - . .")
    return score


def music_camp():
    """Home: a stroll between the houses, then evening, then the stroll again."""
    score = Score(tempo=104, swing=.18)
    strum, step, brush = "1 . 4+5 . 3 . 4+5 .", "1 - - . 3 - - .", ". x . x . x . x"
    verse, close = "C | C/E | F | G", "Am | F | G | C"
    tune = "G4 C5 D5 E5 - G5 E5 - | D5 - C5 - . . G4 - | A4 C5 D5 F5 - A5 F5 - | E5 - D5 - . . . . |"
    end = "C5 E5 G5 A5 - - G5 E5 | F5 - A5 - G5 - F5 - | E5 - D5 - B4 - D5 - | C5 - - - . . . ."
    score.play(f"{verse} | Am | F | C/G | G",
               harp=strum, bass=step, shaker=brush,
               marimba=tune + "C5 E5 G5 A5 - - G5 E5 | F5 - C5 - A4 - C5 - | E5 - - D5 E5 - G5 - | D5 - - - . . . .",
               strings="50% 0")
    score.play(f"{verse} | {close}",
               harp=strum, bass=step, shaker=brush, drum="70% x . . . x . . .", flute=tune + end,
               marimba="50% . . . . . . . . | . . . . E4 G4 C5 - | . . . . . . . . | . . . . D4 G4 B4 -",
               strings="70% 0")
    score.play("F | C/E | Dm | C | F | C/E | Dm7 | G",
               harp="1 3 4 5 4 3 4 5", bass="1 - - - 1 - 3 -", shaker=brush, drum="60% x . . x . . x .", strings="90% 0",
               block="60% . . . . . . x x",
               flute="A5 - - G5 F5 - C5 - | E5 - - - . . . . | F5 - - E5 D5 - A4 - | C5 - - - . . . . |"
                     "A5 - - G5 F5 - A5 - | G5 - - E5 C5 - . . | D5 - F5 - A5 - C6 - | B5 - - A5 G5 - . .",
               marimba="70% . . . . . . . . | . . G4 C5 E5 - C5 - | . . . . . . . . | . . G4 C5 E5 - G5 - |"
                       ". . . . . . . . | . . . . G4 - C5 - | D4 - - - F4 - - - | G4 - - - . . . .")
    score.play(f"{verse} | {close}",
               harp=strum, bass=step, shaker=brush, drum="70% x . . . x . . .", marimba=tune + end,
               bell="50% . . . . . . . . | . . . . G5 - E5 - | . . . . . . . . | . . . . B5 - G5 - |"
                    ". . . . . . . . | C6 - - - - - - - | B5 - - - - - - - | G5 - C6 - - - . .",
               strings="70% 0")
    score.play("Am7 | Em7 | F | C/E | Dm7 | Am7 | F | G",
               harp="80% 1 - 3 - 4 - 5 -", bass="1 - - - - - - -", strings="130% 0",
               flute="80% E5 - - - D5 - C5 - | B4 - - - - - . . | A4 C5 D5 C5 - - - - | G4 - - - - - . . |"
                     "A4 - - - F5 - E5 - | C5 - - - - - . . | A4 - C5 - D5 - F5 - | D5 - - - - - . .",
               bell="45% . . . . . . . . | . . . . G5 - B5 - | . . . . . . . . | . . . . E5 - G5 - |"
                    ". . . . . . . . | . . . . E5 - A5 - | . . . . . . . . | . . . . G5 - D6 -")
    return score


def music_map():
    """The world from above: a slow waltz with much air."""
    score = Score(tempo=116, beats=3)
    wave, low = "1 3 4 5 4 3", "1 - - - - -"
    lands = "C | C | Em | Em | F | F | G | G | Am | Em | F | C"
    tune = ("G4 C5 D5 E5 - - | - - - D5 - C5 | G4 B4 D5 G5 - - | - - - E5 - D5 |"
            "A4 C5 F5 A5 - - | - - - G5 - F5 | E5 - - D5 - - | - - - - . . |"
            "C6 - - - B5 A5 | G5 - - - - - | A5 - - - G5 F5 | E5 - - - - - |")
    score.play("F | G | C | C",
               harp=wave, bass=low, strings="0",
               bell="60% A5 - - C6 - - | B5 - - D6 - - | G5 - C6 - E6 - | - - - - . .")
    score.play(f"{lands} | Dm | F | G | G",
               harp=wave, bass=low, strings="0",
               flute=tune + "F5 - E5 - D5 - | C5 - D5 - A4 - | B4 - - - C5 D5 | D5 - - - - -")
    score.play(f"{lands} | Dm7 | G | C | C",
               harp=wave, bass="1 - - - 3 -", strings="120% 0",
               flute=tune + "F5 - E5 - D5 - | G4 - B4 - D5 - | C5 - - - - - | - - - - . .",
               marimba="45% . . 4 . 5 .",
               bell="40% . . . . . . | . . . G5 - E5 | . . . . . . | . . . B5 - G5 |"
                    ". . . . . . | . . . C6 - A5 | . . . . . . | . . . D6 - B5",
               drum="50% x . . . . . | . . . . . .")
    score.play("F | F | C/E | C/E | Dm | Dm | Am | Am | F | G | Em | Am | F | G | G | G",
               harp="1 4 5 6 5 4", bass="1 - - - 1 -", strings="150% 0", drum="60% x . . . x .", shaker="60% . . x . x .",
               flute="C5 F5 G5 A5 - - | - - - C6 - A5 | G5 - - - - - | - - - E5 - C5 |"
                     "A4 D5 E5 F5 - - | - - - A5 - F5 | E5 - - - - - | - - - - . . |"
                     "A5 - - F5 - A5 | B5 - - G5 - B5 | G5 - - - - - | E5 - - C5 - E5 |"
                     "F5 - G5 - A5 - | G5 - - D5 - - | D5 - - - - - | - - - - . .",
               marimba="55% 4 - - - - - | . . . . . . | 3 - 4 - 5 - | . . . . . .")
    score.play("C | C/E | F | F | Am7 | Em7 | F | G",
               harp="80% 1 - 4 - 5 -", bass=low, strings="0",
               bell="70% G5 C6 D6 E6 - - | - - - . . . | A5 C6 D6 C6 - - | - - - . . . |"
                    "E5 G5 A5 C6 - - | B5 - - G5 - - | A5 - - - - - | D6 - - - - -")
    return score


def music_tense():
    """Zomblins are about. The figure of the merge falls instead of climbing."""
    score = Score(tempo=96)
    creep, heart, low = "1 . 3 1 . 3 4 .", "x . . x . . . .", "1 - - 1 - - 3 -"
    score.play("Am | Am | F | Em",
               marimba=creep, drum=heart, bass="1 - - - - - - -")
    score.play("Am | Am | F | Em | Am | C | Dm | Em",
               marimba=creep, drum=heart, bass=low, strings="80% 0",
               flute="E5 D5 C5 A4 - - - - | . . . . E4 - A4 - | C5 B4 A4 F4 - - - - | . . . . G4 - B4 - |"
                     "E5 D5 C5 A4 - - - - | . . E5 - G5 - E5 - | F5 - - E5 D5 - A4 - | B4 - - - - - . .")
    score.play("Am | Am | F | Em | Am | C | Dm | Em",
               marimba=creep, drum="x . . x . . x .", bass=low, strings="100% 0", shaker="70% . x . x . x x x",
               block="50% . . x . . . x .",
               flute="E5 D5 C5 A4 - - - - | . . . . C5 - E5 - | A5 G5 F5 C5 - - - - | . . . . B4 - E5 - |"
                     "A5 G5 E5 C5 - - - - | . . E5 - G5 - C6 - | A5 - - F5 D5 - F5 - | E5 - - - - - . .",
               harp="60% 1 - - - - - - - | 5 4 3 - - - - - | 1 - - - - - - - | 6 5 4 - - - - -")
    score.play("Dm | Am | Dm | Am | F | G | Bdim | Em",
               harp="1 3 4 5 4 3 4 5", drum="x . x . x . x x", bass="1 - 1 - 1 - 3 -", strings="130% 0",
               shaker="80% x x x x x x x x",
               flute="F5 - - E5 D5 - - - | E5 - - D5 C5 - - - | F5 - - E5 F5 - A5 - | E5 - - - - - . . |"
                     "A5 - - G5 F5 - - - | B5 - - A5 G5 - - - | D5 - F5 - B5 - A5 - | G5 - - - - - . .",
               marimba="60% 4 . . 5 . . 4 .")
    score.play("Am | F | Dm | Em | Am | F | Em | Em",
               marimba="80% 1 . 3 . . . 4 .", drum="70% x . . x . . . .", bass="1 - - - - - - -", strings="110% 0",
               bell="50% . . . . E5 - - - | . . . . C5 - - - | . . . . F5 - - - | . . . . B4 - - - |"
                    "A5 G5 E5 C5 - - - - | . . . . A4 - - - | . . . . G5 - E5 - | B4 - - - - - . .")
    return score


def music_event():
    """A feast day: a jig that everybody knows by the second round."""
    score = Score(tempo=348, beats=6)
    skip, low, clap, seeds = "1 . 4+5 3 . 4+5", "1 - - 3 - .", "x . . x . x", "x . x x . x"
    first = "C | C | F | C | Am | F | G | G"
    tune = "G4 C5 D5 E5 - G5 | E5 D5 C5 G4 - - | A4 C5 D5 F5 - A5 | G5 E5 C5 E5 - - | E5 A5 G5 E5 D5 C5 | F5 A5 G5 F5 - C5 |"
    score.play(first,
               flute=tune + "D5 E5 D5 B4 - G4 | D5 - - D5 E5 F5",
               harp=skip, bass=low, drum=clap, shaker=seeds)
    score.play("C | C | F | C | Am | F | G | C",
               flute=tune + "D5 G5 F5 D5 - B4 | C5 - - C5 - .",
               harp=skip, bass=low, drum=clap, shaker=seeds,
               marimba="45% . . . . . . | G4 - C5 E5 - - | . . . . . . | E4 - G4 C5 - -",
               strings="60% 0")
    second = "F | C/E | Dm | C | F | C/E | G | G"
    answer = "A5 - G5 F5 - C5 | E5 - D5 C5 - G4 | F5 - E5 D5 - A4 | C5 D5 E5 G5 - - | A5 - G5 F5 - A5 | G5 - E5 C5 - E5 |"
    score.play(second,
               marimba=answer + "D5 E5 F5 G5 - B5 | D6 - - B5 - -",
               harp="1 3 4 5 4 3", bass=low, drum=clap, shaker=seeds, strings="90% 0", block="60% . . . x . x")
    score.play("F | C/E | Dm | C | F | G | C | C",
               marimba=answer.replace("G5 - E5 C5 - E5", "B5 - A5 G5 - D5") + "E5 G5 A5 C6 - G5 | C6 - - C6 - .",
               flute="60% F5 - - - - - | E5 - - - - - | D5 - - - - - | E5 - - - - - |"
                     "F5 - - - - - | D5 - - - - - | E5 - - - - - | - - - . . .",
               harp="1 3 4 5 4 3", bass=low, drum=clap, shaker=seeds, strings="90% 0", block="60% . . . x . x")
    score.play("Am | Em | F | C | Am | Em | F | G",
               harp="80% 1 - - 4 - 5", bass="1 - - - - -", strings="130% 0", shaker="60% . . x . . x",
               flute="C6 - - B5 - A5 | G5 - - E5 - - | A5 - - G5 - F5 | E5 - - - - - |"
                     "C6 - - B5 - A5 | G5 - - B5 - - | A5 - - C6 - - | B5 - - - - .",
               bell="40% . . . . . . | . . . E5 G5 B5 | . . . . . . | . . . C5 E5 G5")
    score.play("F | G | F | G | C | C | G | G",
               drum="x . x x . x | x x x x . x", shaker=seeds, block="80% x . . x x .", bass=low, marimba="4 . 5 4 . 3",
               bell="50% . . . . . . | . . . . . . | . . . . . . | . . . . . . |"
                    "G5 C6 D6 E6 - - | - - - . . . | G5 B5 D6 G6 - - | - - - . . .")
    score.play(first,
               flute=tune + "D5 E5 D5 B4 - G4 | D5 - - D5 E5 F5",
               marimba="60% " + tune.replace("5", "4").replace("G4 C4 D4", "E4 G4 B4") +
                       "B4 C5 B4 G4 - D4 | B4 - - B4 C5 D5",
               harp=skip, bass=low, drum=clap, shaker=seeds, strings="80% 0", block="60% . . . x . x")
    score.play("C | C | F | C | Am | F | G | C",
               flute=tune + "D5 G5 F5 D5 - B4 | C5 - - C5 - .",
               bell="55% E5 - - G5 - - | C6 - - G5 - - | F5 - - A5 - - | G5 - - E5 - - |"
                    "C6 - - A5 - - | A5 - - C6 - - | B5 - - D6 - - | C6 - - C6 - .",
               harp=skip, bass=low, drum=clap, shaker=seeds, strings="80% 0", block="60% . . . x . x")
    return score


def music_friend():
    """Somebody else's camp: the tune of home, from a music box."""
    score = Score(tempo=108, beats=3)
    box, low = "1 - 4 5 4 5", "1 - - - - -"
    tune = "G4 C5 D5 E5 - G5 | D5 - C5 - G4 - | A4 C5 D5 F5 - A5 | E5 - D5 - - - |"
    high = re.sub(r"\d", lambda octave: str(int(octave[0]) + 1), tune)
    score.play("C | C/E | F | G | Am | F | C/G | G",
               harp=box, bass=low,
               bell=high + "C6 E6 G6 A6 - G6 | F6 - C6 - A5 - | E6 - D6 - E6 - | D6 - - - - -")
    score.play("C | C/E | F | G | Am | F | G | C",
               harp=box, bass=low, strings="80% 0",
               bell=high + "C6 E6 G6 A6 - G6 | F6 - A6 - F6 - | E6 - D6 - B5 - | C6 - - - - -",
               marimba="50% . . . . . . | . . . E4 G4 C5 | . . . . . . | . . . D4 G4 B4")
    score.play("F | C/E | Dm | C | F | C/E | Dm7 | G",
               harp="1 3 4 5 4 3", bass="1 - - - 3 -", strings="110% 0",
               flute="A5 - - G5 F5 C5 | E5 - - - - - | F5 - - E5 D5 A4 | C5 - - - - - |"
                     "A5 - - G5 F5 A5 | G5 - - E5 C5 - | D5 - F5 - A5 - | B5 - - G5 - -",
               shaker="60% . . x . x .")
    score.play("C | C/E | F | G | Am | F | G | C",
               harp=box, bass="1 - - - 3 -", strings="100% 0",
               flute=tune + "C5 E5 G5 A5 - G5 | F5 - A5 - F5 - | E5 - D5 - B4 - | C5 - - - - -",
               bell="45% . . . . . . | . . . G5 - E5 | . . . . . . | . . . B5 - G5",
               shaker="60% . . x . x .")
    score.play("Am7 | Em7 | F | C/E | Dm7 | Am7 | F | G",
               harp="80% 1 - 4 - 5 -", bass=low, strings="120% 0",
               bell="C6 - - B5 - A5 | G5 - - - - - | A5 - - G5 - F5 | E5 - - - - - |"
                    "F5 - - A5 - C6 | E6 - - C6 - - | A5 - C6 - D6 - | B5 - - - - -")
    return score


PIECES = {piece.__name__: piece for piece in (music_calm, music_camp, music_map, music_tense, music_event, music_friend)}


# --- the program --------------------------------------------------------------------------------------------------

def make(name):
    if name in PIECES:
        save(name, master(PIECES[name]().sheet(), MUSIC, music=True))
    else:
        function, take, loud, loop, hall = SOUNDS[name]
        sheet = Sheet(loop or 6, bool(loop), hall)
        function(sheet, take)
        save(name, master(sheet, loud))
    return name


def measure(name):
    """What the file holds, against what it shall hold."""
    music = name in PIECES
    raw = subprocess.run(["sox", FOLDER / f"{name}.ogg", "-t", "f32", "-"], capture_output=True, check=True).stdout
    sides = np.frombuffer(raw, "<f4").reshape(-1, 2 if music else 1).T.astype(float)
    whole, loudest = loudness(sides if music else np.repeat(sides, 2, axis=0))
    loud, target = (whole, MUSIC) if music else (loudest, SOUNDS[name][2])
    peak = 20 * np.log10(np.max(np.abs(sides)))
    faults = {"loudness": abs(loud - target) > .7, "peak": peak > -1.5}
    if music or SOUNDS[name][3]:
        # The step from the end to the beginning must be like those around it.
        jumps = np.abs(np.diff(np.concatenate([sides[:, -400:], sides[:, :400]], axis=1))).max(axis=0)
        faults["seam"] = jumps[399] > 1.5 * max(np.delete(jumps, 399))
    else:
        faults["late"] = np.argmax(np.abs(sides) > np.max(np.abs(sides)) * .05) > .06 * RATE
    found = " ".join(fault for fault, is_so in faults.items() if is_so)
    return (f"{name:18} {sides.shape[1] / RATE:6.2f} s  {loud:6.1f} LUFS (shall be {target:5.1f})"
            f"  peak {peak:5.1f} dB  {found}").rstrip()


def main():
    work = measure if "--check" in sys.argv else make
    wanted = tuple(word for word in sys.argv[1:] if word != "--check") or ("",)
    with Pool(2) as pool:
        for line in pool.imap(work, [name for name in (*PIECES, *SOUNDS) if name.startswith(wanted)]):
            print(line, flush=True)


if __name__ == "__main__":
    main()
