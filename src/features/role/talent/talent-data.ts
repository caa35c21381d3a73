/*
 * Keeps the record of learnt talents that came last from the server and works out skills,
 * attributes, fight power and battle buffs from it with the talent tables. New records go through
 * `#replace`, which swaps the record and returns the change in fight power for the player's
 * attributes. Only after that do the red dots and, except in `resetCareer`, the talent page hear
 * of it.
 */
import { BuffData } from '#battle/buffs/buff-data';
import type { TalentSeat } from '#messages/records/career';
import type { ReplyOf } from '#messages/routes';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import type { DecodedParts } from '#state/player/login-order';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { type AttrRecord, entriesOf, mergeStatsData, StatsDataToAttr, type StatsEntry } from '#state/utils';
import type { TalentRow } from './talent-lookup';

declare module '#state/player-data' {
  interface PlayerData {
    talant: TalantData;
  }
}

declare module '#state/event-payloads' {
  interface EventPayloads {
    /** The seats of the tree, and the one that has changed or shall be shown. */
    TalantUpgrades: [seats: readonly TalentRow[], seat: number];
    TalantiReset: [seats: readonly TalentRow[], seat: number];
  }
}

type TalentRecord = DecodedParts['talant'];

/** The row of the level that a learnt talent has. */
function levelRow({ iType = 0, iPos = 0, iLv = 0 }: TalentSeat) {
  const { sysHero } = sysData;
  // Level 0 counts as not learnt, so it gives nothing even if the table has a row for it.
  return iLv > 0 ? sysHero.findTalant(sysHero.findTalantId(iType, iPos)?.id ?? 0, iLv) : undefined;
}

/** What the player has learnt. */
export class TalantData {
  constructor(private talantdata?: TalentRecord) {}

  get #seats(): readonly TalentSeat[] {
    return this.talantdata?.infos ?? [];
  }

  getData(): TalentRecord | undefined {
    return this.talantdata;
  }

  get spentPoints(): number {
    return this.talantdata?.iCostCount ?? 0;
  }

  findTypeToLv(type: number, seat: number): number {
    return this.#seats.find(({ iType, iPos }) => iType === type && iPos === seat)?.iLv ?? 0;
  }

  isRedTitle(): boolean {
    // Only the trees open to the present career count; an unknown career has none and so shows no
    // mark.
    const types = sysData.sysHero.findByIdList(playerData.getRoleId())?.openTalentType ?? [];
    return types.some(type => sysData.sysHero.getTalenRedByType(type));
  }

  // What they are worth

  getTalantCpOne({ iType = 0, iPos = 0, iLv = 0 }: TalentSeat): number {
    const { sysHero } = sysData;
    const id = sysHero.findTalantId(iType, iPos)?.id;
    // `ComatRef` is the gain of a single level, so the rows up to the learnt level are added up:
    // gains of 10, 15 and 20 make 25 at level 2.
    const rows = sysHero.talentLevel.filter(row => row.id === id && row.level > 0 && row.level <= iLv);
    return rows.reduce((sum, { ComatRef }) => sum + ComatRef, 0);
  }

  getTalantCpAll(): number {
    return this.#seats.reduce((sum, seat) => sum + this.getTalantCpOne(seat), 0);
  }

  getTalantSkill(seat: TalentSeat): number {
    return levelRow(seat)?.skill ?? 0;
  }

  getTalantSkillAll(): number[] {
    return this.#seats.map(seat => this.getTalantSkill(seat)).filter(id => id > 0);
  }

  getTalantAttr(): StatsEntry[] {
    // Unlike fight power, a level's row already holds all attributes of the talent, so just the
    // row of the present level is taken and lower ones are not added.
    const pairs = this.#seats.flatMap(seat => levelRow(seat)?.attr ?? []);
    return mergeStatsData([], entriesOf(pairs));
  }

  getAttr(): AttrRecord {
    return StatsDataToAttr(this.getTalantAttr());
  }

  /** For the hero's fights. */
  getBuff(): BuffData[] {
    const { sysFuncOpen, sysSkill } = sysData;
    if (!sysFuncOpen.IsOpenFunction(Functions.TALENTS)) return [];
    return playerData.getTalantSkill().flatMap(talantId => {
      // The first entry of an effect is the buff's id and the rest are its values: [12, 5, 3]
      // gives buff 12 with 5 and 3. A skill without an effect gives no buff.
      const [buffId, ...values] = sysSkill.getSkillCfg(talantId)?.effect ?? [];
      return buffId === undefined ? [] : [new BuffData(sysSkill.findBuffById(buffId), values, { talantId })];
    });
  }

  // What the server says

  /** A talent has been raised. */
  setTalantdata(reply: ReplyOf<'connector.roleHandler.onTalantAllot'>): void {
    const { iTalentType: iType = 0, iTalentPos: iPos = 0, iLv = 0, iCostCount = 0 } = reply;
    const isIt = (seat: TalentSeat) => seat.iType === iType && seat.iPos === iPos;
    const raised = { iType, iPos, iLv };
    // A talent raised for the first time has no seat in the record yet and is appended; otherwise
    // its seat is replaced in a new list. `iCostCount` takes the place of the old total and is not
    // added to it.
    const infos = this.#seats.some(isIt)
      ? this.#seats.map(seat => (isIt(seat) ? raised : seat))
      : [...this.#seats, raised];
    // The record is replaced before the event goes out, so listeners that read levels or points
    // find the new ones.
    playerData.attr.addOrreduce(this.#replace({ infos, iCostCount }));
    overallEventTarget.emit('TalantUpgrades', sysData.sysHero.findByTalentRef(iType), iPos);
    tellTalentRed();
  }

  /** All is forgotten; the page goes on with the tree and the seat that it shows. */
  resetTalant(record: TalentRecord, type: number, seat: number): void {
    playerData.attr.addOrreduce(this.#replace(record));
    overallEventTarget.emit('TalantiReset', sysData.sysHero.findByTalentRef(type), seat);
    tellTalentRed();
  }

  /** The same when the player begins another career, or after lost answers. */
  resetCareer(record: TalentRecord): void {
    const change = this.#replace(record);
    // The talent page gets no event here, and an unchanged fight power is not passed on.
    if (change !== 0) playerData.attr.addOrreduce(change);
    tellTalentRed();
  }

  /** By how much the fight power changes. */
  #replace({ infos = [], iCostCount = 0 }: TalentRecord): number {
    // Has to be taken before the record is swapped, because the sum is read from `talantdata`.
    // Going from 120 to 150 returns 30; forgetting everything at 150 returns -150.
    const before = this.getTalantCpAll();
    this.talantdata = { infos, iCostCount };
    sysData.sysHero.upRedPosType();
    // At this moment the new record is in place, but the caller has not yet passed the difference
    // to `playerData.attr`.
    overallEventTarget.emit('AttrChange');
    return this.getTalantCpAll() - before;
  }
}

const tellTalentRed = () => tellRed(RedPointType.talent);
