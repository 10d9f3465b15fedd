import dayjs from 'dayjs'
import { regions } from '../content/regions'
import { avatarOf } from '../media/pictures/content'
import { addSharedFields, newParent, parentWithId, state, type Parent } from '../state'

/* Simulated learners from all over the country, who fill the demo parent's rankings. They are stored as parents. */

interface Classmates {
  classmateIds: number[]
}

declare module '../state' {
  interface State extends Classmates {}
}

addSharedFields<Classmates>(() => ({ classmateIds: [] }))

/** Names by city code. */
const NAMES: Record<string, string[]> = {
  110100: ['豆豆爸爸', '糖糖', '一诺妈妈', '爱背单词的熊'],
  310100: ['小橙子', '悠悠妈妈', '米粒'],
  330100: ['西西', '年糕妈妈', '阿布', '小笼包'],
  440100: ['乐乐', '荔枝妈妈', '追风小少年'],
  440300: ['可可', '星星爸爸'],
  510100: ['滚滚', '花卷妈妈', '小汤圆'],
  320100: ['桃桃', '石头爸爸'],
  420100: ['果果', '小莲藕'],
  610100: ['虎子', '安安妈妈'],
  500100: ['小辣椒'],
  120100: ['麻花'],
  430100: ['满满妈妈'],
  370200: ['小贝壳'],
  350200: ['鹭鹭'],
  410100: ['牛牛爸爸'],
  530100: ['朵朵'],
  230100: ['小雪人'],
  210100: ['壮壮'],
  460100: ['椰子妈妈'],
  650100: ['小葡萄'],
}

function homeRegionIn(cityCode: string, seed: number) {
  const province = regions.find(({ regionCode }) => regionCode.startsWith(cityCode.slice(0, 2)))!
  const city = province.childList!.find(({ regionCode }) => regionCode === cityCode)!
  const area = city.childList![seed % city.childList!.length]!
  return {
    ...{ province: province.regionCode, city: city.regionCode, area: area.regionCode },
    ...{ provinceName: province.regionName, cityName: city.regionName, areaName: area.regionName },
  }
}

function newClassmate({ name, city }: { name: string; city: string }, index: number) {
  const parent = newParent(`${[135, 150, 158, 177, 186][index % 5]}0000${1000 + ((index * 2473) % 9000)}`)
  Object.assign(parent.profile, {
    name,
    nickname: name,
    imagePath: avatarOf(index * 5),
    viewStatus: 1,
    updateStatus: 1,
    ...homeRegionIn(city, index),
    roleInfoVOList: [{ id: 5, name: '家长' }],
  })
  return parent
}

/** (135, 42) → "13500000042" */
export const madeUpPhone = (prefix: number, id: number) => `${prefix}${String(id).padStart(8, '0')}`

/** Returns the classmates, which all demo parents share. The first call creates them, without any record of study or battles. */
export function getClassmates(): Parent[] {
  if (!state.classmateIds.length) {
    const people = Object.entries(NAMES).flatMap(([city, names]) => names.map((name) => ({ name, city })))
    state.classmateIds = people.map(newClassmate).map(({ id }) => id)
  }
  return state.classmateIds.map((id) => parentWithId(id)!)
}

const STUDY_HOURS = 3

/**
 * Returns how much of a day's study a classmate has done by now, from 0 to 1. Each classmate studies for three hours, and begins
 * between 6:00 and 18:00.
 */
export function shareDoneBy({ id }: Parent, day: string) {
  const begin = dayjs(day).hour(6 + ((id * 5) % 13))
  return Math.min(Math.max(dayjs().diff(begin, 'hour', true) / STUDY_HOURS, 0), 1)
}
