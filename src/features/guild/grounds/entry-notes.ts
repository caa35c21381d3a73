/*
 * Writes the short texts over the timed entrances: closed, a countdown to the opening, or
 * fighting. The closed ones are settled at once from the function table, while the expedition and
 * the guild map ask for their times without show waiting for them. When a countdown ends, the same
 * setter runs again and asks anew, so the texts carry on while the player stays.
 */
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond, getServerOpenDay, getTimeTxt } from '#state/utils';
import { countDown } from '#ui/kit/count-down';
import { guildMap, guildOpenings } from '../state/guild-parts';
import { MAP_ANNOUNCED } from '../state/gvg-season';
import type { GuildContent2 } from './guild-content-2';
import type { GuildEntrance } from './guild-entrance';

const NOT_OPEN = '功能未开启';

/** Seconds after an end until the server surely knows what comes next. */
const MOMENT = 2;

const until = (left: number): string => `距离下次开启:\n${getTimeTxt(left)}`;

/** What stands over the entrances that are open only at times. */
export class EntryNotes {
  constructor(readonly grounds: GuildContent2) {}

  show(): void {
    const { ggboss_red, guildWarBtn } = this.grounds;
    for (const entrance of [ggboss_red, guildWarBtn])
      entrance.say(sysData.sysFuncOpen.IsOpenFunction(entrance.functionId) ? '' : NOT_OPEN);
    void this.setGuildExpeditionEnterInfo();
    void this.setGvgEnterInfo();
  }

  setGuildExpeditionEnterInfo = async (): Promise<void> => {
    const { ptyNode } = this.grounds;
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD_EXPEDITION)) {
      ptyNode.say(NOT_OPEN);
      return;
    }
    const opensAt = (await guildOpenings[Functions.GUILD_EXPEDITION]?.()) ?? 0;
    // The player may have left the grounds during the await, so the entrance is checked before it
    // is touched.
    if (!ptyNode.valid) return;
    count(ptyNode, opensAt, () => void this.setGuildExpeditionEnterInfo());
    // Its hours may have begun while the player stands there.
    this.grounds.setGuildExpeditionRed();
  };

  setGvgEnterInfo = async (): Promise<void> => {
    const { gvgBtn, gvgMiniEnter } = this.grounds;
    const { sysFuncOpen } = sysData;
    if (!sysFuncOpen.hasScreen(Functions.GUILD_MAP)) {
      gvgMiniEnter.active = false;
      return;
    }
    const isAnnounced = getServerOpenDay() === MAP_ANNOUNCED;
    // On the day of the announcement the map gets past this although its function is still closed,
    // and the level check below is skipped too.
    if (!isAnnounced && !sysFuncOpen.IsOpenFunction(Functions.GUILD_MAP)) {
      gvgMiniEnter.active = false;
      gvgBtn.say(NOT_OPEN);
      return;
    }
    const [level = 0] = guildMap.required?.() ?? [];
    if (!isAnnounced && (playerData.guild.guilddata?.level ?? 0) < level) return;
    // The server may have nothing to say of it yet.
    if (isAnnounced) gvgBtn.say('次日开启');
    const info = await guildMap.fetchSeason?.(!isAnnounced);
    if (!info || !gvgBtn.valid) return;
    const { isOpen, startDt = 0, endDt = 0 } = info;
    const again = () => void this.setGvgEnterInfo();
    if (isOpen === 1) {
      gvgMiniEnter.active = true;
      // These words ignore the seconds left, so the text stays the same; the countdown is still
      // needed because its end triggers the next request.
      count(gvgBtn, endDt, again, () => '战斗中...');
    } else if (startDt > getSecond()) {
      gvgMiniEnter.active = false;
      count(gvgBtn, startDt, again);
    }
  };
}

/** Until it opens or ends; nothing without a time that lies ahead. */
function count(entrance: GuildEntrance, end: number, atEnd: () => void, words = until): void {
  const left = () => end - getSecond();
  entrance.say(left() > 0 ? words(left()) : '');
  // With an end 90 seconds away, atEnd runs about 92 seconds from now. An end of 0 or in the past
  // empties the text and starts nothing, so no new request follows.
  if (left() > 0 && entrance.note)
    countDown(entrance.note, left, words, () => entrance.scheduleOnce(atEnd, MOMENT));
}
