/*
 * Builds the textbooks from short plans and the word categories that the caller passes in. A
 * graded plan lists its words by name, and these are looked up in the categories; a theme plan
 * takes whole categories as its units. Both kinds then go the same way: the words are split into
 * levels, the levels become a unit with numbered ids, and the units become a book. Books refer to
 * the Word objects of the categories and don't copy them, so a word in several books is the same
 * object.
 */
import type { Book, Category, Unit, Word } from './records'

/*
 * The textbooks. A unit has a title and words, which are split evenly into levels. The ids of units and levels follow from their
 * positions, and saved progress refers to them: add new units only at the end of a book.
 */
interface Plan {
  /**
   * The ids of units and levels are built on this number, so it must differ between all plans,
   * including the theme plans and the long book below.
   */
  id: number
  subject: [id: number, name: string]
  edition: [id: number, name: string]
  /**
   * Follows the name of the edition in the book's name, as in "彩虹版 三年级上册".
   */
  grade: string
  /** The words of each unit, by its title. */
  units: Record<string, string>
}

/**
 * Changing this limit would regroup the words and so change what the saved level ids stand for.
 * With 7, a unit of 10 words has two levels of 5, and one of 12 has two levels of 6.
 */
const MAX_WORDS_PER_LEVEL = 7

/**
 * The number of a subject also becomes the gradeId of its books, so the primary books share 401
 * whatever their grade is.
 */
const PRESCHOOL: Plan['subject'] = [101, '学前']
const JUNIOR: Plan['subject'] = [102, '初中']
const SENIOR: Plan['subject'] = [103, '高中']
const PRIMARY: Plan['subject'] = [401, '小学']

const RAINBOW: Plan['edition'] = [1, '彩虹版']
const SEA_BREEZE: Plan['edition'] = [2, '海风版']
const GALAXY: Plan['edition'] = [3, '星河版']

/**
 * Books are listed in this order, not by id. Words must be separated by exactly a comma and a
 * space, and spelt as in the categories, capitals included; names of several words such as "ice
 * cream" are fine. Units are numbered in the order of their titles here. A title that is a bare
 * whole number would break this, since JavaScript lists such keys first.
 */
