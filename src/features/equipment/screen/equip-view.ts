/*
 * Draws the hero's equipment, stats, box and entrances on the home screen and keeps them current.
 * `onLoad` ties game events to small refresh methods, `start` draws everything once through
 * `init`, and from then on each event redraws only what it touches. Taps arrive at
 * `onclickButton`, which opens boxes through the inherited `openBox`, switches the automatic run
 * or leads to another feature. Changes that may touch many dots go through `updateReds`, which
 * gathers them into one later pass. `openType`, `_inOpenningBox` and `nextOpenBox` are shared with
 * the base class and decide what a tap on the box may do.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { EquipRecord } from '#messages/records/equipment';
import { cvSdk } from '#startup/platform/cv-sdk';
import { strongest } from '#state/dots';
import { DRD } from '#state/drd';
import type { EventPayloads, RedPointNotice } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { AttrNames } from '#state/public-def/attributes';
import { EquipButton, Functions } from '#state/public-def/functions';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import { BoxUpgradeRed, RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { loadUIRole, revealNum, setSprite, showDot, showPropSourceView, showRedPoint } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { showItemInfo } from '#ui/widgets/item-info';
import { AutoRun } from '../auto/auto-run';
import { equipJudgment, equipJudgmentNew } from '../auto/judgement';
import { EquipItem } from '../equip-item';
import { USUAL_BOX } from '../sys-equip';
import { BoxOpening } from './box-opening';
import { Entrance } from './entrance';
import { requestOfflineBox } from './time-away';
import { ways } from './ways';

const { ItemIdBox, ItemIdCoin } = ItemIdStatic;

/** With so few boxes left, the fund that brings more is offered. */
const FEW_BOXES = 10;

/** The hero between his equipment, over the box. Part of the home screen. */
export class EquipView extends BoxOpening {
  /** The one that was loaded last. */
  static instance: EquipView | null = null;

  /** A place for each part. */
  pos = refs(EquipItem);
  hero = ref(Node);
  /** What he is worth: attack, life and defence. */
  stats = refs(Label);
  /** All ways to the neighbouring features. */
  entrances = refs(Entrance);
  /** Those that don't stand around the hero, the panel in which they lie, and its button. */
  others = refs(Entrance);
  extendcontent = ref(Node);
  extendButton = ref(Node);
  /**
   * `LuckyBox` reads whether this is active to choose its height: 400 when it is, 496 when not.
   */
  boxButton = ref(Node);
  /** By the look that the player has chosen for his boxes. */
  boxPicture = ref(Sprite);
  readonly equipJudgment = equipJudgment;
  readonly equipJudgmentNew = equipJudgmentNew;
  /**
   * Built while the fields are still being set up: those above exist already, but the arrow
   * handlers below do not, so the constructor of `AutoRun` must not call them.
   */
  readonly autoRun = new AutoRun(this);

  override onLoad(): void {
    EquipView.instance = this;
    const on = overallEventTarget.onFor(this);
    on('BagItemChange', this.bagItemChange);
    on('EquipChange', this.equipChange);
    on('BoxUpgrades', this.initBoxNum);
    for (const event of ['ChangeFuncIcon', 'TaskUpdate', 'MainTaskFinish', 'updateDayAlarmClock'] as const)
      on(event, this.updateFuncIcon);
    on('UpdateFuncEntranceRed', this.updateFuncEntranceRed);
    on('SkillChangeIcon', this.changeFuncIcon);
    on('BagItemChangeUpdateRed', this.updateReds);
    on('UpdateRedPoint', this.updateRedPoint);
    // Wrapped in an arrow because `#fold` is an ordinary method; the other handlers are arrow
    // fields and carry their own `this`.
    on('ViewObjectShow', () => this.#fold());
    on('CareerChangeSuccessCallBack', this.careerChanged);
    on('SkinSetChange', this.showHero);
    on('BoxSkinSetChange', this.showBoxLook);
    on('unlockBox', this.setAutoRed);
    on('EquipUpgradeLvChange', this.initEquip);
    on('AttrChange', this.initStats);
  }

  override start(): void {
    this.init();
    // Not awaited, so the automatic run goes on without waiting for this request.
    void requestOfflineBox(this);
    this.autoRun.goOn();
  }

  override onDestroy(): void {
    // A newer view may have put itself here before this one is destroyed. Clearing without the
    // check would take that one away from `LuckyBox`, which reads `instance`.
    if (EquipView.instance === this) EquipView.instance = null;
  }

  init(): void {
    sysData.sysEquip.initAutoNumRed();
    this.extendcontent.active = false;
    // Also fills in the number of waiting drops, through `showWaiting`.
    this.initBosAni();
    this.initBoxNum();
    this.showBoxLook();
    this.initEquip();
    this.showHero();
    this.initStats();
    this.updateFuncIcon();
  }

  /** Only the home screen is to be seen. */
  isOnTop(): boolean {
    // Something lies over the home screen from a count of 2 on.
    return viewManage.getViewCount() <= 1;
  }

  // Buttons

  /** `code` is an `EquipButton`. */
  onclickButton(_event: unknown, code: string): void {
    // Buttons with an action of their own come first, and the rest are looked up in `ways`. A code
    // that is no number becomes NaN, matches nothing and has no effect.
    const button = Number(code) as EquipButton;
    if (button === EquipButton.DrawEquip) this.#tapBox();
    else if (button === EquipButton.SetAuto) this.#switchAuto();
    else if (button === EquipButton.Item) {
      showItemInfo({ itemId: ItemIdBox, amount: playerData.bag.getAmount(ItemIdBox) });
    } else if (button === EquipButton.Stats) {
      viewManage.open(DRD.viewObject.equipStats);
    } else if (button === EquipButton.Other) viewManage.showTips('敬请期待!');
    else if (button === EquipButton.change) viewManage.showTips('敬请期待');
    else if (ways[button]) {
      this.extendcontent.active = false;
      sysData.sysFuncOpen.goHome(ways[button]);
    }
  }

  /** A fight or a view has begun: the panel would only lie over it. */
  #fold(): void {
    this.extendcontent.active = false;
  }

