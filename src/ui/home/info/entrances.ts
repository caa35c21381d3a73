import { tellRed } from '#state/dots';
import type { RedPointNotice } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { placesInPark } from '#state/slots/park';
import { sysData } from '#state/sys-data';
import { fetchGuildNews, guildNews } from './guild-news';
import type { HomeInfo } from './home-info';

/** The home screen says so in place of a dot. */
const isParkRobbed = (): boolean =>
  sysData.sysFuncOpen.IsOpenFunction(Functions.HOME_PARK) &&
  [...placesInPark().values()].some(({ isRobbed }) => isRobbed?.());

/** The lasting ways into the features, with their locks and red points. */
export class Entrances {
  constructor(readonly info: HomeInfo) {}

  initBtnLock = (): void => {
    const { entrances, navRow } = this.info;
    for (const entrance of entrances) entrance.refresh();
    navRow.active = navRow.children.some(({ active }) => active);
  };

  updateDots = (): void => {
    const { stealBubble, helpNode, helpLb, entrances } = this.info;
    if (stealBubble) stealBubble.active = isParkRobbed();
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
}
