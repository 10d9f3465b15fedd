import { reactive, shallowReactive, shallowRef } from 'vue'
import { usePage } from '@/phone/pages'
import { countWrongSlots, firstEmptySlot, type Placed, type WordBlock } from './blocks'

/** 'peeking': the child has opened the solution; 'wrong': the solution is shown after a mistake; 'built': `onBuilt` was called. */
type AttemptStep = 'filling' | 'peeking' | 'wrong' | 'right' | 'built'

const PICK_ANIMATION_DURATION = 180
/** How long a right sentence is shown before the next one. */
const RESULT_DURATION = 1000

interface AttemptHandlers {
  /** Called when all slots are filled. */
  onComplete: (wrongSlots: number) => void
  /** Called after a right sentence was shown for a moment. */
  onBuilt: () => void
  /** Whether this is the last sentence of the level. */
  isLast: () => boolean
}

/** The child's attempt to build a sentence: each tapped word moves to the next empty slot. */
export function useAttempt(entries: () => WordBlock[], { onComplete, onBuilt, isLast }: AttemptHandlers) {
  const page = usePage()
  const step = shallowRef<AttemptStep>('filling')
  const placed = shallowReactive<Placed>([])
  /** The words that are moving to a slot. */
  const disappearing = shallowReactive(new Set<WordBlock>())
  /** The index of the slot that was filled last. */
  const latestSlot = shallowRef<number>()

  /** Empties all slots. A sentence without words is right at once. */
  function begin() {
    disappearing.clear()
    placed.length = 0
    latestSlot.value = undefined
    step.value = 'filling'
    checkIfComplete()
  }

  function handleWordClick(block: WordBlock) {
    if (step.value !== 'filling' || placed.includes(block) || disappearing.has(block)) return
    disappearing.add(block)
    page.atLatest(PICK_ANIMATION_DURATION, () => selectWord(block))
  }

  function selectWord(block: WordBlock) {
    // If the attempt has begun again since the tap, the word is not in the set any more.
    if (!disappearing.delete(block)) return
    const slot = firstEmptySlot(entries(), placed)
    if (!slot) return
    placed[slot.originalIndex] = block
    latestSlot.value = slot.originalIndex
    checkIfComplete()
  }

  function checkIfComplete() {
    if (firstEmptySlot(entries(), placed)) return
    const wrongSlots = countWrongSlots(entries(), placed)
    step.value = wrongSlots ? 'wrong' : 'right'
    onComplete(wrongSlots)
    if (wrongSlots) return
    // If the child leaves now, a finished level is handed in at once, but the next sentence waits until they are back.
    if (isLast()) page.atLatest(RESULT_DURATION, moveOn)
    else page.after(RESULT_DURATION, () => void page.attention().then(moveOn))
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

  const endPeek = () => void (step.value = 'filling')
  return reactive({ step, placed, disappearing, latestSlot, begin, handleWordClick, remove, peek, endPeek })
}
