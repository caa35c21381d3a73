import { GameRoute } from '#messages/game-route';
import { gameApi, MsgCode } from '#startup/game-api';
import { tellRed } from '#state/dots';
import type { RedPointNotice } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { fetchGuildNews, guildNews } from './guild-news';
import type { HomeInfo } from './home-info';

/** The home screen says so in place of a dot. */
function isManorRobbable(): boolean {
  const manor = sysData.sysHome?.checkManorCondition();
  return sysData.sysFuncOpen.IsOpenFunction(Functions.HOME_PARK) && !!manor?.red && manor.isSteal;
}

/** The lasting ways into the features, with their locks and red points. */
export class Entrances {
  constructor(readonly info: HomeInfo) {}

  refresh = (): void => {
    const { entrances, navRow } = this.info;
    for (const entrance of entrances) entrance.refresh();
    navRow.active = navRow.children.some(({ active }) => active);
  };

  updateDots = (): void => {
    const { stealBubble, helpNode, helpLb, entrances } = this.info;
    if (stealBubble) stealBubble.active = isManorRobbable();
    if (helpNode) helpNode.active = guildNews.asking > 0;
    if (helpLb) helpLb.text = String(guildNews.asking);
    for (const entrance of entrances) entrance.updateDot();
  };

  /** Some news have to be handed on, or followed by a question to the server, before a dot can be right. */
  heard = ({ type, num = 0 }: RedPointNotice): void => {
    if (type === RedPointType.mail) {
      playerData.role?.setEmailRed(num);
      overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: Functions.MAIL, red: num > 0 });
    } else if (type === RedPointType.friendSend || type === RedPointType.friendAdd) {
      overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: Functions.FRIENDS });
    } else if (type === RedPointType.guild) void this.setGuildRed();
    else if (type === RedPointType.gvg) {
      void playerData.guild?.setGvgRequestRed().then(() => tellRed(RedPointType.guild));
    }
  };

  setGuildRed = async (): Promise<void> => {
    await fetchGuildNews();
    tellRed(RedPointType.homeEnter);
  };

  /** What the dot of the home park rests on. Nothing waits for anything but its own answer. */
  fetchPark(): void {
    const { wingLevelData } = playerData;
    const wings = async () => {
      if (wingLevelData?.needCheckLastTime()) await wingLevelData.requestFindPoint();
      await wingLevelData?.requestChapterList();
    };
    for (const fetched of [
      this.getParkRedPointData(),
      this.getMineInfo(),
      wings(),
      this.getWorldBossInfo(),
    ]) {
      void fetched.then(() => tellRed(RedPointType.home));
    }
  }

  async getParkRedPointData(): Promise<void> {
    const home = sysData.sysHome?.homeReadPointData;
    if (!home) return;
    const manor = await gameApi.ask(GameRoute.area_homeManorHandler_onManorInfo, {});
    if (manor) {
      home.manor = manor;
      overallEventTarget.emit('AttrChange');
    }
  }

  /** False when the server does not answer; so below. */
  getMineInfo(): Promise<boolean> {
    const { homeApi } = gameApi;
    if (!homeApi) return Promise.resolve(false);
    return new Promise(resolve =>
      homeApi.getMineInfo(({ code, data }) => {
        if (code === MsgCode.OK) playerData.initHomeMineData(data);
        resolve(code === MsgCode.OK);
      }),
    );
  }

  getWorldBossInfo(): Promise<boolean> {
    const { copyApi } = gameApi;
    const { copyData } = playerData;
    if (!copyApi) return Promise.resolve(false);
    return new Promise(resolve =>
      copyApi.getWorldBossCopyInfo(({ code, data }) => {
        if (code === MsgCode.OK) copyData.copyAbyssData = data;
        resolve(code === MsgCode.OK);
      }),
    );
  }
}
