import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import {
  getLocalStorage,
  getSecond,
  getServerOpenDay,
  getTimeTxt,
  isMarkedForToday,
  markForToday,
  setLocalStorage,
} from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import type { GuildData } from './guild-data';
import { guildMap } from './guild-parts';

/** Keys on this device. */
const INVITED = 'gvg_pop_view_check';
const ANNOUNCED = 'gvg_pop_view_check3Day';

/** Days of the server: the map is announced, then it counts down to the first season, which begins on the next day. */
export const MAP_ANNOUNCED = 6;
export const MAP_PREVIEW = 7;

/** A season on the map across servers. Times in server seconds. */
export interface SeasonInfo {
  /** 1 while it runs. */
  isOpen?: number;
  isJoin?: number;
  startDt?: number;
  endDt?: number;
  mapId?: number;
  /** 1: something waits there. */
  redpoint?: number;
}

/** When the map is open on which guilds of all servers fight, and whether the own one can go there. */
export class GvgSeason {
  gvgInfo: SeasonInfo | undefined;
  /** The player has been on the map since the program began. */
  openGvg = false;
  readonly #guild: GuildData;

  constructor(guild: GuildData) {
    this.#guild = guild;
  }

  get #isFunctionOpen(): boolean {
    return sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD_MAP);
  }

  /** [least level, least members] */
  get #required(): readonly [level: number, members: number] {
    return guildMap.required?.() ?? [0, 0];
  }

  /** False when there is no season, or nobody tells of it. */
  async #isKnown(): Promise<boolean> {
    if (this.gvgInfo && (this.gvgInfo.endDt ?? 0) >= getSecond()) return true;
    const info = await guildMap.fetchSeason?.();
    if (info) this.gvgInfo = info;
    return Boolean(info);
  }

  async getGvgRed(): Promise<boolean> {
    const { guilddata } = this.#guild;
    const [level, members] = this.#required;
    if (!this.#isFunctionOpen || !guilddata?.gid) return false;
    if ((guilddata.memberNum ?? 0) < members || (guilddata.level ?? 0) < level) return false;
    if (!(await this.#isKnown())) return false;
    return this.gvgInfo?.isOpen === 1 && (!this.openGvg || this.gvgInfo.redpoint === 1);
  }

  /** Something waits for the player on the map. */
  async setGvgRequestRed(): Promise<void> {
    if (this.#isFunctionOpen && (await this.#isKnown())) this.gvgInfo!.redpoint = 1;
  }

  /** Whether he can go there now; if not, it tells him why. */
  checkGvgOpen(): boolean {
    const { guilddata } = this.#guild;
    if (!this.#isFunctionOpen) {
      viewManage.showTips(sysData.sysFuncOpen.getFuncOpenCfg(Functions.GUILD_MAP)?.openTips ?? '');
      return false;
    }
    if (!guilddata?.gid) return false;
    const [level] = this.#required;
    if ((guilddata.level ?? 0) < level) {
      viewManage.showTips(`公会等级不足${level}`);
      return false;
    }
    if (!this.gvgInfo) return false;
    const { isOpen, startDt = 0, endDt = 0 } = this.gvgInfo;
    const now = getSecond();
    const hindrance = isOpen
      ? endDt <= now && '次元战争已经结束'
      : startDt > now && `次元战争还有${getTimeTxt(startDt - now)}开启`;
    if (hindrance) viewManage.showTips(hindrance);
    return !hindrance;
  }

  /** Once a day while a season runs, if the player `isHere` to see it. */
  async checkGvgPopView(isHere = () => true): Promise<boolean> {
    if (!this.#isFunctionOpen || !this.gvgInfo || !(await this.#isKnown()) || !isHere()) return false;
    const { startDt = 0, endDt = 0 } = this.gvgInfo;
    const now = getSecond();
    if (now <= startDt || now >= endDt || isMarkedForToday(INVITED)) return false;
    markForToday(INVITED);
    return true;
  }

  /** Once ever. */
  async checkGvgPopPreview(): Promise<boolean> {
    if (getServerOpenDay() !== MAP_ANNOUNCED || getLocalStorage(ANNOUNCED)) return false;
    setLocalStorage(ANNOUNCED, '1');
    return true;
  }
}
