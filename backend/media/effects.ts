import type { Recording } from './recording'

/*
 * The app's sound effects and its two pieces of music, written as notes: "C5" for a beat, "C5:0.5" for
 * half of one, "-" for a rest, "C4+E4+G4" for a chord.
 */
/** Samples per second. */
const RATE = 32000

/** Returns the sample of a note `time` seconds after the note's start. The note is `length` seconds long. */
type Instrument = (frequency: number, time: number, length: number) => number

const wave = (frequency: number, time: number) => Math.sin(2 * Math.PI * frequency * time)

const marimba: Instrument = (frequency, time) =>
  wave(frequency, time) * Math.exp(-5 * time) + 0.35 * wave(frequency * 4, time) * Math.exp(-22 * time)

const bell: Instrument = (frequency, time) =>
  0.8 * wave(frequency, time) * Math.exp(-3.5 * time) +
  0.3 * wave(frequency * 2, time) * Math.exp(-5 * time) +
  0.12 * wave(frequency * 3.01, time) * Math.exp(-8 * time)

/** A soft sound for long chords in the background. */
const pad: Instrument = (frequency, time, length) => {
  const swell = Math.min(time / 0.25, 1) * Math.min(Math.max((length + 0.3 - time) / 0.6, 0), 1)
  return swell * (0.6 * wave(frequency, time) + 0.25 * wave(frequency * 1.003, time) + 0.1 * wave(frequency * 2, time))
}

interface Voice {
  instrument: Instrument
  volume: number
  notes: string
}

interface Piece {
  /** Length of a beat in seconds. */
  beat: number
  voices: Voice[]
}

const calmMelody = `E5 G5 A5:2 G5 E5 D5:2 C5 D5 E5:2 G5:2 -:2
  E5 G5 C6:2 A5 G5 E5:2 D5 E5 D5:2 C5:2 -:2
  A5 G5 E5:2 G5 A5 C6:2 D6 C6 A5:2 G5:2 -:2
  E5 G5 A5:2 G5 E5 D5:2 E5 D5 C5:4 -:2`
const calmChords = `C4+E4+G4:4 A3+C4+E4:4 F3+A3+C4:4 G3+B3+D4:4
  C4+E4+G4:4 A3+C4+E4:4 D4+F4+A4:4 G3+B3+D4:4
  F3+A3+C4:4 C4+E4+G4:4 F3+A3+C4:4 G3+B3+D4:4
  C4+E4+G4:4 A3+C4+E4:4 G3+B3+D4:2 C4+E4+G4:4 -:2`

const merryMelody = `G5:0.5 E5:0.5 C5 E5:0.5 G5:0.5 C6 A5:0.5 F5:0.5 A5 G5:2
  F5:0.5 D5:0.5 B4 D5:0.5 F5:0.5 A5 G5:0.5 E5:0.5 F5:0.5 D5:0.5 C5:2
  G5:0.5 E5:0.5 C5 E5:0.5 G5:0.5 C6 D6:0.5 C6:0.5 A5 G5:2
  A5:0.5 A5:0.5 G5 F5:0.5 F5:0.5 E5 D5:0.5 E5:0.5 D5:0.5 B4:0.5 C5 -`
const merryBass = `C3 G3 C3 G3 F3 C4 C3 G3 G3 D4 G3 D4 G3 B3 C3 G3
  C3 G3 C3 G3 F3 C4 C3 G3 F3 C4 C3 G3 G3 G3 C3 -`

