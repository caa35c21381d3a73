/*
 * Turns the fighters of a fight record, or the player's own current data, into units with model,
 * attributes, health, skills and buffs. The loaders share one path: load the model, build the
 * attribute record, work out the final values, read the health from them, then hand over skills
 * and buffs. A missing table row or model makes the monster and pet loaders answer null, while the
 * hero loaders throw. Skill and buff ids without a table row are dropped silently. Soul sprites
 * are optional throughout, since their component is looked up by name.
 */
import { resources } from '#engine/bundles';
import type { Component } from '#engine/component';
import { componentClass } from '#engine/registry';
import type { FighterRecord } from '#messages/records/fight-record';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import type { ModelLook } from '#state/player/looks';
import { PlayerData, playerData } from '#state/player-data';
import { instanceOf } from '#state/prefab-manage';
import { sysData } from '#state/sys-data';
import { loadRole as loadRoleModel } from '#state/utils';
import { BuffData } from '../buffs/buff-data';
import type { CObject } from '../units/c-object';
import { FSkillData } from '../units/casts/f-skill-data';
import { calAttr, converMapToAttr, type FightAttr, getInitAttr, WHOLE } from '../units/damage/fight-attr';
import { PetObject, type PetRow } from '../units/pet-object';
import { RoleObject } from '../units/role-object';
import { enemyCache } from './enemy-cache';
import type { FF } from './ff';

/** How the forced winner of a replay is strengthened, by attack, defence, hit and dodge. */
const HERO_WINNER = 1.5;
const MONSTER_WINNER = 3.5;

/** Lets soul sprites fight beside a hero. Their feature brings the component. */
interface SoulCaster extends Component {
  init(unit: CObject, seats: readonly SoulSeat[], isOwn: boolean): unknown;
}

/**
 * The class itself, not an instance: the constructor is what `addComponent` takes, and the two
 * functions are called without any sprite component existing.
 */
interface SoulCasterType {
  new (): SoulCaster;
  /** Those of the player. */
  ownSeats(): readonly SoulSeat[];
  /** What the sprites of a fighter add to him. */
  buffsOf(fighter: FighterRecord): BuffData[];
}

/**
 * Asked anew at each use, so this module needs no import of the feature. The result can be
 * undefined, which the callers meet with `?.` or a check.
 */
const soulSkill = () => componentClass('SoulSkill') as unknown as SoulCasterType | undefined;

interface SoulSeat {
  slot: number;
  soulId: number;
  level: number;
}

// Attributes, skills and buffs

export function createAttr(attrs: Readonly<Record<string, number>> = {}): FightAttr {
  const attr: FightAttr = getInitAttr();
  converMapToAttr(attr, attrs);
  return attr;
}

/**
 * Answers an empty list for an unknown id so that `flatMap` leaves it out. Without a star there is
 * no star row, and `findByIdSkilllV` falls back to its default of 1, which stands for the star
 * named in the skill's own row.
 */
const skillAt = (id: number, level: number, star?: number): FSkillData | [] => {
  const { sysSkill } = sysData;
  const row = sysSkill?.findById(id);
  if (!row) return [];
  const starRow = star === undefined ? null : sysSkill?.findSkillStarById(id, star);
  return new FSkillData(row, sysSkill?.findByIdSkilllV(id, level, star), starRow);
};

/** The base attacks, then the skills of the record by their type, then the career's own. */
export function createSkill(roleId: number, skills: NonNullable<FighterRecord['skills']> = []): FSkillData[] {
  const role = sysData.sysHero?.findByIdList(roleId);
  // Sorts the list of the record itself, not a copy. The sort is stable, so skills of one type
  // keep the order they came in, and a missing type counts as 0.
  skills.sort((a, b) => (a.type ?? 0) - (b.type ?? 0));
  return [
    ...(role?.attack ?? []).flatMap(id => skillAt(id, 1)),
    ...skills.flatMap(({ id = 0, value = 1, valueEx = 1 }) => skillAt(id, value, valueEx)),
    ...(role ? [skillAt(role.careerSkill, 1)].flat() : []),
  ];
}

/** Buff id, then its values. */
export function createBuff1(entries: readonly (readonly number[])[] = []): BuffData[] {
  // An entry `[12, 5, 6]` becomes buff 12 with the values 5 and 6. A bare `[12]` passes undefined
  // instead of an empty list, so "no values given" stays distinct from a list of them.
  return entries.flatMap(([id = 0, ...values]) => {
    const row = sysData.sysSkill?.findBuffById(id);
    return row ? new BuffData(row, values.length > 0 ? values : undefined) : [];
  });
}

