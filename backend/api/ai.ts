import { Group } from '../group'

export const ai = new Group('/ai')
