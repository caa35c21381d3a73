import { SysMonster } from '#battle/field/sys-monster';
import type { FighterRecord, FightRecord } from '#messages/records/fight-record';
import { AttrNames } from '#state/public-def/attributes';
import { fightScoreOf } from './attributes';
import type { Attributes, Context } from './feature';
import { worthOfBuffs } from './fight-worth';
import { looksOf, type Player } from './players';
import type { Random } from './random';
import { tables } from './tables';

/** How far luck can raise a side. */
const LUCK = 0.2;

const monsters = new SysMonster(tables);

/** What a fighter is worth with his buffs. Records of heroes say what he is worth without. */
export const powerOf = (fighter: FighterRecord): number =>
  (Number(fighter.fightScore) || fightScoreOf(fighter.attrs ?? {})) * worthOfBuffs(fighter);

/** The fighter with further buffs, each with its values. They count where a fight is decided, and where it is shown. */
export const withBuffs = (
  fighter: FighterRecord,
  ...more: readonly (readonly number[])[]
): FighterRecord => ({
  ...fighter,
  buffs: [...(fighter.buffs ?? []), ...more.map(value => ({ value: [...value] }))],
});

/** Whether somebody wins who is worth so much, against somebody else: both have some luck. */
export function beats(ours: number, theirs: number, random: Random): boolean {
  const [own, other] = [ours, theirs].map(power => power * (1 + LUCK * random.next()));
  return own! >= other!;
}

/** Decides a fight by what both sides are worth, and some luck. The client shows how it came about. */
export function fight(left: FighterRecord[], right: FighterRecord[], random: Random): FightRecord {
  const [ours, theirs] = [left, right].map(side => side.reduce((sum, fighter) => sum + powerOf(fighter), 0));
  return decided(left, right, beats(ours!, theirs!, random) ? 0 : 1, random.below(2 ** 32));
}

/** A fight whose end is known. */
export function decided(
  left: FighterRecord[],
  right: FighterRecord[],
  winSide: number,
  dtMill: number,
): FightRecord {
  // Heroes of that side cannot fall anyway; monsters have to be told.
  const rightFights = right.map(each => (winSide === 1 && !each.role_type ? { ...each, lifePerc: 1 } : each));
  return { leftFights: left, rightFights, dtMill, winSide };
}

/** Any player, there or not. */
export function fighterOf(id: number, context: Context): FighterRecord | undefined {
  const player = context.players.find(id);
  return player && heroOf(player, context);
}

function heroOf(player: Player, context: Context): FighterRecord {
  const { name, level, head, roleType } = player.info;
  const { levels, stars, groups, group } = player.skills;
  const { schemes, scheme } = player.pets;
  const { attr, fightScore } = context.totals(player);
  const pets = (schemes[scheme] ?? []).map((id, i) => ({ id, type: i === 0 ? 1 : 2, value: 1 }));
  return {
    id: player.id,
    name,
    level,
    head: Number(head) || undefined,
    role_type: roleType,
    skins: looksOf(player),
    attrs: attr,
    fightScore: String(fightScore),
    skills: (groups[group] ?? [])
      .filter(id => id > 0)
      .map(id => ({ id, value: levels[id] ?? 1, valueEx: stars[id] ?? 1, type: 1 })),
    companions: pets.filter(({ id }) => id > 0),
    ...Object.assign({}, ...context.features.map(({ fighter }) => fighter?.(player))),
    buffs: [
      ...skilledPets(pets.map(({ id }) => id)).flatMap(petBuffs),
      ...context.features.flatMap(({ buffs }) => buffs?.(player) ?? []).map(value => ({ value: [...value] })),
    ],
  };
}

/** Of two pets of a type only the better one uses its skills, which comes later in the table. */
function skilledPets(ids: readonly number[]): number[] {
  const rows = tables.companionStarRef.filter(({ id }) => ids.includes(id));
  return [...new Map(rows.map(({ type, id }) => [type, id])).values()];
}

function petBuffs(petId: number): { value: number[] }[] {
  const skills = tables.companionStarLvRef.find(({ companion }) => companion === petId)?.effect ?? [];
  return skills
    .flatMap(([skill]) => tables.companionSkillRef.find(({ id }) => id === skill)?.buffEffect ?? [])
    .map(value => ({ value: [...value] }));
}

export function monsterFighter(id: number, level: number): FighterRecord | undefined {
  const row = monsters.findMonsterById(id);
  if (!row) return undefined;
  const attr = monsters.getMonsterAttr(row, level);
  const attrs: Attributes = {};
  for (const [name, attrId] of Object.entries(AttrNames)) {
    const value = Math.floor(attr[name as keyof typeof AttrNames]);
    if (value !== 0) attrs[attrId] = value;
  }
  const skills = (row.skill ?? []).map(skill => ({ id: skill, value: 1 }));
  return { id, name: row.name, level, role_type: 0, attrs, skills };
}
