import { Buff } from '../buff';
import type { RowTriggers } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { StateBuff } from '../state-buff';
import { Buff67, Buff68, Buff75 } from './afflicting-hits';
import { Buff36 } from './buff-36';
import { Buff37 } from './buff-37';
import { Buff49 } from './buff-49';
import { Buff57 } from './buff-57';
import { Buff59 } from './buff-59';
import { Buff60 } from './buff-60';
import { Buff63 } from './buff-63';
import { Buff69 } from './buff-69';
import { Buff71 } from './buff-71';
import { Buff73 } from './buff-73';
import { Buff74 } from './buff-74';
import { Buff76 } from './buff-76';
import { Buff81 } from './buff-81';
import { Buff92 } from './buff-92';
import { Buff93 } from './buff-93';
import { Buff200 } from './buff-200';
import { Buff202 } from './buff-202';
import { Buff207 } from './buff-207';
import { Buff208 } from './buff-208';
import { Buff217 } from './buff-217';
import { Buff219 } from './buff-219';
import { Buff222_static } from './buff-222-static';
import { Buff225 } from './buff-225';
import { Buff226 } from './buff-226';
import { Buff304 } from './buff-304';
import { Buff305 } from './buff-305';
import { Buff306 } from './buff-306';
import { Buff401 } from './buff-401';
import { Buff603 } from './buff-603';
import { Buff712 } from './buff-712';
import { Buff714 } from './buff-714';
import { Buff715 } from './buff-715';
import { Buff717 } from './buff-717';
import { Buff721_static } from './buff-721-static';
import { Buff722_static } from './buff-722-static';
import { Buff727 } from './buff-727';
import { Buff3701 } from './buff-3701';
import { Buff6301 } from './buff-6301';
import { Buff6801 } from './buff-6801';
import { Buff8301 } from './buff-8301';
import { Buff9601 } from './buff-9601';
import { Buff20601 } from './buff-20601';
import { Buff21001 } from './buff-21001';
import { Buff21601 } from './buff-21601';
import { Buff50101 } from './buff-50101';
import { Buff307, Buff308 } from './bursting-shields';
import { Buff30, Buff302, Buff303 } from './charged-buffs';
import { Buff703, Buff705, Buff706_static, Buff718, Buff728 } from './cooldown-buffs';
import { Buff91, Buff95 } from './counted-attacks';
import { Buff33, Buff34, Buff47 } from './growing-buffs';
import { Buff710, Buff711, Buff724, Buff725, Buff729 } from './growing-skills';
import { Buff221, Buff224 } from './healing-hits';
import { Buff700, Buff701, Buff702, Buff704 } from './hits-on-sufferers';
import { Buff64, Buff70, Buff6401, Buff7001 } from './last-resorts';
import { QuietBuff } from './quiet-buff';
import { Buff708, Buff709, Buff719, Buff723 } from './skill-factors';
import { Buff206, Buff216 } from './strengthening-buffs';
import { Buff309, Buff310 } from './striking-buffs';
import { Buff707, Buff716 } from './tearing-buffs';
import { Buff62, Buff6201 } from './vulnerability';

/** The kinds whose classes are called by their numbers. */
export const numberedBuffs: Record<number, new () => Buff> = {
  30: Buff30,
  32: StateBuff,
  33: Buff33,
  34: Buff34,
  36: Buff36,
  [BuffType.zhsd]: Buff37,
  47: Buff47,
  49: Buff49,
  57: Buff57,
  [BuffType.lx]: Buff59,
  60: Buff60,
  62: Buff62,
  [BuffType.jx]: Buff63,
  64: Buff64,
  67: Buff67,
  68: Buff68,
  69: Buff69,
  70: Buff70,
  71: Buff71,
  [BuffType.js_1]: Buff73,
  [BuffType.myzm]: Buff74,
  75: Buff75,
  76: Buff76,
  [BuffType.cxsf]: Buff81,
  91: Buff91,
  92: Buff92,
  [BuffType.wwsf]: Buff93,
  94: QuietBuff,
  95: Buff95,
  [BuffType.buff99]: Buff93,
  111: QuietBuff,
  200: Buff200,
  202: Buff202,
  206: Buff206,
  207: Buff207,
  208: Buff208,
  216: Buff216,
  217: Buff217,
  219: Buff219,
  220: Buff,
  221: Buff221,
  [BuffType.buff224]: Buff224,
  225: Buff225,
  226: Buff226,
  302: Buff302,
  303: Buff303,
  304: Buff304,
  305: Buff305,
  306: Buff306,
  307: Buff307,
  308: Buff308,
  309: Buff309,
  310: Buff310,
  401: Buff401,
  501: QuietBuff,
  603: Buff603,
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
  3701: Buff3701,
  [BuffType.ys_debuff]: Buff6201,
  [BuffType.jx_buff]: Buff6301,
  [BuffType.my_buff]: Buff6401,
  [BuffType.cm_debuff]: Buff6801,
  [BuffType.hf_buff]: Buff7001,
  [BuffType.zh_shjs_buff]: Buff8301,
  [BuffType.wwsf0]: Buff93,
  9601: Buff9601,
  20601: Buff20601,
  21001: Buff21001,
  21101: Buff21001,
  21601: Buff21601,
  50101: Buff50101,
};

/** Kinds of rows that are not attached but act at once. */
export const rowTriggers: Partial<RowTriggers> = {
  [BuffType.glfjkz]: Buff222_static,
  [BuffType.buff706]: Buff706_static,
  [BuffType.buff721]: Buff721_static,
  [BuffType.buff722]: Buff722_static,
};
