/*
 * Compares the sample tables with the buff classes in both directions: a kind that has code needs
 * a row or a buff that lays it, and a row needs its key named somewhere in the tables. Both checks
 * list the offenders, so a failure shows them.
 */
import { expect, it } from 'vitest';
import { readTables } from '../../../tools/tables/read-tables';
import { BuffType } from './buff-type';
import { numberedBuffs, rowTriggers } from './numbered/index';
import { stateBuffs } from './states/index';

const { skillbuffRef = [], ...others } = readTables();

const numbersIn = (data: unknown): unknown[] =>
  typeof data === 'object' && data !== null ? Object.values(data).flatMap(numbersIn) : [data];

it('the sample game has all kinds of buffs, and gives each row to somebody', () => {
  const { ys_debuff, jx_buff, my_buff, hf_buff, zh_shjs_buff } = BuffType;
  const laidByOthers = [ys_debuff, jx_buff, my_buff, hf_buff, zh_shjs_buff, 20601, 21601];
  const classes = [numberedBuffs, stateBuffs, rowTriggers];
  const kinds = classes.flatMap(each => Object.keys(each).map(Number));
  // Kinds laid by code have no need of a row, such as 20601, which 206 brings about.
  const known = new Set<number>([...skillbuffRef.map(({ type }) => type), ...laidByOthers]);
  expect(kinds.filter(kind => !known.has(kind))).toEqual([]);

  const named = new Set([...numbersIn(others), ...numbersIn(skillbuffRef.map(({ addAttr }) => addAttr))]);
  expect(skillbuffRef.filter(({ key }) => !named.has(key)).map(({ name }) => name)).toEqual([]);
});
