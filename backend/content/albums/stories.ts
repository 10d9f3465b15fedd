/*
 * The picture stories, with an empty line between them. The first line of a story is "title | Chinese title | setting". Each
 * other line is a picture, "spoken text | names of its drawings", with the main figure first.
 */

export const COLOURS = `
Red and Yellow | 红色和黄色 | room
The apple is red. | red-apple
The banana is yellow. | banana
Red and yellow. I like them! | girl red-apple banana

Green and Blue | 绿色和蓝色 | meadow
The frog is green. | frog
The butterfly is blue. | butterfly
Green and blue. I like them! | boy frog butterfly

Black and White | 黑色和白色 | snow
The cat is black. | black-cat
The snowman is white. | snowman-without-snow
The panda is black and white! | panda black-cat snowman-without-snow`

/**
 * A drawing's name is repeated on purpose: the names are split at spaces and duplicates are kept,
 * so "duck duck duck" gives three drawings. Their number has to agree with the sentence, as when
 * two cupcakes are left after the mouse has eaten one.
 */
export const COUNTING = `
One, Two, Three Ducks | 一二三，小鸭子 | meadow
I see one duck. | duck
I see two ducks. | duck duck
I see three ducks. Quack! | duck duck duck

How Many Fish? | 有几条鱼？ | sea
One fish is swimming. | tropical-fish
Two fish are swimming. | tropical-fish fish
Now there are three! | tropical-fish fish blowfish

Three Little Cakes | 三块小蛋糕 | room
Here are three cakes. | cupcake cupcake cupcake
The mouse eats one. Now there are two. | mouse cupcake cupcake
The mouse eats two. No more cakes! | mouse`

/**
 * As the fourth row of the album table, this script gives the ids 401, 402 and 403 to its stories.
 * A new story belongs at the end, because one put in between would shift the ids of those after
 * it.
 */
export const MIMI = `
Good Morning, Mimi | 早上好，咪咪 | room
This is my cat, Mimi. | cat
Good morning, Mimi! | girl cat
Mimi drinks her milk. | cat glass-of-milk
Now she wants to play. | cat yarn

Mimi in the Park | 咪咪逛公园 | meadow
Mimi goes to the park. | cat
She sees a bird. | bird cat
She sees a little dog. | dog cat
Now they are friends. | cat dog bird

Good Night, Mimi | 晚安，咪咪 | night
The moon is in the sky. | cat
The owl says hello. | owl cat
Mimi is very sleepy. | cat zzz
Good night, Mimi! | bed cat`

/**
 * A drawing may have another name than the word in the sentence: the sheep is drawn by "ewe" and
 * the hen by "rooster".
 */
export const FARM = `
Who Says Moo? | 谁在哞哞叫？ | meadow
The sheep says baa. | ewe
The pig says oink. | pig
Who says moo? | red-question-mark ewe pig
The cow says moo! | cow ewe pig

The Little Egg | 小小的蛋 | meadow
The hen has an egg. | egg rooster
Tap, tap, tap! What is it? | hatching-chick
It is a yellow chick. | baby-chick
Welcome to the farm! | baby-chick cow duck

A Carrot for Rabbit | 给兔子的胡萝卜 | meadow
The rabbit is hungry. | rabbit
The farmer has a carrot. | farmer carrot
Here you are, little rabbit. | carrot rabbit farmer
Thank you very much! | rabbit`

/**
 * Fields are split only at a bar with a space on both sides, so commas and several sentences can
 * stand in the spoken text. The order of the drawings follows the sentence: the whale comes first
 * when it is described, and the shrimp when it is its turn.
 */
export const SEA = `
The Little Crab | 小螃蟹 | sea
A little crab lives in the sea. | crab
He cannot swim like a fish. | tropical-fish crab
He cannot jump like a dolphin. | dolphin crab
But he can walk sideways! | crab tropical-fish dolphin

Where Is My Shell? | 我的贝壳在哪儿？ | sea
The turtle is looking for a shell. | turtle
She asks the octopus. | octopus turtle
Look! It is behind the coral. | spiral-shell coral
The turtle is happy again. | turtle spiral-shell octopus

The Big Blue Whale | 大蓝鲸 | sea
The whale is very big. | whale
The shrimp is very small. | shrimp whale
They play together every day. | whale shrimp
Big or small, we can all be friends. | whale shrimp crab`

/**
 * Two short sentences can share a picture, and its time grows with them: "The light is red. They
 * stop and wait." has 37 characters, and 1.4 + 37 / 13 = 4.25 becomes 5 seconds.
 */
export const TOWN = `
On the Way to School | 上学路上 | town
Tom goes to school by bus. | bus boy
Lily rides her bike. | bicycle girl
The light is red. They stop and wait. | vertical-traffic-light bus bicycle
They are both on time. | school boy girl

At the Shop | 去商店 | town
Grandma and I go to the shop. | convenience-store old-woman girl
We buy some bread and milk. | shopping-cart bread glass-of-milk
Can I have an ice cream, please? | soft-ice-cream girl
Yes, but only one! | old-woman girl soft-ice-cream

The Brave Firefighter | 勇敢的消防员 | town
Oh no! A cat is up in the tree. | deciduous-tree cat
Here comes the fire engine. | fire-engine
The firefighter climbs the ladder. | firefighter ladder deciduous-tree
Hooray! The cat is safe. | cat firefighter girl`