const plans: Plan[] = [
  {
    id: 4101,
    subject: PRIMARY,
    edition: RAINBOW,
    grade: '三年级上册',
    units: {
      'Pets at home': 'cat, dog, fish, bird, rabbit, hamster, mouse, puppy, kitten, turtle',
      'I like fruit': 'apple, banana, pear, orange, peach, grape, lemon, mango, strawberry, watermelon, cherry, pineapple',
      'My family': 'mother, father, baby, boy, girl, grandmother, grandfather, child, friend, house',
      'Colours around us': 'red, blue, green, yellow, black, white, pink, brown, purple, grey, circle, square',
      'In my schoolbag': 'school, schoolbag, book, pen, pencil, ruler, crayon, paper, scissors, notebook, picture, map',
      'On the farm': 'cow, pig, horse, sheep, goat, duck, chicken, chick, goose, donkey, rooster, ox',
      'Time to eat': 'egg, bread, rice, milk, water, cake, noodles, soup, juice, ice cream, hamburger, cheese',
      'Count with me': 'one, two, three, four, five, six, seven, eight, nine, ten',
    },
  },
  {
    id: 4102,
    subject: PRIMARY,
    edition: RAINBOW,
    grade: '三年级下册',
    units: {
      'At the zoo': 'lion, tiger, monkey, panda, bear, elephant, giraffe, zebra, fox, kangaroo, snake, wolf',
      'My body': 'eye, ear, nose, mouth, face, hair, hand, arm, leg, foot, tooth, finger',
      'Toys to share': 'doll, teddy bear, balloon, kite, robot, yo-yo, puzzle, slide, card, present',
      'What I wear': 'hat, cap, coat, dress, T-shirt, shorts, socks, shoe, scarf, gloves, jeans, boot',
      'How do you feel?': 'happy, sad, angry, tired, sleepy, hungry, shy, ill, cool, funny',
      'A sunny day': 'sun, moon, star, cloud, rain, snow, wind, rainbow, hot, cold, umbrella, snowman',
    },
  },
  {
    id: 600,
    subject: PRIMARY,
    edition: RAINBOW,
    grade: '体验课',
    units: {
      'Hello, animals': 'cat, dog, panda, rabbit, elephant',
      'A tasty day': 'apple, banana, milk, cake, ice cream',
      'Let us go': 'car, bus, bike, train, plane, ship, boat, taxi, tram, motorbike',
    },
  },
  {
    id: 4103,
    subject: PRIMARY,
    edition: RAINBOW,
    grade: '四年级上册',
    units: {
      'My home': 'door, window, bed, chair, sofa, bath, mirror, key, light, toilet, shower, plant',
      'In the kitchen': 'spoon, fork, knife, plate, bowl, chopsticks, glass, bottle, teapot, pan, basket, lunch box',
      'From the garden': 'tomato, potato, carrot, onion, corn, cucumber, mushroom, bean, pea, pepper, broccoli, eggplant',
      'On the way': 'car, bus, train, plane, ship, boat, bike, taxi, traffic light, tram, motorbike, ticket',
      'People and their work': 'teacher, doctor, farmer, cook, pilot, artist, singer, police officer, firefighter, builder, student, worker',
      'The four seasons': 'spring, summer, autumn, winter, leaf, flower, tree, grass, wave, ice',
    },
  },
  {
    id: 4104,
    subject: PRIMARY,
    edition: RAINBOW,
    grade: '四年级下册',
    units: {
      'Let us play': 'football, basketball, tennis, table tennis, badminton, volleyball, skating, skiing, goal, medal',
      'Little creatures': 'ant, bee, butterfly, ladybird, spider, snail, worm, fly, frog, caterpillar, beetle, web',
      'Around the town': 'shop, bank, park, hospital, cinema, museum, station, post office, bridge, city, hotel, library',
      'Music time': 'music, song, piano, guitar, violin, drum, flute, trumpet, bell, radio',
      'What are they doing?': 'run, walk, swim, dance, read, write, sleep, climb, ride, speak, listen, look',
    },
  },
  {
    id: 4105,
    subject: PRIMARY,
    edition: SEA_BREEZE,
    grade: '五年级上册',
    units: {
      'Under the sea': 'whale, shark, dolphin, octopus, crab, lobster, shrimp, jellyfish, seal, shell, coral, squid',
      'Birds in the sky': 'eagle, owl, parrot, swan, dove, peacock, penguin, flamingo, feather, wing, nest, crow',
      'Good food': 'pizza, sandwich, hot dog, salad, dumpling, chips, spaghetti, pancake, butter, honey, salt, meat',
      'Festivals': 'birthday, party, Spring Festival, lantern, fireworks, moon cake, Christmas, Santa Claus, Halloween, candle',
      'What time is it?': 'clock, watch, alarm clock, hour, morning, evening, night, calendar, good morning, good night',
    },
  },
  {
    id: 4106,
    subject: PRIMARY,
    edition: SEA_BREEZE,
    grade: '五年级下册',
    units: {
      'Once upon a time': 'king, prince, princess, castle, dragon, fairy, unicorn, wizard, crown, magic, treasure, ghost',
      'The great outdoors': 'forest, mountain, desert, island, volcano, rock, wood, seed, tent, village, torch, fire',
      'Feelings and friends': 'scared, surprised, worried, bored, excited, kind, confused, thank you, well done, good luck, laugh, cry',
      'Fix it!': 'hammer, saw, axe, screwdriver, ladder, rope, toolbox, brick, battery, needle, hook, chain',
    },
  },
  {
    id: 4107,
    subject: PRIMARY,
    edition: SEA_BREEZE,
    grade: '六年级上册',
    units: {
      'Up into space': 'rocket, astronaut, planet, earth, telescope, satellite, alien, moon, star, scientist',
      'Technology today': 'computer, laptop, phone, television, keyboard, printer, email, plug, speaker, camera, video game, robot',
      'A trip abroad': 'suitcase, helicopter, underground, lorry, scooter, tractor, ambulance, fire engine, compass, sunglasses, swimsuit, tower',
      'Healthy habits': 'brush your teeth, wash your hands, soap, toothbrush, sponge, medicine, plaster, brain, heart, bone',
    },
  },
  {
    id: 4110,
    subject: JUNIOR,
    edition: SEA_BREEZE,
    grade: '七年级上册',
    units: {
      'A new school': 'dictionary, library, homework, newspaper, letter, notebook, computer, good morning, student, shake hands',
      'Free time': 'skateboard, surfing, bowling, fishing, boxing, chess, theatre, film, video game, headphones',
      'Wild world': 'crocodile, hippo, hedgehog, squirrel, polar bear, koala, camel, deer, giraffe, kangaroo',
      'Eating well': 'lettuce, garlic, ginger, chilli, sweet potato, olive, blueberry, coconut, kiwi, melon, lime, broccoli',
    },
  },
  {
    id: 4111,
    subject: JUNIOR,
    edition: SEA_BREEZE,
    grade: '七年级下册',
    units: {
      'City life': 'shopping centre, stadium, factory, circus, fountain, underground, lift, traffic light, museum, cinema',
      'Who does what?': 'detective, mechanic, judge, scientist, astronaut, firefighter, police officer, builder, clown, pilot',
      'At the fair': 'roller coaster, merry-go-round, lollipop, popcorn, doughnut, lemonade, water pistol, dice, ticket, balloon',
    },
  },
  {
    id: 4112,
    subject: SENIOR,
    edition: GALAXY,
    grade: '生活与科学',
    units: {
      'Looking closely': 'microscope, telescope, magnet, compass, satellite, battery, planet, dinosaur, scientist, coral',
      'On stage': 'theatre, microphone, saxophone, violin, trumpet, piano, guitar, singer, artist, film',
      'In other words': 'of course, see you later, good luck, well done, a pair of ballet shoes, chocolate birthday cake, thank you, shake hands, good night, surprised',
    },
  },
  {
    id: 4120,
    subject: PRESCHOOL,
    edition: RAINBOW,
    grade: '启蒙',
    units: {
      'First animals': 'cat, dog, cow, pig, duck, chick, fish, bear, lion, frog',
      'First food': 'apple, banana, egg, milk, bread, cake, rice, water, pear, peach',
      'First colours': 'red, blue, green, yellow, white, black, sun, moon, star, tree',
    },
  },
]