  onclickExtend(): void {
    this.extendcontent.active = !this.extendcontent.active;
  }

  /**
   * Unfolds the panel if the entrance lies in it and folds it if the entrance stands outside.
   * Without a matching entrance the panel stays as it was and the result is null.
   */
  override showEntrance(functionId: number): Node | null {
    const entrance = this.entrances.find(({ button }) => ways[button as EquipButton] === functionId);
    if (!entrance) return null;
    this.extendcontent.active = this.others.includes(entrance);
    return entrance.node;
  }

  #tapBox(): void {
    const { bag, equip, role } = playerData;
    const waiting = equip.getEquipSlot0().length;
    // Comes before the checks below, so even a tap that opens nothing is reported while slot 1 is
    // empty.
    if (equip.getEquipSlot1().length === 0) {
      cvSdk.reportEvent('open_box', { isnew: playerData.isnew, server_id: playerData.currentArea?.serverId });
    }
    // While boxes open by themselves, a tap never opens one directly. It shows a waiting drop if
    // the box is ready, and otherwise leaves a mark in `nextOpenBox`, which the next `openBox`
    // clears.
    if (role.getAutoData().autoType) {
      if (waiting > 0 && this.openType) this.toequipPopAny();
      else this.nextOpenBox = true;
      return;
    }
    if (!this.openType) return;
    const boxes = bag.getAmount(ItemIdBox);
    // A waiting drop is enough even with 0 boxes: `openBox` then shows that drop and returns
    // before it sends a request.
    if (waiting > 0 || boxes > 0) this.openBox(1);
    else showPropSourceView(ItemIdBox);
    // Uses the count from before this tap: 10 boxes bring the check, 11 do not, although one of
    // them is just being opened. It also runs after the source view for 0 boxes.
    if (boxes <= FEW_BOXES) playerData.activityRechargeData.checkShowBoxFund();
  }

  #switchAuto(): void {
    if (playerData.role.getAutoData().autoType) {
      this.autoRun.stop();
      viewManage.showTips('自动关闭成功');
      return;
    }
    // Stopping is possible at any time, but the settings don't open while a request runs or a drop
    // is on its way.
    if (this._inOpenningBox) return;
    viewManage.shortLoad('view/equip/equip_auto', view => {
      // Set before `show` and `initUi`, so that neither runs on a view without its `equipView`.
      view.equipView = this;
      view.show();
      view.initUi();
    });
  }

  // What is worn

  initEquip = (): void => {
    const { equip } = playerData;
    for (const place of this.pos) {
      place.selectCallBack = showPiece;
      const worn = equip.getBuyType(place.part);
      // An empty place needs its own call, or it would keep showing the piece drawn there before.
      if (worn) place.init(worn, null, true);
      else place.setNoneLevel();
    }
    this.updateSlotReds();
  };

  equipChange = ({ id, slotnum }: EventPayloads['EquipChange'][0]): void => {
    const worn = playerData.equip.findById(id);
    const place = this.pos.find(({ part }) => part === slotnum);
    // If the piece is gone or no place has this slot number, nothing is redrawn, not even the
    // dots.
    if (!worn || !place) return;
    place.init(worn, null, true);
    place.playAni();
    this.showHero();
    // The change may have settled a waiting drop. At a count of 0 this also hides the drop and
    // clears `lucky_box_record`.
    this.showWaiting();
    this.updateSlotReds();
  };

  /** Each career has weapons of its own. */
  careerChanged = (): void => {
    this.showHero();
    this.initEquip();
  };

  showHero = (): void => {
    const { roleType = 0, equipSkinSet } = playerData.role._roleData;
    void loadUIRole(playerData.getNewModel(roleType, equipSkinSet), this.hero);
  };

  initStats = (): void => {
    // The labels in `stats` must stand in the order of these names: index 0 attack, 1 life, 2
    // defence. With fewer than three labels the assignment throws; a missing attribute is shown as
    // 0.
    const attr = playerData.getAttr();
    for (const [i, name] of (['fin_atk', 'fin_hp', 'fin_def'] as const).entries())
      this.stats[i]!.text = revealNum(AttrNames[name], attr[name] ?? 0);
  };

  // Boxes

  showBoxLook = (): void => {
    // `||` and not `??`, so that an id of 0 also leads to the usual box. If the row is missing,
    // the present picture stays.
    const look = playerData.role.getSkillIdByType(SkinType.box) || USUAL_BOX;
    const row = sysData.sysSet.getDressSumById(look);
    if (row) void setSprite(this.boxPicture, DRD.icon.itemPath + row.icon);
  };

  initBoxNum = (): void => {
    const { bag, role } = playerData;
    this.boxnum.text = `开箱 x${bag.getAmount(ItemIdBox)}`;
    if (this.boxlv) this.boxlv.text = `箱子 Lv.${role.boxLevel}`;
    this.setBoxTittleRed();
  };

  bagItemChange = ({ id }: EventPayloads['BagItemChange'][0]): void => {
    if (id === ItemIdBox) this.initBoxNum();
    // Money comes in many small sums.
    else if (id === ItemIdCoin) this.scheduleOnce(this.setBoxTittleRed, 1);
    else this.setAutoRed();
    // Checked apart from the chain above, since a gem has already gone through its last branch and
    // still needs the dots on the places.
    if (sysData.sysItem.getItemCfg(id)?.type === ItemType.ItemTypeEquipGem) this.updateSlotReds();
  };

  // Red points and entrances

  setAutoRed = (): void => {
    const { autonumred } = sysData.sysEquip;
    // Only an explicit `false` shows the button's mark. While `autonumred` is missing, the
    // comparison fails and the mark stays hidden.
    if (this.auto_btn) this.auto_btn.active = autonumred?.bool === false;
  };

  setBoxTittleRed = (): void => {
    const isOpen = sysData.sysFuncOpen.IsOpenFunction(Functions.BOX_LEVEL);
    const isRed = isOpen && playerData.role.isRedTitle() !== BoxUpgradeRed.False;
    showRedPoint(this.boxlv?.node.parent, isRed);
  };

  /** Gems that fit a worn piece. */
  updateSlotReds = (): void => {
    const { equip, equipUpgrades } = playerData;
    for (const place of this.pos) {
      const { part } = place;
      // A place without a worn piece gets no dot, whatever gems the player owns.
      showDot(place.node, equip.usedType(part) && equipUpgrades.hasGemRed(part));
    }
  };

  /** In the next frame: several news mostly come together. */
  updateReds = (): void => this.scheduleOnce(this.#updateAllReds);

  #updateAllReds = (): void => {
    this.setAutoRed();
    this.setBoxTittleRed();
    this.updateSlotReds();
    this.#updateEntranceReds();
  };

  #updateEntranceReds(): void {
    // Each entrance is asked once, and the results are kept, so the button of the panel can sum up
    // `others` without running the checks a second time.
    const dots = new Map(this.entrances.map(entrance => [entrance, entrance.updateRed()]));
    showDot(this.extendButton, strongest(this.others.map(entrance => dots.get(entrance) ?? false)));
  }

  updateRedPoint = ({ type }: RedPointNotice): void => {
    // Types not named here are ignored. The first two redraw only their own dots, while the skill
    // and home types end in the full pass.
    if (type === RedPointType.equip) this.updateSlotReds();
    else if (type === RedPointType.box) this.setBoxTittleRed();
    else if (type === RedPointType.skill) this.updateFuncEntranceRed(EquipButton.Skill);
    else if (type === RedPointType.homeEnter) this.updateReds();
  };

  updateFuncEntranceRed = (button: EquipButton): void => {
    // One match refreshes all dots and not just its own, because the panel's button depends on
    // several entrances.
    if (this.entrances.some(entrance => entrance.button === button)) this.updateReds();
  };

  changeFuncIcon = (button: EquipButton): void => {
    // Redraws the picture only; the dots are left alone, unlike in `updateFuncIcon`.
    this.entrances.find(entrance => entrance.button === button)?.changeFuncIcon();
  };

  updateFuncIcon = (): void => {
    // Settles at once which entrances are visible and open; their dots follow in the later pass.
    for (const entrance of this.entrances) entrance.changeFuncIcon();
    this.updateReds();
  };
}

/**
 * Needs nothing from the view, so all places can share it as their callback.
 */
function showPiece(equip: EquipRecord): void {
  viewManage.open(DRD.viewObject.equipPopView, view => view.init(equip));
}