/**
 * These longer sentences stay on one line each, since a line break would begin a new picture. The
 * first has 45 characters and is shown for 5 seconds.
 */
export const WINTER = `
The First Snow | 第一场雪 | snow
It snowed all night, and the hills are white. | snowflake
Ben puts on his coat and his gloves. | boy coat gloves
He makes a snowman with his sister. | snowman-without-snow boy girl
Then they go home for hot soup. | pot-of-food boy girl

The Lost Scarf | 丢失的围巾 | snow
The penguin lost her scarf in the wind. | penguin
A fox found it under a tree. | fox scarf evergreen-tree
He ran all the way to give it back. | fox penguin scarf
Now she is warm, and she has a new friend. | penguin fox

Bear Cannot Sleep | 睡不着的小熊 | night
It was winter, but Bear could not sleep. | bear
The owl read him a long story. | owl open-book bear
The rabbit brought him some honey. | honey-pot rabbit bear
At last he slept until spring. | bear zzz`

/**
 * Names of drawings join their words with hyphens, as in "globe-showing-asia-australia". A space
 * would split such a name into several drawings.
 */
export const SPACE = `
Ready for the Moon | 向月亮出发 | night
Anna has always wanted to visit the moon. | girl telescope
One night she builds a little rocket. | rocket girl wrench
Her robot counts down. Three, two, one! | robot rocket
Up they go, higher than the clouds. | rocket cloud cloud

A Walk on the Moon | 月球漫步 | night
Anna steps out of the rocket. | woman-astronaut rocket
She can jump much higher than at home. | woman-astronaut
The robot collects some grey rocks. | robot rock rock
Far away, the Earth shines like a blue ball. | globe-showing-asia-australia woman-astronaut

Home Again | 回家 | night
They fly past a planet with bright rings. | ringed-planet rocket
A falling star shows them the way. | shooting-star rocket
Mum is waiting at the door. | house-with-garden woman girl
There is no place like home. | girl woman robot`

/** Two words for each letter. After "=" stands the name of the drawing, if it differs from the word. */
const THINGS = `apple=red-apple ant, ball=soccer-ball bear, cat cake=shortcake, dog duck, egg elephant, fish frog, goat grapes, horse hat=top-hat,
  ice insect=bug, juice=beverage-box jeans, kite key, lion lemon, monkey moon=crescent-moon, nose nut=peanuts, orange=tangerine octopus,
  panda pear, queen=princess question=red-question-mark, rabbit robot, sun star, tiger train=locomotive, umbrella unicorn, violin volcano,
  whale watch, box=package fox, yo-yo yarn, zebra zero=keycap-0`

/**
 * Writes a story for each letter in the same format as the scripts above, so that the albums can
 * parse it like them. Pairs are separated by a comma and any white space, which covers the line
 * breaks inside the list as well.
 */
export const ALPHABET = THINGS.split(/,\s+/)
  .map((pair, index) => {
    // The letter comes from the position alone: index 0 is A and index 25 is Z. The 26 pairs must
    // therefore stay complete and in alphabetical order.
    const letter = String.fromCharCode(65 + index)
    // "cat cake=shortcake" becomes [["cat"], ["cake", "shortcake"]]. A thing without "=" has only
    // one element, which then serves as both word and drawing.
    const things = pair.split(' ').map((thing) => thing.split('='))
    // A word that doesn't begin with its letter gets another sentence. For X, "box=package" gives
    // "X is in box. | package", while "ball=soccer-ball" gives "B is for ball. | soccer-ball".
    const lines = things.map(([word = '', drawing = word]) =>
      word.startsWith(letter.toLowerCase()) ? `${letter} is for ${word}. | ${drawing}` : `${letter} is in ${word}. | ${drawing}`,
    )
    // The settings take turns: A is in the meadow, B in the room, C in the town, and D in the
    // meadow again.
    const setting = ['meadow', 'room', 'town'][index % 3]
    // The last picture shows both things together. For C it is "cat and cake! | cat shortcake";
    // at(-1) takes the name after "=" or, if there is none, the word itself.
    const lastLine = `${things.map(([word]) => word).join(' and ')}! | ${things.map((thing) => thing.at(-1)).join(' ')}`
    // A story has four lines: the heading, a picture for each of the two words, and the closing
    // picture. Only the first character of the closing line is made a capital, as in "Cat and
    // cake! | cat shortcake", so the names of the drawings stay as they are.
    return [`The Letter ${letter} | 字母 ${letter} | ${setting}`, ...lines, lastLine[0]!.toUpperCase() + lastLine.slice(1)].join('\n')
  })
  .join('\n\n')
