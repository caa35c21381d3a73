import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getLocalStorage, setLocalStorage } from '#state/utils';
import { TALENT_DROP } from '../items';
import { isRoot, type Learnt, type TalentRow, TalentTables, takesAwakening } from './talent-lookup';

const ENOUGH = '6fc26c';
const TOO_LITTLE = 'D55844';

/** A seat in a tree. */
export interface TalentPlace {
  type: number;
  pos: number;
}

/** On this device, the seat that was raised last in each tree. */
const lastSeatKey = (type: number) => `player_talant_seat${type}`;

export const rememberSeat = (type: number, seat: number): void =>
  setLocalStorage(lastSeatKey(type), String(seat));

const lastSeat = (type: number): number => Number(getLocalStorage(lastSeatKey(type)));

const levelOf = ({ type, seat }: Pick<TalentRow, 'type' | 'seat'>) =>
  playerData.talant.findTypeToLv(type, seat);

/** Which talents the player can raise, and where he is led. */
export class TalentRules extends TalentTables {
  /** Talents whose red point the player has seen since the last change. */
  readonly talentRedPos = new Set<number>();

  /** What the player can do there has changed. */
  upRedPosType(): void {
    this.talentRedPos.clear();
  }

  /** The player looks at the talent. While he can't pay for it, there is nothing to be seen yet. */
  setRedPosType(id: number): void {
    if (this.getTalenRedByPos(id)) this.talentRedPos.add(id);
  }

  /** The talent can be raised, and he has not looked at it yet. */
  getTalenRedByPos(id: number): boolean {
    const row = this.talentRef.find(row => row.id === id);
    if (!row || this.talentRedPos.has(id)) return false;
    return this.#isWaiting(row) && this.#canPay(row);
  }

  getTalenRedByType(type: number): boolean {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.TALENTS)) return false;
    return this.findByTalentRef(type).some(({ id }) => this.getTalenRedByPos(id));
  }

  /** It is open, and has further levels. */
  #isWaiting(row: TalentRow): boolean {
    return this.getTalantType(row.type, row.seat) && levelOf(row) < this.getTalentMaxLv(row.id);
  }

  #canPay(row: TalentRow): boolean {
    const price = this.findTalant(row.id, levelOf(row))?.consume?.[1] ?? 0;
    return playerData.bag.getAmount(TALENT_DROP) >= price;
  }

  /** Whether the seat is open. */
  getTalantType(type: number, seat: number): boolean {
    const row = this.findTalantId(type, seat);
    return row !== undefined && this.isSeatOpen(row, this.#learnt);
  }

  get #learnt(): Learnt {
    const { talant } = playerData;
    return {
      levelOf: (type, seat) => talant.findTypeToLv(type, seat),
      points: talant.spentPoints,
      isAwakened: this.#career?.awakening === 1,
    };
  }

  get #career() {
    return sysData.sysHero.findByIdList(playerData.getRoleId());
  }

  /** What the seat still lacks, as rich text. */
  getTalantUnlockStr(type: number, seat: number): string {
    const row = this.findTalantId(type, seat);
    if (!row) return '';
    const learnt = this.#learnt;
    const awakening = takesAwakening(row) && !learnt.isAwakened ? '职业觉醒、' : '';
    const parents = isRoot(row)
      ? []
      : row.fatherNode.map(
          ([parent, level]) => `${this.findTalantId(type, parent)?.name ?? ''}达到${level}级`,
        );
    const start = awakening + parents.join('或');
    const points = this.pointsFor(row, learnt);
    if (points === 0) return `${start}时解锁`;
    const spent = learnt.points;
    const color = spent >= points ? ENOUGH : TOO_LITTLE;
    const and = parents.length > 0 ? '且' : '';
    return `${start}${and}累计消耗天赋点<color=#${color}>(${spent}/${points})</color>点时解锁。`;
  }

  /** Where the talent page opens. */
  getInitTalenPos(): TalentPlace {
    return this.#placeAmong(this.#types.toReversed());
  }

  /** Where a tree opens. */
  getTalentPos(type: number): TalentPlace {
    return this.#placeAmong([type]);
  }

  get #types(): readonly number[] {
    return this.#career?.openTalentType ?? [];
  }

  /** The best seats come last: the first from behind that can be paid, or else that is open. */
  #placeAmong(types: readonly number[]): TalentPlace {
    const fallback = { type: this.#types.at(-1) ?? 0, pos: 1 };
    let result = fallback;
    for (const type of types) {
      const waiting = this.findByTalentRef(type)
        .filter(row => this.#isWaiting(row))
        .toReversed();
      const last = waiting.filter(({ seat }) => seat === lastSeat(type));
      for (const row of last.length > 0 ? last : waiting) {
        const place = { type, pos: row.seat };
        if (this.#canPay(row)) return place;
        if (result.type === fallback.type && result.pos === 1) result = place;
      }
    }
    return result;
  }
}
