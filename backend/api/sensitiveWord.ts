import { Group } from '../group'

export const sensitiveWord = new Group('/sensitiveWord')
