import { studyPicture } from '../pictures'

export const SPELLING_TIP = studyPicture('0f3349748fc144ea8e45939f4d26e031.png')

/** The tabs of the three steps, with a picture for the open one and one for the others. */
export const STEP_TABS = [
  {
    step: 1,
    name: '跟读',
    unselected: studyPicture('f25e9cea7b7e4027bd9e908e83ac808b.png'),
    selected: studyPicture('d24c16095a5e4ecbb43d2a1dba2fa5f1.png'),
  },
  {
    step: 2,
    name: '选义',
    unselected: studyPicture('b976f6ba276c421798bcd6ffef7f975d.png'),
    selected: studyPicture('eac3a452f38a4cf297463219006a9683.png'),
  },
  {
    step: 3,
    name: '拼写',
    unselected: studyPicture('e35ea8074b104ed7aadae28ea3684167.png'),
    selected: studyPicture('46762833c6054a85b8adba013c76a907.png'),
  },
] as const
