/*
 * Maps the numbers of buff kinds to the classes that serve them. The main table holds constructors
 * that take no arguments, so the row and the units a buff works with must reach it after it has
 * been made. The second table holds what answers for a kind without a buff being made from this
 * entry. Both are plain data, built once when the module loads.
 */
import { Buff } from '../buff';
import type { RowTriggers } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { StateBuff } from '../state-buff';
import { Buff36 } from './buff-36';
import { Buff37 } from './buff-37';
import { Buff49 } from './buff-49';
import { Buff57 } from './buff-57';
import { Buff59 } from './buff-59';
import { Buff60 } from './buff-60';
import { Buff63 } from './buff-63';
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
import { Buff3701 } from './buff-3701';
import { Buff20601 } from './buff-20601';
import { Buff21001 } from './buff-21001';
import { Buff21601 } from './buff-21601';
import { Buff50101 } from './buff-50101';
import { Buff307, Buff308 } from './bursting-shields';
import { Buff30, Buff302, Buff303 } from './charged-buffs';
import { Buff33, Buff34, Buff47 } from './growing-buffs';
import { Buff221, Buff224 } from './healing-hits';
import { QuietBuff } from './quiet-buff';
import { Buff206, Buff216 } from './strengthening-buffs';
import { Buff309, Buff310 } from './striking-buffs';
import { Buff62, Buff6201 } from './vulnerability';

/**
 * A number without an entry gives undefined at run time, so a lookup must allow for that. Kinds
 * may share a class: 111 and 501 take QuietBuff, 21001 and 21101 take Buff21001. Keys written
 * through BuffType get their number from there; should one come to equal another key, the later
 * entry would win.
 */
export const catalogue1: Record<number, new () => Buff> = {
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
  3701: Buff3701,
  [BuffType.ys_debuff]: Buff6201,
  20601: Buff20601,
  21001: Buff21001,
  21101: Buff21001,
  21601: Buff21601,
  50101: Buff50101,
};

/**
 * Partial lets the other kinds be absent, so a reader must check for undefined before use.
 */
export const catalogue1Triggers: Partial<RowTriggers> = {
  [BuffType.glfjkz]: Buff222_static,
};
