/*
 * Runs the war map from entry to the end of the season. `init` asks whether the player may enter,
 * `#openMap` loads the map prefab, and `updateGvgViewInfo` fills it. Replies are stored in the
 * shared `gvgData` first, and map and labels are drawn from there. Changes come in three ways:
 * replies, pushed events handed to `MapNews`, and the per-frame `update`, which asks again when
 * the last reply is too old. Marches pass through `#go`, which finds a route, sends it and then
 * refreshes the player's own figures.
 */
import { resources } from '#engine/bundles';
import { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { ScrollView } from '#engine/ui/scroll-view';
import { Slider } from '#engine/ui/slider';
import { closeWithGuild } from '#features/guild/close-with-guild';
import type { SeasonInfo } from '#features/guild/state/gvg-season';
import type { ChatRecord } from '#messages/records/chat';
import { CCError } from '#startup/cc-log';
import { gameApi } from '#startup/game-api';
import { cardOf } from '#state/chat-cards';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChatMsgType } from '#state/public-def/chat';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import {
  getLocalStorage,
  getSecond,
  getTimeTxt,
  setLocalStorage,
  showCommonReward,
  showRedPoint,
  timeConvert,
} from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { mailText } from '#ui/home/info/chat-line';
import { ZoomMap } from '#ui/map/zoom-map';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { isOfficer } from '../cities/officer';
import { HELP_SEEN } from '../entrance/help-seen';
import { GvgData } from '../gvg-data';
import { GvgObjectType } from '../kinds';
import { GvgMap } from '../map/gvg-map';
import { GvgNotice } from '../map/gvg-notice';
import type { GvgObject } from '../map/gvg-object';
import { showMapServers } from '../map-servers';
import { MapNews } from './map-news';
import { openPage, openPlace } from './ways';

const MAP = 'view/gvg/gvg_map/map/';
const SCALE = 'gvgMapScale';

/** Seconds from one look at everything, or at the own troop, to the next; and after something did not come. */
const VIEW_EVERY = 120;
const SELF_EVERY = 300;
const RETRY = 10;
const SPEED_UP = 190_001;

/**
 * Extras for `#go`: `pos` is set for mines and passed on to the server with the route.
 */
interface Move {
  pos?: number;
  /** What the player is told when no road leads there. */
  lost?: string;
}

/** The map on which the guilds of all servers fight. */
export class GvgMainView extends FullScreenView {
  mapNode = ref(Node);
  zoomMap = ref(ZoomMap);
  mapSlider = ref(Slider);
  head = ref(CommonHead);
  nick = ref(Label);
  military = ref(Label);
  militaryBar = ref(ProgressBar);
  materials = ref(Label);
  materialsEffect = ref(Label);
  actPoints = ref(Label);
  actPointsEffect = ref(Label);
  integral = ref(Label);
  gvgTimer = ref(Label);
  gvgMfTimer = ref(Label);
  gvgMfAddBtn = ref(Node);
  gvgMfSpeedUpBtn = ref(Node);
  gvgBossTips = ref(Node);
  bossTimer = ref(Label);
  relationshipBtn = ref(Node);
  /** What shows once the server has told how the player stands. */
  known = refs(Node);

  /** They have made room for the map. */
  isFromGrounds = false;
  /**
   * Null until the prefab has loaded. `update` and the methods that draw on the map do nothing
   * before that.
   */
  gvgMap: GvgMap | null = null;
  /**
   * Created in `#openMap`, so it is still undefined while `init` waits for the server. Code that
   * events can reach earlier must allow for that, as `updateRedPoint` does.
   */
  gvgData!: GvgData;
  readonly news = new MapNews(this);
  /** Server seconds, 0 while nothing is due. */
  _gvgTimeDt = 0;
  /**
   * When the last full reply came. It is 0 before the first one and while a request is out, so
   * `update` does not send another on each frame.
   */
  _lastUpdateGvgViewDt = 0;
  _lastUpdateGvgSelfInfoDt = 0;
  /**
   * Has a meaning only while `gvgBossTips` is active.
   */
  _bossTipsTimerDt = 0;

