import { Group } from '../group'

export const userWordGroupReview = new Group('/userWordGroupReview')
