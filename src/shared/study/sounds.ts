import { onScopeDispose, reactive } from 'vue'
import { getOssImageUrl, getStaticFileUrl } from '@/http/hosts'
import { AudioPlayer } from '@/phone/audio'
import { usePage } from '@/phone/pages'

/** The clips that answer what a child does. */
export const clips = {
  right: getOssImageUrl('images/tanchuan/rit.mp3'),
  wrong: getOssImageUrl('images/tanchuan/ron.mp3'),
  done: getOssImageUrl('images/tanchuan/chenggong.mp3'),
}

export interface SoundsOptions {
  /** Clips sound side by side instead of each ending the one before. */
  several?: boolean
  /** What becomes of the sound while the page is hidden: 'pause' goes on when it shows again, and so does 'play' in a page that nobody has seen yet. */
  hidden?: 'stop' | 'pause' | 'play'
}

export interface ClipOptions {
  /** Wait at most so many milliseconds, for the sound to begin and then for its end. It sounds on until the next one. */
  cap?: number
  loop?: boolean
  rate?: number
  /** Only a stretch of the sound, in seconds; reaching `until` counts as its end. */
  from?: number
  until?: number
  /** Hears of the position, several times a second. */
  onTime?: (seconds: number) => void
  /** The name by which `playing` tells of it, in place of its address. */
  as?: string
}

/** 'stopped': another clip, `stop()` or a hidden page cut it off. */
export type ClipEnd = 'ended' | 'failed' | 'capped' | 'stopped'

interface Clip {
  name: string
  player: AudioPlayer
  finish: (how: ClipEnd) => void
}

const FULL_ADDRESS = /^(https?|blob|data):/i

/** The sounds of a page, or of a part of it. They end with it. */
export function useSounds({ several = false, hidden: whenHidden = 'stop' }: SoundsOptions = {}) {
  const page = usePage()
  const sounding = new Set<Clip>()
  let { hidden } = page
  let seen = false
  const rests = () => hidden && (whenHidden === 'pause' || !seen)
  const sounds = reactive({ playing: '', play, stop, setRate })

  function tell() {
    sounds.playing = [...sounding].at(-1)?.name ?? ''
  }

  /** Plays a clip until it ends. Takes a full address, a recording, or a path on the static-file host. */
  function play(address: string, { cap, loop = false, rate = 1, from, until = Infinity, onTime, as = address }: ClipOptions = {}) {
    return new Promise<ClipEnd>((resolve) => {
      // Nothing goes on in a page that is gone.
      if (!page.alive) return
      if (!address) {
        console.warn('音频 URL 为空')
        return resolve('failed')
      }
      if (hidden && whenHidden === 'stop') return resolve('stopped')
      if (!several) stop()

      const player = new AudioPlayer(FULL_ADDRESS.test(address) ? address : getStaticFileUrl(address))
      let patience: ReturnType<typeof setTimeout> | undefined
      const waitFor = (ms: number) => {
        clearTimeout(patience)
        patience = setTimeout(() => resolve('capped'), ms)
      }
      if (cap !== undefined) {
        waitFor(cap)
        // A slow network must not cut a word short.
        const off = player.events.on('timeUpdate', (seconds) => {
          if (!seconds) return
          off()
          waitFor(cap - seconds * 1000)
        })
      }
      const clip: Clip = {
        name: as,
        player,
        finish(how) {
          clearTimeout(patience)
          sounding.delete(clip)
          player.destroy()
          tell()
          // A closing page is hidden first: by then it must not go on.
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
      sounding.add(clip)
      tell()
      if (!rests()) player.play()
    })
  }

  function stop() {
    for (const clip of [...sounding]) clip.finish('stopped')
  }

  /** What sounds goes on at another speed. */
  function setRate(rate: number) {
    for (const { player } of sounding) player.rate = rate
  }

  page.onHide(() => {
    hidden = true
    if (whenHidden === 'stop') stop()
    if (rests()) for (const { player } of sounding) player.pause()
  })
  page.onShow(() => {
    hidden = false
    seen = true
    if (whenHidden !== 'stop') for (const { player } of sounding) player.play()
  })
  page.atEnd(stop)
  onScopeDispose(stop)

  return sounds
}
