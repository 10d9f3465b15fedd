import { reactive, shallowReactive, shallowRef } from 'vue'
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

  /** Every slot is empty again. A sentence without a word is built at once. */
  function begin() {
    disappearing.clear()
    placed.length = 0
    latest.value = undefined
    step.value = 'filling'
    judgeIfComplete()
  }

  function handleWordClick(block: WordBlock) {
    if (step.value !== 'filling' || placed.includes(block) || disappearing.has(block)) return
    disappearing.add(block)
    page.atLatest(PICK_ANIMATION, () => selectWord(block))
  }

  function selectWord(block: WordBlock) {
    // The sentence may have begun anew.
    if (!disappearing.delete(block)) return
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
    if (wrongSlots) return
    // A finished level counts at once, should the child leave; the next sentence waits for them.
    if (isLast()) page.atLatest(BEFORE_NEXT, moveOn)
    else page.after(BEFORE_NEXT, () => void page.attention().then(moveOn))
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
  return reactive({ step, placed, disappearing, latest, begin, handleWordClick, remove, peek, endPeek })
}
