/*
 * Takes the game through a fixed chain of steps: tables, login, area list, connection, the
 * player's state and the home view. Each step answers true to go on or false to end the chain, and
 * shows its captions on the start screen. The waits of the chain pass through #whileHere, so after
 * a restart or the end of this component no later step runs on an old answer. Steps hand results
 * on through playerData, while local storage carries the chosen area, the consent and the mark of
 * a failed start over to the next start.
 */
import { application } from '#engine/application';
import { bundleOf, resources } from '#engine/bundles';
import { Component } from '#engine/component';
import type { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { storage } from '#engine/storage';
import { isAdmitted } from '#startup/admission';
import { CCError, CCLog } from '#startup/cc-log';
import { localTime } from '#startup/clock';
import { gameApi, type LoginReply, MsgCode } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { HttpCode } from '#startup/web-server/enums';
import type { WebReply } from '#startup/web-server/http-util';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { type Area, type AreaList, playerData } from '#state/player-data';
import { instanceOf } from '#state/prefab-manage';
import { GuideType } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getLocalStorage, setLocalStorage } from '#state/utils';
import { SysTips } from '../tips/sys-tips';
import { ViewManage } from '../views/view-manage';
import { ViewObject } from '../views/view-object';
import { requestAreaInfo } from './area-data';
import { AGREED, CHOSEN_SERVER, findAreaData, isClosed, readAreaList, withPort } from './areas';
import { LongLoadView } from './long-load-view';
import { restOfGame } from './rest-of-game';

const HOME = 'home-scene';
const HOME_VIEW = 'homeView';

/** Kinds of role reports. */
const ENTERS = 1;
const IS_NEW = 2;
const IS_HOME = 6;

const { viewObject } = DRD;
/**
 * Loaded in the background by preloadRes, and only for players who have the first guide behind
 * them.
 */
const PRELOADED = [
  viewObject.rewardView,
  'view/sys/zdlChange',
  'view/sys/sys_clayjar_gettips',
  'view/home/battle/hp_item',
  viewObject.equipPop,
  viewObject.equipPopView,
  'view/titles/break_success',
  viewObject.dungeon_view,
  'view/skill/skill_main',
  'view/shop/shop_view',
  'view/shop/draw_page',
  viewObject.SummonUpgradeView,
];

/** Brings the game from its main scene to the home screen: once for each load of that scene. */
export class Main extends Component {
  viewManage = ref(ViewManage);
  loadLongView = ref(LongLoadView);
  /**
   * Set in onLoad and awaited in #loadTables. It does not reject: an error in the code or the
   * tables is logged and becomes false, which #loadTables turns into its failure message.
   */
  #tables!: Promise<boolean>;
  /**
   * Set by findRecommend and read by checkIsFirstLogin, so the area list has to be handled before
   * the connection.
   */
  #hasFailedBefore = false;

  override onLoad(): void {
    // Both come while the first picture is drawn and the player logs in.
    this.#tables = restOfGame
      .then(() => sysData.isFilled || sysData.load())
      .catch(error => {
        CCError('start:', error);
        return false;
      });
    // Nothing waits for this result; loadStartScene asks for the same view again and waits there.
    void bundleOf(HOME).load('prefab', HOME_VIEW);
    cvSdk.init(this.viewManage);
    cvSdk.reportEvent('enter', {});
    gameApi.gateToken = '';
    application.multiTouch = true;
  }

  override start(): void {
    this.load().catch(error => CCError('start:', error));
  }

  /** As the player has set it, before any model is loaded. */
  initModelLevel(): void {
    const level = getLocalStorage('modelLevel');
    // Only the two known suffixes are taken over; anything else, or nothing stored, gives the
    // empty level and 60 frames.
    playerData.modelLevel = level === '_JJ' || level === '_MN' ? level : '';
    application.frameRate = level === '_MN' ? 30 : 60;
    void audioManage.play('sound/music_1');
  }

