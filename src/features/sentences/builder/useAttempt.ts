import { reactive, shallowReactive, shallowRef } from 'vue'
import { Lifetime } from '@/phone/lifetime'
import { usePage } from '@/phone/pages'
import { countWrongSlots, firstEmptySlot, type Placed, type WordBlock } from './blocks'

/** 'peeking': the child looks at the answer; 'wrong': it is shown after a mistake; 'built': the sentence has been handed on. */
type AttemptStep = 'filling' | 'peeking' | 'wrong' | 'right' | 'built'

const PICK_ANIMATION = 180
const BEFORE_NEXT = 1000

interface AttemptHandlers {
  /** Every slot is filled. */
  onComplete: (wrongSlots: number) => void
  /** A right sentence has been seen long enough. */
  onBuilt: () => void
  /** The level ends with this sentence. */
  isLast: () => boolean
}

/** One try at putting a sentence's blocks into its slots. */
export function useAttempt(entries: () => WordBlock[], { onComplete, onBuilt, isLast }: AttemptHandlers) {
  const page = usePage()
  const step = shallowRef<AttemptStep>('filling')
  const placed = shallowReactive<Placed>([])
  /** Blocks on their way from the pool to a slot. */
  const disappearing = shallowReactive(new Set<WordBlock>())
  /** The slot that was filled last. */
  const latest = shallowRef<number>()
  let timers = new Lifetime()

  function stopTimers() {
    timers.end()
    timers = new Lifetime()
    disappearing.clear()
  }

  /** Every slot is empty again. A sentence without a word is built at once. */
  function begin() {
    stopTimers()
    placed.length = 0
    latest.value = undefined
    step.value = 'filling'
    judgeIfComplete()
  }

  function handleWordClick(block: WordBlock) {
    if (step.value !== 'filling' || placed.includes(block) || disappearing.has(block)) return
    disappearing.add(block)
    timers.atEnd(page.atLatest(PICK_ANIMATION, () => selectWord(block)))
  }

  function selectWord(block: WordBlock) {
    disappearing.delete(block)
    const slot = firstEmptySlot(entries(), placed)
    if (!slot) return
    placed[slot.originalIndex] = block
    latest.value = slot.originalIndex
    judgeIfComplete()
  }

  function judgeIfComplete() {
    if (firstEmptySlot(entries(), placed)) return
    const wrongSlots = countWrongSlots(entries(), placed)
    step.value = wrongSlots ? 'wrong' : 'right'
    onComplete(wrongSlots)
    moveOnSoon()
  }

  function moveOnSoon() {
    if (step.value !== 'right') return
    const mine = timers
    if (isLast()) return void mine.atEnd(page.atLatest(BEFORE_NEXT, moveOn))
    mine.after(BEFORE_NEXT, async () => {
      await page.interruption
      // While that lasted, the page may have shown again.
      if (mine.alive) moveOn()
    })
  }

  function moveOn() {
    step.value = 'built'
    onBuilt()
  }

  function remove(slot: WordBlock) {
    if (step.value === 'filling') placed[slot.originalIndex] = undefined
  }

  function peek() {
    if (step.value !== 'filling') return
    begin()
    step.value = 'peeking'
  }

  page.onHide(stopTimers)
  page.atEnd(stopTimers)
  // A right sentence that was hidden before it could move on does so now.
  page.onShow(() => {
    stopTimers()
    moveOnSoon()
  })

  const endPeek = () => void (step.value = 'filling')
  return reactive({ step, placed, disappearing, latest, begin, handleWordClick, remove, peek, endPeek })
}
