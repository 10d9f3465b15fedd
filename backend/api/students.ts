import { Group } from '../group'

export const students = new Group('/parent')
