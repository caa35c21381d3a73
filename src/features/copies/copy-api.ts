import { GameRoute } from '#messages/game-route';
import type { ReplyOf, RequestOf } from '#messages/routes';
import {
  askFor,
  askOnce,
  type Callback,
  gameApi,
  MsgCode,
  type Result,
  requestOnce,
  requestTo,
} from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';

declare module '#startup/game-api' {
  interface GameApi {
    copyApi: CopyApi;
  }
}

/** What the end of a visit to a copy has brought. */
export type CopyEndReply = ReplyOf<'connector.copyHandler.copyEnd'>;
export type TeamMemberFightInfo = NonNullable<
  RequestOf<'connector.copyHandler.copyEnd'>['memberList']
>[number];

/** Requests of the copies. What a reply gives is stored before its callback runs; that has only to show it. */
export class CopyApi {
  enterCopy = requestOnce(GameRoute.connector_copyHandler_enterCopy, 'copyType', 'copyLevel');
  /** For one member of a team. */
  teamEnterCopy = requestTo(GameRoute.connector_copyHandler_teamEnterCopy, 'copyType', 'copyLevel');
  copyFight = requestTo(GameRoute.connector_copyHandler_copyFight, 'monsterId');

  /** `isSweep` 1 takes the reward of a cleared level without a fight; `isAd` 1 pays for it by a video. */
  copyEnd(
    copyType: number,
    copyLevel: number,
    scoreLv: number,
    isSweep: number,
    done?: Callback<'connector.copyHandler.copyEnd'>,
    fightTime?: number,
    memberList?: TeamMemberFightInfo[],
    isAd?: number,
  ) {
    const body = { copyType, copyLevel, scoreLv, isSweep, fightTime, memberList, isAd };
    return gameApi.request(GameRoute.connector_copyHandler_copyEnd, body, result => {
      if (result.code === MsgCode.OK) takeEnd(copyType, result.data);
      done?.(result);
    });
  }

  /** A ticket for a video. */
  watchCopyAds(copyType: number, done?: Callback<'connector.copyHandler.copyAdItem'>) {
    return gameApi.request(GameRoute.connector_copyHandler_copyAdItem, { copyType }, storing(done));
  }

  /** Today's free tickets. */
  getCopyItemGet(copyType: number, done?: Callback<'connector.copyHandler.copyItemGet'>) {
    return gameApi.requestOnce(GameRoute.connector_copyHandler_copyItemGet, { copyType }, storing(done));
  }

  // Teams

  /** The leader looks for members. `isCancel` 1 ends that. */
  copyTeamMatch = requestTo(
    GameRoute.cross_crossTeamHandler_teamCopyMatch,
    'copyType',
    'copyLevel',
    'isCancel',
    'isAssist',
  );
  copyTeamCreate = requestTo(GameRoute.cross_crossTeamHandler_teamCopyCreate, 'copyType', 'copyLevel');
  /** Target 0 stands for all who will read the invitation in the chat. */
  copyTeamInvite = requestTo(
    GameRoute.cross_crossTeamHandler_teamCopyInvite,
    'copyType',
    'copyLevel',
    'targetId',
    'targetServerId',
  );
  /** 1: the player only helps his team. */
  getChangeAssist = requestTo(GameRoute.cross_crossTeamHandler_teamCopyChangeAssist, 'status');
  /** `isCheck` 1 changes nothing, but says who would have to leave. */
  getChangeCopyLevel = requestTo(
    GameRoute.cross_crossTeamHandler_teamCopyChangeCopyLevel,
    'copyLevel',
    'isCheck',
  );

  // The abyss

  getWorldBossCopyInfo = requestTo(GameRoute.area_areaCopyHandler_bossCopyShowInfo);

  getWorldCopyFightEnd(damage: number, done?: Callback<'area.areaCopyHandler.bossCopyFightEnd'>) {
    return gameApi.request(GameRoute.area_areaCopyHandler_bossCopyFightEnd, { damage }, storing(done));
  }

  // The rotate tower; nothing when it was refused

  onPataInfo = askFor(GameRoute.connector_pataHandler_onPataInfo);
  onPataFight = askOnce(GameRoute.connector_pataHandler_onPataFight);
  /** A ranking across servers. Positions count from 0, both ends belong to it. */
  onRedisRank = askFor(GameRoute.cross_crossHandler_onRedisRank, 'type', 'startPos', 'endPos');

  /** The second reward card. */
  copyBuyReward(done?: Callback<'connector.copyHandler.copyBuyReward'>) {
    return gameApi.request(GameRoute.connector_copyHandler_copyBuyReward, {}, result => {
      if (result.code === MsgCode.OK) void playerData.bag.resultData(result.data.consumeItems);
      storing(done)(result);
    });
  }
}

type Rewarding = ReplyOf<'connector.copyHandler.copyAdItem'>;

const storing =
  <T extends Rewarding>(done?: (result: Result<T>) => void) =>
  (result: Result<T>) => {
    if (result.code === MsgCode.OK) void playerData.bag.resultData(result.data.rewards);
    done?.(result);
  };

function takeEnd(copyId: number, reply: CopyEndReply): void {
  const role = playerData.role._roleData;
  role.copyLevel = { ...role.copyLevel, [copyId]: reply.maxLevel ?? 0 };
  role.copyScore = { ...role.copyScore, [copyId]: reply.scoreLevel ?? 0 };
  // What was paid first: amounts are those of their moment.
  for (const changes of [reply.consumeItems, reply.totalRewards, reply.assistRewards]) {
    void playerData.bag.resultData(changes);
  }
  overallEventTarget.emit('CopyEndEvent');
}
