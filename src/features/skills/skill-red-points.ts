/*
 * Tells whether the player can do something for his skills now: raise a level, raise a star or
 * take the reward of a recommended set. The checks weigh levels and stars from the given
 * `SkillData` against the tables and, where something is paid, the bag. No result is stored, so
 * callers ask again after a change. The checks over all skills run the single ones on what
 * `listed` gives.
 */
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import type { SkillData } from './skill-data';

const isOpen = () => sysData.sysFuncOpen.IsOpenFunction(Functions.SKILLS);
const ownCareer = () => sysData.sysHero.getRoleCareerById(playerData.getRoleId());

/** What waits for the player among his skills. */
export class SkillRedPoints {
  readonly #skill: SkillData;

  constructor(skill: SkillData) {
    this.#skill = skill;
  }

  getSkillUpLvRed(id: number): boolean {
    const { sysSkill } = sysData;
    const [level, star] = [this.#skill.getSkillLV(id), this.#skill.getSkillStar(id)];
    // A skill not yet learnt has level 0, and at the last level of its star no experience helps.
    if (!isOpen() || level <= 0 || sysSkill.getMaxSkillLv(id, level, star)) return false;
    const cost = sysSkill.findByIdSkilllV(id, level, star)?.consume ?? 1;
    return playerData.bag.getAmount(ItemIdStatic.ItemIdSkillLvExp) >= cost;
  }

  /** The star can be raised now. */
  getSkillUpStarRed(id: number): boolean {
    if (!this.#hasNextStar(id)) return false;
    const { sysSkill } = sysData;
    const { cost1 = 0, cost2 = [] } = sysSkill.getSkillStarCfg(id, this.#skill.getSkillStar(id)) ?? {};
    const row = sysSkill.findById(id)!;
    if (playerData.bag.getAmount(sysSkill.piecesOf(row)?.[0] ?? 0) < cost1) return false;
    // No piece pays twice.
    const spent = (quality: number) => (quality === row.equipQualityId ? cost1 : 0);
    // For a quality 4 skill with a `cost1` of 20 and a `cost2` pair of [4, 15], 30 held pieces of
    // that quality leave 10, which is too few.
    return cost2.every(([quality, count]) => heldPieces(quality) - spent(quality) >= count);
  }

  getFightOnSkillUpStarRed(id: number): boolean {
    return this.#skill.isFightOn(id) && this.getSkillUpStarRed(id);
  }

  /** The pieces of others for one of the places, which count from 1. */
  getSkillUpStarPieceRed(id: number, place: number): boolean {
    if (!this.#hasNextStar(id)) return false;
    // Place 1 reads index 0. A place without a pair gives undefined and so no red point.
    const cost = sysData.sysSkill.getSkillStarCfg(id, this.#skill.getSkillStar(id))?.cost2?.[place - 1];
    return cost !== undefined && heldPieces(cost[0]) >= cost[1];
  }

  #hasNextStar(id: number): boolean {
    const { sysSkill } = sysData;
    // A stored star of 0 stands for the skill's first one, so the shown star is what can be
    // compared with the highest.
    const star = sysSkill.shownStar(id, this.#skill.getSkillStar(id));
    return isOpen() && this.#skill.getSkillLV(id) > 0 && star < sysSkill.getSkillMaxStar(id);
  }

  getAllSkillUpLvRed(): boolean {
    return listed().some(id => this.getSkillUpLvRed(id));
  }

  getAllSkillUpStarRed(): boolean {
    return listed().some(id => this.getSkillUpStarRed(id));
  }

  getAllFightOnSkillUpStarRed(): boolean {
    return listed().some(id => this.getFightOnSkillUpStarRed(id));
  }

  /** Enough skills of a recommended set are there for its next reward. */
  getSkillRecommendRed(recommendId: number): boolean {
    const row = sysData.sysSkill.getSkillRecommendCfg(ownCareer(), recommendId);
    if (!isOpen() || !row) return false;
    const owned = row.position.filter(id => this.#skill.getSkillLV(id) > 0).length;
    const paid = this.#skill.getSkillCollectGets(recommendId);
    // Takes the first count above what was paid, which relies on ascending counts: with 2, 4, 6
    // and 2 paid, 4 skills are needed. After the last reward there is none.
    const next = row.award.find(([count = 0]) => count > paid)?.[0];
    return next !== undefined && owned >= next;
  }

  getAllRecommendRed(): boolean {
    const rows = sysData.sysSkill.getSkillRecommendList(ownCareer());
    return rows.some(({ id }) => this.getSkillRecommendRed(id));
  }
}

/** Skills that have a card of their own for this career. He may own others, which nothing can be done with. */
function listed(): number[] {
  // Indexed by place, with gaps where a place has no skill; `flatMap` passes over these. Of an
  // entry with two skills the first counts.
  const entries = sysData.sysSkill.getSkillActive(playerData.getRoleId());
  return entries.flatMap(entry => entry?.[0] ?? []);
}

function heldPieces(quality: number): number {
  const pieces = sysData.sysSkill.getSkillPiecesByQuality(quality);
  return pieces.reduce((sum, id) => sum + playerData.bag.getAmount(id), 0);
}
