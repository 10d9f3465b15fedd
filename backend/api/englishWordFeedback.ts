import { Group } from '../group'

export const englishWordFeedback = new Group('/englishWordFeedback')