export const createBuff = (buffs: FighterRecord['buffs'] = []): BuffData[] =>
  createBuff1(buffs.map(({ value = [] }) => value));

/**
 * `buffs` wins even when it is empty. The text form is a plain list of number lists, without the
 * `value` wrapper, and text that can't be parsed throws. The result is a new array either way, so
 * callers may push to it.
 */
function buffsOf({ buffs, sBuffs }: FighterRecord): BuffData[] {
  return buffs ? createBuff(buffs) : createBuff1(sBuffs ? JSON.parse(sBuffs) : []);
}

/**
 * Appends to the list it is given, so it has to run before that list goes to `setBuffs` or
 * `getNowAnyAttr`.
 */
export function getSoulBuffs(fighter: FighterRecord, buffs: BuffData[]): void {
  buffs.push(...(soulSkill()?.buffsOf(fighter) ?? []));
}

/**
 * Changes the base values in place, so it belongs before `calAttr` wherever that runs. An attack
 * of 200 becomes 300 for a hero and 700 for a monster.
 */
function strengthen(attr: FightAttr, factor: number): void {
  attr.atk *= factor;
  attr.def *= factor;
  attr.tha *= factor;
  attr.doe *= factor;
}

// Units

async function loadHero(look: ModelLook): Promise<RoleObject> {
  // The loader may answer another kind of unit, or none. Throwing here lets both hero loaders go
  // on without a null check.
  const unit = await loadRoleModel(look);
  if (unit instanceof RoleObject) return unit;
  throw new Error(`no hero ${look.model}`);
}

/**
 * Builds a hero from a record. `divisor` ends up in the attributes as `PVPrectify`; `isRight`
 * decides both whether he is the winner and whether his sprites count as the player's own.
 */
export async function loadRole(
  field: FF,
  fighter: FighterRecord,
  divisor?: number,
  isRight = false,
): Promise<RoleObject> {
  const { id = 0, role_type = 0, skins, soulSpirits } = fighter;
  const look = PlayerData.getOtherPlayerModel(role_type, skins);
  const unit = await loadHero(look);
  const attr = createAttr(fighter.attrs);
  attr.PVPrectify = divisor;
  attr.roleType = role_type;
  attr.roleCareerRfid = unit.otype;
  unit.ff = field;
  const isWinner = field.winSide === (isRight ? 1 : 0);
  // A missing or zero share falls through to the result of the fight. With `winSide` 0, a left
  // hero without `lifePerc` gets 1 and is strengthened, while a right one gets 0 and isn't.
  unit.lifePerc = fighter.lifePerc || (isWinner ? 1 : 0);
  if (unit.lifePerc > 0) strengthen(attr, HERO_WINNER);
  // Some records name base values alone.
  if (attr.fin_hp === 0) calAttr(attr);
  unit.attr = attr;
  // Needs the final health, so it can't move above `calAttr`.
  unit.hp = startingHealth(attr.fin_hp, fighter);
  unit.myName = fighter.name ?? '';
  unit.rid = id;
  unit.showSkillHit = id === playerData.getPlayerId();
  unit.titUrl = playerData.getTittle(skins);
  unit.setSkills(createSkill(role_type, fighter.skills));
  const buffs = buffsOf(fighter);
  if (soulSpirits) {
    const seats = soulSpirits.map(({ id: soulId = 0, value: level = 0, valueEx: slot = 0 }) => ({
      slot,
      soulId,
      level,
    }));
    // Waited for before the buffs are set, so that the sprites' buffs join the others in a single
    // `setBuffs` call.
    await addSouls(unit, seats, !isRight);
    getSoulBuffs(fighter, buffs);
  }
  // Not waited for: the unit is returned before its buffs are sure to be in place.
  void unit.setBuffs(buffs);
  return unit;
}

/**
 * With 250,000 health and a share of 30,000 the unit starts at 2.5 × 30,000 = 75,000, rounded down
 * if need be. A share of 0 or none means full health.
 */
const startingHealth = (whole: number, { lifePercBef }: FighterRecord): number =>
  lifePercBef ? Math.floor((whole / WHOLE) * lifePercBef) : whole;

async function addSouls(unit: CObject, seats: readonly SoulSeat[], isOwn: boolean): Promise<void> {
  const type = soulSkill();
  if (type) await unit.node.addComponent(type).init(unit, seats, isOwn);
}

