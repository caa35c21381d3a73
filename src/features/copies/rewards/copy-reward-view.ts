import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { pointAt } from '#features/guide/guide-mask';
import type { FighterRecord } from '#messages/records/fight-record';
import type { TeamMemberInfo } from '#messages/records/team';
import { formatMinute } from '#startup/c-util';
import { gameApi, outcomeOf } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';
import { Functions, GuideType } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { pick, showCommonReward } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { QuantityItem } from '#ui/widgets/quantity-item';
import type { CopyEndReply } from '../copy-api';
import type { CopyRow } from '../rows';
import { gradeName } from './grades';
import { RewardCard } from './reward-card';
import { rewardList } from './reward-list';

/** Seconds until a free card turns by itself. */
const PATIENCE = 10;
const CLOSE_HINT = '点击空白处关闭';
/** Seconds in which the grade comes down. */
const STAMP = 0.25;
const PERCENT = 1000;

/** The texts and frames of the guide. */
const SECOND_CARD = { desId: 3, rectId: 2 };

/** The screen of a team's copy; the podium takes its place for a while. */
export interface TeamScreen {
  readonly node: Node;
}

/** Of the members of the team. */
interface Podium extends ViewObject {
  initData(
    fightList: readonly FighterRecord[],
    data: CopyEndReply,
    memberList: readonly TeamMemberInfo[],
    screen: TeamScreen | null,
  ): void;
}

const hasMonthCard = (): boolean => playerData.activityRechargeData.hasCard(PRIVILEGE_CARD_ID.MONTH_CARD);

/** After a fight that pays bonus cards: one is free, a second one can be bought. All is stored already. */
export class CopyRewardView extends ViewObject {
  quantity = ref(QuantityItem);
  /** The grade. */
  score = ref(Label);
  addReward = ref(Label);
  /** What the second card costs; `descNode` and `costNode` are hidden while it is free. */
  desc = ref(Label);
  icon = ref(Sprite);
  costNode = ref(Node);
  descNode = ref(Node);
  free_txt = ref(Label);
  timeTxt = ref(Label);
  time = ref(Label);
  cards1 = refs(RewardCard);
  cards2 = refs(RewardCard);
  /** Leads to the month card, which nobody sees while the game is under review. */
  monthCardBtn = ref(Node);
  /** Around the cards that can be bought. */
  rect_node = ref(Node);

  isNewLv = false;
  isBuy = false;
  /** 1 once the free card lies open, and once the player has tried to buy one. */
  type: 0 | 1 = 0;
  type2: 0 | 1 = 0;
  data: CopyEndReply = {};
  dTime = PATIENCE;
  __copyRef: CopyRow | null = null;
  fightList: readonly FighterRecord[] = [];
  memberList: readonly TeamMemberInfo[] = [];
  copyTeamView: TeamScreen | null = null;
  #buying: Promise<void> | null = null;
  /** The second card, until it is known whether it was bought. */
  #asked: RewardCard | null = null;

  override getViewName(): string {
    return 'CopyRewardView';
  }

  override onLoad(): void {
    this.monthCardBtn.active = !playerData.isReview;
    overallEventTarget.on('UpdateActivityRecharge', this.updateMonthCardState, this);
    overallEventTarget.on('RewardCardPlayFinish', this.intoNextGuide, this);
    for (const card of this.cards1) card.onopenCB = () => this.openCard1(card);
    for (const card of this.cards2) card.onopenCB = () => this.openCard2(card);
    this.quantity.init(ItemIdStatic.ItemIdGold);
  }

  override start(): void {
    const { node } = this.score;
    void audioManage.playOneShot('sound/sound_3');
    node.setScale(3, 3);
    tween(node).to(STAMP, { scale: 1 }).start();
    this.intoGuide();
  }

  /** After a team's fight with those who took part; their `fightScore` is the damage. */
  init(
    reply: CopyEndReply,
    copy: CopyRow,
    teamView: TeamScreen | null = null,
    fightList: readonly FighterRecord[] = [],
    memberList: readonly TeamMemberInfo[] = [],
  ): void {
    this.data = reply;
    this.__copyRef = copy;
    this.copyTeamView = teamView;
    this.fightList = fightList;
    this.memberList = memberList;
    this.score.text = gradeName(reply.scoreLevel);
    // A sweep takes no time.
    this.timeTxt.node.active = false;
    this.addReward.text = `奖励额外增加+${Math.floor(reply.baseAdd ?? 0) / PERCENT}%`;
    this.updateMonthCardState();
  }

