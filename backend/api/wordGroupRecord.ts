import { Group } from '../group'

export const wordGroupRecord = new Group('/wordGroupRecord')
