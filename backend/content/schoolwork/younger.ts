import { choice, fixed, GAP, judgment, point, written, type BookPlan } from './questions'
import { calculate, fill, OVER, pick, TIMES } from './sums'

/* What children learn in their first two years. A line for each question reads best. */

// prettier-ignore
export const maths: BookPlan = {
  加与减: {
    '20以内的加法': point(1,
      (n) => calculate(`9+${n}`, 9 + n),
      (n) => pick(`树上有 $8$ 只鸟，又飞来 $${n}$ 只，现在有${GAP}只。`, 8 + n, `8+${n}`)),
    '100以内的减法': point(2,
      (n) => calculate(`${n * 10 + 2}-7`, n * 10 - 5),
      (n) => pick(`妈妈买了 $60$ 颗糖，吃了 $${n * 4}$ 颗，还剩${GAP}颗。`, 60 - n * 4, `60-${n * 4}`)),
  },
  乘与除: {
    乘法口诀: point(2,
      (n) => calculate(`${n}${TIMES}6`, n * 6),
      (n) => pick(`每盘有 $5$ 个苹果，$${n}$ 盘共有${GAP}个。`, n * 5, `5${TIMES}${n}`, 5)),
    平均分: point(2,
      (n) => calculate(`${n * 4}${OVER}4`, n),
      (n) => pick(`把 $${n * 3}$ 支铅笔平均分给 $3$ 个小朋友，每人得${GAP}支。`, n, `${n * 3}${OVER}3`)),
  },
  图形与时间: {
    认识图形: fixed(1,
      choice(`有三条边的图形是${GAP}。`, '三角形', ['长方形', '正方形', '圆'], '三角形有三条边、三个角。'),
      judgment('球可以向各个方向滚动。', true, '球没有平平的面。')),
    认识钟表: point(2,
      (n) => fill(`分针从 $12$ 走到 $${n}$，走了${GAP}分。`, n * 5, `5${TIMES}${n}`, '分针走一大格是 5 分，'),
      (n) => judgment(`时针指着 $${n}$，分针指着 $12$，是 $${n}$ 时。`, true, '分针指着 12，就是整时。')),
  },
}

// prettier-ignore
export const chinese: BookPlan = {
  识字: {
    拼音: fixed(1,
      choice(`“花”的声母是${GAP}。`, 'h', ['f', 'u', 'k'], '“花”读 huā。'),
      judgment('ü 和 j、q、x 相拼时，上面的两点要去掉。', true, '例如“去”写作 qù。')),
    笔画: fixed(1,
      choice(`“日”一共有${GAP}画。`, '四', ['三', '五', '六'], '竖、横折、横、横。'),
      judgment('写“人”字，先写撇，再写捺。', true, '先撇后捺。')),
  },
  词语: {
    量词: fixed(1,
      choice(`一${GAP}小河`, '条', ['只', '个', '本'], '又细又长的东西常用“条”。'),
      written(`草地上有一${GAP}马。`, '匹', '只', '马用“匹”来数。')),
    反义词: fixed(1,
      written(`“大”的反义词是“${GAP}”。`, '小', '少', '“少”的反义词是“多”。'),
      choice(`“高兴”的反义词是${GAP}。`, '难过', ['快乐', '开心', '高大'], '“快乐”和“开心”是“高兴”的近义词。')),
  },
  古诗与句子: {
    古诗: fixed(2,
      written(`举头望明月，低头思${GAP}。`, '故乡', '古乡', '出自李白的《静夜思》。'),
      choice(`“白毛浮绿水，红掌拨清波”写的是${GAP}。`, '鹅', ['鸭', '鱼', '鸟'], '出自骆宾王的《咏鹅》。')),
    说完整的话: fixed(2,
      choice(`下面是一句完整的话的是${GAP}。`, '小兔在吃草。', ['可爱的小兔。', '在草地上。', '吃青青的草。'], '一句话要说清谁在做什么。'),
      judgment('“我把作业做完了。”说完一句话，要用句号。', true, '句号表示一句话说完了。')),
  },
}
