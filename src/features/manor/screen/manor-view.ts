/*
 * Runs the screen of the player's own manor: it fetches the record on start, draws it through
 * ManorField and turns touches into requests to manorData. Replies are stored by manorData before
 * anything moves on the screen, so animations only follow what is already true. Events from
 * pushes, the bag and the cards lead back to a redraw of the whole or of a part. The field must be
 * bound in onLoad before any draw, and the level shown last is remembered so that a rise is
 * celebrated once.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { flyItem } from '#features/home-park/fly-items';
import type { ManorInfo } from '#messages/records/manor';
import { audioManage } from '#state/audio-manage';
import { tellRed, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { HomeManorItem } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import {
  getLocalStorage,
  getNextSomeDay,
  getSecond,
  openHelpWindow,
  setLocalStorage,
  showCommonReward,
  showRedPoint,
} from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { QuantityItem } from '#ui/widgets/quantity-item';
import type { GroundItem } from '../field/ground-item';
import { ManorPropItem } from '../goods/manor-prop-item';
import { openManorShop } from '../goods/manor-shop-view';
import { openPlantView } from '../goods/open-choice';
import { GroundState, thiefAt } from '../manor';
import { openRepellInfoView } from '../thieves/open-thief';
import { StealTimeUpdateItem } from '../thieves/steal-time-update-item';
import { checkNewRecord } from './log-news';
import { ManorField, type ManorOwner } from './manor-field';
import { OneKeyButtons } from './one-key-buttons';
import { TimeUpdateItem } from './time-update-item';

const { Item_reap_1, Item_build } = HomeManorItem;
const { Item_seed_1, Item_seed_2, Item_seed_3, Item_manure_1, Item_manure_2 } = HomeManorItem;
/**
 * Paired by position with the item nodes in flushItems, so the order here must match theirs.
 */
const goods = [Item_seed_1, Item_seed_2, Item_seed_3, Item_manure_1, Item_manure_2];

/** Where the device keeps when the shop may call out its goods again. */
const CALLED = 'manor_shop_tips';
/** The player's own manor. */
export class ManorView extends FullScreenView implements ManorOwner {
  field = ref(ManorField);
  items = refs(ManorPropItem);
  currencies = refs(QuantityItem);
  timeUpdateItem = ref(TimeUpdateItem);
  stealTimeUpdateItem = ref(StealTimeUpdateItem);
  oneKey = ref(OneKeyButtons);
  recordBtn = ref(Node);
  card = ref(Node);
  /** The shop calls out its goods in one of two ways. */
  manorShopTips = refs(Node);
  limitShop = ref(Node);
  readonly isVisitor = false;
  /** The level that was shown last. */
  #currentLv = -1;
  /**
   * A visit asked for before this manor was ready; it waits here until start has the record.
   */
  #visit: { id: number; name: string } | null = null;

  /**
   * Read anew each time, because a fetch replaces the record with another object and a kept
   * reference would go stale.
   */
  get s_manorData(): ManorInfo | undefined {
    return playerData.manorData.record;
  }