/** Books that have a unit for each category of words, from the `first` to the `last` category id. */
const themePlans = [
  { id: 4231, subject: PRIMARY, edition: GALAXY, grade: '主题词汇（一）', categories: [10, 25] },
  { id: 4232, subject: PRIMARY, edition: GALAXY, grade: '主题词汇（二）', categories: [26, 41] },
] satisfies (Omit<Plan, 'units'> & { categories: [first: number, last: number] })[]

/** Splits words into levels of nearly the same size, so that the last level doesn't have only one or two words. */
function splitEvenly(words: Word[]) {
  // No words give no levels, and the division below is then never reached.
  const levels = Math.ceil(words.length / MAX_WORDS_PER_LEVEL)
  // A level ends at the same rounded position where the next begins, so no word is lost or used
  // twice. For 16 words in 3 levels the borders are 0, 5, 11 and 16, which gives levels of 5, 6
  // and 5 words. Cutting after each seventh word would give 7, 7 and 2.
  return Array.from({ length: levels }, (_, level) =>
    words.slice(Math.round((level * words.length) / levels), Math.round(((level + 1) * words.length) / levels)),
  )
}

/**
 * Numbers a unit and its levels. The index counts from 0, while uindex, rindex and the ids count
 * from 1.
 */
function makeUnit(bookId: number, index: number, title: string, levels: Word[][]): Unit {
  const uindex = index + 1
  // The first unit of book 4101 is 4101001. Three digits are kept for the unit, so a book has room
  // for 999. The ids of articles are built on this number as well.
  const id = bookId * 1000 + uindex
  // The second level of unit 4101001 gets the id 410100102. Two digits are kept for the level, so
  // more than 99 levels would run into the ids of the next unit.
  const groups = levels.map((words, level) => ({ id: id * 100 + level + 1, unitId: id, bookId, uindex, rindex: level + 1, words }))
  return { id, bookId, name: `Unit ${uindex} ${title}`, groups }
}

