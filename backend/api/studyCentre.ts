import { Group } from '../group'

export const studyCentre = new Group('/studyCentre')