  override onLoad(): void {
    this.field.init(this);
    this.oneKey.init(this);
    // Position 1 has to stay the reaped goods: iconMv lets the harvest fly to that counter.
    for (const [i, item] of [Item_build, Item_reap_1].entries()) this.currencies[i]!.init(item, false);
    this.timeUpdateItem.node.active = false;
    this.card.active = this.limitShop.active = !playerData.isReview;
    const on = overallEventTarget.onFor(this);
    on('ManorPlunderSuccess', rewards => {
      this.#show();
      showCommonReward(rewards);
    });
    on('ManorPlunderFail', () => this.#show());
    on('ManorReapNotify', () => this.#show());
    on('CycleTimeChange', () => this.field.flushBuild());
    on('updateDayAlarmClock', () => void playerData.manorData.fetch());
    // flushItems is an arrow function held in a field, so it keeps its this when handed over like
    // this.
    on('BagItemChange', () => this.scheduleOnce(this.flushItems));
    on('UpdateActivityRecharge', () => this.#show());
    watchDots(this, this.#showDots);
  }

  override async start(): Promise<void> {
    // Without a record there is nothing to draw, so the view closes itself again.
    if (!(await playerData.manorData.fetch(true))) {
      this.close();
      return;
    }
    if (!this.valid) return;
    // Takes the level the player came with as already shown. Up to here it is -1, which keeps
    // #celebrateLevel silent even if an event draws the view early.
    this.#currentLv = this.s_manorData?.lv ?? 1;
    this.#show();
    this.timeUpdateItem.flush();
    // A visit that was requested during the fetch opens now, on top of a manor that has been
    // drawn.
    if (this.#visit) this.#openVisit();
    this.#showManorShopTips();
    const isNew = await checkNewRecord();
    // The log is a second request, so the view may be gone by the time it answers.
    if (this.valid) showRedPoint(this.recordBtn, isNew);
  }

  /** The state has come anew. */
  override refresh = (): void => {
    // Before the first record start is still on its way and will do the drawing.
    if (!this.s_manorData) return;
    this.#show();
    this.timeUpdateItem.flush();
  };

  /**
   * False means either that the server gave no answer or that the view was closed meanwhile; in
   * both cases nothing has been redrawn.
   */
  async flushManorView(): Promise<boolean> {
    const isKnown = await playerData.manorData.fetch();
    if (!isKnown || !this.valid) return false;
    this.#show();
    tellRed(RedPointType.home);
    return true;
  }

  #show(): void {
    this.field.flush();
    this.#celebrateLevel();
    this.flushItems();
    this.oneKey.checkOneKeyBtnStatus();
    this.stealTimeUpdateItem.init();
  }

  /** The score that a new level brings rises for all to see. */
  #celebrateLevel(): void {
    const { lv = 1 } = this.s_manorData ?? {};
    // From level 4 to level 5 this passes once and takes the score of row 4, the fifth. Later
    // calls with level 5 stop here, so the score does not rise twice.
    if (this.#currentLv < 0 || lv <= this.#currentLv) return;
    this.#currentLv = lv;
    playerData.attr.addOrreduce(sysData.sysHome.homeManorlvRefs[lv - 1]?.ComatRef ?? 0);
  }

  flushItems = (): void => {
    for (const [i, itemId] of goods.entries())
      this.items[i]!.init({ itemId, amount: playerData.bag.getAmount(itemId) });
  };

  #showDots = (): void => {
    this.field.flushGround();
    this.field.flushBuild();
    showRedPoint(this.card, sysData.sysHome.checkManorPowerCardRedPoint());
  };

  // The field

  touched(ground: GroundItem): Promise<void> | void {
    // Only reaping returns a promise that the caller can wait for. Seeding starts later, from the
    // choice in the plant view, and a plot in any other state does not react.
    const { ready, growing, mature, stealing } = GroundState;
    const cell = ground.getManorCell();
    if (ground.state === ready) openPlantView(seed => this.#seed(ground, seed));
    else if (ground.state === growing) this.openGroundInfoView(ground);
    else if (ground.state === mature) return this.#reap(ground);
    else if (ground.state === stealing && cell) openRepellInfoView(this, thiefAt(cell));
    return undefined;
  }

  async #seed(ground: GroundItem, seed: number): Promise<void> {
    // The cell is stored and the seeds are paid before the animation begins. The buttons are
    // checked when it calls back, and a ground that has gone in the meantime plays nothing.
    if ((await playerData.manorData.seed(ground.cellId, seed)) && ground.valid)
      ground.playSowingAnimation(() => this.oneKey.checkOneKeyBtnStatus());
  }

  async #reap(ground: GroundItem): Promise<void> {
    // An empty list of rewards is still truthy, so a successful harvest that brought nothing is
    // shown too; only undefined means failure.
    if ((await playerData.manorData.reap(ground.cellId)) && ground.valid) this.showHarvest([ground.cellId]);
  }

  /** All of it is stored already; the level follows once it has been brought in. */
  showHarvest(plots: readonly number[]): void {
    void audioManage.playOneShot('sound/sound_3');
    for (const plot of plots) {
      // Plot ids count from 1, so plot 7 is the ground at position 6.
      const ground = this.field.grounds[plot - 1]!;
      ground.openReapingTimer(() => this.#broughtIn(ground));
    }
    // Checked at once as the reaping begins, and again for each ground when its crop has been
    // brought in.
    this.oneKey.checkOneKeyBtnStatus();
  }

  #broughtIn(ground: GroundItem): void {
    this.iconMv(ground);
    // When several plots are reaped together, the first to finish celebrates the new level and the
    // others find it already shown.
    this.#celebrateLevel();
    this.field.flushLevel();
    this.field.flushBuild();
    this.oneKey.checkOneKeyBtnStatus();
  }

  /** What was reaped flies to its counter. */
  iconMv(ground: GroundItem): void {
    flyItem(Item_reap_1, ground.node, this.currencies[1]!.node, this.node);
  }

  openGroundInfoView(ground: GroundItem): void {
    this.viewManage.open('view/home/park/manor/ground_info_view', view => view.init(this, ground));
  }

  onclickOpenBuild(id: number): void {
    this.viewManage.open('view/home/park/manor/build_view', view => view.init(this, id));
  }

  // Others' manors

  /** Also before this one is there. */
  visitOtherManor(id: number, name = ''): void {
    this.#visit = { id, name };
    // A record may be left from the login while start is still fetching, so the record alone is
    // not enough. The level rises above 0 only once start has its answer, and until then start
    // opens the visit.
    if (this.s_manorData && this.#currentLv > 0) this.#openVisit();
  }

  #openVisit(): void {
    const visit = this.#visit;
    // Cleared before opening, so that one request leads to one view.
    this.#visit = null;
    if (!visit) return;
    this.viewManage.open('view/home/park/manor/visitor_manor_view', view =>
      view.init(visit.id, this, visit.name),
    );
  }

  // What stands around

  onclickFriends(): void {
    this.viewManage.open('view/home/park/manor/manor_friend_view', view => view.init(this));
  }

  onclickRecord(): void {
    // The dot goes out at the touch; the time of reading is stored by the log view once the log
    // has arrived.
    showRedPoint(this.recordBtn, false);
    this.viewManage.open('view/home/park/manor/manor_log_view');
  }

  onclickShop(): void {
    openManorShop();
  }

  onclickCard(): void {
    playerData.activityRechargeData.openCardView(Functions.MANOR);
  }

  onclickLimitShop(): void {
    this.viewManage.open(DRD.viewObject.shopLimitbuyView, view => {
      view.type = _ShopType.SX;
      view.init();
    });
  }

  /** Once a day it calls out one kind of its goods for some seconds. */
  #showManorShopTips(): void {
    for (const tips of this.manorShopTips) tips.active = false;
    // On a device that has stored nothing yet the value counts as 0, and the shop calls.
    if (getSecond() < Number(getLocalStorage(CALLED) || 0)) return;
    // Each node has the same chance: with two of them, a random 0.7 gives 1.4 and so position 1.
    const tips = this.manorShopTips[Math.floor(Math.random() * this.manorShopTips.length)]!;
    tips.active = true;
    this.scheduleOnce(() => {
      tips.active = false;
    }, sysData.sysHome.homeConfigRef.shopShowIconTime);
    // Stored as soon as the call begins, so leaving the view early does not bring it back on the
    // next visit.
    setLocalStorage(CALLED, String(getNextSomeDay(1)));
  }

  onclickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.manor);
  }
}