  /** Seconds left of the fight, and those it might have lasted. */
  initTime(left: number, limit: number, isNewLevel = false): void {
    this.isNewLv = isNewLevel;
    this.timeTxt.node.active = true;
    this.timeTxt.text = `通关时间：${formatMinute(Math.floor(limit) - Math.floor(left))}`;
  }

  updateMonthCardState(): void {
    const isFree = hasMonthCard();
    const [itemId, amount] = this.__copyRef?.additionalConsumption ?? [];
    const hasPrice = !isFree && !!itemId;
    this.costNode.active = hasPrice;
    this.descNode.active = hasPrice;
    this.free_txt.node.active = isFree;
    if (!hasPrice) return;
    this.desc.text = `${amount}可额外翻牌1次`;
    setItemIcon(this.icon, itemId);
  }

  override update(dt: number): void {
    if (this.type !== 0) return;
    this.dTime -= dt;
    if (this.dTime > 0) this.time.text = `${Math.floor(this.dTime)}秒后自动选择`;
    else this.openCard1(pick(this.cards1)!);
  }

  openCard1(card: RewardCard): void {
    if (this.type !== 0) return;
    const { guideMask } = this.viewManage;
    if (guideMask?.isGuide) guideMask.close();
    this.type = 1;
    this.time.text = CLOSE_HINT;
    card.setItems(this.data);
  }

  async openCard2(card: RewardCard): Promise<void> {
    if (this.type2 !== 0) return;
    this.type2 = 1;
    if (!hasMonthCard() && !this.#canPay()) return;
    this.#asked = card;
    await this.#buy();
  }

  #buy(): Promise<void> {
    this.#buying = this.#askForSecond();
    return this.#buying;
  }

  async #askForSecond(): Promise<void> {
    const outcome = outcomeOf(await gameApi.copyApi.copyBuyReward());
    this.#buying = null;
    const card = this.#asked;
    if (outcome === 'unknown' || !card || !this.valid) return;
    this.#asked = null;
    if (outcome === 'refused') return;
    this.isBuy = true;
    card.setItems1(this.data);
  }

  /** The answer may have been lost. Nobody pays twice for the card, so the player can ask again. */
  override refresh(): void {
    if (this.#asked) void this.#buy();
  }

  #canPay(): boolean {
    const [itemId, amount = 0] = this.__copyRef?.additionalConsumption ?? [];
    if (!itemId) return false;
    if (playerData.bag.getAmount(itemId) >= amount) return true;
    this.viewManage.showTips(`没有足够的${sysData.sysItem.getItemCfg(itemId)?.name}`);
    return false;
  }

  /** Nothing before a free card is open. Who has a month card gets the second one first. */
  override close(): void {
    if (this.type === 0) return;
    // The list tells of the second card as well, which may still be on its way.
    if (this.#buying) void this.#buying.then(() => this.valid && this.close());
    else if (hasMonthCard() && this.type2 === 0) void this.openCard2(pick(this.cards2)!);
    else if (this.__copyRef?.id === FubenType.team && this.fightList.length > 0) this.#showPodium();
    else this.#leave();
  }

  #showPodium(): void {
    const { fightList, data, memberList, copyTeamView } = this;
    this.viewManage.shortLoad(DRD.viewObject.copyTeamMvpView, (view: Podium) => {
      if (!this.valid) return;
      view.initData(fightList, data, memberList, copyTeamView);
      view.show();
      if (copyTeamView?.node.valid) copyTeamView.node.active = false;
      this.#leave();
    });
  }

  #leave(): void {
    this.showRewards();
    if (this.isNewLv) this.viewManage.showTips('解锁新难度');
    this.forceClose();
  }

  forceClose(): void {
    super.close();
  }

  showRewards(): void {
    const { rewards, percent } = rewardList(this.data, this.isBuy);
    showCommonReward(rewards, '', `奖励总加成：+ ${percent}% `);
  }

  openMonthCard(): void {
    if (!playerData.isReview) sysData.sysFuncOpen.goHome(Functions.MONTH_CARD);
  }

  // Guide

  intoGuide(): void {
    if (playerData.guideData[GuideType.RewardCards]) return;
    pointAt(this.cards1[0]!.node, { view: this });
  }

  intoNextGuide(): void {
    if (playerData.guideData[GuideType.RewardCards]) return;
    playerData.setGuideData(GuideType.RewardCards, 2);
    pointAt(this.rect_node, { view: this, ...SECOND_CARD });
  }
}
