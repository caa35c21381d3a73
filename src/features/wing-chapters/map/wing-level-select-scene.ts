/*
 * Runs the screen of one chapter: its map, counters, exploration points and the reward for passing
 * all nodes. initData asks for the chapter's detail before it loads the map, because the map
 * builds its nodes from that detail. The map in turn leaves its size and the place to look at in
 * wingLevelData, which setScroll reads afterwards. Node events redraw the counters, while
 * exploration points run in a loop of request, countdown and new request. What the screen shares
 * through wingLevelData is reset when it is destroyed.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Slider } from '#engine/ui/slider';
import type { Rect } from '#engine/vec3';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { getSecond, loadUItModel, openHelpWindow, showRedPoint, timeConvert } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { ZoomMap } from '#ui/map/zoom-map';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { WingCoinScene } from '../chapters/wing-coin';
import { EXPLORATION, type WingLevelRow } from '../rows';
import { CHAPTER_SHOP } from '../wing-level-data';
import { WingLevelTiledMap } from './wing-level-tiled-map';

/** Where the slider begins: the first chapter is shown from near. */
const NEAR = 0.8;
const FAR = 0.3;
/** Seconds by which the countdown lags, so that the server has the point when it ends. */
const LAG = 2;

interface Counter {
  id: number;
  need: number;
  cur: number;
}

/** The map of a chapter with all that the player has done there. */
export class WingLevelSelectScene extends FullScreenView {
  label_tie = ref(Label);
  node_label = ref(Node);
  label_count = ref(Label);
  node_allpass = ref(Node);
  label_restore = ref(Label);
  item_coin = ref(Prefab);
  quantityItem = ref(QuantityItem);
  node_tiled = ref(Node);
  node_shop = ref(Node);
  zoomMap = ref(ZoomMap);
  mapSlider = ref(Slider);
  _conf!: WingLevelRow;
  _nums: Counter[] = [];
  _passCount = 0;
  /** What of the screen shows the map. */
  myRect: Rect | null = null;

  override onLoad(): void {
    overallEventTarget.on('WingLevelEventChange', this.nodeEventChange, this);
    overallEventTarget.on('updateDayAlarmClock', this.setFindPoint, this);
    overallEventTarget.on('CommonShopClose', this.setShopRed, this);
    playerData.wingLevelData.winglevelScene = this;
    this.zoomMap.slider = this.mapSlider;
    void this.initData();
  }

  override onDestroy(): void {
    const { wingLevelData } = playerData;
    wingLevelData.setDiffculty(0);
    // The places and the offset belong to this map. With the offset back at -1, the first open
    // node of the next map can claim it.
    sysData.sysWingLevel.mapNodePos.clear();
    wingLevelData.curOffx = -1;
    wingLevelData.curOffy = -1;
    wingLevelData.winglevelScene = null;
    overallEventTarget.emit('WingLevelRedChange');
  }

  async initData(): Promise<void> {
    const { wingLevelData } = playerData;
    // curSceneConf has to be set before the screen opens; the methods below read _conf without
    // checking it.
    this._conf = wingLevelData.curSceneConf!;
    this.setData();
    await wingLevelData.requestChapterDetail();
    // The screen may have been closed while the answer was on its way; the same check follows the
    // other waits.
    if (!this.valid) return;
    this.setNumsItem();
    this.setPassCount();
    this.setShopRed();
    this.quantityItem.node.active = this._conf.type === EXPLORATION;
    this.label_restore.node.active = false;
    if (this._conf.type === EXPLORATION) void this.checkNeedMsgFingPoint();
    this.node_tiled.destroyAllChildren();
    // A missing mapId or one of 0 falls back to mapResId. WingLevelTiledMap chooses in the same
    // way, so the nodes fit the map that is loaded here.
    const path =
      DRD.viewObject.wingLevelTileRes + (wingLevelData.chapterDetail?.mapId || wingLevelData.mapResId);
    const map = await loadUItModel(path, this.node_tiled);
    if (!this.valid || !map) return;
    this.setScroll(this._conf.id === 1 ? NEAR : FAR);
    // Waits until setScroll has moved and scaled the map, so that the guide points at where the
    // node ends up.
    this.scheduleOnce(() => map.getComponent(WingLevelTiledMap)?.initGuide(), 0.3);
  }

  setData(): void {
    this.label_tie.text = this._conf.name;
  }

  /**
   * An event may have cost points, so their number and the recovery time are asked for again.
   */
  nodeEventChange = (): void => {
    this.setNumsItem();
    this.setPassCount();
    if (this._conf.type === EXPLORATION) void this.checkNeedMsgFingPoint();
  };

  // The map

  /** Once the map has its nodes: the place where the player can go on comes to the middle. */
  setScroll(progress: number): void {
    // Deferred so that the map's onLoad can store its size and its nodes can claim the offset
    // first.
    this.scheduleOnce(() => {
      const { curOffx, curOffy, curSceneHeight, curSceneWidth } = playerData.wingLevelData;
      const { anchorX, anchorY } = this.node_tiled;
      this.node_tiled.setSize(curSceneWidth, curSceneHeight);
      // Centres the map whatever the anchor: with a width of 1000, an anchor of 0 gives x = 500
      // and one of 0.5 gives 0.
      for (const map of this.node_tiled.children)
        map.setPosition((0.5 - anchorX) * curSceneWidth, (0.5 - anchorY) * curSceneHeight);
      this.initRect();
      this.setMapScale(progress);
      // Nodes store y with its sign turned, and this turns it back: a point at y = 300 is kept as
      // -300 and looked at as 300. If no node claimed a place, the view is left as it is.
      if (curOffx >= 0) this.zoomMap.lookAt({ x: curOffx, y: -curOffy });
    });
  }

