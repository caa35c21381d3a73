/*
 * Compares the hero as the client holds him in `playerData` with the server's player: first looks,
 * growth and stage, then the attribute totals and fight score.
 */
import { expect } from 'vitest';
import { totalsOf } from '#server/attributes';
import { features } from '#server/features/index';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';
import type { StatsEntry } from '#state/utils/attr-record';

const looksOf = ({ name, sex, head, equipSkinSet }: Player['info']) => [name, sex, head, equipSkinSet];
/**
 * Keyed by id, so the order of the client's list does not matter.
 */
const valuesOf = (stats: readonly StatsEntry[]) => Object.fromEntries(stats.map(({ id, num }) => [id, num]));

export default (player: Player): void => {
  const { attr, role } = playerData;
  expect(looksOf(role._roleData)).toEqual(looksOf(player.info));
  const { boxLevel, boxUpStage, level, titleLevel, taskStatus, stageId, stageBoss } = player.info;
  const growth = { boxLevel, boxUpStage, level, titleLevel, taskStatus };
  expect(role._roleData).toMatchObject({ ...growth, stageId, stageBoss });
  // Totals that the client has yet to refresh may rightly differ from the server's.
  if (!attr.isCurrent) return;
  const totals = totalsOf(player, features);
  expect([valuesOf(attr.getStatsList()), attr.getFightScore()]).toEqual([totals.attr, totals.fightScore]);
};