/**
 * Builds a monster from a record, or answers null when its row or model can't be had. Unlike a
 * hero, it is strengthened by the record's `lifePerc` alone; `winSide` plays no part.
 */
export async function loadMonster(_field: FF, fighter: FighterRecord): Promise<CObject | null> {
  const row = sysData.sysMonster?.findMonsterById(fighter.id ?? 0);
  const unit = row ? await enemyCache.createMonster(row) : null;
  if (!row || !unit) return null;
  const attr = createAttr(fighter.attrs);
  attr.name = fighter.name;
  attr.level = fighter.level;
  attr.icon = row.icon;
  attr.bloodReservoir = row.bloodReservoir ?? 0;
  unit.mid = row.id;
  unit.lifePerc = fighter.lifePerc ?? 0;
  if (unit.lifePerc > 0) strengthen(attr, MONSTER_WINNER);
  // Runs in every case here, and after the strengthening, so that the final values are worked out
  // from the raised ones.
  calAttr(attr);
  unit.attr = attr;
  unit.hp = startingHealth(attr.fin_hp, fighter);
  // No star is passed on, so each skill takes the star of its own row.
  const skills = (fighter.skills ?? []).flatMap(({ id = 0, value = 1 }) => skillAt(id, value));
  unit.reset();
  unit.setSkills(skills);
  void unit.setBuffs(buffsOf(fighter));
  return unit;
}

async function loadPetModel(row: PetRow): Promise<PetObject | null> {
  const prefab = await resources.load('prefab', `${DRD.pet.modelPath}${row.modle}`);
  // A failed load comes back as an error value, not as a rejection, so a `try` around it would not
  // notice.
  if (prefab instanceof Error) {
    CCError(prefab.message);
    return null;
  }
  const node = instanceOf(prefab);
  const pet = node.getComponent(PetObject);
  if (pet) pet.__pet = row;
  return pet;
}

/**
 * Only the companion of type 1 gets a model. The whole list still goes to `getNowAnyAttr`,
 * together with the fighter's and the sprites' buffs, because the supporting pets count in its
 * figures.
 */
export async function loadPet(fighter: FighterRecord): Promise<PetObject | null> {
  const { companions = [] } = fighter;
  const { sysPet } = sysData;
  const row = sysPet?.findById(companions.find(({ type }) => type === 1)?.id ?? 0);
  const pet = row ? await loadPetModel(row) : null;
  if (!sysPet || !pet) return null;
  const buffs = buffsOf(fighter);
  getSoulBuffs(fighter, buffs);
  const { injury, atkSpeed } = sysPet.getNowAnyAttr(companions, buffs);
  // A share of `WHOLE`: an `injury` of 150,000 gives a ratio of 1.5.
  pet.ratio = injury / WHOLE;
  pet.atkSpeed = atkSpeed;
  return pet;
}

/** The player's own hero as he is now. */
export async function loadIRole(field: FF): Promise<RoleObject> {
  const { role } = playerData;
  const look = playerData.getNewModel(playerData.getRoleId(), role?._roleData.equipSkinSet);
  const unit = await loadHero(look);
  const attr: FightAttr = playerData.getAttr();
  attr.roleCareerRfid = unit.otype;
  unit.ff = field;
  unit.attr = attr;
  unit.hp = attr.fin_hp;
  unit.rid = playerData.getPlayerId();
  unit.showSkillHit = true;
  unit.setSkills(heroSkills());
  // A restart may have taken the player away meanwhile.
  if (unit.rid > 0) void unit.setBuffs(playerData.getBuffs());
  // The seats come from the feature itself, not from a record. Without the feature or with no
  // seats, no component is added.
  const seats = soulSkill()?.ownSeats() ?? [];
  if (seats.length > 0) await addSouls(unit, seats, true);
  return unit;
}

/**
 * Row, level and star arrive already looked up, so this goes past `skillAt` and its table search.
 */
export function heroSkills(): FSkillData[] {
  return playerData.getHeroSkill().map(({ skill, level, star }) => new FSkillData(skill, level, star));
}

/**
 * Without a pet the id is 0, which has to find no row for the answer to be null. The ratio comes
 * straight from `usednum`; attack speed is left as the model has it.
 */
export async function loadIPet(): Promise<PetObject | null> {
  const { id = 0, usednum = 0 } = playerData.getHeroPet() ?? {};
  const row = sysData.sysPet?.findById(id);
  const pet = row ? await loadPetModel(row) : null;
  if (pet) pet.ratio = usednum / WHOLE;
  return pet;
}
