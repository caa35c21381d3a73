import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    guildApi: GuildApi;
  }
}

/** What members and players without a guild ask for. Those of the expedition give the reply, or null without one. */
export class GuildApi {
  onGuildList(callback?: Callback<'area.guildBaseHandler.onGuildList'>) {
    return gameApi.request(GameRoute.area_guildBaseHandler_onGuildList, {}, callback);
  }

  onJoinGuild(gid: number, callback?: Callback<'area.guildBaseHandler.onJoinGuild'>) {
    return gameApi.request(GameRoute.area_guildBaseHandler_onJoinGuild, { gid }, callback);
  }

  onGetGuildInfo(gid: number, callback?: Callback<'area.guildBaseHandler.onGetGuildInfo'>) {
    return gameApi.request(GameRoute.area_guildBaseHandler_onGetGuildInfo, { gid }, callback);
  }

  onGuildRename(name: string, callback?: Callback<'area.guildBaseHandler.onGuildRename'>) {
    return gameApi.request(GameRoute.area_guildBaseHandler_onGuildRename, { name }, callback);
  }

  onGuildNotice(content: string, callback?: Callback<'area.guildBaseHandler.onGuildNotice'>) {
    return gameApi.request(GameRoute.area_guildBaseHandler_onGuildNotice, { content }, callback);
  }

  /** `opt` 1 accepts, 0 refuses. */
  onGuildApply(uid: number, opt: number, callback?: Callback<'area.guildBaseHandler.onGuildApply'>) {
    return gameApi.request(GameRoute.area_guildBaseHandler_onGuildApply, { uid, opt }, callback);
  }

  onEventLog(callback?: Callback<'area.guildBaseHandler.onEventLog'>) {
    return gameApi.request(GameRoute.area_guildBaseHandler_onEventLog, {}, callback);
  }

  onMemberLog(callback?: Callback<'area.guildBaseHandler.onMemberLog'>) {
    return gameApi.request(GameRoute.area_guildBaseHandler_onMemberLog, {}, callback);
  }

  onHelpList(callback?: Callback<'area.guildBaseHandler.onHelpList'>) {
    return gameApi.request(GameRoute.area_guildBaseHandler_onHelpList, {}, callback);
  }

  onHelpLog(callback?: Callback<'area.guildBaseHandler.onHelpLog'>) {
    return gameApi.request(GameRoute.area_guildBaseHandler_onHelpLog, {}, callback);
  }

  onHelp(uid: number, type: number, callback?: Callback<'area.guildBaseHandler.onHelp'>) {
    return gameApi.request(GameRoute.area_guildBaseHandler_onHelp, { uid, type }, callback);
  }

  onHelpAll(callback?: Callback<'area.guildBaseHandler.onHelpAll'>) {
    return gameApi.request(GameRoute.area_guildBaseHandler_onHelpAll, {}, callback);
  }

  quitSpace(callback?: Callback<'area.guildBaseHandler.quitSpace'>) {
    return gameApi.request(GameRoute.area_guildBaseHandler_quitSpace, {}, callback);
  }

  /** `type` names a timer by its cycle counter. */
  onReqHelp(type: number, callback?: Callback<'connector.guildHandler.onReqHelp'>) {
    return gameApi.request(GameRoute.connector_guildHandler_onReqHelp, { type }, callback);
  }

  /** 1 for right, 0 for wrong. */
  onAnswer(answer: number, callback?: Callback<'cross.crossQuizContestHandler.answer'>) {
    return gameApi.request(GameRoute.cross_crossQuizContestHandler_answer, { answer }, callback);
  }

  onGetJoinPlayerList(callback?: Callback<'cross.crossQuizContestHandler.getJoinPlayerList'>) {
    return gameApi.request(GameRoute.cross_crossQuizContestHandler_getJoinPlayerList, {}, callback);
  }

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

  onTaoFaInfo() {
    return gameApi.ask(GameRoute.area_guildTaoFaHandler_onTaoFaInfo, {});
  }

  onTaoFaRecord() {
    return gameApi.ask(GameRoute.area_guildTaoFaHandler_onTaoFaRecord, {});
  }

  /** Damage above 0, as a whole number. */
  onBossFight(hurt: number) {
    return gameApi.ask(GameRoute.area_guildTaoFaHandler_onBossFight, { hurt });
  }

  onPlayerFight(uid: number, serverId: number) {
    return gameApi.ask(GameRoute.area_guildTaoFaHandler_onPlayerFight, { uid, serverId });
  }

  onTargetList() {
    return gameApi.ask(GameRoute.cross_crossGuildTaoFaHandler_onTargetList, {});
  }

  /** `type` 2 ranks players, 3 guilds. Places count from 0, and both ends belong to it. */
  onRankGet(type: number, startPos: number, endPos: number) {
    return gameApi.ask(GameRoute.cross_crossGuildTaoFaHandler_onRankGet, { type, startPos, endPos });
  }
}
