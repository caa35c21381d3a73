import { GameRoute } from '#messages/game-route';
import type { ReplyOf, RequestOf } from '#messages/routes';
import { type Callback, gameApi, MsgCode, type Result } from '#startup/game-api';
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
  enterCopy(copyType: number, copyLevel: number, done?: Callback<'connector.copyHandler.enterCopy'>) {
    return gameApi.request(GameRoute.connector_copyHandler_enterCopy, { copyType, copyLevel }, done);
  }

  /** For one member of a team. */
  teamEnterCopy(copyType: number, copyLevel: number, done?: Callback<'connector.copyHandler.teamEnterCopy'>) {
    return gameApi.request(GameRoute.connector_copyHandler_teamEnterCopy, { copyType, copyLevel }, done);
  }

  copyFight(monsterId: number, done?: Callback<'connector.copyHandler.copyFight'>) {
    return gameApi.request(GameRoute.connector_copyHandler_copyFight, { monsterId }, done);
  }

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
    return gameApi.request(GameRoute.connector_copyHandler_copyItemGet, { copyType }, storing(done));
  }

  // Teams

  /** The leader looks for members. `isCancel` 1 ends that. */
  copyTeamMatch(
    copyType: number,
    copyLevel: number,
    isCancel: 0 | 1,
    isAssist: number,
    done?: Callback<'cross.crossTeamHandler.teamCopyMatch'>,
  ) {
    const body = { copyType, copyLevel, isCancel, isAssist };
    return gameApi.request(GameRoute.cross_crossTeamHandler_teamCopyMatch, body, done);
  }

  copyTeamCreate(
    copyType: number,
    copyLevel: number,
    done?: Callback<'cross.crossTeamHandler.teamCopyCreate'>,
  ) {
    return gameApi.request(GameRoute.cross_crossTeamHandler_teamCopyCreate, { copyType, copyLevel }, done);
  }

  /** Target 0 stands for all who will read the invitation in the chat. */
  copyTeamInvite(
    copyType: number,
    copyLevel: number,
    targetId: number,
    targetServerId: number,
    done?: Callback<'cross.crossTeamHandler.teamCopyInvite'>,
  ) {
    const body = { copyType, copyLevel, targetId, targetServerId };
    return gameApi.request(GameRoute.cross_crossTeamHandler_teamCopyInvite, body, done);
  }

  /** 1: the player only helps his team. */
  getChangeAssist(status: number, done?: Callback<'cross.crossTeamHandler.teamCopyChangeAssist'>) {
    return gameApi.request(GameRoute.cross_crossTeamHandler_teamCopyChangeAssist, { status }, done);
  }

  /** `isCheck` 1 changes nothing, but says who would have to leave. */
  getChangeCopyLevel(
    copyLevel: number,
    isCheck: 0 | 1,
    done?: Callback<'cross.crossTeamHandler.teamCopyChangeCopyLevel'>,
  ) {
    return gameApi.request(
      GameRoute.cross_crossTeamHandler_teamCopyChangeCopyLevel,
      { copyLevel, isCheck },
      done,
    );
  }

  // The abyss

  getWorldBossCopyInfo(done?: Callback<'area.areaCopyHandler.bossCopyShowInfo'>) {
    return gameApi.request(GameRoute.area_areaCopyHandler_bossCopyShowInfo, {}, done);
  }

  getWorldCopyFightEnd(damage: number, done?: Callback<'area.areaCopyHandler.bossCopyFightEnd'>) {
    return gameApi.request(GameRoute.area_areaCopyHandler_bossCopyFightEnd, { damage }, storing(done));
  }

  // The rotate tower; nothing when it was refused

  onPataInfo() {
    return gameApi.ask(GameRoute.connector_pataHandler_onPataInfo, {});
  }

  onPataFight() {
    return gameApi.ask(GameRoute.connector_pataHandler_onPataFight, {});
  }

  /** A ranking across servers. Positions count from 0, both ends belong to it. */
  onRedisRank(type: number, startPos: number, endPos: number) {
    return gameApi.ask(GameRoute.cross_crossHandler_onRedisRank, { type, startPos, endPos });
  }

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
