import { guarded } from '#engine/errors';
import { GameRoute } from '#messages/game-route';
import type { HaloRecord } from '#messages/records/mount';
import type { ReplyOf } from '#messages/routes';
import { localTime, serverClock, syncServerClock } from '#startup/clock';
import { type AreaData, gameApi, type LoginReply } from '#startup/game-api';
import { overallEventTarget } from './overall-event-target';
import * as loadout from './player/loadout';
import {
  type DecodedParts,
  earlyHolders,
  fillers,
  firstHolders,
  hasPlace,
  lastHolders,
} from './player/login-order';
import * as looks from './player/looks';
import { SharedValues } from './player/shared-values';
import { ports } from './ports';
import { type Skins, SkinType } from './public-def/looks';
import { endLogin, forgetLogin } from './restart';
import { type HeroBuff, heroBuffs } from './slots/hero-buffs';
import { sysData } from './sys-data';
import { type AttrRecord, calAttr, StatsDataToAttr } from './utils/attr-record';
import { decoded } from './utils/json-texts';
import { getLocalStorage } from './utils/local-storage';
import { setServerOpenTime } from './utils/server-time';

/** A server area as the web server lists it. */
export interface Area extends AreaData {
  name: string;
  gatePort?: number;
  openDt?: number;
  status?: number;
}

export interface AreaList {
  areas: Area[];
  /** `lv` is the role's level, `time` its last login in milliseconds. */
  roles: { serverId: number; lv: number; time: number }[];
  /** Server id of the area for new players. */
  recommend: number;
  connPort: number;
}

interface CareerState {
  infos?: { iCareer: number; iTime: number }[];
  iResetStauts?: number;
}

type Holder = new (...given: never[]) => object;
const plugged = new Map<string, Holder>();
/** Functions of features that are methods of a holder, by its name. */
const lent = new Map<string, object>();

/**
 * The player's state as the server last told it. Features hold their part of it in members of their own; a restart
 * drops it whole.
 */
export class PlayerData extends SharedValues {
  currentArea: Area | undefined;
  currentAreaList: AreaList | undefined;
  /** The host is reviewing this version: what costs money is hidden. */
  isReview = false;
  isRestarting = false;
  isCompletePreLoad = false;
  /** Of the player's last touch, in seconds. */
  lastClickTime = Math.floor(localTime() / 1000);
  /** 1 for a player who has not done the first guide. */
  isnew = 0;
  /** Until the home screen stands, pushes wait. */
  pendingPushEnable = true;
  pendingPushList: (() => void)[] = [];

  /** Appended to the names of models and effects: "" for the standard quality. */
  modelLevel = '';
  isEffect = true;
  isCloseEffect = false;
  isShake = true;
  curGuideId = 0;
  /** With which pool the next view of summons or draws shall begin. */
  guideSummonType = 0;

  #isReloading = false;
  /** Of guides, those of this login. */
  readonly #toldSteps = new Map<number, number>();

  constructor() {
    super();
    for (const name of earlyHolders) this.#build(name);
  }

  /** Local minus server seconds. */
  get curServerTime(): number {
    return serverClock.curServerTime;
  }

  init(login: LoginReply): void {
    const { playerInfo = {} } = login;
    // First, as holders may begin countdowns.
    if (login.curServerTime) syncServerClock(login.curServerTime);
    this.#buildAll(firstHolders, login);
    if (this.role) this.role.skinTool = login.skinTool ?? [];

    this.takeValues(login);
    this.guideData = decoded(login.guideData, {});
    if (this.chatData) this.chatData.lastShareChatDt = 0;
    this.initAllAttr({
      attr: decoded(playerInfo.attr, {}),
      fightScore: playerInfo.fightScore ?? 0,
      foreverAttr: this.foreverAttr,
    });
    this.isnew = 0;
    this.isRestarting = false;
    this.isCompletePreLoad = false;
    this.lastClickTime = Math.floor(localTime() / 1000);
    this.initAwakenData(decoded(login.awakeData, {}));
    this.initTalant(decoded(login.talentData, {}));
    const career = decoded<CareerState>(login.careerResetData, {});
    this.initCareerZhuanZhi(career.infos ?? []);
    this.initCareerResetStatus(career.iResetStauts ?? 0);
    this.flushIsEffect();
    this.#buildAll(lastHolders, login);
    for (const name of plugged.keys()) if (!hasPlace(name)) this.#build(name, login);
  }

  initAllAttr(given: DecodedParts['attr']): void {
    this.#build('attr', given);
  }

  initAwakenData(given: DecodedParts['awakenData']): void {
    this.#build('awakenData', given);
  }

  initTalant(given: DecodedParts['talant']): void {
    this.#build('talant', given);
  }

  initHaloData(record: HaloRecord): void {
    this.haloData.sHaloData = record;
  }

  initCareerZhuanZhi(infos: { iCareer: number; iTime: number }[]): void {
    const { role } = this;
    if (role) role.zhuanzhiList = infos;
  }

  initCareerResetStatus(status: number): void {
    const { role } = this;
    if (role) role.resetStauts = status;
  }

  /** `mode` is 1 when the mine's own view asks. */
  initHomeMineData(record: ReplyOf<'connector.homeResHandler.onResInfo'>, mode = 0): void {
    const { homeData } = this;
    if (homeData) homeData.updateMineData(record);
    else this.#build('homeData', record, mode);
  }

  /** The opening time of the server has come with the area's data. */
  initAfterSys(): void {
    setServerOpenTime(this.role?.openDtMill ?? 0);
  }

