/*
 * Fills the views of the team copy, and a few that go with it, with invented data, under the name
 * by which each is opened. Most entries set data first and show the view around it. They write
 * into the shared `playerData` and replace methods of `gameApi`, and nothing here puts these back,
 * so an entry has to set whatever it depends on.
 */
import { answering, own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { CopyEndReply } from '#features/copies/copy-api';
import type { CopyTeamTicketView } from '#features/copies/copy-team-ticket-view';
import type { CopyTeamRewardTipsView } from '#features/copies/levels/copy-team-reward-tips-view';
import type { CopyRewardView } from '#features/copies/rewards/copy-reward-view';
import type { CopyFriendInvite } from '#features/team-copy/screen/copy-friend-invite';
import type { CopyTeamMvpView } from '#features/team-copy/screen/copy-team-mvp-view';
import type { CopyTeamView } from '#features/team-copy/screen/copy-team-view';
import type { CopyBreakSuccessView } from '#features/titles/copy-break-success-view';
import type { FighterRecord } from '#messages/records/fight-record';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { asFighter } from '#state/player/loadout';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';
import { sysData } from '#state/sys-data';

/**
 * The player comes first, which `join` relies on to make him the leader. The long name tries the
 * width of the labels.
 */
const mates = (): PlayerShow[] => [
  playerData.getPlayerShow(),
  { id: 5001, name: '一只很长名字的小狐狸', level: 214, role_type: 11, head: '2', serverId: 1 },
  { id: 5002, name: '青柠', level: 36, role_type: 20, head: '3', serverId: 1 },
];

/**
 * Each shift by 3 bits divides by 8 and drops the rest: 987654321, 123456790, 15432098. The damage
 * thus falls from first to last.
 */
const fighters = (): FighterRecord[] =>
  mates().map((mate, i) => ({ ...asFighter(mate), fightScore: String(987_654_321 >> (3 * i)) }));

const reply = (): CopyEndReply => ({
  scoreLevel: 1,
  baseAdd: 12_500,
  extendPercs: [30_000],
  buyPercs: [100_000],
  teamAdd: 10_000,
  baseRewards: [{ itemId: 10_003, amount: 45 }],
});

/** In a team of two, of whom one is not ready. */
function join(): void {
  // Takes the first two of the three. Only the player gets an entry in `extras`, so the mate has
  // no ready status at all.
  const [player, mate] = mates();
  const extras = { [player!.id!]: { readyStatus: 1, seatPos: 1 } };
  const team = { id: 1, leader: player!.id, members: [player!, mate!], extraInfo: '{"copyLevel":8}' };
  // The mate also stands among the applicants, so that this list is not empty.
  gameApi.teamApi.reqGetSelfTeamList = answering({ own: { team, extras, applies: [mate!] }, chats: [] });
}

export default {
  'view/copyTeamView': (view: CopyTeamView) => {
    // With 7 levels cleared the next is 8, the level that `join` gives to the team.
    playerData.role._roleData.copyLevel = { [FubenType.team]: 7 };
    own({ 7003: 2 });
    // The answer has to be in place before the view is shown and can ask for the team.
    join();
    view.show();
    view.init(FubenType.team);
  },
  'view/copyTeamMvpView': (view: CopyTeamMvpView) => {
    view.initData(fighters(), reply(), mates(), null);
    view.show();
  },
  'view/jarRewardView': (view: CopyRewardView) => {
    view.init(reply(), sysData.sysCopy.getCopyRefById(FubenType.team)!);
    // 17 of 180 seconds are left. The third argument is left out, so no new level is announced.
    view.initTime(17, 180);
    view.show();
  },
  'view/titles/break_success': (view: CopyBreakSuccessView) => {
    playerData.role._roleData.titleLevel = 11;
    view.show();
  },
  'view/copyTeamTicketView': (view: CopyTeamTicketView) => {
    view.setData(() => {});
    view.show();
  },
  'view/copyTeamRewardTipsView': (view: CopyTeamRewardTipsView) => {
    view.setData(sysData.sysCopy.getLevelRef(FubenType.team, 5)!);
    view.show();
  },
  'view/team_copy/friend_invite': (view: CopyFriendInvite) => {
    // Each record is wrapped as `showInfo`, the form in which the list of friends arrives.
    gameApi.friendApi.getOnlineFriends = answering({ list: mates().map(showInfo => ({ showInfo })) });
    view.setData(1);
    view.show();
  },
} satisfies Samples;
