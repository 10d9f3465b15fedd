declare module '@echogarden/espeak-ng-emscripten' {
  interface SpeechProgram {
    set_voice(name: string): number
    set_rate(wordsPerMinute: number): void
    /** Calls `onSound` once for each part of the sound, and returns after the last part. */
    synthesize(text: string, onSound: (samples: Int16Array) => void): void
    synthesize_ipa(text: string): { ipa: string }
  }

  export default function load(): Promise<{ eSpeakNGWorker: new () => SpeechProgram }>
}
