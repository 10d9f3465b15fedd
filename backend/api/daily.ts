import { Group } from '../group'

export const daily = new Group('/parent')