  override start(): void {
    closeWithGuild(this);
    const on = overallEventTarget.onFor(this);
    on('onGVGEventPush', event => this.news.onGvgEventHandler(event));
    on('onGVGSelfUpdate', change => this.news.onGvgSelfUpdateHandler(change));
    on('onGVGCityUpdate', change => this.news.onGvgCityUpdateHandler(change));
    on('onGVGGuildUpdate', change => this.news.onGvgGuildUpdateHandler(change));
    // This handler and the next are passed bare and rely on being arrow fields to keep `this`.
    on('ChatUpdate', this.onGvgNotice);
    on('UpdateRedPoint', this.updateRedPoint);
  }

  async init(): Promise<void> {
    this.zoomMap.slider = this.mapSlider;
    this.zoomMap.zoomed = this.#keepScale;
    const info = await gameApi.gvgApi.getGvgInfo();
    if (!this.valid) return;
    if (!info) {
      this.close();
      return;
    }
    playerData.guild.gvgInfo = info;
    const { isOpen, isJoin, startDt = 0 } = info;
    const wait = startDt - getSecond();
    // A season that is not open turns the player away only while its start lies ahead. Once the
    // start time has passed, `isJoin` alone decides. The message follows the same order: the
    // countdown goes before the note about the guild.
    if ((!isOpen && wait > 0) || !isJoin) {
      viewManage.showTips(!isOpen && wait > 0 ? `Vesk战场还有${getTimeTxt(wait)}开启` : '公会暂时未参与');
      this.close();
      return;
    }
    await this.#openMap(info);
  }

  async #openMap(info: SeasonInfo): Promise<void> {
    const map = await this.loadMap(info.mapId ?? 1);
    if (!this.valid) return;
    if (!map) {
      // A failed load is tried again after ten seconds, for as long as the view is open.
      this.scheduleOnce(() => void this.#openMap(info), RETRY);
      return;
    }
    // From here to the next `await` no frame can run, so `update` never sees a map without
    // `gvgData`.
    this.gvgMap = map;
    map.gvgMainView = this;
    map.setClickCb(this.gvgMapClickHandler);
    this.gvgData ??= new GvgData();
    this.gvgData.gvgInfoData = info;
    this.#showPlayer();
    // A missing or unreadable stored value parses to NaN and becomes 0.
    this.zoomMap.progress = Number.parseFloat(getLocalStorage(SCALE)) || 0;
    await this.updateGvgViewInfo();
    if (!this.valid) return;
    playerData.guild.openGvg = true;
    tellRed(RedPointType.guild);
    const seen = getLocalStorage(HELP_SEEN);
    // The stored value is a time in seconds. The help opens by itself when there is none or when
    // that time has passed.
    if (!seen || getSecond() > Number(seen)) this.onclickButton(null, '8');
  }

  /**
   * Returns null when the prefab could not be loaded or the view was closed meanwhile. The old map
   * is removed only after the new prefab has arrived.
   */
  async loadMap(mapId: number): Promise<GvgMap | null> {
    const prefab: Prefab | Error = await resources.load('prefab', MAP + mapId);
    if (prefab instanceof Error || !this.valid) return null;
    this.mapNode.destroyAllChildren();
    const node = instantiate(prefab);
    const map = node.getComponent(GvgMap)!;
    map.zoomMap = this.zoomMap;
    map.mainScrollView = this.zoomMap.getComponent(ScrollView);
    this.mapNode.addChild(node);
    // Comes last, when the map has its zoom and scroll view and hangs in the scene.
    map.build();
    return map;
  }

  /** After a broken connection the server no longer knows that the map is open. */
  override async refresh(): Promise<void> {
    await this.updateGvgViewInfo();
  }

  // What the server says

