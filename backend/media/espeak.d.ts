declare module '@echogarden/espeak-ng-emscripten' {
  interface SpeechProgram {
    set_voice(name: string): number
    set_rate(wordsPerMinute: number): void
    /** Calls `onSound` with one part of the sound after the other, before it returns. */
    synthesize(text: string, onSound: (samples: Int16Array) => void): void
    synthesize_ipa(text: string): { ipa: string }
  }

  export default function load(): Promise<{ eSpeakNGWorker: new () => SpeechProgram }>
}
