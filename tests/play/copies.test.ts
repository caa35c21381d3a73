/*
 * Plays one copy from its unlocking to its reward and checks what a fight costs. openDiamonds
 * prepares the server's player and opens the view, a tap starts the fight, and win empties the
 * field until the fight is gone. Tickets and levels are then read from the server's player and
 * from what the client shows. The second test does the same while the answer to the victory is cut
 * off.
 */
import { expect, test } from 'vitest';
import { FF } from '#battle/field/ff';
import { game } from '#engine/game';
import { CopyFight } from '#features/copies/fight/copy-fight';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from './agreement';
import { type Play, startPlay } from './bench';

const { CopyTypeDiamond } = CopyType;
const { openid_300003: DIAMONDS } = FunctionOpenId;
const TICKET = 7002;

const fight = () => game.scene.getComponentsInChildren(CopyFight)[0];

/** Monsters fall as soon as they come. */
async function win(play: Play): Promise<void> {
  const field = fight()!.getComponent(FF)!;
  await play.until(() => {
    if (!field.valid) return true;
    // The spread copies the units first, since a death may change field.B during the loop. Each
    // unit is dealt just the hp it has left, and a paused field is left alone until it runs again.
    if (!field.pause) for (const unit of [...field.B]) unit.dedHp(unit.hp);
    return false;
  }, 'the fight is over', 60);
}

async function openDiamonds(play: Play): Promise<void> {
  play.unlock(DIAMONDS);
  play.player.info.level = 60;
  await play.reload();
  sysData.sysFuncOpen.goHome(DIAMONDS);
  await play.until(() => play.views().includes('jarCopy'), 'the copy is open');
}

test('a copy is won wave by wave, costs a ticket and opens its next level; leaving costs nothing', async () => {
  const play = await startPlay();
  await openDiamonds(play);
  await play.tap('jarCopy/挑战', 1);
  await play.until(() => !!fight(), 'the fight begins');
  await play.tap('退出', 1);
  expect([fight(), play.player.items[TICKET]]).toEqual([undefined, 3]);

  await play.tap('jarCopy/挑战', 1);
  await play.until(() => !!fight(), 'the fight begins again');
  await win(play);
  await play.until(() => !!play.find('rewardView'), 'the rewards show');
  // One fight left and one fight won take a single ticket: 3 - 1 = 2.
  expect([play.player.items[TICKET], playerData.role._roleData.copyLevel]).toEqual([2, { [CopyTypeDiamond]: 1 }]);
  expect(play.text('jarCopy')).toContain('第2层');
  expectAgreement(play);
}, 60_000);

test('a victory whose answer is lost counts once', async () => {
  const play = await startPlay();
  await openDiamonds(play);
  await play.tap('jarCopy/挑战', 1);
  await play.until(() => !!fight(), 'the fight begins');
  play.server.faults.plan('connector.copyHandler.copyEnd', 'cut');
  await win(play);
  await play.run(5);
  // Counted twice, the victory would leave 1 ticket instead of 2.
  expect([play.player.items[TICKET], play.player.info.copyLevel]).toEqual([2, { [CopyTypeDiamond]: 1 }]);
  expect(play.text('jarCopy')).toContain('第2层');
  expectAgreement(play);
  await play.tap('jarCopy/挑战', 1);
  expect(fight()).toBeDefined();
}, 60_000);
