import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { revealNum, type StatsEntry } from '#state/utils';
import { openPlaces, placeState } from '../stages/stage-places';
import { ACTIVE, SkillGrowth } from './skill-growth';

declare module '#state/sys-data' {
  interface SysData {
    sysSkill: SysSkill;
  }
}

/** Pieces that stand for those of any skill of their quality. */
const universalPieces: Record<number, number> = {
  4: ItemIdStatic.ItemIdSkillPiece_4,
  6: ItemIdStatic.ItemIdSkillPiece_6,
  7: ItemIdStatic.ItemIdSkillPiece_7,
};

type Key = (skill: SkillRow) => number;

/** The highest first; among equals the next key decides. */
const byKeys =
  (...keys: Key[]) =>
  (a: SkillRow, b: SkillRow): number => {
    for (const key of keys) if (key(a) !== key(b)) return key(b) - key(a);
    return 0;
  };

const levelOf: Key = ({ Id }) => playerData.skill.getSkillLV(Id);
const starOf: Key = ({ Id }) => playerData.skill.getSkillStar(Id);
const scoreOf: Key = ({ score = 0 }) => score;
const placeFirst: Key = ({ skillPlace = 0 }) => -skillPlace;

/** The skill tables, and what they mean for this player. An entry is the list of the one or two skills of a place. */
export class SysSkill extends SkillGrowth {
  // Careers

  /** By place; places without skills are empty. */
  getSkillActive(roleType: number): number[][] {
    const places: number[][] = [];
    for (const { Id, skillPlace = 0 } of this.#activeOf(roleType)) {
      places[skillPlace] ??= [];
      places[skillPlace].push(Id);
    }
    return places;
  }

  /** As lists show them: first what can be activated, then what is deployed. */
  getSkillActive1(roleType: number): number[][] {
    const { skill } = playerData;
    const canActivate: Key = row => Number(this.getCanActive(row));
    const isOwned: Key = row => Number(levelOf(row) > 0);
    const order = byKeys(canActivate, isOwned, scoreOf, starOf, levelOf, placeFirst);
    const entries = this.getSkillActive(roleType)
      .filter(Boolean)
      .map(ids => ids.map(id => this.findById(id)!))
      .sort(([a], [b]) => order(a!, b!));
    const deployed = skill.getSkillGroup(skill.skilldata.skillGroupId);
    const rank = ([first]: SkillRow[]) =>
      this.getCanActive(first!) ? 0 : deployed.includes(first!.Id) ? 1 : 2;
    return entries.sort((a, b) => rank(a) - rank(b)).map(rows => rows.map(({ Id }) => Id));
  }

