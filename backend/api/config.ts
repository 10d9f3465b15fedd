import { Group } from '../group'

export const config = new Group('/api/public/config')
