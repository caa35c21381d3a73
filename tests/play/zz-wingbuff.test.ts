/*
 * Checks that wing pieces, once worn, give buff 24106 to the main fighter both at home and in a
 * copy fight. The buffs' keys are read before the pieces are put on, afterwards, and again in the
 * copy.
 */
import { expect, test } from 'vitest';
import { FF } from '#battle/field/ff';
import { game } from '#engine/game';
import { CopyFight } from '#features/copies/fight/copy-fight';
import { giveAll } from '#server/items';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { startPlay } from './bench';
import { battle } from './fighting';

test('wing buffs', async () => {
  const play = await startPlay();
  play.unlock(FunctionOpenId.openid_1300001);
  play.unlock(FunctionOpenId.openid_300003);
  play.player.info.level = 60;
  // Gives items 191106 to 191606 in steps of 100, before the reload, so that the login brings them
  // to the client.
  for (const p of [1, 2, 3, 4, 5, 6]) giveAll(play.player, [[191_006 + p * 100, 1]]);
  await play.reload();
  await play.run(2);
  const keys = (u: any) => u?.getAllBuff().map((b: any) => b.__skillBuff.key);
  const before = keys(battle().ff.main);
  for (const piece of playerData.wingData.getAllWingBagList()) {
    // The request goes past the screen, so its reply has to be handed to wingData here; otherwise
    // the client would not count the piece as worn.
    const reply = await gameApi.ask('connector.wingHandler.onWingWearAndUpgrade' as any, { primaryKey: piece.id, scheme: 1 } as any);
    playerData.wingData.updateWingEquipExchange(reply as any, sysData.sysWing.getPosTypeById(piece.equip_id));
  }
  await play.run(1);
  const after = keys(battle().ff.main);
  sysData.sysFuncOpen.goHome(FunctionOpenId.openid_300003);
  await play.until(() => play.views().includes('jarCopy'), 'open');
  await play.run(0.2);
  await play.tap('jarCopy/挑战', 1);
  await play.until(() => !!game.scene.getComponentsInChildren(CopyFight)[0], 'fight');
  await play.run(2);
  const copy = keys(game.scene.getComponentsInChildren(CopyFight)[0]!.getComponent(FF)!.main);
  console.log(JSON.stringify({ before, after, copy }));
  expect(after).toContain(24106);
  expect(copy).toContain(24106);
}, 60000);
