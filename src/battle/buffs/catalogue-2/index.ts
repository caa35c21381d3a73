/*
 * Maps a second range of buff kinds to their classes, with a separate table for the kinds that are
 * answered by static triggers. Many keys come from BuffType, so the number of a kind is settled
 * there and the class name need not match it. The classes are stored unmade and take no arguments;
 * the modules they come from are loaded as soon as this table is.
 */
import type { Buff } from '../buff';
import type { RowTriggers } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { QuietBuff } from '../catalogue-1/quiet-buff';
import { Buff67, Buff68, Buff75 } from './afflicting-hits';
import { Buff69 } from './buff-69';
import { Buff71 } from './buff-71';
import { Buff73 } from './buff-73';
import { Buff74 } from './buff-74';
import { Buff76 } from './buff-76';
import { Buff81 } from './buff-81';
import { Buff92 } from './buff-92';
import { Buff93 } from './buff-93';
import { Buff712 } from './buff-712';
import { Buff714 } from './buff-714';
import { Buff715 } from './buff-715';
import { Buff717 } from './buff-717';
import { Buff721_static } from './buff-721-static';
import { Buff722_static } from './buff-722-static';
import { Buff727 } from './buff-727';
import { Buff6301 } from './buff-6301';
import { Buff6801 } from './buff-6801';
import { Buff8301 } from './buff-8301';
import { Buff9601 } from './buff-9601';
import { Buff703, Buff705, Buff706_static, Buff718, Buff728 } from './cooldown-buffs';
import { Buff91, Buff95 } from './counted-attacks';
import { Buff710, Buff711, Buff724, Buff725, Buff729 } from './growing-skills';
import { Buff700, Buff701, Buff702, Buff704 } from './hits-on-sufferers';
import { Buff64, Buff70, Buff6401, Buff7001 } from './last-resorts';
import { Buff708, Buff709, Buff719, Buff723 } from './skill-factors';
import { Buff707, Buff716 } from './tearing-buffs';

/**
 * Buff93 serves three kinds, so a change to it reaches buff99, wwsf and wwsf0 alike. Kind 94 has
 * no class of its own and borrows QuietBuff from the first catalogue. A new kind needs a line
 * here, since a lookup of an unlisted number finds undefined; a key that repeats an earlier number
 * would replace that entry.
 */
export const catalogue2: Record<number, new () => Buff> = {
  [BuffType.jx_buff]: Buff6301,
  64: Buff64,
  [BuffType.my_buff]: Buff6401,
  67: Buff67,
  68: Buff68,
  [BuffType.cm_debuff]: Buff6801,
  69: Buff69,
  70: Buff70,
  [BuffType.hf_buff]: Buff7001,
  71: Buff71,
  [BuffType.js_1]: Buff73,
  [BuffType.myzm]: Buff74,
  75: Buff75,
  76: Buff76,
  [BuffType.cxsf]: Buff81,
  [BuffType.zh_shjs_buff]: Buff8301,
  91: Buff91,
  92: Buff92,
  [BuffType.buff99]: Buff93,
  [BuffType.wwsf]: Buff93,
  [BuffType.wwsf0]: Buff93,
  94: QuietBuff,
  95: Buff95,
  9601: Buff9601,
  [BuffType.buff700]: Buff700,
  [BuffType.buff701]: Buff701,
  [BuffType.buff702]: Buff702,
  703: Buff703,
  [BuffType.buff704]: Buff704,
  [BuffType.buff705]: Buff705,
  707: Buff707,
  [BuffType.buff708]: Buff708,
  709: Buff709,
  [BuffType.buff710]: Buff710,
  711: Buff711,
  [BuffType.buff712]: Buff712,
  [BuffType.buff714]: Buff714,
  [BuffType.buff715]: Buff715,
  716: Buff716,
  [BuffType.buff717]: Buff717,
  718: Buff718,
  [BuffType.buff719]: Buff719,
  [BuffType.buff723]: Buff723,
  [BuffType.buff724]: Buff724,
  [BuffType.buff725]: Buff725,
  727: Buff727,
  [BuffType.buff728]: Buff728,
  [BuffType.buff729]: Buff729,
};

/**
 * None of these three keys is named in the table above: a kind stands either there, with a class
 * to make buffs from, or here, with a trigger.
 */
export const catalogue2Triggers: Partial<RowTriggers> = {
  [BuffType.buff706]: Buff706_static,
  [BuffType.buff721]: Buff721_static,
  [BuffType.buff722]: Buff722_static,
};
