/*
 * Runs the showcases composable against a mocked news API and checks which cards and menu it
 * keeps. The ids show which request filled a list: a menu id is the type times ten plus 1 or 2,
 * and a card id is its parent's id times ten.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { selectNews } from '@/api/news'
import { getStored, store } from '@/phone/storage'
import { CATEGORIES } from './showcases'
import { useShowcases } from './useShowcases'

vi.mock('@/api/news')

const item = (id: number) => ({ id, title: '', cover: '', detail: '' })
const ids = ({ items }: { items: { id: number }[] }) => items.map(({ id }) => id)

/** Mocks the server: type 2 has the menu items 21 and 22, item 21 the card 210. The answer to the request `slow` is delayed. */
function serve(slow?: { type: number; parentId: number }) {
  vi.mocked(selectNews).mockImplementation(async ({ type, parentId }) => {
    // A timer fires only after the answers that need no timer, so the slow answer arrives last.
    if (type === slow?.type && parentId === slow.parentId) await new Promise((resolve) => setTimeout(resolve))
    return { list: (parentId ? [parentId * 10] : [type * 10 + 1, type * 10 + 2]).map(item), pageNum: 1, total: 0, totalPage: 1 }
  })
}

beforeEach(() => localStorage.clear())

// The menu holds 21 and 22. The stored 22 is found there and kept; 12 is not, so the first item,
// 21, replaces it.
test.each([
  [{ tab: 'coach', leftId: 22 }, 22],
  [{ tab: 'school', leftId: 12 }, 21],
])('if %j is stored, the coaches open with item %i', async (stored, leftId) => {
  serve()
  store('elegance-active', stored)
  const shown = useShowcases()
  await shown.reload()
  expect(ids(shown.cards)).toEqual([leftId * 10])
  expect(getStored('elegance-active')).toEqual({ tab: 'coach', leftId })
})

test('ignores late answers with cards or menus', async () => {
  serve({ type: 2, parentId: 22 })
  const shown = useShowcases()
  await shown.reload()
  // The reload has chosen 21 already, so without the step to 22, choosing 21 would return at once.
  await Promise.all([shown.choose(22), shown.choose(21)])
  expect(ids(shown.cards)).toEqual([210])

  serve({ type: 1, parentId: 0 })
  await Promise.all([shown.chooseCategory(CATEGORIES[1]), shown.chooseCategory(CATEGORIES[2])])
  expect([ids(shown.menu), ids(shown.cards)]).toEqual([[31, 32], [310]])
})