const effects: Record<string, Piece> = {
  right: { beat: 0.09, voices: [{ instrument: bell, volume: 0.6, notes: 'E5 G5 C6:5' }] },
  wrong: { beat: 0.16, voices: [{ instrument: marimba, volume: 0.7, notes: 'G4 D#4:3' }] },
  tap: { beat: 0.06, voices: [{ instrument: marimba, volume: 0.7, notes: 'C5 G5:4' }] },
  success: {
    beat: 0.14,
    voices: [
      { instrument: bell, volume: 0.45, notes: 'C5 E5 G5 C6:2 G5 C6:2 C6+E6+G6:7' },
      { instrument: marimba, volume: 0.35, notes: 'C4:3 G4:3 E4:2 C4+G4:7' },
    ],
  },
  victory: {
    beat: 0.13,
    voices: [
      { instrument: bell, volume: 0.45, notes: 'G4 C5 E5 G5:2 E5 G5:3 A5 B5 C6+E6+G6:9' },
      { instrument: marimba, volume: 0.35, notes: 'C4:3 E4:3 G4:3 F4 G4 C4+G4:9' },
    ],
  },
  defeat: {
    beat: 0.24,
    voices: [
      { instrument: marimba, volume: 0.55, notes: 'G5 E5 D5 A4:2 B4 C5:4' },
      { instrument: pad, volume: 0.1, notes: 'A3+C4+E4:3 F3+A3+D4:3 C4+E4+G4:4' },
    ],
  },
  // Must be shorter than the battle's countdown of three seconds: the first question appears only when this sound has ended.
  countdown: {
    beat: 0.1,
    voices: [
      { instrument: bell, volume: 0.5, notes: 'G5:10 G5:10 G5:3 C6 E6 G6+C6:2' },
      { instrument: marimba, volume: 0.5, notes: 'G3:10 G3:10 G3:5 C4:2' },
    ],
  },
  lastQuestion: {
    beat: 0.17,
    voices: [
      {
        instrument: marimba,
        volume: 0.24,
        notes: 'A4 C5 E5 C5 A4 C5 E5 A5 A4 C5 F5 C5 A4 C5 F5 A5 B4 D5 G5 D5 B4 D5 G5 B5 B4 E5 G#5 E5 B5 G#5 E5 B4',
      },
      { instrument: marimba, volume: 0.24, notes: 'A3:2 A3:2 A3:2 A3:2 F3:2 F3:2 F3:2 F3:2 G3:2 G3:2 G3:2 G3:2 E3:2 E3:2 E3:2 E3:2' },
    ],
  },
  mapMusic: {
    beat: 0.42,
    voices: [
      { instrument: bell, volume: 0.28, notes: calmMelody },
      { instrument: pad, volume: 0.09, notes: calmChords },
    ],
  },
  gameMusic: {
    beat: 0.4,
    voices: [
      { instrument: marimba, volume: 0.3, notes: merryMelody },
      { instrument: marimba, volume: 0.22, notes: merryBass },
    ],
  },
}

/** Semitones from A. */
const SEMITONES: Record<string, number> = { C: -9, D: -7, E: -5, F: -4, G: -2, A: 0, B: 2 }

function frequencyOf(note: string) {
  const [, letter, sharp, octave] = /^([A-G])(#?)(\d)$/.exec(note)!
  return 440 * 2 ** ((SEMITONES[letter!]! + (sharp ? 1 : 0)) / 12 + Number(octave) - 4)
}

/** Returns the notes of a voice with their start and length in beats. */
function* readNotes(notes: string) {
  let start = 0
  for (const note of notes.trim().split(/\s+/)) {
    const [pitches, length = '1'] = note.split(':')
    if (pitches !== '-') for (const pitch of pitches!.split('+')) yield { frequency: frequencyOf(pitch), start, length: Number(length) }
    start += Number(length)
  }
}

const lengthOf = (notes: string) =>
  notes
    .trim()
    .split(/\s+/)
    .reduce((sum, note) => sum + Number(note.split(':')[1] ?? 1), 0)

export function synthesiseEffect(name: string): Recording {
  const { beat, voices } = effects[name]!
  const samples = new Float32Array(Math.round(Math.max(...voices.map(({ notes }) => lengthOf(notes))) * beat * RATE))
  for (const { instrument, volume, notes } of voices) {
    for (const note of readNotes(notes)) {
      const first = Math.round(note.start * beat * RATE)
      // A note rings on for 1.5 seconds after its written length.
      const end = Math.min(first + 1.5 * RATE + note.length * beat * RATE, samples.length)
      for (let index = first; index < end; index++) {
        const time = (index - first) / RATE
        samples[index]! += volume * Math.min(time / 0.004, 1) * instrument(note.frequency, time, note.length * beat)
      }
    }
  }
  // Without fading out, the sound would click when it ends or starts again.
  const fade = Math.min(samples.length / 4, RATE / 4)
  return { rate: RATE, samples: samples.map((sample, index) => Math.tanh(sample) * Math.min((samples.length - index) / fade, 1)) }
}
