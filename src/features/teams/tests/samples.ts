/*
 * Fills the team screens with made-up players and teams, so that each can be looked at without a
 * server. The hall gets its list from a replaced request, while the screen of applications and the
 * single seat read a team that is put into the player's data first.
 */
import { answering } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import type { TeamApplyView } from '#features/teams/team-apply-view';
import type { TeamHallView } from '#features/teams/team-hall-view';
import { TeamHeadItem } from '#features/teams/team-head-item';
import type { PlayerShow } from '#messages/records/player-show';
import type { TeamRecord } from '#messages/records/team';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';

const { TeamCopy } = CommonTeamType;

/**
 * Values spread widely to try the layout: levels run from 12 to 197, and the fighting score is
 * quartered at each step, from 98765432 down to 96450.
 */
const players = ['冒险者小星星', '云', '追风少年七', 'Moonlight', '青柠', '一只小狐狸'].map(
  (name, i): PlayerShow => ({
    id: 500 + i,
    name,
    level: 12 + 37 * i,
    head: String(1 + (i % 5)),
    role_type: 2 + 9 * (i % 3),
    serverId: 1,
    fightScore: String(98_765_432 >> (2 * i)),
  }),
);

/**
 * Sizes go round from one to three and levels from 1 to 4. For i = 5 the team has players 1 to 3
 * and level 2.
 */
const teams = Array.from(
  { length: 9 },
  (_, i): TeamRecord => ({
    id: i + 1,
    members: players.slice(i % 4, (i % 4) + 1 + (i % 3)),
    extraInfo: JSON.stringify({ copyLevel: 1 + (i % 4) }),
  }),
);

function join(): void {
  const extras = { [players[0]!.id!]: { readyStatus: 1, seatPos: 1 } };
  const team = { id: 1, leader: players[0]!.id, members: players.slice(0, 2) };
  // All six apply, the two members among them, which gives the list some length.
  playerData.teamData.take(TeamCopy, { team, extras, applies: players });
}

export default {
  'view/teamHallView': (view: TeamHallView) => {
    // Replaced before `setData`, so that the hall's request meets the sample.
    gameApi.teamApi.reqGetTeamList = answering({ teamList: teams });
    view.setData(TeamCopy);
  },
  'view/teamApplyView': (view: TeamApplyView) => {
    join();
    view.show();
    view.setData(TeamCopy);
  },
  'view/team/team_head_item': (node: Node) => {
    join();
    node.getComponent(TeamHeadItem)!.setData(players[0], TeamCopy);
  },
} satisfies Samples;
