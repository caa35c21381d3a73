import { beforeEach, expect, it } from 'vitest';
import type { HaloRecord } from '#messages/records/mount';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { startPlayer } from '#tests/player-stage';
import { rateText } from './screen/halo-refine-view';
import { enhance } from './values';

const USUAL = [101, 102, 103, 104, 105, 106];
const ICE = 201;
const SPIRIT = 30_004;

beforeEach(() => {
  startPlayer({ playerInfo: { playerId: 1, level: 60, roleType: 1 } });
});

const top = () => sysData.sysHalo.getMaxNormalLv();

it.each<[string, HaloRecord, shown: number, owned: number[]]>([
  ['no record yet', {}, 101, []],
  ['nobody’s halos', { n_lv: 0 }, 0, []],
  ['only an advanced one', { adv_info: [{ id: ICE, iLv: 1 }] }, ICE, [ICE]],
  ['the last level of a class', { n_lv: 10 }, 101, [101]],
  ['the first level of the next', { n_lv: 11, use_m_id: 101 }, 101, [101, 102]],
  ['the highest level', { n_lv: 60, adv_info: [{ id: ICE, iLv: 2 }] }, ICE, [...USUAL, ICE]],
])('%s: what is drawn, and what can practise', (_, halo, shown, owned) => {
  expect(top()).toBe(60);
  playerData.haloData.sHaloData = halo;
  expect([playerData.haloData.getCanShowHalo(), playerData.haloData.getAllHalo()]).toEqual([shown, owned]);
  expect([...USUAL, ICE].filter(id => playerData.haloData.isLock(id))).toEqual(owned);
});

it('marks a halo for enhancement once the next level can be paid', () => {
  const { haloData, bag } = playerData;
  const isRed = (id: number, spirits: number, iLv: number, iExp: number) => {
    playerData.haloData.sHaloData = { n_lv: 1, enhanced_info: [{ id: 101, iLv, iExp }] };
    bag.setPopNum(SPIRIT, spirits);
    return haloData.getEnhanceRedPoint(id);
  };
  expect([isRed(101, 4, 0, 9), isRed(101, 4, 0, 10), isRed(102, 99, 0, 0)]).toEqual([false, true, false]);
  expect(isRed(101, 9999, sysData.sysHalo.getMaxHaloStrengthenLv(), 0)).toBe(false);
});

it('carries experience over several levels, and none past the highest', () => {
  const { sysHalo } = sysData;
  expect(enhance(0, 49, sysHalo)).toEqual({ level: 0, exp: 49 });
  expect(enhance(0, 50 + 100 + 7, sysHalo)).toEqual({ level: 2, exp: 7 });
  expect(enhance(0, 10_000_000, sysHalo)).toEqual({ level: sysHalo.getMaxHaloStrengthenLv(), exp: 0 });
});

it.each([
  [100_000, '100%'],
  [33_333, '33.33%'],
  [12_500, '12.50%'],
])('writes a rate of %i as %s', (rate, text) => expect(rateText(rate)).toBe(text));
