/*
 * Keeps a level for each activated handbook entry and raises it by one when the player's skills or
 * pets meet the need of the entry's current row. A refine finds the entry, asks for the open
 * function of its type, and then checks the row against merits read afresh from the player. The
 * levels live in `player.handbook`, which `begin` has to create before a refine reads it. Login
 * data and attributes are both derived from those levels, so a refine has nothing else to update.
 */
import { entryAttributes, isFormOf, isReached, type Merits } from '#features/handbook/needs';
import { Handbook } from '#features/tasks/handbook-rows';
import { SysCodex } from '#features/tasks/sys-codex';
import { sumOf } from '#server/attributes';
import { careerRow } from '#server/careers';
import { type Feature, refuse, serve } from '#server/feature';
import { held } from '#server/items';
import { needOpen } from '#server/open-functions';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';

declare module '#server/players' {
  interface Player {
    /** Levels of the activated entries, by their ids. */
    handbook: Record<number, number>;
  }
}

const sys = new SysCodex(tables);

const functions: Readonly<Record<number, FunctionOpenId>> = {
  [Handbook.skills]: Functions.SKILL_HANDBOOK,
  [Handbook.pets]: Functions.PET_HANDBOOK,
};

const levelsOf = ({ handbook }: Player) =>
  Object.entries(handbook ?? {}).map(([id, level]) => [Number(id), level] as const);

function meritsOf(player: Player): Merits {
  const { skills, pets, info } = player;
  const careers = careerRow(info.roleType).areaCareerSkill;
  // Turns a place into a skill id by way of the player's own careers, since the same place can
  // have a row for several roles. Without a fitting row the id is 0, which reads as level 0 and
  // star 0 while nothing is stored under it.
  const skillAt = (place: number) =>
    tables.skillRef?.find(({ type, skillPlace, roleId = 0 }) => {
      return type === 1 && skillPlace === place && careers.includes(roleId);
    })?.Id ?? 0;
  return {
    hadPet: least =>
      pets.known.some(id => isFormOf(id, least)) ||
      tables.companionStarRef.some(({ id }) => isFormOf(id, least) && held(player, id) > 0),
    levelAt: place => skills.levels[skillAt(place)] ?? 0,
    starAt: place => skills.stars[skillAt(place)] ?? 0,
  };
}

/** The handbooks of skills and pets. */
export default {
  begin(player) {
    player.handbook ??= {};
  },
  login: player => ({ handbookInfo: { infos: levelsOf(player).map(([id, iLv]) => ({ id, iLv })) } }),
  attributes: player => sumOf(entryAttributes(levelsOf(player), sys)),
  services: [
    serve('connector.handbookHandler.onHandBookRefine', (player, { id }) => {
      const entry = sys.getAllRefById(id) ?? refuse('no such entry');
      needOpen(player, functions[entry.type]!);
      const level = player.handbook[id] ?? 0;
      // The row is that of the level held now: a first activation checks the row of level 0 and
      // then stores 1.
      const row = sys.getCodexData(id, level);
      if (!row || level >= sys.getMaxLV(id)) refuse('the highest level');
      if (!isReached(row, meritsOf(player))) refuse('something is missing for it');
      player.handbook[id] = level + 1;
      return { id, iLv: level + 1 };
    }),
  ],
} satisfies Feature;
