import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Toggle } from '#engine/ui/toggle';
import { GuideGetSkill1, GuideGetYs1 } from '#features/guide/guide-first-draw';
import { guideMask, pointAt } from '#features/guide/guide-mask';
import type { ItemChange } from '#messages/records/item-change';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { loadUItModelByPet, setSprite, showRedPoint } from '#state/utils';
import { PET_POOL } from '#ui/home/info/weak-guides';
import { PrizeCard } from '#ui/kit/prize-card';
import { viewManage } from '#ui/views/view-manage';
import { QuantityItem } from '#ui/widgets/quantity-item';
import type { DrawType } from '../sys-shop';
import { drawKinds } from './draw';
import { DrawButtons } from './draw-buttons';

/** Weak guides that end at a draw, by its type. */
const weakGuides: Record<DrawType, number> = { 1: 4, 2: 10 };

/** Better ones are grown, not drawn. */
const BEST_PET = 6;

/** One type of draws: how far the player is with it, and the ways to draw. */
export class DrawPanel extends Component {
  /** Set in the markup: 1 for skills, 2 for pets. */
  type: DrawType = 1;
  prize = ref(PrizeCard);
  /** Holds the model of a pet. */
  model = ref(Node);
  level = ref(Label);
  exp = ref(ProgressBar);
  expLabel = ref(Label);
  buttons = ref(DrawButtons);
  /** Covers the panel until its function opens. */
  mask = ref(Node);
  maskLabel = ref(Label);

  init(): void {
    const { sysShop, sysFuncOpen } = sysData;
    const kind = drawKinds[this.type];
    const { [kind.level]: level = 1, [kind.experience]: exp = 0 } = playerData.role._roleData;
    const needed = sysShop.getProbabilityRef(this.type, level)?.extractLevelupTimes ?? 0;
    const isMax = level === sysShop.getMaxLv(this.type);
    this.level.text = `lv.${level}`;
    this.expLabel.text = isMax ? 'MAX' : `${exp}/${needed}`;
    this.exp.progress = isMax ? 1 : exp / needed;
    this.mask.active = !sysFuncOpen.IsOpenFunction(kind.functionId);
    this.maskLabel.text = sysFuncOpen.getFuncOpenCfg(kind.functionId)?.openTips ?? '';
    this.#showPrize();
    this.buttons.type = this.type;
    this.buttons.initLayout();
  }

  /** Over the altar hovers one of the best skills, or stands one of the best pets. */
  #showPrize(): void {
    const { prize, model, type } = this;
    const { sysSkill, sysPet } = sysData;
    prize.node.active = type === 1;
    if (type === 2) {
      const pet = sysPet.petQualityMap.get(BEST_PET)?.at(-1);
      if (pet && model.children.length === 0) void loadUItModelByPet(pet.id, model);
      return;
    }
    const own = sysSkill.skilllist.filter(row => row.item && sysSkill.isOwnCareer(row));
    const [best] = own.sort((a, b) => (b.equipQualityId ?? 0) - (a.equipQualityId ?? 0));
    if (!best) return;
    prize.label.text = best.name;
    prize.quality = best.equipQualityId ?? 1;
    void setSprite(prize.icon, DRD.icon.skillicon + best.icon);
  }

  onclickOdds(): void {
    this.buttons.tapped();
    const { type } = this;
    const level = playerData.role._roleData[drawKinds[type].level] ?? 1;
    viewManage.open(DRD.viewObject.shop_lvtpis, view => view.init(type, level));
  }
}

/** The page of the shop on which skills and pets are drawn. */
export class SummonView extends Component {
  quantity = refs(QuantityItem);
  toggles = refs(Toggle);
  panels = refs(DrawPanel);
  #type: DrawType = 1;

  override onLoad(): void {
    overallEventTarget.on('ShopLookAdsRef', this.updateData, this);
    watchDots(this, () => this.init(), [RedPointType.shop]);
    watchDots(this, this.#showDots);
    // With a new day come new ads.
    overallEventTarget.on('updateDayAlarmClock', this.init, this);
    for (const panel of this.panels) {
      panel.buttons.drawn = rewards => this.openReward(panel.type, rewards);
      panel.buttons.tapped = () => this.#endGuides();
      const guide = this.#guides[panel.type];
      if (guide) guide.nodeLight = panel.buttons.small;
    }
  }

  override onEnable(): void {
    this.init();
    const isLed = playerData.guideSummonType === PET_POOL;
    // Once: from then on the page stays as the player leaves it.
    playerData.guideSummonType = 0;
    this.choose(isLed ? 2 : this.#type);
    this.scheduleOnce(() => this.guideMask());
  }

  init(): void {
    const { ItemIdGold, ItemIdExtractPet, ItemIdExtractSkill } = ItemIdStatic;
    for (const [i, itemId] of [ItemIdGold, ItemIdExtractPet, ItemIdExtractSkill].entries())
      this.quantity[i]?.init(itemId);
    for (const panel of this.panels) panel.init();
    this.#showDots();
  }

  #showDots = (): void => {
    for (const [i, { type }] of this.panels.entries())
      showRedPoint(this.toggles[i]!.node, sysData.sysShop.isDrawRed(type));
  };

  /** Shows one type of draws. */
  choose(type: DrawType): void {
    this.#type = type;
    this.toggles[type - 1]!.checked = true;
  }

  onclickType(_event: unknown, data: string): void {
    this.#endGuides();
    this.choose(data === '2' ? 2 : 1);
  }

  /** Shows what was drawn. */
  openReward(type: DrawType, rewards: readonly ItemChange[]): void {
    viewManage.open(DRD.viewObject.shopReward, view => view.init(type, rewards));
  }

  updateData({
    id,
    rewards,
    isRewardView,
  }: {
    id: number;
    rewards: readonly ItemChange[];
    isRewardView: boolean;
  }): void {
    if (!isRewardView) this.openReward(id as DrawType, rewards);
  }

  /** Points at the greatest draw that the tickets suffice for. */
  guideMask(): void {
    const panel = this.panels.find(({ type }) => weakGuides[type] === playerData.curGuideId);
    if (!panel || guideMask()?.isGuide) return;
    const { large, small } = panel.buttons;
    const tapped = () => {
      playerData.curGuideId = 0;
    };
    pointAt(sysData.sysShop.hasManyTickets(panel.type) ? large : small, { force: false, tapped });
  }

  get #guides() {
    return { 1: this.getComponent(GuideGetSkill1), 2: this.getComponent(GuideGetYs1) };
  }

  #endGuides(): void {
    for (const guide of Object.values(this.#guides)) guide?.nextGuide();
  }
}