  /** Without `isFull` only the player's own figures are drawn anew, unless the map is still empty. */
  async updateGvgViewInfo(isFull = true): Promise<void> {
    const { gvgMap, gvgData } = this;
    if (!gvgMap) return;
    // No place has a state yet, so the map needs everything, whatever the caller asked for.
    const isFirst = gvgData.gvgCityWallData.size === 0;
    const full = isFull || isFirst;
    // Stops both clocks until the reply is in. Otherwise `update` would send a new request on each
    // frame of the wait.
    this._lastUpdateGvgViewDt = 0;
    this._lastUpdateGvgSelfInfoDt = 0;
    const view = await gameApi.gvgApi.openGvgView();
    if (!this.valid) return;
    if (!view) {
      // Sets the clock back so that the next try is due in 10 seconds: now - 120 + 10 reaches the
      // limit of 120 ten seconds later.
      this._lastUpdateGvgViewDt = getSecond() - VIEW_EVERY + RETRY;
      return;
    }
    gvgData.gvgViewData = view;
    for (const part of this.known) part.active = true;
    gvgData.nextGetMilitaryTimeDt = view.militaryWaitEnd ?? 0;
    this._lastUpdateGvgViewDt = getSecond();
    this._lastUpdateGvgSelfInfoDt = getSecond();
    // The place of the player is not on this map. The clocks are already running, so the next
    // regular look tries again.
    if (!gvgMap.gvgObjects.has(view.cityId ?? 0)) {
      CCError('获取城镇失败 : ', view.cityId);
      return;
    }
    this._gvgTimeDt = gvgData.gvgInfoData?.endDt ?? 0;
    if (full) {
      // The order matters here: `updateCityWallData` fills the states that `initGvgMapState`
      // draws.
      this.placeTroop();
      gvgData.updateCityWallData();
      this.initGvgMapState();
      // Clears the marches of the others before those of the reply are added, or a second full
      // update would show them twice.
      gvgMap.removeOthers();
      for (const event of view.events ?? []) gvgMap.mapPlayerMoving(event);
      if (isFirst) gvgMap.myPlace();
      // For the views over the map: news of the guild may have been lost with the connection.
      overallEventTarget.emit('onGVGGuildUpdate', gvgData.guild);
    }
    this.flushGvgViewPlayerInfo();
    this.updateRedPoint();
    // Merit waiting to be claimed is fetched right away, but not on the light updates of the
    // clock.
    if (full && view.gongxun) await this.claimMerit();
  }

  async updateGvgViewPlayerInfo(): Promise<void> {
    this._lastUpdateGvgSelfInfoDt = 0;
    const own = await gameApi.gvgApi.updateSelf();
    if (!this.valid) return;
    // Without a reply the clock is set 290 seconds back, so the next try comes after 10 seconds
    // instead of 300.
    this._lastUpdateGvgSelfInfoDt = getSecond() - (own ? 0 : SELF_EVERY - RETRY);
    if (!own) return;
    this.gvgData.troopChanged(own);
    this.gvgData.nextGetMilitaryTimeDt = own.militaryWaitEnd ?? 0;
    this.flushGvgViewPlayerInfo();
  }

  /** Stored before it is shown; others may have claimed it meanwhile. In the midst of things a glance is enough. */
  async claimMerit(isGlance = false): Promise<void> {
    const reply = await gameApi.gvgApi.getGongxun();
    if (!reply) return;
    // Done before the check for `valid`, because the red dot belongs to the player's data and must
    // go out even if this view has been closed.
    Object.assign(playerData.guild.gvgInfo ?? {}, { redpoint: 0 });
    tellRed(RedPointType.guild);
    const { rewards = [] } = reply;
    const [first] = rewards;
    if (!this.valid || !first) return;
    if (isGlance) viewManage.showItemTweenTips([first.itemId ?? 0, first.amount ?? 0]);
    else showCommonReward(rewards);
  }

  placeTroop(): void {
    this.gvgMap?.standAt(this.gvgData.gvgViewData?.cityId ?? 0);
  }

  initGvgMapState(): void {
    // Hidden first so that the countdown is worked out anew: `showState` turns it on again for a
    // boss that is still away.
    this.gvgBossTips.active = false;
    for (const id of this.gvgData.gvgCityWallData.keys()) this.showState(id);
  }