  /**
   * The && chain ends at the first false, so a later step can rely on what the earlier ones left
   * in playerData. If a wait is dropped by #whileHere, this promise stays open too and nothing is
   * logged.
   */
  async load(): Promise<void> {
    this.viewManage.startLongLoad();
    const isHome =
      (await this.#loadTables()) &&
      (await this.#login()) &&
      (await this.#findArea()) &&
      (await this.#enterGame()) &&
      (await this.#prepare()) &&
      (await this.loadStartScene());
    if (isHome) CCLog('home');
  }

  async #loadTables(): Promise<boolean> {
    if (!sysData.isFilled) this.#tell('数据载入中.');
    if (!(await this.#whileHere(this.#tables))) {
      return this.#fail('sys_data', '数据载入失败.', '数据载入失败');
    }
    // Comes after the wait, when both the rest of the code and the tables are there.
    this.viewManage.addGuideMask();
    this.initModelLevel();
    return true;
  }

  async #login(): Promise<boolean> {
    this.#tell('登陆中...');
    const { code } = await this.#whileHere(new Promise<WebReply>(resolve => cvSdk.login(resolve)));
    if (code === HttpCode.OK) return this.#succeed('login');
    // The next start reads '0' as a failure and shows the button instead of connecting by itself.
    // It also replaces an area stored before a restart.
    setLocalStorage(CHOSEN_SERVER, '0');
    return this.#fail('login', '登陆失败.', '登陆失败');
  }

  async #findArea(): Promise<boolean> {
    this.#tell('获取服务器列表.');
    const { code, data } = await this.#whileHere(
      new Promise<WebReply>(resolve => cvSdk.getServerList(resolve)),
    );
    // A failed request and a list without a usable area end in the same failure below.
    const list = code === HttpCode.OK ? readAreaList(data ?? {}) : undefined;
    const area = list && this.findRecommend(list);
    if (!area) return this.#fail('server_list', '获取服务器列表失败.', '获取服务器列表失败');
    playerData.currentAreaList = list;
    playerData.currentArea = area;
    return this.#succeed('server_list');
  }

  /** The area that the player chose before the restart, else the recommended one. */
  findRecommend(list: AreaList): Area | undefined {
    // Read once and removed, so a stored choice counts for one start. A stored '12' looks for area
    // 12; if the lookup finds nothing, the area named by list.recommend is taken.
    const chosen = getLocalStorage(CHOSEN_SERVER);
    storage.remove(CHOSEN_SERVER);
    this.#hasFailedBefore = chosen === '0';
    const area =
      findAreaData(Number.parseInt(chosen, 10), list.areas) ?? findAreaData(list.recommend, list.areas);
    return area && withPort(area, list);
  }

  async #enterGame(): Promise<boolean> {
    this.#tell('链接服务器中.');
    // The button shows when consent is missing, when the last start failed, or when the area is
    // not open; whether it is open is asked only if the first two do not apply. Otherwise the game
    // connects without a click.
    if (this.checkIsFirstLogin() || !(await this.#whileHere(this.#isOpen()))) {
      await this.#whileHere(new Promise<void>(resolve => this.loadLongView.awaitGameBtn(resolve)));
    }
    playerData.isReview = cvSdk.isTishen();
    // Taken from playerData only now, because the player may have changed the area while the
    // button waited.
    if (await this.#whileHere(this.initWebSocket(playerData.currentArea!))) return true;
    // Next time the player can choose another area.
    setLocalStorage(CHOSEN_SERVER, '0');
    return this.#fail('init_websocket', '服务器链接失败', '服务器链接失败');
  }

  /** Whether the player has to confirm the start. If he agreed before, he need not, unless the last start failed. */
  checkIsFirstLogin(): boolean {
    return getLocalStorage(AGREED) !== '1' || this.#hasFailedBefore;
  }

  async #isOpen(): Promise<boolean> {
    const area = playerData.currentArea!;
    // A closed area still counts as open for a player whom isAdmitted lets in, and that is asked
    // only for closed ones.
    return !isClosed(area) || isAdmitted(area);
  }

  /** Connects and logs in. An area that does not answer leaves the player to the connection, which tries again. */
  initWebSocket(area: Area): Promise<boolean> {
    // Handed over before init, so that it is set by the time the connection begins.
    gameApi.viewManage = this.viewManage;
    return new Promise(resolve =>
      gameApi.init(area, () =>
        gameApi.loginGame(({ code, data, msg }) => {
          // takeState fills playerData as a side effect and therefore runs only for an OK code. A
          // reply with OK whose state cannot be read counts as a failed login.
          const isIn = code === MsgCode.OK && takeState(data);
          if (!isIn) {
            CCError('登陆失败:', msg);
            // It would try again behind the player's back.
            gameApi.gameSocket?.exit();
          }
          resolve(isIn);
        }),
      ),
    );
  }

  async #prepare(): Promise<boolean> {
    // Only a default: a value the player already has in storage is kept.
    if (playerData.isCloseEffect && !getLocalStorage('set_effect')) setLocalStorage('set_effect', '1');
    this.#succeed('init_websocket');
    cvSdk.upploadRoleData(ENTERS);
    const hasArea = await this.#whileHere(requestAreaInfo());
    // A missing answer is only reported; the start goes on without it.
    cvSdk.reportEvent('area_info', { status: hasArea ? 0 : -1 });
    playerData.initAfterSys();
    this.#succeed('sys_data');
    playerData.skill?.checkSkill();
    // Players without an entry for the first guide are flagged and reported as new, and nothing is
    // preloaded for them.
    if (playerData.guideData[GuideType.First]) void this.preloadRes();
    else {
      playerData.isnew = 1;
      cvSdk.upploadRoleData(IS_NEW);
      CCLog('==========new player===');
    }
    return true;
  }

  /** What a player who knows the game opens first. Nothing waits for it. */
  async preloadRes(): Promise<void> {
    const began = localTime();
    const { roleType = 0, equipSkinSet } = playerData.role?._roleData ?? {};
    const hero = playerData.getNewModel(roleType, equipSkinSet).model;
    // The hero's model goes first, which makes 13 paths; without one the 12 fixed paths remain.
    const paths = hero ? [DRD.hero.path + hero, ...PRELOADED] : PRELOADED;
    const assets = await Promise.all(paths.map(path => resources.load('prefab', path)));
    // A load that fails arrives as an Error value, so one missing prefab does not spoil the rest.
    // With 2 of 13 missing, the log shows 11, the time taken and the two errors.
    const missing = assets.filter(asset => asset instanceof Error);
    CCLog('preloaded', assets.length - missing.length, (localTime() - began) / 1000, ...missing);
  }

  async loadStartScene(): Promise<boolean> {
    const { viewManage } = this;
    cvSdk.upploadRoleData(ENTERS);
    if (playerData.isRestarting) return false;
    viewManage.startLongLoad();
    this.#tell('场景加载中.');
    // Loading can go on after a restart has begun, so each report checks that the screen is still
    // in use.
    const progress = (done: number, total: number) => {
      if (this.#isHere) this.loadLongView.updateProgress(done, total);
    };
    // Success and failure both resolve, so that an error comes out as a value and is told apart by
    // instanceof below.
    const prefab = await this.#whileHere(
      new Promise<Prefab | Error>(resolve =>
        viewManage.bundleLoadProgress(HOME, HOME_VIEW, progress, resolve, resolve),
      ),
    );
    if (prefab instanceof Error) {
      CCError('home-scene:', prefab);
      const box = SysTips.show('载入场景失败,请重试!', '确定');
      if (box) box.cbOk = () => void playerData.restart();
      return false;
    }
    viewManage.endLongLoad();
    this.#tell('初始化场景...');
    const node = instanceOf(prefab);
    const home = node.getComponent(ViewObject)!;
    // Has to be set before show, so that the view has its manager when it opens.
    home.viewManage = viewManage;
    this.#tell('初始化地图...');
    // Emptied before the home view shows, so nothing that show adds there is destroyed.
    viewManage.layer0.destroyAllChildren();
    home.show();
    this.#tell('初始化角色...');
    cvSdk.upploadRoleData(IS_HOME);
    return true;
  }

  /** Loads behind the bar, which shows `floor` at least, and keeps for good. */
  loadRoleModel(paths: readonly string[], floor: number): Promise<boolean> {
    const { viewManage, loadLongView } = this;
    // Passes a finished share with a total of 1. With a floor of 0.4, 1 of 5 shows as 0.4 and 3 of
    // 5 as 0.6.
    const progress = (done: number, total: number) =>
      loadLongView.updateProgress(Math.max(done / total, floor), 1);
    return new Promise(resolve =>
      viewManage.longLoad(paths, progress, assets => {
        for (const asset of assets) asset.addRef();
        resolve(true);
      }),
    );
  }

  #tell(caption: string): void {
    this.loadLongView.about.text = caption;
  }

  /**
   * Returns true so that a step can report and end in one statement; #fail does the same with
   * false.
   */
  #succeed(step: string): boolean {
    cvSdk.reportEvent(step, { status: 0 });
    return true;
  }

  /** The box leaves the player no way but out. */
  #fail(step: string, caption: string, box?: string): boolean {
    cvSdk.reportEvent(step, { status: -1 });
    this.#tell(caption);
    if (box) SysTips.show(box, '退出');
    return false;
  }

  get #isHere(): boolean {
    return this.valid && !playerData.isRestarting;
  }

  /** The answer, unless the game starts over meanwhile: then the promise stays open for ever. */
  #whileHere<T>(answer: Promise<T>): Promise<T> {
    return new Promise((resolve, reject) => {
      // The check is made when the answer arrives, not when the wait begins. A rejection is passed
      // on even during a restart and reaches the catch in start.
      answer.then(value => this.#isHere && resolve(value), reject);
    });
  }
}

/** False when the server's account of the player makes no sense. */
function takeState(login: LoginReply): boolean {
  // An exception must not leave here: it would skip the resolve in initWebSocket, and the start
  // would wait for ever.
  try {
    playerData.init(login);
    return true;
  } catch (error) {
    CCError('login:', error);
    return false;
  }
}
