import { Group } from '../group'
import { keepForEachParent } from '../state'

interface TrialOrders {
  /** Orders of trial courses whose student still has to be named. */
  unfilledOrders: number[]
}

declare module '../state' {
  interface Parent extends TrialOrders {}
}

keepForEachParent<TrialOrders>(() => ({ unfilledOrders: [] }))

/** Courses to buy. */
export const goods = new Group('/parent/goods')

goods.get('/getUnfilledExperienceCourseOrders', ({ parent }) => parent.unfilledOrders)