  /**
   * Draws one place from its stored state and skips ids that have no state or no object on the
   * map. Bosses are drawn differently and may start the countdown.
   */
  showState(id: number): void {
    const state = this.gvgData.gvgCityWallData.get(id);
    const object = this.gvgMap?.gvgObjects.get(id);
    if (!state || !object) return;
    if (object.__crossGVGArchConfig?.type !== GvgObjectType.BOSS) {
      object.setState(state);
      return;
    }
    object.setBossState(state);
    if (state.resetDt > getSecond()) this.showGvgBossTips(state.resetDt);
  }

  /** The beast that comes back first. */
  showGvgBossTips(time: number): void {
    // A hidden countdown takes any time; a visible one changes only for an earlier time. Given
    // 500, 300 and 400 in turn, it ends at 300.
    const isSooner = !this.gvgBossTips.active || time < this._bossTipsTimerDt;
    if (isSooner) this._bossTipsTimerDt = time;
    this.gvgBossTips.active = true;
  }

  // The clock

  override update(): void {
    if (!this.gvgMap) return;
    const now = getSecond();
    if (this._gvgTimeDt) {
      const left = this._gvgTimeDt - now;
      if (left <= 0) {
        // Cleared before closing, so that the end is announced only once.
        this._gvgTimeDt = 0;
        viewManage.showTips('赛季已结束');
        tellRed(RedPointType.guild);
        // Windows of the map have nothing left to show.
        viewManage.closeAbove(this);
        this.close();
        return;
      }
      this.gvgTimer.text = `赛季结束：${getTimeTxt(left)}`;
    }
    // Of the two checks this one goes first: `updateGvgViewInfo` sets both clocks to 0 at once, so
    // the smaller request does not go out in the same frame.
    if (this._lastUpdateGvgViewDt && now - this._lastUpdateGvgViewDt >= VIEW_EVERY)
      void this.updateGvgViewInfo(false);
    if (this._lastUpdateGvgSelfInfoDt && now - this._lastUpdateGvgSelfInfoDt >= SELF_EVERY)
      void this.updateGvgViewPlayerInfo();
    this.#countTroops(now);
    if (!this.gvgBossTips.active || !this._bossTipsTimerDt) return;
    const left = this._bossTipsTimerDt - now;
    // At 0 the states are gone through again. The boss that is due no longer counts, since its
    // `resetDt` is not in the future, and the next one takes over or the countdown stays hidden.
    if (left > 0) this.bossTimer.text = `下次刷新：${timeConvert(left)}`;
    // Another one may still be away.
    else this.initGvgMapState();
  }

