/*
 * Shows one layer of bosses as a list and one of them in detail, and leads into the fight. init
 * picks the boss and layer, flushWildBossSV fetches the layer's state, and #showLayer draws it and
 * passes the selected boss to updateWildBossInfo. The selected id is shared by the details, the
 * waiting time, following and the fight, so work that waits for an answer has to hold on to its
 * own id or check it again. Rows report clicks and finished countdowns back to this panel.
 */
import { resources } from '#engine/bundles';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { Widget } from '#engine/ui/widget';
import { CCError, CCLog } from '#startup/cc-log';
import { gameApi, outcomeOf } from '#startup/game-api';
import { tellRed, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { instanceOf } from '#state/prefab-manage';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { checkMutilTask } from '#state/tables/task-conditions';
import { getSecond, timeConvert } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';
import { watchVideo } from '#ui/widgets/video';
import { updateWildBossModel } from '../boss-model';
import { enterBoss } from '../room/enter-boss';
import type { WildBossRow } from '../rows';
import { awardCounts } from '../wild-boss-state-data';
import { showAwards } from './awards';
import { LayerButtons } from './layer-buttons';
import { WildBossMainItem } from './wild-boss-main-item';

const NONE = '#D24949';
const SOME = '#65A12C';

/** Of the video for a further ownership. */
const VIDEO = 801;
/** Videos a day where the table says nothing. */
const USUAL_VIDEOS = 2;

/** Seconds after an answer that has yet to know of a boss who is back. */
const PAUSE = 2;

/** Pieces of holy equipment from which on the bag is nearly full. */
const FULL_BAG = 2400;

const { Day0_wildBossFirst } = CycleOperType;

/** The bosses of a layer, one of them in front: what it brings, who follows it, and the way to it. */
export class WildBossMainView extends Component {
  WildBossSV = ref(ScrollView);
  wildItemPrefab = ref(Prefab);
  /** The middle of the arc on which the bosses stand. */
  cricelPointNode = ref(Node);
  layers = ref(LayerButtons);
  ownerAwardMaxCount = ref(Label);
  ownerAwardCurCount = ref(Label);
  dmgAwardMaxCount = ref(Label);
  dmgAwardCurCount = ref(Label);
  upperLimit = ref(Label);
  upperCount = ref(Label);
  /** Both hidden until the bosses are there. */
  focusGroup = ref(Node);
  upperGroup = ref(Node);
  focus = ref(Toggle);
  previewContent = ref(Node);
  bossName = ref(Label);
  bossModelParent = ref(Node);
  mapParent = ref(Node);
  /** Until the player can come back to a boss that he has left. */
  clgTimer = ref(Node);
  clgNumber = ref(Label);
  adsBtn = ref(Node);
  adsNum = ref(Label);
  /** To the boss. */
  rect_btn = ref(Node);
  /**
   * Made by the first init and kept; #showLayer takes it for granted, so init has to run before a
   * layer is drawn.
   */
  #list: XScrollView | null = null;
  #hub: ViewObject | null = null;
  #bossId = 0;
  /** As shown: one that could not be fetched can be asked for again. */
  #layer = 0;
  /** When the server can be asked again whether a boss is back. */
  #nextAsk = 0;

  override onLoad(): void {
    this.layers.chosen = this.onclickLayerBtn;
    const on = overallEventTarget.onFor(this);
    on('updateDayAlarmClock', this.#renew);
    on('BagItemChange', this.#showCounts);
    watchDots(this, () => this.layers.showDots());
    // The waiting time ticks down without any event, so it is polled.
    this.schedule(this.#showWait, 0.5);
  }

  init(hub: ViewObject, bossId = 0): void {
    this.#hub = hub;
    this.#list ??= new XScrollView(this.WildBossSV);
    const asked = sysData.sysWildBoss.getWildBossConfigById(bossId);
    if (bossId && !asked) CCLog('bossId不存在:', bossId);
    // An id of 0 or one missing from the table leaves the former boss selected, though he stays in
    // front only if the layer drawn next has him.
    if (asked) this.#bossId = bossId;
    const highest = Math.max(1, playerData.wildBossData.getMaxOpenLayer());
    // A known boss of layer 3 opens layer 3. Without one, the highest open layer is taken, and at
    // least 1. Before the feature opens it is layer 1 whatever was asked.
    const layer = this.#isOpen ? (asked?.layer ?? highest) : 1;
    void this.flushWildBossSV(layer, true);
  }

  /** The one in front. */
  get bossId(): number {
    return this.#bossId;
  }

  get #isOpen(): boolean {
    return sysData.sysFuncOpen.IsOpenFunction(Functions.WILD_BOSSES);
  }

  get #row(): WildBossRow | undefined {
    return sysData.sysWildBoss.getWildBossConfigById(this.#bossId);
  }

  // Layers

  onclickLayerBtn = (layer: number): void => {
    if (layer === this.#layer) return;
    // The first boss's condition stands for the whole layer.
    const [first] = sysData.sysWildBoss.getWildBossConfigByLayer(layer) ?? [];
    if (first && !checkMutilTask(first.open)) viewManage.showTips(first.wildBossUnlockText);
    else void this.flushWildBossSV(layer, false);
  };

  /** Without an answer all stays as it was. */
  async flushWildBossSV(layer: number, force: boolean): Promise<void> {
    // The first time, the layer is drawn at once from the table and what is already known, so that
    // the panel is not empty while it waits. Later the old layer stays until the answer is there.
    const isFirst = this.#layer === 0;
    if (isFirst) this.#showLayer(layer, force);
    if (!(await playerData.wildBossData.fetch([layer])) || !this.valid) return;
    this.#showLayer(layer, force);
  }

  #showLayer(layer: number, force: boolean): void {
    this.#layer = layer;
    this.layers.updateLayerBtnState(layer);
    const rows = sysData.sysWildBoss.getWildBossConfigByLayer(layer) ?? [];
    // Keeps the selected boss if he is on this layer, otherwise takes the first.
    const selected = rows.find(({ id }) => id === this.#bossId) ?? rows[0];
    if (!selected) return;
    // Has to come before the lines are made, because it sets the id from which isSelect is worked
    // out.
    this.updateWildBossInfo(selected.id, force);
    const lines = rows.map(row => this.#lineOf(row));
    this.#list!.showRows(lines, this.wildItemPrefab, WildBossMainItem, (item, line) =>
      item.init(line, this.cricelPointNode, this),
    );
  }

  #lineOf({ id, level, monsterId, banner }: WildBossRow) {
    return {
      id,
      lv: level,
      name: sysData.sysMonster.findMonsterById(monsterId)?.name ?? '',
      revive: playerData.wildBossData.serverBossMap.get(id)?.reviveTime ?? 0,
      isSelect: id === this.#bossId,
      banner,
    };
  }

  /**
   * The rows just switch their frames; nothing is fetched and the list is not built again.
   */
  selectBossBanner(bossId: number): void {
    for (const item of this.WildBossSV.node.getComponentsInChildren(WildBossMainItem)) item.select(bossId);
    this.updateWildBossInfo(bossId, false);
  }

  /** By the clock a boss is back. The server may say so a moment later, and is asked again until then. */
  dayAlarmClockHandler(): void {
    if (getSecond() < this.#nextAsk) return;
    // Blocks further calls while the request is under way, since several rows may call each
    // second. An answer at second 100 allows the next request at 102.
    this.#nextAsk = Number.POSITIVE_INFINITY;
    void this.flushWildBossSV(this.#layer, true).then(() => {
      this.#nextAsk = getSecond() + PAUSE;
    });
  }

  #renew = (): void => {
    // A hidden panel is not kept up to date; the hub calls init when its tab is shown again.
    if (this.node.activeInScene) void this.flushWildBossSV(this.#layer, true);
  };

  // The selected boss

  updateWildBossInfo(bossId: number, force: boolean): void {
    // Compared before the id is overwritten below. The same boss without force changes nothing,
    // and with force his texts and counts are renewed. Model and map are loaded again only for
    // another boss or while no model is there, so a routine reload does not make them flicker.
    const isOther = bossId !== this.#bossId;
    const isNew = isOther || this.bossModelParent.children.length === 0;
    if (!isOther && !force && !isNew) return;
    this.#bossId = bossId;
    // The id must be in the table, as the row is used unchecked from here on.
    const row = this.#row!;
    // Without news from the server the boss counts as not followed, with nobody counted.
    const { isSub = 0, count = 0 } = playerData.wildBossData.serverBossMap.get(bossId) ?? {};
    this.upperCount.text = String(count);
    this.upperLimit.text = `/${row.upperLimit}`;
    this.focus.checked = isSub === 1;
    this.focusGroup.active = this.#isOpen;
    this.upperGroup.active = this.#isOpen;
    this.bossName.text = `Lv.${row.level} ${sysData.sysMonster.findMonsterById(row.monsterId)?.name ?? ''}`;
    this.#showCounts();
    this.#showWait();
    showAwards(this.previewContent, row.ownerReward);
    if (!isNew) return;
    void updateWildBossModel(row.monsterId, this.bossModelParent);
    void this.#updateWildBossMap(row);
  }

  #showCounts = (): void => {
    const { wildBossOwnership, wildBossDamage } = sysData.sysWildBoss.wildBossMainConfig;
    const { owner, damage } = awardCounts();
    for (const [label, count] of [
      [this.ownerAwardCurCount, owner],
      [this.dmgAwardCurCount, damage],
    ] as const) {
      label.text = String(count);
      label.color = count === 0 ? NONE : SOME;
    }
    this.ownerAwardMaxCount.text = `/${wildBossOwnership}`;
    this.dmgAwardMaxCount.text = `/${wildBossDamage}`;
    // A further ownership is offered once none is left.
    this.adsBtn.active = this.#isOpen && owner === 0;
    this.adsNum.text = `(${this.#videosLeft}/${this.#videos})`;
  };

  async #updateWildBossMap({ id, showMap }: WildBossRow): Promise<void> {
    const { mapParent } = this;
    // Marks this load as the latest for the parent, so that a slower, earlier one can be told
    // apart when it arrives.
    const isWanted = beginLoad(mapParent);
    const prefab = await resources.load('prefab', DRD.map.path + showMap);
    if (prefab instanceof Error) {
      CCError(prefab.message, showMap);
      return;
    }
    // Choosing bosses quickly starts several loads; one that is no longer wanted is dropped here.
    if (mapParent.ending || !isWanted() || id !== this.#bossId) return;
    // The old map stays until the new one has loaded, and so also survives a failed load.
    mapParent.destroyAllChildren();
    const map = instanceOf(prefab);
    mapParent.addChild(map);
    map.addComponent(Widget, { top: 0 });
  }

  // Following

  onSubscribe = oneAtATime(async () => {
    // Held for the whole request, because another boss may be selected before the answer.
    const id = this.#bossId;
    // The toggle already shows what the player wants. The request takes the opposite number: to
    // follow, isSub is 1 and 0 is sent.
    const isSub = this.focus.checked ? 1 : 0;
    const result = await gameApi.bossApi.requestWildBossSubscribe(id, 1 - isSub);
    const entry = playerData.wildBossData.serverBossMap.get(id);
    // Stored only on success; after a refusal the toggle is set back from the unchanged entry.
    if (entry && outcomeOf(result) === 'done') entry.isSub = isSub;
    tellRed(RedPointType.wildBoss);
    // Meanwhile he may have chosen another one, or changed his mind.
    if (this.valid) this.focus.checked = this.#entry?.isSub === 1;
  });

  get #entry() {
    return playerData.wildBossData.serverBossMap.get(this.#bossId);
  }

  // Videos

  get #videos(): number {
    // A 0 in the table also counts as saying nothing.
    return sysData.sysWildBoss.wildBossMainConfig.wildBossAd || USUAL_VIDEOS;
  }

  get #videosLeft(): number {
    // With a limit of 2 and a counter of 1, one is left; a counter above the limit still gives 0.
    return Math.max(0, this.#videos - playerData.cycle.getCysNum(Day0_wildBossFirst));
  }

  onclickAd(): void {
    if (this.#videosLeft === 0) {
      viewManage.showTips('今日广告次数已用完');
      return;
    }
    watchVideo(VIDEO, async () => {
      const result = await gameApi.bossApi.wildBossAdItem();
      if (outcomeOf(result) !== 'done') CCError('bossApi.wildBossAdItem:', Day0_wildBossFirst);
      // Renewed after a failure as well, so the labels show the counts as they are now known.
      if (this.valid) this.#showCounts();
    });
  }

  // The way to the boss

  #showWait = (): void => {
    // Rounded up, so that the timer stays visible through the last part of a second: 0.3 shows as
    // 1.
    const left = Math.ceil(playerData.wildBossData.waitFor(this.#bossId));
    this.clgTimer.active = left > 0;
    this.clgNumber.text = timeConvert(left, false);
  };

  onclickPreview(): void {
    viewManage.open('view/wild_boss/preview', view => view.init(this.#bossId));
  }

  async onclickFight(): Promise<void> {
    const row = this.#row;
    if (!row) return;
    const left = playerData.wildBossData.waitFor(row.id);
    if (left > 0) {
      const { name = '' } = sysData.sysMonster.findMonsterById(row.monsterId) ?? {};
      viewManage.showTips(`${Math.floor(left)}s后可以挑战${name}`);
      return;
    }
    // With 2399 pieces he enters at once; from 2400 on he has to confirm first.
    if (playerData.holyEquipData.getAllHolyBagList().length < FULL_BAG) {
      await this.#enter(row);
      return;
    }
    viewManage.open(DRD.window.confirmwindow, view =>
      view.init(
        '当前神装背包快满了，进入副本后不会获得奖励，是否进入？',
        () => void this.#enter(row),
        '提示',
      ),
    );
  }

  async #enter(row: WildBossRow): Promise<void> {
    // Checked here, so that the direct way and the confirmed one both pass it.
    if (!checkMutilTask(row.open)) {
      viewManage.showTips(row.wildBossUnlockText);
      return;
    }
    // Given to enterBoss to call later, when this panel may be gone; otherwise the layer and the
    // dot are brought up to date.
    const left = () => {
      if (!this.valid) return;
      void this.flushWildBossSV(this.#layer, true);
      tellRed(RedPointType.wildBoss);
    };
    await enterBoss(row, this.#hub, left);
  }
}