/**
 * Flattens the pairs of subject and edition into the separate fields of a book. The units come as
 * an argument because graded, theme and long books make them in different ways.
 */
const makeBook = ({ id, subject, edition, grade }: Omit<Plan, 'units'>, units: Unit[]): Book => ({
  id,
  name: `${edition[1]} ${grade}`,
  subjectId: subject[0],
  subjectName: subject[1],
  gradeId: subject[0],
  gradeName: grade,
  editionId: edition[0],
  editionName: edition[1],
  units,
})

export function makeBooks(categories: Category[]): Book[] {
  // If two categories have a word of the same name, the later one replaces the earlier in this
  // map.
  const words = new Map(categories.flatMap((category) => category.words).map((word) => [word.name, word]))
  const find = (name: string) => {
    const word = words.get(name)
    // Stops the building of all books at a misspelt or removed word, so that no level ends up with
    // a gap in it.
    if (!word) throw new Error(`A textbook names "${name}", which is no word`)
    return word
  }
  // The position of a title in its plan becomes the index of the unit, which is why a unit added
  // in the middle would change the ids of those after it.
  const graded = plans.map((plan) =>
    makeBook(
      plan,
      Object.entries(plan.units).map(([title, names], index) => makeUnit(plan.id, index, title, splitEvenly(names.split(', ').map(find)))),
    ),
  )
  // Taking the range out of the plan leaves the fields that makeBook needs. The range is unpacked
  // as first and last, so "categories" below is still the parameter with the words. The index
  // counts only the categories that pass the filter: the first of them becomes unit 1 of the book,
  // whatever its own id is. Both ends of the range are included.
  const byTheme = themePlans.map(({ categories: [first, last], ...plan }) =>
    makeBook(
      plan,
      categories
        .filter(({ id }) => id >= first && id <= last)
        .map(({ englishName, words }, index) => makeUnit(plan.id, index, englishName, splitEvenly(words))),
    ),
  )
  // The graded books come before the theme books, each group in the order of its plans.
  return [...graded, ...byTheme]
}

/** Returns a book of a thousand levels, for performance tests of long lists. The levels use all words again and again. */
export function makeLongBook(categories: Category[]): Book {
  // There must be at least one word, as the remainder below is taken by the length of this list.
  const words = categories.flatMap((category) => category.words)
  // Level 3 takes the words at the positions 15 to 19. The remainder leads back to the start of
  // the list when its end is reached, even in the middle of a level.
  const wordsOfLevel = (level: number) => Array.from({ length: 5 }, (_, index) => words[(level * 5 + index) % words.length]!)
  // 100 units of 10 levels make the thousand. The levels are counted through the whole book: index
  // 3 in the unit with index 2 is level 23, which starts at word 115. They are passed to makeUnit
  // directly, without splitEvenly, so each has exactly 5 words.
  const units = Array.from({ length: 100 }, (_, unit) =>
    makeUnit(9000, unit, 'Again and again', Array.from({ length: 10 }, (_, index) => wordsOfLevel(unit * 10 + index))),
  )
  // The id must be the 9000 that the units were made with, since their bookId and ids are built on
  // it.
  return makeBook({ id: 9000, subject: PRIMARY, edition: [90, '测量用'], grade: '一千关' }, units)
}
