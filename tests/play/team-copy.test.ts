/*
 * Plays a team copy twice as its leader, from the team screen through the fight to the rewards.
 * openScreen raises the player on the server and reloads before it opens the screen, and win ends
 * a fight by felling monsters until the field is gone. The first victory shows the plain reward,
 * the second the cards and then a podium, so the order of the two fights matters.
 */
import { expect, test } from 'vitest';
import { FF } from '#battle/field/ff';
import { game } from '#engine/game';
import { CopyFight } from '#features/copies/fight/copy-fight';
import { CopyRewardView } from '#features/copies/rewards/copy-reward-view';
import { CopyTeamView } from '#features/team-copy/copy-team-view';
import { Friend } from '#server/friend';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import { CommonTeamType } from '#state/public-def/cross-server';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from './agreement';
import { type Play, type PlayOptions, startPlay } from './bench';

const { TeamCopy } = CommonTeamType;
const { CopyTypeTeam } = CopyType;
const { openid_300004: TEAM_COPY } = FunctionOpenId;
const TICKET = 7003;

const fight = () => game.scene.getComponentsInChildren(CopyFight)[0];
const screen = () => game.scene.getComponentsInChildren(CopyTeamView)[0]!;
const members = () => playerData.teamData.getTeam(TeamCopy)?.members ?? [];

/**
 * The player's own entry is passed over. With no team the list is empty and the answer true, so it
 * must be asked only after the members have come.
 */
const areReady = () =>
  members().every(
    ({ id = 0 }) =>
      id === playerData.getPlayerId() || playerData.teamData.getExtraInfo(TeamCopy, id)?.readyStatus === 1,
  );

async function openScreen(options: PlayOptions = {}): Promise<Play> {
  const play = await startPlay(options);
  play.unlock(TEAM_COPY);
  play.player.info.level = 60;
  play.player.items[TICKET] = 5;
  await play.reload();
  sysData.sysFuncOpen.goHome(TEAM_COPY);
  await play.until(() => play.views().includes('copyTeamView'), 'the screen is open');
  await play.run(0.5);
  return play;
}

/** Monsters fall as soon as they come. */
async function win(play: Play): Promise<void> {
  const field = fight()!.getComponent(FF)!;
  const fall = () => {
    // The field goes away with the fight, which is the sign that it is over.
    if (!field.valid) return true;
    // Works on a copy of the list, as units that fall may leave it during the loop. Taking exactly
    // the hp that is left brings a unit to zero.
    if (!field.pause) for (const unit of [...field.B]) unit.dedHp(unit.hp);
    return false;
  };
  await play.until(fall, 'the fight is over', 90);
}

test('a leader wins with townsfolk, first the plain reward, then cards and a podium', async () => {
  const play = await openScreen();
  await play.tap('copyTeamView/创建队伍', 0.3);
  await play.until(() => members().length === 3, 'townsfolk come', 60);
  await play.until(areReady, 'all are ready', 60);
  await play.tap('copyTeamView/挑战', 1);
  await play.until(() => !!fight(), 'the fight begins');
  expect(fight()!.ff.A).toHaveLength(3);
  await win(play);
  await play.until(() => !!play.find('rewardView'), 'the rewards show');
  // One of the five tickets is used up by the first fight.
  expect([play.player.items[TICKET], play.player.info.copyLevel]).toEqual([4, { [CopyTypeTeam]: 1 }]);
  await play.run(0.5);
  await play.tap('rewardView/确定', 0.5);
  expectAgreement(play);

  await play.tap('copyTeamView/挑战', 1);
  await play.until(() => !!fight(), 'the second fight begins');
  await win(play);
  await play.until(() => !!play.find('jarRewardView'), 'the cards lie there');
  await play.run(0.5);
  const view = game.scene.getComponentsInChildren(CopyRewardView)[0]!;
  await play.tap(view.cards1[1]!.node, 0.6);
  expect(play.text('jarRewardView')).toMatch(/\+\d+%/);
  view.close();
  await play.until(() => !!play.find('copyTeamMvpView'), 'the podium shows');
  await play.run(0.5);
  expect(play.text('copyTeamMvpView')).toContain('MVP');
  expectAgreement(play);
}, 120_000);