  sliderCallback(slider: Slider): void {
    this.setMapScale(slider.progress);
  }

  setMapScale(progress: number): void {
    this.zoomMap.progress = progress;
  }

  getRect(): Rect | null {
    return this.myRect;
  }

  initRect(): void {
    this.myRect = this.zoomMap.window;
  }

  // Exploration points

  async checkNeedMsgFingPoint(): Promise<void> {
    // The old countdown stops before the request, so that it doesn't go on towards an outdated
    // time.
    this.unschedule(this.setTime);
    await playerData.wingLevelData.requestFindPoint();
    if (this.valid) this.setFindPoint();
  }

  getCurTime(): number {
    // With nodeLastTime at 1000, the countdown still shows 1 second at 1001 and ends at 1002.
    return getSecond() - LAG;
  }

  setFindPoint = (): void => {
    const { nodeLastTime } = playerData.wingLevelData;
    const hasPoints = this._conf.type === EXPLORATION;
    this.quantityItem.node.active = hasPoints;
    this.label_restore.node.active = false;
    if (!hasPoints) return;
    const { exploreNum } = sysData.sysWingLevel.LevelConfigRef;
    this.quantityItem.init(ItemIdStatic.ItemWingChapterExplore, false, exploreNum);
    // 0 stands for no point on its way back, so the label stays hidden and nothing is scheduled.
    if (nodeLastTime === 0) return;
    // While time is left, setTime runs each second, and once at once so that the label isn't empty
    // for the first one. If the time is already over, the server is asked again after a second.
    if (nodeLastTime - this.getCurTime() > 0) {
      this.schedule(this.setTime, 1);
      this.setTime();
    } else this.scheduleOnce(this.#askAgain, 1);
  };

  #askAgain = (): void => void this.checkNeedMsgFingPoint();

  setTime = (): void => {
    const left = playerData.wingLevelData.nodeLastTime - this.getCurTime();
    this.label_restore.node.active = left > 0;
    if (left > 0) {
      this.label_restore.text = `${timeConvert(left, false)}后恢复1探索点数`;
      return;
    }
    // At the end setFindPoint finds no time left and schedules the next request, which brings the
    // new points and time.
    this.unschedule(this.setTime);
    this.setFindPoint();
  };

  // What has been done

  setNumsItem(): void {
    // Without a detail the counters stand at 0.
    const { pass, passEvent = {} } = playerData.wingLevelData.chapterDetail ?? {};
    const { task, winTask } = this._conf;
    // The goal comes first. With winTask 7, task [[3, 2]] and passEvent {3: 1}, the rows read 0 of
    // 1 for event 7 and 1 of 2 for event 3.
    this._nums = [
      { id: winTask, need: 1, cur: pass ? 1 : 0 },
      ...task.map(([id, need]) => ({ id, need, cur: passEvent[id] ?? 0 })),
    ];
    showRows(this.node_label, this.item_coin, this._nums, WingCoinScene, (cell, { cur, id, need }) =>
      cell.setData(id, need, cur),
    );
  }

  get #nodeCount(): number {
    return playerData.wingLevelData.chapterDetail?.eventNode?.length ?? 0;
  }

  setPassCount(): void {
    const { chapterDetail } = playerData.wingLevelData;
    this._passCount = chapterDetail?.passNode?.length ?? 0;
    this.label_count.text = `${this._passCount}/${this.#nodeCount}`;
    // The detail is checked first because without it 0 of 0 nodes would count as finished. With 12
    // nodes the dot shows at 12 passed, not at 11, and goes once the reward is taken.
    const isWaiting = !!chapterDetail && !chapterDetail.passReward && this._passCount >= this.#nodeCount;
    showRedPoint(this.node_allpass, isWaiting);
  }

  async onClickPassReward(): Promise<void> {
    const { wingLevelData } = playerData;
    const isTaken = !!wingLevelData.chapterDetail?.passReward;
    // Taken or not yet earned, the reward is only previewed, with a tip that says which of the two
    // it is.
    if (isTaken || this._passCount < this.#nodeCount) {
      this.showPreviewAward();
      viewManage.showTips(isTaken ? '已获取通关奖励' : '全部通关才能获取全通奖励');
      return;
    }
    await wingLevelData.requestPassFbReward(this._conf.id);
    if (this.valid) this.setPassCount();
  }

  /** The most that the chapter can bring. */
  showPreviewAward(): void {
    // The last entry of award2 is the one for the highest difficulty. If it leads to no items, no
    // view opens.
    const [awardId = 0] = this._conf.award2.at(-1) ?? [];
    const award = sysData.sysWingLevel.getAwardConf(awardId)?.award ?? [];
    if (award.length === 0) return;
    viewManage.open(DRD.viewObject.awardShowView, view => view.init(award));
  }

  // Buttons

  onClickTips(): void {
    openHelpWindow(this._conf.helpTips);
  }

  onClickShop(): void {
    viewManage.open(DRD.viewObject.commonShop, view => view.init(CHAPTER_SHOP));
  }

  onClickActivity(): void {
    viewManage.open(DRD.viewObject.wingLevelLogView, view => view.initData(this._conf.id));
  }

  setShopRed = (): void => {
    showRedPoint(this.node_shop, playerData.wingLevelData.redShop());
  };
}
