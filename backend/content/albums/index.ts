/*
 * Turns the plain-text story scripts into albums when the module loads. A row of the album table
 * brings its script along; the script is cut at empty lines into stories, a story at line breaks
 * into a heading and pictures, and a line at " | " into fields. Ids follow from the positions in
 * the table and in the script, so moving a row or a story changes what storyById finds.
 */
import type { Article } from '../articles'
import * as stories from './stories'

export interface StoryPicture {
  text: string
  drawings: string[]
  /** How long the picture is shown: long enough to read the text slowly. */
  seconds: number
}

export interface Story {
  id: number
  albumId: number
  episode: number
  title: string
  chineseTitle: string
  setting: Article['cover']['scene']
  pictures: StoryPicture[]
}

export interface Album {
  id: number
  levelId: number
  name: string
  description: string
  /** `arValue` and `raz` give the difficulty on two scales for reading books. */
  arValue: number
  raz: string
  stories: Story[]
}

export const albumLevels = ['启蒙', '入门', '基础', '进阶'].map((levelName, index) => ({ id: index + 1, levelName, sort: index + 1 }))

const ALBUMS: [levelId: number, name: string, description: string, arValue: number, raz: string, script: string][] = [
  [1, 'ABC 字母乐园', '26 个字母各有两位好朋友，跟着画面大声说出来。', 0.3, 'aa', stories.ALPHABET],
  [1, 'Colours 缤纷颜色', '红苹果、绿青蛙，在身边找一找英语里的颜色。', 0.4, 'aa', stories.COLOURS],
  [1, 'Count with Me 数一数', '和小鸭、小鱼、小老鼠一起，从一数到三。', 0.5, 'A', stories.COUNTING],
  [2, 'Mimi 小猫咪咪', '从早安到晚安，陪小猫咪咪过快乐的一天。', 0.8, 'B', stories.MIMI],
  [2, 'The Farm 快乐农场', '农场里谁在叫？认识动物，也学会说谢谢。', 0.9, 'C', stories.FARM],
  [3, 'The Sea 海底朋友', '小螃蟹、海龟和大蓝鲸，各有各的本领。', 1.3, 'D', stories.SEA],
  [3, 'My Town 我的小镇', '上学、购物、帮助别人，都是每天用得上的英语。', 1.5, 'E', stories.TOWN],
  [4, 'Winter 冬天的故事', '三个暖暖的冬日故事，听一听过去的事怎么说。', 2.1, 'H', stories.WINTER],
  [4, 'The Moon 月球之旅', '安娜和机器人造了一枚火箭，出发去月球。', 2.4, 'J', stories.SPACE],
]

const fieldsOf = (line: string) => line.split(' | ')

function storyOf(script: string, albumId: number, episode: number): Story {
  // The type of the setting is only asserted below, so a misspelt setting in a script passes here
  // without an error.
  const [[title = '', chineseTitle = '', setting] = [], ...lines] = script.split('\n').map(fieldsOf)
  // "The apple is red." has 17 characters, so 1.4 + 17 / 13 = 2.71 is rounded up to 3 seconds.
  const pictures = lines.map(([text = '', drawings = '']) => ({ text, drawings: drawings.split(' '), seconds: Math.ceil(1.4 + text.length / 13) }))
  // Episode 3 of album 2 gets the id 203. From the hundredth story on, the ids of an album would
  // run into those of the next.
  return { id: albumId * 100 + episode, albumId, episode, title, chineseTitle, setting: setting as Story['setting'], pictures }
}

export const albums = ALBUMS.map(([levelId, name, description, arValue, raz, script], index): Album => {
  const id = index + 1
  // Without the trim, the line break that opens a script would leave the first story with an empty
  // title.
  const scripts = script.trim().split('\n\n')
  return { id, levelId, name, description, arValue, raz, stories: scripts.map((story, storyIndex) => storyOf(story, id, storyIndex + 1)) }
})

/**
 * Number() lets a numeric string such as "203" find its story too. A value that converts to NaN
 * equals no id and gives undefined.
 */
export const storyById = (id: unknown) => albums.flatMap((album) => album.stories).find((story) => story.id === Number(id))

export const secondsOf = ({ pictures }: Story) => pictures.reduce((sum, { seconds }) => sum + seconds, 0)
