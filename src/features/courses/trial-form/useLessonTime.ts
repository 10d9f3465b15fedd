import { computed, reactive, shallowRef } from 'vue'
import { getExperienceTimeList } from '@/api/goods'
import { restoreTimeFromDraft, type Draft } from './draft'
import { offerDays, placesWithin, slotLabel, timeAt, type OfferedDay, type Places } from './times'

/** The days and slots on offer, and the one at which the wheels stand: at first that of the `earlier` draft. */
export function useLessonTime(earlier: Partial<Draft>) {
  const days = shallowRef<OfferedDay[]>([])
  const places = shallowRef<Places>([0, 0])
  const chosen = computed(() => timeAt(days.value, places.value))
  let loading = false

  return reactive({
    days,
    chosen,
    places: computed({
      get: (): number[] => places.value,
      set: (turnedTo) => (places.value = placesWithin(days.value, turnedTo)),
    }),
    text: computed(() => (chosen.value ? `${chosen.value.day.label} ${slotLabel(chosen.value.slot)}` : '')),
    wheels: computed(() => [days.value.map(({ label }) => label), chosen.value?.day.slots.map(slotLabel) ?? []]),

    /** Never rejects: after a failure there is nothing to choose. */
    async load() {
      if (loading) return
      loading = true
      try {
        days.value = offerDays(await getExperienceTimeList(), new Date())
        places.value = restoreTimeFromDraft(days.value, earlier) ?? [0, 0]
      } catch (error) {
        console.error('获取上课时间失败', error)
      } finally {
        loading = false
      }
    },
  })
}
