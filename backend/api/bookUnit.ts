import { Group } from '../group'

export const bookUnit = new Group('/bookUnit')
