// The questions of the banquet's quiz.
import type { QuesAndAnswer } from '#src/gen/fields';
import type { Random } from '../../core/Random';

/**
 * Draws a day's quiz from a fixed list: the questions are shuffled, the first ten taken, and the
 * answers of each shuffled in turn. Ids follow the place in the list, so inserting a question
 * shifts those behind it.
 */
const QUESTIONS_A_DAY = 10;

/** The question, its right answer, and the wrong ones. */
const QUESTIONS: readonly (readonly [string, string, ...string[]])[] = [
  ['一个时辰是几个钟头？', '两个', '一个', '三个', '看掌柜的心情'],
  ['「三更」是什么时候？', '半夜', '黄昏', '天快亮', '晌午'],
  ['老秤上，一斤是几两？', '十六两', '十两', '十二两', '八两'],
  ['「杜康」说的是什么？', '酒', '茶', '醋', '一位郎中'],
  ['客栈里说「打尖」，是要做什么？', '歇脚吃饭', '住一晚', '磨刀', '打一架'],
  ['五岳里的西岳是哪一座？', '华山', '泰山', '衡山', '嵩山'],
  ['「岁寒三友」里没有谁？', '菊', '松', '竹', '梅'],
  ['「文房四宝」里没有哪一样？', '算盘', '墨', '纸', '砚'],
  ['「举杯邀明月」的下一句是？', '对影成三人', '低头思故乡', '把酒问青天', '今晚谁付钱'],
  ['「晚来天欲雪」的下一句是？', '能饮一杯无', '红泥小火炉', '风雪夜归人', '记得收衣服'],
  ['重阳节在哪一天？', '九月初九', '五月初五', '七月初七', '八月十五'],
  ['二十四节气里，排第一的是？', '立春', '雨水', '春分', '惊蛰'],
  ['点豆腐用的是什么？', '卤水', '烧酒', '酱油', '手指头'],
  ['「百兵之君」说的是哪样兵器？', '剑', '刀', '棍', '擀面杖'],
  ['「盘缠」是什么？', '路费', '绑腿', '一种腿法', '一道凉菜'],
  ['十二生肖里，跟在马后面的是？', '羊', '蛇', '猴', '马夫'],
  ['活到「花甲」，是多少岁？', '六十', '五十', '七十', '八十'],
  ['五行里，水克的是？', '火', '木', '金', '土'],
  ['借出去的侠客，还能跟你上阵吗？', '能', '不能'],
  ['围棋盘上，横竖各有几条线？', '十九', '十五', '十八'],
];

/** A question's id is its place in the list above, from 1. */
export const drawQuiz = (random: Random): QuesAndAnswer[] =>
  random
    .shuffled([...QUESTIONS.entries()])
    .slice(0, QUESTIONS_A_DAY)
    .map(([index, [question, ...answers]]) => {
      // The right answer stands first in `answers` and is found again by its text, so the answers
      // to one question must differ. If 「两个」 lands third, `rightAnswer` is 2, counted from 0.
      const answerList = random.shuffled(answers);
      return { id: index + 1, question, answerList, rightAnswer: answerList.indexOf(answers[0]) };
    });