  /** Simplified mode leaves effects out. */
  flushIsEffect(): void {
    this.isCloseEffect = getLocalStorage('set_effect') === '1';
    this.isEffect = !this.isCloseEffect;
    this.isShake = getLocalStorage('set_shake_screen') !== '0';
  }

  setGuideData(type: number, id: number): void {
    this.guideData[type] = id;
    this.#toldSteps.set(type, id);
    gameApi.request(GameRoute.connector_playerHandler_guideSetData, { type, id });
  }

  /** After a broken connection: a step that the server has not heard of would be shown again another day. */
  repeatGuideData(known: string | undefined): void {
    const steps = decoded<Record<number, number>>(known, {});
    for (const [type, id] of this.#toldSteps) if (steps[type] !== id) this.setGuideData(type, id);
  }

  /** Runs at once, or when the home screen stands. */
  receivePush(handle: () => void): void {
    if (this.pendingPushEnable) this.pendingPushList.push(handle);
    else handle();
  }

  handlePendingPush(): void {
    for (const handle of this.pendingPushList.splice(0)) guarded('push', handle);
  }

  getPlayerInfo() {
    return this.role;
  }

  getEquipData() {
    return this.equip;
  }

  getTalantData() {
    return this.talant;
  }

  getPlayerId(): number {
    return this.role?._roleData.playerId ?? 0;
  }

  /** Key of the hero table. */
  getRoleId(): number {
    return this.role?._roleData.roleType ?? 0;
  }

  getTalantSkill(): number[] {
    return this.talant?.getTalantSkillAll() ?? [];
  }

  /** Of any player's worn looks; 0 for none. */
  getHeadF(skins: Skins = {}): number {
    return skins[SkinType.broder] ?? 0;
  }

  /** The title to be drawn with `setSpriteAni`. */
  getTittle(skins: Skins = {}) {
    return sysData.sysSet?.findByIdSumRef(skins[SkinType.title] ?? 0);
  }

  /** The own hero's totals, final values included. */
  getAttr(): AttrRecord {
    const record = StatsDataToAttr(this.attr?.getTotals() ?? []);
    calAttr(record);
    return record;
  }

  /** Ids of the attributes that some looks raise for good. */
  getForeverAttrType(): number[] {
    return [...new Set(sysData.sysEquip?.foreverAttr.map(({ type }) => type))];
  }

  getForeverAttrIdRef(id: number) {
    return sysData.sysEquip?.foreverAttr.filter(({ type }) => type === id) ?? [];
  }

  /** Asks the server for the totals again. */
  async flushForeverAttr(): Promise<void> {
    const reply = await this.attr.getAttrAndCp();
    // A restart may have come meanwhile.
    if (!reply || playerData !== this) return;
    const { attr, foreverAttr, fightScore } = reply;
    this.foreverAttr = foreverAttr;
    this.attr.attr = attr;
    const before = this.attr.getFightScore();
    if (fightScore > before) this.attr.showAddOrredeEffect(fightScore - before, before, fightScore, []);
    overallEventTarget.emit('AttrChange');
  }

  getPlayerShow() {
    return loadout.getPlayerShow(this);
  }

  getHeroSkill() {
    return loadout.getHeroSkill(this);
  }

  getHeroPet() {
    return loadout.getHeroPet(this);
  }

  /** What the hero fights with. */
  getBuffs(): HeroBuff[] {
    return heroBuffs();
  }

  getNewModel(roleId: number, skins?: Skins) {
    return looks.getNewModel(this, roleId, skins);
  }

  static getOtherPlayerModel(roleId: number, skins?: Skins) {
    return looks.getOtherPlayerModel(roleId, skins);
  }

  /** Drops the state and the connection, and starts the game over in a new main scene. */
  async restart(): Promise<void> {
    if (this.#isReloading) return;
    this.#isReloading = true;
    this.isRestarting = true;
    endLogin();
    ports.viewManage.startShortLoad();
    if (await ports.loadMainScene()) {
      dropPlayerData();
      if (gameApi.gameSocket) gameApi.gameSocket.isReconnect = false;
      return;
    }
    this.#isReloading = false;
    ports.viewManage.showTips('载入场景失败,请重试!');
    ports.viewManage.endShortLoad();
  }

  #buildAll(order: Record<string, (login: LoginReply) => unknown>, login: LoginReply): void {
    for (const [name, partOf] of Object.entries(order)) {
      const fill = fillers[name];
      const holder = Reflect.get(this, name) as Record<string, (part: unknown) => void> | undefined;
      if (fill) holder?.[fill]?.(partOf(login));
      // Counts that came before a repeated login stay.
      else if (name !== 'redData' || !this.redData) this.#build(name, partOf(login));
    }
  }

  #build(name: string, ...given: unknown[]): void {
    const Holder = plugged.get(name);
    if (Holder)
      Object.assign(this, { [name]: Object.assign(new Holder(...(given as never[])), lent.get(name)) });
  }
}

/** Replaced by a restart: read it at each use. */
export let playerData = new PlayerData();

/** With all else that is kept for one login. */
export function dropPlayerData(): void {
  forgetLogin();
  playerData = new PlayerData();
}

/** Features plug their holders in before the first login. */
export function plugHolder(name: string, holder: Holder): void {
  plugged.set(name, holder);
  if (earlyHolders.some(early => early === name)) playerData = new PlayerData();
}

/** For the slot `lends`: functions become methods of the state, objects of functions those of the holder of their name. */
export function lendToPlayer(operations: object): void {
  for (const [name, part] of Object.entries(operations)) {
    if (typeof part === 'function') Object.assign(PlayerData.prototype, { [name]: part });
    else lent.set(name, { ...lent.get(name), ...part });
  }
}
