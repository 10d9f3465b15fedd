import { Group } from '../group'

export const pk = new Group('/pk')
