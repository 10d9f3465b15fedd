import { onScopeDispose, reactive } from 'vue'
import { getOssImageUrl, getStaticFileUrl } from '@/http/hosts'
import { AudioPlayer } from '@/phone/audio'
import { usePage } from '@/phone/pages'

/** Sound effects for a right answer, a wrong answer and a finished exercise. */
export const clips = {
  right: getOssImageUrl('images/tanchuan/rit.mp3'),
  wrong: getOssImageUrl('images/tanchuan/ron.mp3'),
  done: getOssImageUrl('images/tanchuan/chenggong.mp3'),
}

export interface SoundsOptions {
  /** Several clips can play at the same time. By default, a new clip stops the previous one. */
  canOverlap?: boolean
  /**
   * What happens to clips while another page or app covers the page. By default, they stop. With 'pause', they go on when the page shows
   * again. With 'play', they play on, but before the page has shown for the first time, they wait for that.
   */
  whenHidden?: 'stop' | 'pause' | 'play'
}

export interface ClipOptions {
  /**
   * How long `play` waits for the clip to begin, and then for its end, in milliseconds. After that, it resolves with 'timeout', and the
   * clip plays on.
   */
  maxWait?: number
  loop?: boolean
  rate?: number
  /** Where to start in the file, in seconds. */
  from?: number
  /** Where to stop in the file, in seconds. */
  until?: number
  /** Called with the position in the file, several times a second. */
  onTime?: (seconds: number) => void
  /** The value of `playing` while the clip plays. By default, this is the address. */
  name?: string
}

/** 'stopped': by another clip, by `stop()`, or because the page was hidden. */
export type ClipEnd = 'ended' | 'failed' | 'timeout' | 'stopped'

interface Clip {
  name: string
  player: AudioPlayer
  finish: (how: ClipEnd) => void
}

const FULL_ADDRESS = /^(https?|blob|data):/i

/** Plays the sounds of a page or component. They stop when it closes. `playing` is the name of the clip that plays, or empty. */
export function useSounds({ canOverlap = false, whenHidden = 'stop' }: SoundsOptions = {}) {
  const page = usePage()
  const activeClips = new Set<Clip>()
  let { hidden } = page
  let wasVisible = false
  const mustPause = () => hidden && (whenHidden === 'pause' || !wasVisible)
  const sounds = reactive({ playing: '', play, stop, setRate })

  function updatePlaying() {
    sounds.playing = [...activeClips].at(-1)?.name ?? ''
  }

  /**
   * Plays a clip and resolves when it is over. Never resolves once the page is closed, so that the caller does nothing more. `address` is a
   * full address, such as the "blob:…" of a recording, or a path on the static-file host.
   */
  function play(address: string, { maxWait, loop = false, rate = 1, from, until = Infinity, onTime, name = address }: ClipOptions = {}) {
    return new Promise<ClipEnd>((resolve) => {
      if (!page.alive) return
      if (!address) {
        console.warn('音频 URL 为空')
        return resolve('failed')
      }
      if (hidden && whenHidden === 'stop') return resolve('stopped')
      if (!canOverlap) stop()

      const player = new AudioPlayer(FULL_ADDRESS.test(address) ? address : getStaticFileUrl(address))
      let timer: ReturnType<typeof setTimeout> | undefined
      const startTimeout = (ms: number) => {
        clearTimeout(timer)
        timer = setTimeout(() => resolve('timeout'), ms)
      }
      if (maxWait !== undefined) {
        startTimeout(maxWait)
        // Start again when the clip begins, so that its loading time doesn't count.
        const stopListening = player.events.on('timeUpdate', (seconds) => {
          if (!seconds) return
          stopListening()
          startTimeout(maxWait - seconds * 1000)
        })
      }
      const clip: Clip = {
        name,
        player,
        finish(how) {
          clearTimeout(timer)
          activeClips.delete(clip)
          player.destroy()
          updatePlaying()
          // Check `page.alive` a moment later: a page that closes is hidden first, which stops its clips, and is still alive then.
          queueMicrotask(() => page.alive && resolve(how))
        },
      }
      player.events.on('timeUpdate', (seconds) => (seconds >= until ? clip.finish('ended') : onTime?.(seconds)))
      player.events.on('ended', () => clip.finish('ended'))
      player.events.on('error', (error) => {
        console.warn(`"${address}" can't be played`, error.errMsg)
        clip.finish('failed')
      })
      player.loop = loop
      player.rate = rate
      if (from) player.seek(from)
      activeClips.add(clip)
      updatePlaying()
      if (!mustPause()) player.play()
    })
  }

  function stop() {
    for (const clip of [...activeClips]) clip.finish('stopped')
  }

  /** Changes the speed of the clips that are playing. */
  function setRate(rate: number) {
    for (const { player } of activeClips) player.rate = rate
  }

  page.onHide(() => {
    hidden = true
    if (whenHidden === 'stop') stop()
    if (mustPause()) for (const { player } of activeClips) player.pause()
  })
  page.onShow(() => {
    hidden = false
    wasVisible = true
    if (whenHidden !== 'stop') for (const { player } of activeClips) player.play()
  })
  page.atEnd(stop)
  onScopeDispose(stop)

  return sounds
}
