import { Group } from '../group'

export const addresses = new Group('/parent')
