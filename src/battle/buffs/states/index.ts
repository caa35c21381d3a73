import type { Buff } from '../buff';
import { BuffType } from '../buff-type';
import { DrugBuff } from '../drug-buff';
import { ShieldBuff } from '../shield-buff';
import { StateBuff } from '../state-buff';
import { AddHpBuff } from './add-hp-buff';
import { AttrZhBuff } from './attr-zh-buff';
import { IceBuff, JgBuff, XyBuff } from './control-buffs';
import { DreamscapeBuff } from './dreamscape-buff';
import { MoveAtkBuff } from './move-atk-buff';
import { MoveBuff } from './move-buff';
import { PgEwshBuff } from './pg-ewsh-buff';

/** What other buffs and units lay most often. */
export const stateBuffs: Record<number, new () => Buff> = {
  [BuffType.ice]: IceBuff,
  [BuffType.xy]: XyBuff,
  [BuffType.jg]: JgBuff,
  [BuffType.shield]: ShieldBuff,
  [BuffType.drug]: DrugBuff,
  [BuffType.add_hp]: AddHpBuff,
  [BuffType.move]: MoveBuff,
  [BuffType.dreamscape_debuff]: DreamscapeBuff,
  [BuffType.pgewsh]: PgEwshBuff,
  22: MoveAtkBuff,
  23: AttrZhBuff,
  // The field weakens the enemies of whoever carries it.
  223: StateBuff,
};
