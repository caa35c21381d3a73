/*
 * Helps tests of the pages of the day: `startAt` prepares a player and opens a page, and
 * `expectRecord` compares client and server afterwards. The player is changed before `openPage`,
 * whose new login brings these values to the client.
 */
import { expect } from 'vitest';
import { findShown, middleOf } from '#debug/shown';
import { playerData } from '#state/player-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { ageArea } from '#tests/play/unlock';

const PANEL = 'activity_list_2000001';
export const OPTION = 'connector.gActivityHandler.onActivityOption';

/** Logs in again, and opens the page from the home screen. */
export async function openPage(play: Play, name: string, opensBoxes = false): Promise<void> {
  await play.reload();
  await play.run(0.5);
  if (opensBoxes) {
    await play.tap('自动开箱', 0.5);
    await play.tap('equip_auto/开始');
  }
  await play.tap(PANEL);
  await play.run(0.3);
  // The last tabs stand further right.
  if (!middleOf(findShown(`activityEveryday/${name}`)!)) {
    await play.drag('activityEveryday/每日累充', -400, 0);
  }
  await play.run(1);
  await play.tap(`activityEveryday/${name}`);
  await play.run(0.5);
}

export async function startAt(
  name: string,
  items: Record<number, number>,
  { opensBoxes = false, day = 1 } = {},
): Promise<Play> {
  const play = await startPlay();
  play.player.info.level = 20;
  ageArea(play.player, day);
  Object.assign(play.player.items, items);
  await openPage(play, name, opensBoxes);
  return play;
}

/**
 * The server's own object and no copy, so a test can also change it. The type is taken on the
 * caller's word.
 */
export const recordOf = <Record>(play: Play, actId: number) =>
  play.player.activities[actId]!.record as Record;

/** What the page shows is what the server has. */
export function expectRecord(play: Play, actId: number): void {
  // The record is compared first, so a difference there is reported before those of the wider
  // check.
  expect(playerData.actAlchemyData[actId]).toEqual(recordOf(play, actId));
  expectAgreement(play);
}