  /**
   * Counts down to the return of the troops. It depends on the speed-up button being visible,
   * which `updateGvgMilitaryTimer` sees to.
   */
  #countTroops(now: number): void {
    const { nextGetMilitaryTimeDt } = this.gvgData;
    if (!this.gvgMfSpeedUpBtn.active || !nextGetMilitaryTimeDt) return;
    const left = nextGetMilitaryTimeDt - now;
    if (left > 0) {
      this.gvgMfTimer.text = timeConvert(left);
      return;
    }
    // Without this, each further frame would plan another request.
    this.gvgData.nextGetMilitaryTimeDt = 0;
    this.gvgMfSpeedUpBtn.active = false;
    // The new number of troops comes from the server, which is asked two seconds after the
    // countdown has ended.
    this.scheduleOnce(() => void this.updateGvgViewPlayerInfo(), 2);
  }

  // The player

  #showPlayer(): void {
    const { id, name, head, skins = {}, role_type, serverId } = playerData.getPlayerShow();
    this.nick.text = name ?? '';
    this.head.init(id, head, playerData.getHeadF(skins), role_type, false, serverId);
  }

  /**
   * Draws the figures from the stored view, so callers must update `gvgData` first. It does
   * nothing before the map and the first reply are there.
   */
  flushGvgViewPlayerInfo(): void {
    const { gvgViewData: view } = this.gvgData;
    if (!this.gvgMap || !view) return;
    const { military = 0, action = 0, source = 0, score = 0 } = view;
    const limit = this.gvgData.getMilitaryLimit();
    const { personalMateriallimit } = sysData.sysCrossGVG.crossGVGMainConfg;
    this.military.text = String(military);
    this.militaryBar.progress = military / limit;
    this.actPoints.text = `${action}/${this.gvgData.getActionPointsLimit()}`;
    this.actPointsEffect.text = `+2/${this.gvgData.getActionRecoverEffect()}分钟`;
    this.materials.text = `${source}/${personalMateriallimit}`;
    this.materialsEffect.text = `+${this.gvgData.getPersonalSuppliesEffect()}/5分钟`;
    this.integral.text = `个人积分：${score}`;
    this.updateGvgMilitaryTimer();
  }

  /**
   * The two buttons exclude each other: troops can be ordered only while none are on their way.
   */
  updateGvgMilitaryTimer(): void {
    const isWaiting = this.gvgData.nextGetMilitaryTimeDt !== 0;
    this.gvgMfAddBtn.active = !isWaiting;
    this.gvgMfSpeedUpBtn.active = isWaiting;
  }

  /**
   * A troop on the march does not count as being at home, even if the stored city is still the
   * birthplace.
   */
  get #isHome(): boolean {
    return (
      this.gvgData.gvgViewData?.cityId === this.gvgData.guild.birthCity && !this.gvgMap?.playerIsMoveing()
    );
  }

  onclickAddMf(): void {
    const { military = 0, source = 0 } = this.gvgData.gvgViewData ?? {};
    const { militaryRecoveryAndConsumption } = sysData.sysCrossGVG.crossGVGMainConfg;
    // The first obstacle found is the one the player is told about. For the supplies it is enough
    // here to afford a single troop.
    if (military >= this.gvgData.getMilitaryLimit()) viewManage.showTips('兵力已满，无需恢复');
    else if (source < militaryRecoveryAndConsumption) viewManage.showTips('资源不足，无法恢复兵力');
    else if (!this.#isHome) viewManage.showTips('只有在出生地才能恢复兵力');
    else
      viewManage.shortLoad(DRD.viewObject.gvgMilitaryBuyView, view => {
        view.show();
        view.init(this);
      });
  }

  onclickSpeedUpMf(): void {
    const { militaryRecoveryTime, quicklyRestoreConsumption } = sysData.sysCrossGVG.crossGVGMainConfg;
    const [itemId, each] = quicklyRestoreConsumption;
    // Price per started minute. With 25 troops at 10 seconds each and a price of 2, 250 seconds
    // round up to 5 minutes, which cost 10.
    const cost =
      Math.ceil(((this.gvgData.gvgViewData?.militaryWait ?? 0) * militaryRecoveryTime) / 60) * each;
    confirmByTips(SPEED_UP, () => void this.#speedUp(itemId, cost), { values: [cost] });
  }

  async #speedUp(itemId: number, cost: number): Promise<void> {
    // Checked after the player has confirmed, and before anything is sent.
    if (playerData.bag.getAmount(itemId) < cost) {
      viewManage.showTips(`${sysData.sysItem.getItemCfg(itemId)?.name ?? ''}数量不够`);
      return;
    }
    const reply = await gameApi.gvgApi.militaryGetFinish();
    if (!reply || !this.valid) return;
    // Writes the result into the stored view, so that the redraw below shows the new troops
    // without another request.
    Object.assign(this.gvgData.gvgViewData!, {
      military: reply.military,
      militaryWait: 0,
      militaryWaitEnd: 0,
    });
    // Has to be 0 before the redraw, which picks the visible button by it.
    this.gvgData.nextGetMilitaryTimeDt = 0;
    this.flushGvgViewPlayerInfo();
  }

  /** Enough troops to set out; if not, the player is led to get some. */
  checkMilitary(): boolean {
    const { minRequiredStrengh } = sysData.sysCrossGVG.crossGVGMainConfg;
    if ((this.gvgData.gvgViewData?.military ?? 0) >= minRequiredStrengh) return true;
    // Away from home a message is all that can be offered. At home, troops already on their way
    // are sped up, otherwise the window for ordering opens.
    if (!this.#isHome) viewManage.showTips(`兵力不足${minRequiredStrengh}，无法出击`);
    else if (this.gvgMfSpeedUpBtn.active) this.onclickSpeedUpMf();
    else this.onclickAddMf();
    // The march is not taken up again afterwards; the player has to choose the target once more.
    return false;
  }

  // Marches

  gotoCity(id: number): void {
    const lost = '无法到达目标地点，请重新选择';
    // Reachability is checked before the troops, so nobody is asked to get troops for a march that
    // cannot happen.
    if (!this.gvgData.checkTargetCityCanArrive(id)) viewManage.showTips(lost);
    else if (this.#isThere(id)) viewManage.showTips('当前已在该地点');
    else if (this.checkMilitary()) void this.#go(id, { lost });
  }

  /**
   * Needs no minimum of troops, so a player who has lost them can still go home to get new ones.
   */
  gotoBorn(id: number): void {
    if (id !== this.gvgData.guild.birthCity) viewManage.showTips('无法前往其他势力出生点，请重新选择');
    else if (this.#isThere(id)) viewManage.showTips('当前已在该地点');
    else void this.#go(id);
  }

  gotoMine(id: number, pos: number): void {
    void this.#go(id, { pos });
  }

  gotoBoss(id: number): void {
    void this.#go(id);
  }

  #isThere(id: number): boolean {
    return this.gvgData.gvgViewData?.cityId === id;
  }

  /**
   * Takes one march at a time. The route starts at the stored city and is found here, and the
   * server gets the whole route.
   */
  async #go(id: number, { pos, lost }: Move = {}): Promise<void> {
    const { gvgMap } = this;
    if (!gvgMap) return;
    if (gvgMap.playerIsMoveing()) {
      viewManage.showTips('正在移动中');
      return;
    }
    const route = gvgMap.searchPath(this.gvgData.gvgViewData?.cityId ?? 0, id);
    if (!route) {
      // Callers that gave no text, such as those for mines and bosses, fail silently here.
      if (lost) viewManage.showTips(lost);
    } else if (await gameApi.gvgApi.toCity(route, pos)) await this.updateGvgViewPlayerInfo();
  }

  // Taps

  gvgMapClickHandler = ({ __crossGVGArchConfig: row }: GvgObject): void => {
    // Taps do nothing until the first reply has told where the player stands.
    if (row && this.gvgData.gvgViewData) void openPlace(row, this);
  };

  onclickButton(_event: unknown, number: string): void {
    openPage(number, this);
  }

  onclickBack(): void {
    // Opens the guild grounds again, because they gave way to the map when the player came from
    // there.
    if (this.isFromGrounds) void sysData.sysFuncOpen.openGuildView();
    this.close();
  }

  showGvgServerList(): void {
    void showMapServers();
  }

  onSlide(slider: Slider): void {
    this.gvgMap?.setMapScale(slider.progress);
    // Stored on each move of the slider, and read again in `#openMap`.
    this.#keepScale(slider.progress);
  }

  #keepScale = (progress: number): void => {
    setLocalStorage(SCALE, String(progress));
  };

  // News

  onGvgNotice = (record: ChatRecord): void => {
    if (!playerData.chatData.isForPlayer(record)) return;
    const card = cardOf(record.content ?? '');
    // Ordinary chat gives an empty text and is left alone.
    const text = card?.type === ChatMsgType.GVG_NOTICE ? mailText(card.gvgData) : '';
    if (text) this.getComponent(GvgNotice)!.showNotice(text);
  };

  updateRedPoint = (): void => {
    // Red dot events can arrive before `gvgData` exists; the list then counts as empty.
    const applies = this.gvgData?.guild.friendApplys ?? [];
    showRedPoint(this.relationshipBtn, isOfficer() && applies.length > 0);
  };
}
