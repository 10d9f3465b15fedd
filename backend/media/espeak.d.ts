declare module '@echogarden/espeak-ng-emscripten' {
  interface Speaker {
    set_voice(name: string): number
    set_rate(wordsPerMinute: number): void
    /** Hands the sound over piece by piece, before it returns. */
    synthesize(text: string, onSound: (samples: Int16Array) => void): void
    synthesize_ipa(text: string): { ipa: string }
  }

  export default function load(): Promise<{ eSpeakNGWorker: new () => Speaker }>
}
