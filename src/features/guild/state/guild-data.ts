import type { PushOf } from '#messages/pushes';
import type { GuildInfo, GuildMember } from '#messages/records/guild';
import type { ReplyOf } from '#messages/routes';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi, MsgCode, replyOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { type Lent, lend } from '#state/parts';
import { playerData } from '#state/player-data';
import { GuildFarewell } from '#state/public-def/guild';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeDayString } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { GuildNews } from './guild-news';
import { guildParts } from './guild-parts';
import { GvgSeason } from './gvg-season';

declare module '#state/player-data' {
  interface PlayerData {
    guild: GuildData;
  }
}

declare module '#state/event-payloads' {
  interface EventPayloads {
    SuccessJoinGuild: [guild: GuildInfo];
    GuildNameChange: [name: string];
    GuildNoticeChange: [notice: string];
    onChangeGuildPos: [change: { pos: number }];
    GuildDonateChange: [];
    GuildFlagChange: [];
    onGuildChange: [];
  }
}

export interface Membership {
  /** 0 without a guild. */
  guildId: number;
  level: number;
  name: string;
  /** Server seconds. */
  joinGuildTime: number;
}

export interface GuildData extends Lent<GuildNews>, Lent<GvgSeason> {}

/** The player's guild. Only this class writes who belongs where; all others follow its events. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: `lend` brings what the parts have
export class GuildData {
  readonly isguild: Membership = { guildId: 0, level: 0, name: '', joinGuildTime: 0 };
  /** As the server last told it; without members as long as nobody has asked for them. */
  guilddata: GuildInfo | undefined;
  /** Levels that a guild can ask of newcomers; 0 for any. */
  readonly autoapplyLevellist = [0, 10, 20, 30, 40, 50, 60, 70, 80, 90, 100];
  /** Server seconds at which the player last left a guild by himself. */
  leaveGuildTime = 0;
  #pos = 0;
  /** The server has told whether he is in one. */
  #isKnown = false;
  /** Something has changed in the guild since its members were told. */
  #isOutdated = false;
  #asked: Promise<GuildInfo | undefined> | null = null;

  constructor() {
    lend(this, new GuildNews(this), new GvgSeason(this), ...guildParts.map(Part => new Part(this)));
  }

  // Coming and going

  /**
   * The area tells everybody who enters, also after a broken connection, but not what the guild's level opens: that is
   * fetched before the home screen stands.
   */
  async enterArea({
    guildId: gid,
    guildName: name,
    ...area
  }: ReplyOf<'area.areaHandler.enterArea'>): Promise<void> {
    this.leaveGuildTime = area.leaveGuildTime ?? 0;
    this.#belongTo(gid ? { info: { gid, name }, joinGuildTime: area.joinGuildTime } : {});
    this.#isKnown = true;
    if (!this.guilddata?.memberList) await this.initselfdata();
  }

  /** Something has changed. The server may leave out what, and then it is asked. */
  async follow(news: PushOf<'onUpdateGuildInfo'>): Promise<void> {
    if (news.info || news.reason) {
      this.#belongTo(news);
      // In a new guild he has yet to learn what he is there.
      if (!this.#pos) await this.initselfdata();
    } else if (this.isguild.guildId) {
      if (await this.initselfdata(true)) overallEventTarget.emit('UpdateGuildInfo');
      // Some guild has taken him in, and only a login tells which.
    } else if (this.#waitLeft <= 0) gameApi.catchUp();
  }

  /** What is left out of the record of the same guild stays as it was. */
  #belongTo({ info, pos, joinGuildTime, reason }: PushOf<'onUpdateGuildInfo'>): void {
    const { isguild } = this;
    const before = { ...this.guilddata, gid: isguild.guildId };
    const isSame = (info?.gid ?? 0) === before.gid;
    const now = info && { ...(isSame && this.guilddata), ...info };
    const { gid = 0, level = 0, name = '' } = now ?? {};
    const since = joinGuildTime ?? (isSame ? isguild.joinGuildTime : gid && getSecond());
    Object.assign(isguild, { guildId: gid, level, name, joinGuildTime: since });
    this.guilddata = now;
    this.#isOutdated = !info?.memberList;
    // An answer that is still to come tells of the guild before.
    if (!isSame) this.#asked = null;
    const post = pos ?? postIn(info) ?? (isSame ? this.#pos : 0);
    const hasNewPost = isSame && post !== this.#pos;
    this.#pos = post;
    if (reason === GuildFarewell.left) this.leaveGuildTime = getSecond();
    if (!isSame && this.#isKnown) this.#tellMove(before.gid, now, reason);
    if (isSame && now) tellChanges(before, now);
    if (hasNewPost) overallEventTarget.emit('onChangeGuildPos', { pos: post });
    overallEventTarget.emit('UpdateGuildInfo');
  }

  #tellMove(before: number, info?: GuildInfo, reason?: number): void {
    if (before) {
      if (reason === GuildFarewell.removed) viewManage.showTips('您已被移出公会');
      if (reason === GuildFarewell.dissolved) viewManage.showTips('公会已解散');
      overallEventTarget.emit(reason === GuildFarewell.dissolved ? 'DissolveGuild' : 'KickOutGuild');
    }
    if (info) {
      // He may have waited long for it; who has founded it knows.
      if (!info.memberList) viewManage.showTips('您已加入公会');
      overallEventTarget.emit('SuccessJoinGuild', info);
    }
    tellRed(RedPointType.guild);
  }

  /** The player has been admitted at once, or has founded it. */
  addOrCreateGuild(info: GuildInfo): void {
    this.#belongTo({ info, joinGuildTime: getSecond() });
  }

  /** Whether he has to wait before he joins another; it tells him how long. */
  getLevealTime(): boolean {
    const left = this.#waitLeft;
    if (left <= 0) return false;
    viewManage.showTips(`刚退出公会，${getTimeDayString(left)}后才能加入`);
    return true;
  }

  /** Seconds; 0 or less once he can join another. */
  get #waitLeft(): number {
    return this.leaveGuildTime + sysData.sysGuild.guildParameter.LeaveWaitTime - getSecond();
  }

  // The record

  /** With `force` it is fetched anew. Nothing without a guild, or when the server does not tell. */
  async initselfdata(force = false): Promise<GuildInfo | undefined> {
    const gid = this.isguild.guildId;
    if (!gid) return undefined;
    if (!force && this.guilddata?.memberList && !this.#isOutdated) return this.guilddata;
    // All who stand on the grounds want to know their posts at once.
    if (force || !this.#asked) this.#asked = this.#fetch(gid);
    return await this.#asked;
  }

  async #fetch(gid: number): Promise<GuildInfo | undefined> {
    const { code, data } = await gameApi.guildApi.onGetGuildInfo(gid);
    this.#asked = null;
    // He may have gone meanwhile.
    if (gid !== this.isguild.guildId) return undefined;
    if (code === MsgCode.OK && data.info) return this.#read(data.info);
    if (data?.errorCode === ErrorCodes.guild_is_dissolve) this.#belongTo({ reason: GuildFarewell.dissolved });
    return undefined;
  }

  /** Only here does a member learn what he is in his guild, and whether he is still in it. */
  #read(info: GuildInfo): GuildInfo | undefined {
    const pos = postIn(info);
    if (info.memberList && pos === undefined) {
      this.#belongTo({ reason: GuildFarewell.removed });
      return undefined;
    }
    const before = this.guilddata ?? {};
    const { level = 0, name = '' } = info;
    Object.assign(this.isguild, { level, name });
    this.guilddata = info;
    this.#isOutdated = false;
    tellChanges(before, info);
    if (pos !== undefined && pos !== this.#pos) {
      this.#pos = pos;
      overallEventTarget.emit('onChangeGuildPos', { pos });
    }
    tellRed(RedPointType.guild);
    return info;
  }

  async getOtherGuilddata(gid: number): Promise<GuildInfo | undefined> {
    return replyOf(await gameApi.guildApi.onGetGuildInfo(gid))?.info;
  }

  changeGuildName(name: string): void {
    this.#change({ name });
  }

  changeGuildNotice(notice: string): void {
    this.#change({ notice });
  }

  changeGuildFlag(flag1: number, flag2: number): void {
    this.#change({ flag1, flag2 });
  }

  #change(change: Partial<GuildInfo>): void {
    const { guilddata, isguild } = this;
    if (!guilddata) return;
    const before = { ...guilddata };
    Object.assign(guilddata, change);
    if (change.name !== undefined) isguild.name = change.name;
    tellChanges(before, change);
  }

  // Members

  /** One of `__GuildPosType`; 0 without a guild. */
  getSelfPos(): number {
    return this.#pos;
  }

  setSelfPos(pos: number): void {
    this.#pos = pos;
  }

  /** As many members hold the post. */
  getPosNum(pos: number): number {
    return this.guilddata?.memberList?.filter(member => member.pos === pos).length ?? 0;
  }

  getMemberInfoByID(playerId: number): GuildMember | undefined {
    return this.guilddata?.memberList?.find(({ uid }) => uid === playerId);
  }
}

/** The player's own post; nothing if he isn't among those who are listed. */
const postIn = (info: GuildInfo | undefined): number | undefined =>
  info?.memberList?.find(({ uid }) => uid === playerData.getPlayerId())?.pos;

/** What is new about a guild that is known. */
function tellChanges(before: GuildInfo, now: GuildInfo): void {
  const isNew = (key: keyof GuildInfo) =>
    now[key] !== undefined && before[key] !== undefined && now[key] !== before[key];
  // What the area tells at the start is its name alone.
  const isFirst = before.level === undefined && now.level !== undefined;
  if (isNew('name')) overallEventTarget.emit('GuildNameChange', now.name!);
  if (isNew('notice')) overallEventTarget.emit('GuildNoticeChange', now.notice!);
  if (isNew('flag1') || isNew('flag2')) overallEventTarget.emit('GuildFlagChange');
  if (isNew('level') || isFirst) overallEventTarget.emit('GuildLvChange');
  if (isNew('memberNum') || isFirst) overallEventTarget.emit('onGuildChange');
}
