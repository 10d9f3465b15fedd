import dayjs from 'dayjs'
import { computed, reactive, shallowRef } from 'vue'
import { getExperienceTimeList, type ExperienceTimeSlot } from '@/api/goods'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { restoreTimeFromDraft, toWishedTime, type Draft, type WishedTime } from './draft'
import { clampIndexes, listOfferedDays, slotLabel, timeAt, type OfferedDay, type WheelIndexes } from './times'

/**
 * The lesson times on offer, and the chosen one: at first that of the stored draft. The offer changes every day, so the times are loaded
 * again if the page is shown on another day.
 */
export function useLessonTime({ classDate = '', timeSlotId = null, startTime = '', endTime = '' }: Partial<Draft>) {
  const page = usePage()
  const days = shallowRef<OfferedDay[]>([])
  const indexes = shallowRef<WheelIndexes>([0, 0])
  const chosen = computed(() => timeAt(days.value, indexes.value))
  /** The chosen time for the draft. It stays while no times are on offer, for example because they could not be loaded. */
  const wish = shallowRef<WishedTime>({ classDate, timeSlotId, startTime, endTime })
  let slots: ExperienceTimeSlot[] = []
  let loadedAt = 0
  let loading: Promise<boolean> | undefined

  function chooseTime(newIndexes: number[]) {
    indexes.value = clampIndexes(days.value, newIndexes)
    if (chosen.value) wish.value = toWishedTime(chosen.value)
  }

  /** Loads the times, and keeps the chosen one if it is still on offer. Returns whether it is. */
  async function loadTimes() {
    try {
      slots = await getExperienceTimeList()
      loadedAt = Date.now()
    } catch (error) {
      console.error('获取上课时间失败', error)
    }
    // Compute the days again even if the request has failed: the previous ones may be outdated.
    days.value = listOfferedDays(slots, new Date())
    const keptIndexes = restoreTimeFromDraft(days.value, wish.value)
    const isLost = !keptIndexes && !!wish.value.classDate && !!loadedAt
    chooseTime(keptIndexes ?? [0, 0])
    if (isLost && page.alive) toast('原来的上课时间已不可选，请重新选择', { duration: 3000 })
    return !!keptIndexes
  }

  const load = () => (loading ??= loadTimes().finally(() => (loading = undefined)))
  /** Loads the times, unless they were already loaded today. Returns whether the chosen time is still on offer. Never rejects. */
  const refresh = async () => (chosen.value && dayjs().isSame(loadedAt, 'day')) || load()
  page.onShow(refresh)

  return reactive({
    chosen,
    wish,
    indexes: computed({ get: (): number[] => indexes.value, set: chooseTime }),
    text: computed(() => (chosen.value ? `${chosen.value.day.label} ${slotLabel(chosen.value.slot)}` : '')),
    wheels: computed(() => [days.value.map(({ label }) => label), chosen.value?.day.slots.map(slotLabel) ?? []]),
    load,
    refresh,
  })
}
