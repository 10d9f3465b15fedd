import { Group } from '../group'

export const sig = new Group('/sig')
