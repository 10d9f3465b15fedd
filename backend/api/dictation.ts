import { Group } from '../group'

export const dictation = new Group('/dictation')
