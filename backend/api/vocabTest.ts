import { Group } from '../group'

export const vocabTest = new Group('/vocabTest')
