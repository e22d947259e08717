#!/usr/bin/env python3
"""Writes the demo's sounds: buttons, deeds, tunes for the hub, homes and duels, and figures that babble in a few moods.

Needs Debian's lame. What it writes lies in demo/content/music; commit both.
"""
import io
import math
import random
import struct
import subprocess
import wave
from pathlib import Path

RATE = 22050
MUSIC = Path(__file__).resolve().parent.parent / "demo/content/music"


def save(name, samples, loudness=0.6):
    loudest = max(map(abs, samples)) or 1
    sound = io.BytesIO()
    with wave.open(sound, "wb") as file:
        file.setparams((1, 2, RATE, 0, "NONE", ""))
        file.writeframes(b"".join(struct.pack("<h", int(32767 * loudness * s / loudest)) for s in samples))
    path = MUSIC / name
    path.parent.mkdir(parents=True, exist_ok=True)
    subprocess.run(["lame", "--quiet", "-b", "40", "-", path], input=sound.getvalue(), check=True)


def add(samples, start, note):
    begin = int(start * RATE)
    samples.extend([0.0] * (begin + len(note) - len(samples)))
    for i, value in enumerate(note, begin):
        samples[i] += value


def pitch(name):
    """"A4" is 440 Hz."""
    steps = {"C": -9, "D": -7, "E": -5, "F": -4, "G": -2, "A": 0, "B": 2}[name[0]] + ("#" in name)
    return 440 * 2 ** ((steps + 12 * (int(name[-1]) - 4)) / 12)


def bell(frequency, seconds, volume=1.0, overtones=((1, 1), (2, 0.4), (3, 0.15), (4.2, 0.08))):
    """A struck note: it begins at once and dies away, its overtones sooner."""
    note = []
    for i in range(int(seconds * RATE)):
        t = i / RATE
        fade = min(1, i / 60) * min(1, (seconds - t) * 20)
        note.append(volume * fade * sum(
            level * math.exp(-t * (2 + 2 * multiple) / seconds) * math.sin(2 * math.pi * frequency * multiple * t)
            for multiple, level in overtones))
    return note


def tune(notes, seconds):
    samples = []
    for i, name in enumerate(notes):
        if name != ".":
            add(samples, i * seconds, bell(pitch(name), 4 * seconds))
    return samples


CHORDS = {"C": ("C3", "G3", "C4", "E4"), "Am": ("A2", "E3", "A3", "C4"), "F": ("F2", "C3", "F3", "A3"), "G": ("G2", "D3", "G3", "B3"),
          "Dm": ("D3", "A3", "D4", "F4"), "Em": ("E3", "B3", "E4", "G4")}
# The length of a beat, four chords that come again and again, and eight bars in half beats.
MUSIC_OF = {
    "ccaUI": (0.46, "C Am F G", "E5 . G5 . A5 . G5 E5 | C5 . E5 . D5 . . . | F5 . A5 . G5 . F5 . | D5 . G5 . D5 . . . |"
                                "E5 . G5 . C6 . B5 A5 | G5 . E5 . A5 . . . | A5 . G5 F5 E5 . D5 . | B4 . D5 . C5 . . ."),
    "homebk": (0.62, "F C Dm C", "A4 . . C5 F5 . . . | E5 . . D5 C5 . . . | D5 . . F5 A5 . G5 . | G5 . . . E5 . . . |"
                                 "C5 . . A4 C5 . . . | G4 . . C5 E5 . . . | F5 . E5 . D5 . A4 . | C5 . . . . . . ."),
    "arenaCombat": (0.33, "Am F G Em", "A5 . A5 E5 . A5 . B5 | C6 . B5 A5 . F5 . . | G5 . G5 D5 . G5 . A5 | B5 . A5 G5 . E5 . . |"
                                       "E5 A5 . C6 . B5 A5 . | F5 A5 . C6 . A5 . . | D6 . C6 B5 . G5 . A5 | B5 . G#5 . E5 . . ."),
}


def music(beat, chords, melody):
    """Sixteen bars, to begin again at once: what rings on at the end is laid over the beginning."""
    chords, melody = [CHORDS[name] for name in chords.split()], melody.split("|")
    samples = []
    for bar in range(16):
        start = bar * 4 * beat
        chord = chords[bar % 4]
        add(samples, start, bell(pitch(chord[0]), 4 * beat, 0.7, ((1, 1), (2, 0.3))))
        for i, note in enumerate((1, 2, 3, 2, 1, 2, 3, 2)):
            add(samples, start + i * beat / 2, bell(pitch(chord[note]), 1.2, 0.25))
        for i, name in enumerate(melody[bar % 8].split()):
            if name != ".":
                add(samples, start + i * beat / 2, bell(pitch(name), 1.6, 0.45))
    length = int(16 * 4 * beat * RATE)
    for i, value in enumerate(samples[length:]):
        samples[i] += value
    return samples[:length]


def rustle(seconds, softness, swells=1, volume=1.0):
    """Noise that comes and goes: steps, water, cloth. The softer, the deeper."""
    noise, value, note = random.Random(1), 0.0, []
    for i in range(int(seconds * RATE)):
        value += (noise.uniform(-1, 1) - value) / softness
        note.append(volume * value * math.sin(math.pi * (i / (seconds * RATE) * swells % 1)) ** 2)
    return note


def steps():
    samples = rustle(0.09, 12)
    add(samples, 0.35, rustle(0.09, 15))
    samples.extend([0.0] * (int(0.7 * RATE) - len(samples)))
    return samples


VOWELS = {"a": (800, 1200), "o": (500, 900), "e": (500, 1900), "i": (320, 2300), "u": (350, 800)}


