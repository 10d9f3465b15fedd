import dayjs from 'dayjs'
import { computed, reactive, shallowRef } from 'vue'
import { getExperienceTimeList, type ExperienceTimeSlot } from '@/api/goods'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { restoreTimeFromDraft, wishFor, type Draft, type WishedTime } from './draft'
import { offerDays, placesWithin, slotLabel, timeAt, type OfferedDay, type Places } from './times'

/**
 * The days and slots on offer, and the one at which the wheels stand: at first that of the `earlier` draft.
 * Each day offers others, so a page that shows on another day asks for them anew.
 */
export function useLessonTime({ classDate = '', timeSlotId = null, startTime = '', endTime = '' }: Partial<Draft>) {
  const page = usePage()
  const days = shallowRef<OfferedDay[]>([])
  const places = shallowRef<Places>([0, 0])
  const chosen = computed(() => timeAt(days.value, places.value))
  /** Stays while no times are on offer. */
  const wish = shallowRef<WishedTime>({ classDate, timeSlotId, startTime, endTime })
  let slots: ExperienceTimeSlot[] = []
  let answeredAt = 0
  let loading: Promise<boolean> | undefined

  function turnTo(turnedTo: number[]) {
    places.value = placesWithin(days.value, turnedTo)
    if (chosen.value) wish.value = wishFor(chosen.value)
  }

  async function ask() {
    try {
      slots = await getExperienceTimeList()
      answeredAt = Date.now()
    } catch (error) {
      console.error('获取上课时间失败', error)
    }
    // Without an answer, too: yesterday's days are over.
    days.value = offerDays(slots, new Date())
    const kept = restoreTimeFromDraft(days.value, wish.value)
    const isLost = !kept && !!wish.value.classDate && !!answeredAt
    turnTo(kept ?? [0, 0])
    if (isLost && page.alive) toast('原来的上课时间已不可选，请重新选择', { duration: 3000 })
    return !!kept
  }

  const load = () => (loading ??= ask().finally(() => (loading = undefined)))
  /** Never rejects, and gives whether the chosen time is still on offer. */
  const refresh = async () => (chosen.value && dayjs().isSame(answeredAt, 'day')) || load()
  page.onShow(refresh)

  return reactive({
    chosen,
    wish,
    places: computed({ get: (): number[] => places.value, set: turnTo }),
    text: computed(() => (chosen.value ? `${chosen.value.day.label} ${slotLabel(chosen.value.slot)}` : '')),
    wheels: computed(() => [days.value.map(({ label }) => label), chosen.value?.day.slots.map(slotLabel) ?? []]),
    load,
    refresh,
  })
}
