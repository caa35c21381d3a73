import type { AttrPair } from '#features/equipment/rows';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { type AttrRecord, entriesOf, StatsDataToAttr } from '#state/utils';
import { type ElfRow, jobOf, type Shape, TFJobType } from '../rows';
import { runInfo } from './run-info';
import { type AdjoinAdd, TFFightTermMgr, TFTermEffectId } from './tf-fight-term-mgr';

/** A kind of fairy that takes part in a run, as it was when the run began. */
export interface RunElf {
  type: number;
  /** Unlocked entries, which also limit how far fairies can be merged. */
  maxLevel: number;
  /** Stars of the halo. */
  lvAdvance: number;
  cfg: ElfRow;
}

/** 100 % in the tables. */
const WHOLE = 100_000;
/** The first look of halos has bonuses of its own. */
export const FIRST_ELF = 101;

const attrOf = (...lists: (readonly AttrPair[] | undefined)[]): AttrRecord =>
  StatsDataToAttr(entriesOf(lists.flatMap((list = []) => list)));

/** A piece of the board, a fairy or a tile, and what it is worth in a fight. */
export class TFSpriteData {
  id = 0;
  type = 0;
  level = 1;
  shapes: Shape = [];
  /** -1 while it waits in the tray. */
  anchorIndex = -1;
  isTile = false;
  /** Of a tile: its row of `halorandom`. */
  shapeType = 0;
  ref: RunElf | null = null;

  constructor(record: Partial<TFSpriteData> = {}) {
    Object.assign(this, record);
  }

  get cfg(): ElfRow {
    return sysData.sysTFGame.haloElfRef.get(this.type)![this.level - 1]!;
  }

  get attr(): AttrRecord {
    return attrOf(this.cfg.attr);
  }

  /** What the player's halos add. */
  get haloAddAttr(): AttrRecord {
    const { sysHalo } = sysData;
    const { haloLv = 0, haloLHTotalLv = 0 } = runInfo() ?? {};
    const level = sysHalo.getNormalInfoByLv(haloLv || 1);
    return attrOf(
      level?.allElfAttrBonus,
      sysHalo.getRefineTotalLevelCfg(haloLHTotalLv)?.allElfAttrBonus,
      sysHalo.getAdvanceCfgByLv(this.type, this.ref?.lvAdvance ?? 0)?.elfAttrBonus,
      this.type === FIRST_ELF ? level?.spElfAttrrBonus : undefined,
    );
  }

  get adjAdd(): AdjoinAdd {
    return TFFightTermMgr.instance.getAdjoinAdd(this.id);
  }

  get maxHp(): number {
    const bonus = this.#term(TFTermEffectId.hp_percent) + this.adjAdd.hpPercent;
    return this.attr.hp * (1 + bonus + this.haloAddAttr.hp_bonus / WHOLE);
  }

  /** Seconds between two uses of the skill. */
  get atkSpd(): number {
    const bonus = this.#term(TFTermEffectId.atk_spd_percent) + this.adjAdd.atkSpdPercent;
    return (this.attr.spd * (1 - bonus - this.haloAddAttr.spd_bonus / WHOLE)) / 1000;
  }

  get atk(): number {
    const { atk } = this.attr;
    if (jobOf(this.cfg) !== TFJobType.Attacker) return atk;
    const bonus = this.#term(TFTermEffectId.atk_percent) + this.adjAdd.atkPercent;
    return atk * (1 + bonus + this.haloAddAttr.atk_bonus / WHOLE);
  }

  #term(effect: TFTermEffectId): number {
    return TFFightTermMgr.instance.getTermEffect(effect, this.type, true);
  }
}

/** The halo's three lines of refining together. */
export function refinedNow(): number {
  const { lh_1_lv = 0, lh_2_lv = 0, lh_3_lv = 0 } = playerData.haloData.sHaloData;
  return lh_1_lv + lh_2_lv + lh_3_lv;
}
