import { application } from '#engine/application';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import type { TFTermRow } from '../rows';

export const TFTermEffectId = {
  hp_percent: 1,
  atk_spd_percent: 2,
  atk_percent: 3,
  friend_num_damage_percent: 4,
  to_boss_damage_percent: 5,
  revive: 6,
  get_gold_wave_end: 7,
  exp_percent: 8,
  hurt_add_percent: 9,
  dizziness: 10,
  bullet_add: 11,
  extra_atk: 12,
  time_to_crit: 13,
  heal_percent: 14,
  shield_percent: 15,
  gold_add: 16,
  gold_percent_pbl: 17,
  boots_percent: 18,
  refresh_num_add: 19,
} as const;
export type TFTermEffectId = (typeof TFTermEffectId)[keyof typeof TFTermEffectId];

export interface TFTerm {
  id: number;
  ref: TFTermRow;
  effectId: number;
}

export interface TakenTerm {
  id: number;
  elfType: number;
  num: number;
}

/** What a fairy has from its neighbours, as fractions. */
export interface AdjoinAdd {
  hpPercent: number;
  atkSpdPercent: number;
  atkPercent: number;
}

const NOTHING: AdjoinAdd = { hpPercent: 0, atkSpdPercent: 0, atkPercent: 0 };
const WHOLE = 100_000;

/** The terms that have been taken in the run, and what neighbours give each other. */
export class TFFightTermMgr {
  static readonly instance = new TFFightTermMgr();

  terms: TakenTerm[] = [];
  #adjoin = new Map<number, AdjoinAdd>();

  /** A run begins or goes on: terms of another one are gone. */
  reset(saved: readonly TakenTerm[] = []): void {
    const { haloElfTermRef } = sysData.sysTFGame;
    this.terms = saved.filter(({ id, num }) => num > 0 && haloElfTermRef.some(row => row.id === id));
    this.#adjoin.clear();
  }

  /** Terms without a kind strengthen all; with no kind given, only those count. As a fraction of 1, or as it stands. */
  getTermEffect(effectId: TFTermEffectId, elfType = 0, asFraction = false): number {
    let sum = 0;
    for (const { id, num } of this.terms) {
      const row = rowOf(id);
      if (row?.effectId === effectId && (row.elfType === 0 || row.elfType === elfType))
        sum += row.value * num;
    }
    return asFraction ? sum / WHOLE : sum;
  }

  getAdjoinAdd(pieceId: number): AdjoinAdd {
    return this.#adjoin.get(pieceId) ?? NOTHING;
  }

  setAdjoinAdd(all: ReadonlyMap<number, AdjoinAdd>): void {
    this.#adjoin = new Map(all);
  }

  /** An offer of different terms, the rarer ones less often. Those of a kind need that it takes part, and their entry. */
  refreshTerm(count: number): TFTerm[] {
    const entries = new Map(playerData.tfGameData.spriteRefs.map(({ type, maxLevel }) => [type, maxLevel]));
    const isOpen = ({ elfType, entry }: TFTermRow) => elfType === 0 || entry <= (entries.get(elfType) ?? 0);
    const rows = sysData.sysTFGame.haloElfTermRef.filter(
      row => isOpen(row) && this.#numberOf(row.id) < row.most,
    );
    const offer: TFTerm[] = [];
    while (offer.length < count && rows.length > 0) {
      const row = rows.splice(drawn(rows, weightOf), 1)[0]!;
      offer.push({ id: row.id, ref: row, effectId: row.effectId });
    }
    return offer;
  }

  selectTerm({ id, ref: { elfType } }: TFTerm): void {
    const known = this.terms.find(term => term.id === id);
    if (known) known.num++;
    else this.terms.push({ id, elfType, num: 1 });
  }

  #numberOf(id: number): number {
    return this.terms.find(term => term.id === id)?.num ?? 0;
  }
}

const rowOf = (id: number): TFTermRow | undefined =>
  sysData.sysTFGame.haloElfTermRef.find(row => row.id === id);

/** By quality, from 1. */
const weights = [10, 8, 6, 4, 2];
const weightOf = ({ quality }: TFTermRow): number => weights[quality - 1] ?? 1;

/** The place of one of them, by their weights. */
export function drawn<T>(list: readonly T[], weigh: (member: T) => number): number {
  let rest = application.random() * list.reduce((sum, member) => sum + weigh(member), 0);
  const found = list.findIndex(member => {
    rest -= weigh(member);
    return rest <= 0;
  });
  return found < 0 ? list.length - 1 : found;
}