  #activeOf(roleType: number): SkillRow[] {
    return this.skillsFrom(roleType, id => sysData.sysHero.findByIdList(id));
  }

  /** Whether the player's own career uses the skill. */
  isOwnCareer({ roleId = 0 }: SkillRow): boolean {
    const careers = sysData.sysHero.findByIdList(playerData.getRoleId())?.areaCareerSkill;
    return roleId === 0 || (careers?.includes(roleId) ?? false);
  }

  getSkillItem(itemId: number, roleType = playerData.getRoleId()): number[] | undefined {
    const entries = this.getSkillActive(roleType).filter(Boolean);
    const skills = this.skilllist.filter(({ item }) => item === itemId);
    return skills.flatMap(({ Id }) => entries.filter(entry => entry.includes(Id))).at(-1);
  }

  /** Owned skills that have a place for themselves. */
  getSkillUsed(): number[] {
    const single = this.getSkillActive(playerData.getRoleId()).filter(entry => entry.length === 1);
    const rows = single.map(([id]) => this.findById(id!)!);
    return rows.filter(row => this.isOwnCareer(row) && levelOf(row) > 0).map(({ Id }) => Id);
  }

  /** What can be deployed of these, the best first. */
  bestOwned(entries: readonly (readonly number[])[]): number[] {
    const ids = entries.flatMap(([id = 0]) => (playerData.skill.getSkillLV(id) > 0 ? [id] : []));
    return this.sortSkill(ids.filter(id => this.isOwnCareer(this.findById(id)!)));
  }

  // Slots

  /** The best of them, as many as there are open slots. */
  sortSkill(ids: readonly number[]): number[] {
    const rows = ids.flatMap(id => this.findById(id) ?? []);
    return rows
      .sort(byKeys(scoreOf, starOf, levelOf, placeFirst))
      .slice(0, this.getlockSkillPosNum())
      .map(({ Id }) => Id);
  }

  /** Slots count from 1. */
  unlockSkillPos(slot: number): { type: boolean; optips: string } {
    return placeState(this.skillConfigRef.slots, slot);
  }

  getlockSkillPosNum(): number {
    return openPlaces(this.skillConfigRef.slots);
  }

  // Pieces

  /** What makes the skill: its pieces and how many of them. */
  piecesOf({ item = 0 }: SkillRow): ItemPair | undefined {
    return sysData.sysItem.getItemCfg(item)?.sell;
  }

  /** Also for a skill of a career that the player can still have. */
  getCanActive(row: SkillRow): boolean {
    const pieces = this.piecesOf(row);
    if (!pieces || levelOf(row) > 0 || playerData.bag.getAmount(pieces[0]) < pieces[1]) return false;
    return this.isOwnCareer(row) || this.#activeOf(playerData.getRoleId()).includes(row);
  }

  /**
   * What the player has for the next step: to learn the skill, to raise it or, at its last level, to make a new one of
   * copies. It needs 0 where only a star leads on.
   */
  nextStep(row: SkillRow): { held: number; need: number } {
    const { bag, skill } = playerData;
    const [level, star] = [skill.getSkillLV(row.Id), skill.getSkillStar(row.Id)];
    if (level === 0) {
      const [piece, need] = this.piecesOf(row) ?? [0, 1];
      return { held: bag.getAmount(piece), need };
    }
    if (this.getMaxSkillLv(row.Id, level, star)) {
      return { held: bag.getAmount(row.item ?? 0), need: this.isMaterial(row) ? this.craftnum : 0 };
    }
    const need = this.findByIdSkilllV(row.Id, level, star)?.consume ?? 0;
    return { held: bag.getAmount(ItemIdStatic.ItemIdSkillLvExp), need };
  }

  /** Held pieces that pay for stars: universal ones, then those of the skills with the lowest scores. */
  getSkillPiecesByQuality(quality: number): number[] {
    const { bag } = playerData;
    const isHeld = (itemId: number) => bag.getAmount(itemId) > 0;
    const pieces = this.getSkillActive1(playerData.getRoleId())
      .map(([id]) => this.findById(id!)!)
      .filter(({ equipQualityId }) => equipQualityId === quality)
      .sort((a, b) => scoreOf(a) - scoreOf(b))
      .flatMap(row => this.piecesOf(row)?.[0] ?? []);
    const universal = universalPieces[quality];
    return [...(universal ? [universal] : []), ...pieces].filter(isHeld);
  }

  /** The item of the skill that a piece belongs to. */
  getSkillIconByPieces(piece: number): number | undefined {
    return sysData.sysItem.getItemCfg(piece)?.effect?.[0];
  }

  // Whole collections

  /** Those that one tap raises: as many of them as what the player has pays for together. */
  getUpSkillId(entries: readonly (readonly number[])[]): number[] {
    const { bag, skill } = playerData;
    let left = bag.getAmount(ItemIdStatic.ItemIdSkillLvExp);
    return entries.flatMap(([id = 0]) => {
      const cost = this.findByIdSkilllV(id, skill.getSkillLV(id))?.consume ?? 0;
      if (!skill.getSkillUpLvRed(id) || cost > left) return [];
      left -= cost;
      return [id];
    });
  }

  /** Those with copies to spare: they can be raised no further. */
  getCraftAll(entries: readonly (readonly number[])[]): number[] {
    const { bag, skill } = playerData;
    return entries
      .map(([id = 0]) => this.findById(id)!)
      .filter(row => {
        const isFull = this.getMaxSkillLv(row.Id, levelOf(row), skill.getSkillStar(row.Id));
        return isFull && this.canMake(row) && bag.getAmount(row.item ?? 0) >= this.craftnum;
      })
      .map(({ Id }) => Id);
  }

  /** A skill at the last level of its star can make others. Before its last star new copies become pieces. */
  isMaterial(row: SkillRow): boolean {
    const star = this.shownStar(row.Id, starOf(row));
    const getsCopies = star >= this.getSkillMaxStar(row.Id) || playerData.bag.getAmount(row.item ?? 0) > 0;
    return getsCopies && this.canMake(row);
  }

  /** Why a skill at the last level of its star can't be raised. */
  levelCapText(id: number, star: number): string {
    const shown = this.shownStar(id, star);
    if (shown >= this.getSkillMaxStar(id)) return '已满级';
    return `升星提升等级上限至${this.getSkillStarById(id, shown + 1)?.Maxlevel}级`;
  }

  /** Of copies of the best one nothing new comes. */
  canMake(row: SkillRow): boolean {
    const own = this.skilllist.filter(each => each.type === ACTIVE && this.isOwnCareer(each));
    return this.madeOf(row, own).length > 0;
  }

  /** By attribute id, what the owned ones of these skills add. */
  getAllSkillAttrList(entries: readonly (readonly number[])[]): { num: number }[] {
    const { skill } = playerData;
    const totals: { num: number }[] = [];
    const add = ({ id, num }: StatsEntry) => {
      totals[id] = { num: (totals[id]?.num ?? 0) + num };
    };
    for (const id of entries.flat()) this.findByIdSkillAttr(id, skill.getSkillLV(id)).forEach(add);
    return totals;
  }

  /** What the owned ones add to the hero, as one of the three equal attributes. */
  ownedAttrText(entries: readonly (readonly number[])[]): string {
    const quality = this.findById(entries[0]?.[0] ?? 0)?.equipQualityId ?? 0;
    const [id] = this.skillLvGroup.get(quality)?.[0]?.attr[0] ?? [];
    const total = id !== undefined && this.getAllSkillAttrList(entries)[id];
    return total ? `拥有属性:基础生命&攻击&防御+${revealNum(id, total.num)}` : '';
  }

  // Red points

  /** `False` stays true while nothing waits. */
  isRedTitle() {
    const red = { False: true, up: false, star: false, used: false, cratf: false, codex: false, new: false };
    const { skill } = playerData;
    const { sysFuncOpen } = sysData;
    if (!sysFuncOpen.IsOpenFunction(Functions.SKILLS)) return red;
    const slots = skill.getSkillGroup(skill.skilldata.skillGroupId);
    red.used = slots.some((id, i) => id === 0 && this.unlockSkillPos(i + 1).type);
    red.up = skill.getAllSkillUpLvRed();
    red.star = skill.getAllSkillUpStarRed();
    red.codex = hasDot(Functions.SKILL_HANDBOOK);
    red.False = !(red.used || red.up || red.star || red.codex);
    return red;
  }
}