def syllable(vowel, seconds, first, last):
    """A buzz that glides from one pitch to another, shaped by the mouth."""
    phase, past, note = 0.0, [[0.0, 0.0], [0.0, 0.0]], []
    filters = [(2 * math.exp(-math.pi * 90 / RATE) * math.cos(2 * math.pi * f / RATE), math.exp(-2 * math.pi * 90 / RATE))
               for f in VOWELS[vowel]]
    for i in range(int(seconds * RATE)):
        part = i / (seconds * RATE)
        phase = (phase + (first + (last - first) * part) / RATE) % 1
        value = 0.0
        for (a, b), memory in zip(filters, past):
            new = (2 * phase - 1) + a * memory[0] - b * memory[1]
            memory[:] = [new, memory[0]]
            value += new
        note.append(value * math.sin(math.pi * part) ** 0.5)
    return note


# By mood: how many syllables, how long each, and how the voice moves from the first to the last (1 is the speaker's own).
MOODS = {"TouchUnh": (3, 0.16, 1.1, 0.75), "TouchSurp": (2, 0.15, 0.9, 1.7), "TouchH": (4, 0.11, 1.1, 1.5), "AwaitC": (7, 0.12, 1.0, 0.95),
         "AwaitAnx": (3, 0.28, 0.95, 0.8), "AwaitTrd": (1, 0.9, 1.2, 0.6), "AwaitH": (5, 0.12, 1.0, 1.35)}
# Folder, name, pitch, and how many lines of each mood the game draws from.
VOICES = [("boy", "MPlr", 230, (2, 3, 3, 4, 3, 2, 3)), ("girl", "FPlr", 320, (5, 3, 4, 5, 6, 4, 3)), ("maid", "Fnpc", 270, (3, 2, 4, 2, 4, 1, 2)),
          ("MaleDeacons", "Mnpc", 130, (2, 3, 3, 4, 3, 1, 2))]


def babble(mood, voice):
    count, seconds, first, last = MOODS[mood]
    samples, start = [], 0.0
    for i in range(count):
        height = voice * (first + (last - first) * i / max(1, count - 1)) * random.uniform(0.95, 1.05)
        end = height * (last / first if count == 1 else random.uniform(0.9, 1.1))
        length = seconds * random.uniform(0.85, 1.2)
        add(samples, start, syllable(random.choice("aoeiu"), length, height, end))
        start += length * 0.95
    return samples


if __name__ == "__main__":
    random.seed(1)
    save("sound_click.mp3", bell(1100, 0.12), 0.35)
    save("sound_close.mp3", tune(["A5", "E5"], 0.05), 0.35)
    save("sound_OKBegin.mp3", tune(["E5", "A5", "E6"], 0.07), 0.4)
    for work, notes in (("Tailor", ["C5", "G5", "C6"]), ("Feed", ["C5", "E5", "G5", "C6"]), ("Color", ["G5", "E5", "C6"])):
        save(f"clothes_{work}.mp3", tune(notes, 0.1), 0.4)
    save("sound_getItem.mp3", tune(["C6", "E6", "G6"], 0.09), 0.5)
    save("player_lvlUp.mp3", tune(["C5", "E5", "G5", "C6", "G5", "C6"], 0.13))
    save("home_furnitureSet.mp3", bell(220, 0.15), 0.4)
    save("home_Bloom.mp3", tune(["G5", "C6", "E6", "G6"], 0.1), 0.4)
    for name, notes, seconds in (("btn_goldAdd", "B5 E6", 0.07), ("item_getBubble", "E5 B5", 0.06), ("home_changeRoom", "G4 C5 E5", 0.12),
                                 ("home_Left", "E5 C5 G4", 0.12), ("player_skillUp", "E5 G5 B5 E6", 0.1),
                                 ("player_arenaUp", "C5 G5 E5 C6 G5 E6", 0.12), ("mission_result", "C5 D5 E5 G5", 0.09),
                                 ("mission_succes", "G4 C5 E5 G5 . G5 C6", 0.12), ("mission_fail", "E5 D5 C5 . A4", 0.2),
                                 ("sound_Victory", "C5 C5 C5 G5 . E5 G5 C6", 0.11), ("sound_Lose", "G4 F4 D#4 . C4", 0.22),
                                 ("sound_scoreUp", "C6 D6 E6 F6 G6", 0.05), ("sound_checkWin", "A5 E6", 0.09)):
        save(f"{name}.mp3", tune(notes.split(), seconds), 0.4)
    save("home_Walk.mp3", steps(), 0.25)
    for deed, seconds, softness, swells in (("Sit", 0.3, 20, 1), ("Lay", 0.6, 25, 1), ("Bath", 3, 3, 5), ("Feed", 2, 2, 1), ("Clear", 1.6, 5, 4),
                                            ("Eat", 1.2, 4, 5)):
        save(f"home_{deed}.mp3", rustle(seconds, softness, swells), 0.3)
    for name, tune_of_it in MUSIC_OF.items():
        save(f"music_{name}.mp3", music(*tune_of_it), 0.4)
    for folder, name, voice, counts in VOICES:
        for mood, count in zip(MOODS, counts):
            for number in range(1, count + 1):
                save(f"Dubbing/{folder}/speech_{name}{mood}{number}.mp3", babble(mood, voice), 0.5)
    for line, mood in (("suit1_happy1", "TouchH"), ("suit1_happy2", "AwaitH"), ("suit1_oh", "TouchSurp")):
        save(f"{line}.mp3", babble(mood, 320), 0.5)
