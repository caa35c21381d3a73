import type { Tally } from './duel';

// What attributes and texts promise, and how it shows in a fight.

export type Side = 'hero' | 'foe';
/** Whose value goes up (1) or down (-1). */
export type Claim = [side: Side, measure: Measure, way: number];

/** Of somebody who falls early there is less in all. */
const measures = {
  dealt: ({ dealt, lived }: Tally) => dealt / lived,
  lost: ({ lost, lived }: Tally) => lost / lived,
  pace: ({ way, walked }: Tally) => way / Math.max(walked, 1e-6),
};
export type Measure = keyof typeof measures | keyof Tally;
export const measured = (tally: Tally, measure: Measure): number =>
  measure in measures ? measures[measure as keyof typeof measures](tally) : tally[measure as keyof Tally];

/** What each attribute does for its owner: the ids of `attrRef`. */
export const gains: readonly { claim: Claim; ids: number[] }[] = [
  { claim: ['hero', 'dealt', 1], ids: [1, 6, 19, 23, 29, 30, 33, 34] },
  { claim: ['hero', 'lost', -1], ids: [3, 7, 20, 35] },
  { claim: ['hero', 'health', 1], ids: [2, 5] },
  { claim: ['hero', 'healed', 1], ids: [36] },
  { claim: ['hero', 'strikes', 1], ids: [4, 8] },
  { claim: ['hero', 'dodges', 1], ids: [10] },
  { claim: ['foe', 'dodges', -1], ids: [9] },
  { claim: ['hero', 'doubles', 1], ids: [14] },
  { claim: ['hero', 'counters', 1], ids: [15] },
  { claim: ['hero', 'crits', 1], ids: [27] },
  { claim: ['hero', 'skillCrits', 1], ids: [28] },
  { claim: ['foe', 'held', 1], ids: [40] },
  { claim: ['hero', 'held', -1], ids: [41] },
];

/** What texts say. They speak of their bearer; `foe` is meant by those that name a target or enemies. */
const sayings: readonly [of: 'bearer' | 'foe', measure: Measure, way: number, phrases: string][] = [
  ['bearer', 'dealt', 1, '攻击提高 伤害提高 增伤提高 造成 伤害变为 攻击伤害 攻击和暴击伤害提高更多'],
  ['bearer', 'dealt', 1, '无视防御 再次出手 撕裂 落下 召来 残影 多存在 获得其攻击 使目标中毒 灼伤 灼烧'],
  ['bearer', 'dealt', 1, '失去自身 使目标失去生命上限 召唤物的攻击速度提高 伤害提高*，攻击速度提高'],
  ['bearer', 'dealt', -1, '攻击降低'],
  ['foe', 'dealt', -1, '敌人攻击降低 目标攻击降低'],
  ['bearer', 'lost', -1, '受到的伤害降低 受到的伤害减免 防御提高 驱散自身的减益效果 免疫一次伤害 无敌'],
  ['bearer', 'lost', 1, '防御降低 受到施法者攻击 再受到 中毒时受到 失去生命上限 减益效果'],
  ['foe', 'lost', 1, '敌人受到的伤害提高 其后*次受到的伤害提高'],
  ['bearer', 'healed', 1, '恢复 转化为生命'],
  ['bearer', 'healed', -1, '受到的治疗降低'],
  ['bearer', 'shielded', 1, '护盾 冰盾'],
  ['foe', 'shielded', 1, '目标会获得生命上限*的护盾'],
  ['bearer', 'held', 1, '无法行动 眩晕'],
  ['bearer', 'held', -1, '抵抗控制 免疫控制 抵挡一次眩晕 控制反弹'],
  ['foe', 'held', 1, '冻结 使敌人眩晕 眩晕攻击者 控制时间延长'],
  ['bearer', 'strikes', 1, '攻击速度提高 攻击速度和移动速度提高'],
  ['bearer', 'strikes', -1, '无法使用普通攻击 攻击变慢'],
  ['foe', 'strikes', -1, '使目标陷入梦境，攻击变慢*，受到的治疗降低'],
  ['bearer', 'cooled', -1, '冷却缩短 冷却时间缩短'],
  ['bearer', 'casts', -1, '无法使用技能'],
  ['foe', 'casts', -1, '使目标沉默'],
  ['bearer', 'calls', 1, '召唤技能的冷却缩短 再召唤'],
  ['bearer', 'pace', 1, '移动速度提高'],
  ['bearer', 'pace', -1, '移动速度降低'],
  ['bearer', 'way', -1, '无法移动'],
  ['bearer', 'crits', 1, '暴击率提高 攻击和暴击率提高'],
  ['bearer', 'skillCrits', 1, '技能暴击率提高'],
  ['bearer', 'doubles', 1, '连击率提高 必定连击'],
  ['bearer', 'counters', 1, '反击率提高'],
  ['bearer', 'dodges', 1, '闪避率提高'],
  ['bearer', 'health', 1, '生命提高'],
  ['bearer', 'lived', 1, '致命伤害'],
  ['bearer', 'lived', -1, '死亡'],
  ['bearer', 'dispelled', 1, '失去一个增益效果'],
];

/** What only tells when or how long, though it sounds like more. */
const conditions =
  '护盾破碎时 护盾消失时 冰盾碎裂时 对护盾额外 目标每有*个减益效果 生命低于*时 每次召唤再提高*'.split(' ');

const longest = sayings
  .flatMap(([of, measure, way, phrases]) => phrases.split(' ').map(phrase => ({ phrase, of, measure, way })))
  .sort((a, b) => b.phrase.length - a.phrase.length);

/** Each part of a text counts once, for the longest phrase that it holds. */
export function claimsOf(text: string, bearer: Side): Claim[] {
  let left = text.replace(/#\{\d+\}%?|\d+(\.\d+)?%?/g, '*');
  for (const condition of conditions) left = left.replaceAll(condition, '|');
  return longest.flatMap(({ phrase, of, measure, way }): Claim[] => {
    if (!left.includes(phrase)) return [];
    left = left.replaceAll(phrase, '|');
    return [[of === 'foe' ? 'foe' : bearer, measure, way]];
  });
}
