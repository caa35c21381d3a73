import { expect, test } from 'vitest';
import { playerData } from '#state/player-data';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

/** Asks for the skills of the first two places at level 1, then at level 5. */
const FIRST = 4001;
/** Asks for a fox and an owl that have been joined once. */
const FRIENDS = 3001;

async function start(functionId: FunctionOpenId, items: Record<number, number> = {}): Promise<Play> {
  const play = await startPlay({ errors: /handbookHandler/ });
  play.unlock(Functions.SKILL_HANDBOOK);
  play.unlock(Functions.PET_HANDBOOK);
  Object.assign(play.player.items, items);
  await play.reload();
  sysData.sysFuncOpen.goHome(functionId);
  await play.run(1);
  return play;
}

test('an entry of skills is activated as soon as they are there, once for each step', async () => {
  const play = await start(Functions.SKILL_HANDBOOK);
  const before = playerData.attr.getFightScore();
  expect(playerData.codex.isRedTitle()).toMatchObject({ False: false, skill: true });
  await play.tap('handbook/激活', 2);
  expect(playerData.codex.getCodexLv(FIRST)).toBe(1);
  expect(playerData.attr.getFightScore()).toBeGreaterThan(before);
  expectAgreement(play);
  // The next step needs more: whoever asks all the same is refused.
  const again = playerData.codex.raise(FIRST);
  await play.run(1);
  expect(await again).toBe(false);
  expect(playerData.codex.getCodexLv(FIRST)).toBe(1);
});

test('a pet counts in a better form, too; a lost answer heals', async () => {
  const play = await start(Functions.PET_HANDBOOK, { 11102: 1, 11203: 1 });
  await play.tap('handbook/林间伙伴', 1);
  play.server.faults.plan('connector.handbookHandler.onHandBookRefine', 'cut');
  await play.tap('petHandbookView/激活');
  await play.until(() => playerData.codex.getCodexLv(FRIENDS) === 1, 'the entry is activated', 60);
  expectAgreement(play);
});
