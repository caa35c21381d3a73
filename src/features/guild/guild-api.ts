import { GameRoute } from '#messages/game-route';
import { askFor, type Callback, gameApi, requestOnce, requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    guildApi: GuildApi;
  }
}

/** What members and players without a guild ask for. Those of the expedition give the reply, or null without one. */
export class GuildApi {
  onGuildList = requestTo(GameRoute.area_guildBaseHandler_onGuildList);
  onJoinGuild = requestTo(GameRoute.area_guildBaseHandler_onJoinGuild, 'gid');
  onGetGuildInfo = requestTo(GameRoute.area_guildBaseHandler_onGetGuildInfo, 'gid');
  onGuildRename = requestOnce(GameRoute.area_guildBaseHandler_onGuildRename, 'name');
  onGuildNotice = requestTo(GameRoute.area_guildBaseHandler_onGuildNotice, 'content');
  /** `opt` 1 accepts, 0 refuses. */
  onGuildApply = requestTo(GameRoute.area_guildBaseHandler_onGuildApply, 'uid', 'opt');
  onEventLog = requestTo(GameRoute.area_guildBaseHandler_onEventLog);
  onMemberLog = requestTo(GameRoute.area_guildBaseHandler_onMemberLog);
  onHelpList = requestTo(GameRoute.area_guildBaseHandler_onHelpList);
  onHelpLog = requestTo(GameRoute.area_guildBaseHandler_onHelpLog);
  onHelp = requestTo(GameRoute.area_guildBaseHandler_onHelp, 'uid', 'type');
  onHelpAll = requestTo(GameRoute.area_guildBaseHandler_onHelpAll);
  quitSpace = requestTo(GameRoute.area_guildBaseHandler_quitSpace);
  /** `type` names a timer by its cycle counter. */
  onReqHelp = requestTo(GameRoute.connector_guildHandler_onReqHelp, 'type');
  /** 1 for right, 0 for wrong. */
  onAnswer = requestTo(GameRoute.cross_crossQuizContestHandler_answer, 'answer');
  onGetJoinPlayerList = requestTo(GameRoute.cross_crossQuizContestHandler_getJoinPlayerList);

  /** Never for nobody. */
  onGetJoinPlayerShowInfoList(
    playerIdList: readonly number[],
    callback?: Callback<'cross.crossQuizContestHandler.getJoinPlayerShowInfoList'>,
  ) {
    return gameApi.request(
      GameRoute.cross_crossQuizContestHandler_getJoinPlayerShowInfoList,
      { playerIdList: [...playerIdList] },
      callback,
    );
  }

  onTaoFaInfo = askFor(GameRoute.area_guildTaoFaHandler_onTaoFaInfo);
  onTaoFaRecord = askFor(GameRoute.area_guildTaoFaHandler_onTaoFaRecord);
  /** Damage above 0, as a whole number. */
  onBossFight = askFor(GameRoute.area_guildTaoFaHandler_onBossFight, 'hurt');
  onPlayerFight = askFor(GameRoute.area_guildTaoFaHandler_onPlayerFight, 'uid', 'serverId');
  onTargetList = askFor(GameRoute.cross_crossGuildTaoFaHandler_onTargetList);
  /** `type` 2 ranks players, 3 guilds. Places count from 0, and both ends belong to it. */
  onRankGet = askFor(GameRoute.cross_crossGuildTaoFaHandler_onRankGet, 'type', 'startPos', 'endPos');
}
