/*
 * Plays one path through the screen of holy equipment by its buttons: a chest is opened, the piece
 * from it is worn, and its place is strengthened. `start` prepares the player's things and opens
 * the screen, and the small helpers look up anew what the client shows or holds. The taps build on
 * one another, so their order can't be changed.
 */
import { expect, test, vi } from 'vitest';
import { HolyEquipBagItem } from '#features/holy-equipment/cells/holy-equip-bag-item';
import { HolyEquipItem } from '#features/holy-equipment/cells/holy-equip-item';
import { GREAT_HOLY_STONE, HOLY_CHEST, HOLY_CHOICE, HOLY_STONE } from '#features/holy-equipment/items';
import { HolyEquipView } from '#features/holy-equipment/screen/holy-equip-view';
import { giveAll } from '#server/items';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from './agreement';
import { Friend } from './friend';
import { type Play, startPlay } from './bench';

const { openid_1200001: HOLY_EQUIPMENT, openid_1200002: REFINING } = FunctionOpenId;
const SHIELD = 1;
const BEST_SHIELD = 180_191;

/** Somebody with these things stands on the screen of holy equipment. */
async function start(items: Record<number, number>, pieces: [itemId: number, amount: number][] = []) {
  const play = await startPlay();
  play.unlock(HOLY_EQUIPMENT);
  play.unlock(REFINING);
  Object.assign(play.player.items, items);
  giveAll(play.player, pieces);
  // The things were put straight into the player's record, so the client has to load anew before
  // the screen can show them.
  await play.reload();
  sysData.sysFuncOpen.goHome(HOLY_EQUIPMENT);
  await play.run(1);
  return play;
}

const screen = (play: Play) => play.find('holy_equip_view')!.getComponent(HolyEquipView)!;
const rows = (play: Play) => screen(play).node.getComponentsInChildren(HolyEquipBagItem);
const levels = () => [1, 2, 3, 4, 5, 6].map(pos => playerData.holyEquipData.getHolyStrengthLvByPos(pos));

test('out of a chest onto the hero, and stronger by one key', async () => {
  const play = await start({ [HOLY_CHEST]: 2, [HOLY_STONE]: 7 });
  const before = playerData.attr.getFightScore();
  await play.tap(rows(play)[0]!.node, 0.5);
  await play.tap('holyEquipChoose/打开', 1);
  expect(play.views()).toContain('rewardView');
  await play.tap('rewardView/确定', 2.5);
  expect(play.player.holy.pieces).toHaveLength(1);
  // `rows` reads the cells again, so the index counts in the list as it stands after the chest was
  // opened.
  await play.tap(rows(play)[1]!.node, 0.5);
  await play.tap('holyEquipTips/穿戴', 1);
  await play.run(1);
  expect(playerData.attr.getFightScore()).toBeGreaterThan(before);
  expectAgreement(play);

  await play.tap('holy_equip_view/强化', 0.3);
  await play.tap('holy_equip_view/一键强化', 1);
  // Positions count from 1 and this array from 0: the first entry is position 1.
  expect(levels()[0]).toBe(1);
  await play.tap('holyUpgradeSuccess/确定', 1);
  expectAgreement(play);
});
