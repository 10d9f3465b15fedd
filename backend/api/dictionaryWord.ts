import { Group } from '../group'

export const dictionaryWord = new Group('/parent/dictionaryWord')
