/*
 * Shows the stars of one skill and trades pieces for the next one. The price of the star that the
 * skill has now sets the slots, and these bound both the window for choosing pieces and the
 * request. Choices are kept by slot, and #choiceFor checks them against price and bag again before
 * they pay for anything. An accepted request updates the player's data first, then the panel is
 * redrawn from it.
 */
import type { SkillStarRow } from '#battle/units/casts/f-skill-data';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { arrangeNow } from '#engine/ui/arrange';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, GuideType } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { changeNumToK, showPropSourceView, showRedPoint } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { PropItem } from '#ui/widgets/prop-item';
import { guideMask, pointAt } from '../../guide/guide-mask';
import { SkillStarDetailItem } from '../stars/star-rows';
import { addUp, type PieceChoice, type PieceCost, pieceName, totalOf } from './piece-choice';
import { PieceSlot } from './piece-slot';
import { describe, SkillPanel, type SkillPanelHost } from './skill-panel';

/** Seconds between rows of the list of stars. */
const TICK = 0.016;
/** A row of the window tips: summons bring what is missing. */
const SUMMON_FIRST = 4;

const Button = { raise: 1, video: 2, firstPieces: 3, secondPieces: 4, reset: 5 } as const;

/** Raises the star of a skill. */
export class SkillUpStarPanel extends SkillPanel {
  scr = ref(ScrollView);
  content = ref(Node);
  prefItem = ref(Prefab);
  costNode = ref(Node);
  costItem = ref(PropItem);
  itemName = ref(Label);
  itemNum = ref(RichText);
  pieceNodes = refs(PieceSlot);
  /** What the next star costs; hidden at the last one. */
  layoutNode = ref(Node);
  btnUpStar = ref(Node);
  maxTips = ref(Node);
  starUpEffect = refs(Prefab);

  /** By place, from 1 on. */
  selectItemList: Record<number, PieceChoice> = {};
  /**
   * Set by #showPrice; slot 1 belongs to index 0, slot 2 to index 1.
   */
  costPieces: readonly PieceCost[] = [];
  addNum = 0;
  /** The skill and the star whose rows show. */
  #listed = '';

  override onLoad(): void {
    watchDots(this, this.updateRedPoint);
    // More pieces may come from where a tap on the button has led.
    overallEventTarget.onFor(this)('GetNewSkill', this.#showPrice);
  }

  override initView(index: number, entries: readonly (readonly number[])[], view: SkillPanelHost): void {
    // Comes first, because the guide hands on the `_view` that is set here.
    super.initView(index, entries, view);
    this.guideMask();
  }

  // What it shows

  updateView(isUnlocked = false): void {
    const { sysSkill } = sysData;
    const shown = this.showSkill();
    const { data } = this;
    this.curDesc.text = `<b>${describe(data, this.effect)}</b>`;
    this.#showStars(isUnlocked);
    this.#showPrice();
    const isLast = shown >= sysSkill.getSkillMaxStar(data.Id);
    this.layoutNode.active = !isLast;
    this.btnUpStar.active = !isLast;
    this.maxTips.active = isLast;
  }

  #showPrice = (): void => {
    // An event may arrive before initView has set a skill.
    if (!this.data) return;
    const { cost1 = 0, cost2 = [] } = this.#price;
    this.#showOwnPieces(cost1);
    // Must be set before the slots are drawn, since #choiceFor reads quality and need from it.
    this.costPieces = cost2;
    for (const [i, slot] of this.pieceNodes.entries()) slot.setData(cost2[i], this.#choiceFor(i + 1));
    this.updateRedPoint();
  };

  /** One row after the other, then to the one of the skill's star. */
  #showStars(isUnlocked: boolean): void {
    const { Id } = this.data;
    const star = playerData.skill.getSkillStar(Id);
    const listed = `${Id} ${star}`;
    // The same skill at the same star already has its rows, so other redraws leave the list and
    // its scroll position alone.
    if (listed === this.#listed) return;
    this.#listed = listed;
    const shown = sysData.sysSkill.shownStar(Id, star);
    const rows = sysData.sysSkill.getSkillStarList(Id);
    this.content.destroyAllChildren();
    // A former addRow that still ticks would share addNum and put rows of the former skill into
    // the new list.
    this.unscheduleAll();
    this.addNum = 0;
    const addRow = () => {
      const row = rows[this.addNum++];
      if (row) {
        const node = instantiate(this.prefItem);
        this.content.addChild(node);
        node.getComponent(SkillStarDetailItem)!.setData(row, star, isUnlocked);
      } else {
        this.#scrollTo(rows.findIndex(row => row.star >= shown));
      }
    };
    // The call after the last row finds none left and scrolls instead, so it takes one call more
    // than there are rows: with 10 rows, the eleventh scrolls.
    this.schedule(addRow, TICK, rows.length);
  }

  #scrollTo(place: number): void {
    const row = this.content.children[place];
    // The place is -1 when no row reaches the shown star; the list then stays where it is.
    if (!row) return;
    // The rows have only just been added; their boxes are read below and must be in place by then.
    arrangeNow(this.content);
    const topOf = ({ worldBox: { y, height } }: Node) => y + height;
    // The offset is the distance between the upper edges: content ending at 900 and a row ending
    // at 660 give 240.
    this.scr.scrollToOffset({ x: 0, y: topOf(this.content) - topOf(row) }, 0.1);
  }

  get #ownPiece(): number {
    return sysData.sysSkill.piecesOf(this.data)?.[0] ?? 0;
  }

  #showOwnPieces(cost: number): void {
    this.costNode.active = cost > 0;
    if (cost <= 0) return;
    const piece = this.#ownPiece;
    const held = playerData.bag.getAmount(piece);
    const shown = changeNumToK(held, 0);
    this.costItem.setData({ itemId: piece, amount: held }, false);
    this.itemName.text = pieceName(piece) || this.itemName.text;
    this.itemNum.text =
      held >= cost ? `<color=#669837>${shown}/${cost}</color>` : `<color=#c45c52>${shown}</color>/${cost}`;
  }

  updateRedPoint = (): void => {
    if (!this.data) return;
    const isRed = playerData.skill.getSkillUpStarRed(this.data.Id);
    for (const node of [this.btnUpStar, ...this.pieceNodes.map(({ node }) => node)])
      showRedPoint(node, isRed);
  };

  // Pieces of other skills

  /** A choice stays when the player turns to another skill, where it may pay as well. */
  #choiceFor(slot: number): PieceChoice {
    const [quality, need] = this.costPieces[slot - 1] ?? [0, 0];
    const choice = this.selectItemList[slot] ?? [];
    const isFree = (itemId: number, count: number) => {
      // The fixed part of the price comes off the skill's own pieces first: with 50 held and a
      // cost1 of 40, a slot may use 10 of them.
      const spent = itemId === this.#ownPiece ? (this.#price.cost1 ?? 0) : 0;
      return playerData.bag.getAmount(itemId) - spent >= count;
    };
    const canPay = choice.every(
      ([itemId, count]) => sysData.sysItem.getItemCfg(itemId)?.quality === quality && isFree(itemId, count),
    );
    // A choice holds or falls as a whole. With a need of 20, a choice of 30 counts as none, while
    // 15 stays and is shown as too few. One item of another quality, or one no longer held in that
    // number, also voids it.
    return canPay && totalOf(choice) <= need ? choice : [];
  }

  /** Slots count from 1. */
  openSelectPieceView(slot: number): void {
    const cost = this.costPieces[slot - 1];
    if (!cost) return;
    const { cost1 = 0 } = this.#price;
    // Gathers what the rest of the price already claims: a cost1 of 40 and 5 of the same pieces in
    // the other slot make 45 taken. This slot's own choice stays out, because the window gets it
    // separately and would otherwise count it as spent.
    const others = this.costPieces.map((_, i) => (i + 1 === slot ? [] : this.#choiceFor(i + 1)));
    const taken = addUp([[[this.#ownPiece, cost1]], ...others]);
    viewManage.shortLoad(DRD.viewObject.selectSkillPieceView, view => {
      view.show();
      view.setData(cost, this.#choiceFor(slot), taken);
      view.callBackFunc = choice => this.onsetSelectPiece(slot, choice);
    });
  }

  onsetSelectPiece(slot: number, choice: PieceChoice): void {
    this.selectItemList[slot] = choice;
    const node = this.pieceNodes[slot - 1];
    // The window may answer after the panel has gone.
    if (!node?.valid) return;
    node.setData(this.costPieces[slot - 1], choice);
    // Any choice takes the mark off this slot, even one that is still too small.
    showRedPoint(node.node, choice.length === 0 && playerData.skill.getSkillUpStarRed(this.data.Id));
  }

  get #price(): Partial<SkillStarRow> {
    // The row of the present star holds the price of the next one. Without a row the result is
    // empty, and callers fall back to 0 and no slots.
    const { Id } = this.data;
    return sysData.sysSkill.getSkillStarCfg(Id, playerData.skill.getSkillStar(Id)) ?? {};
  }

  // Raising

  onclickButton(_event: unknown, data: string): Promise<void> | undefined {
    const button = Number(data);
    if (button === Button.raise) return this.onUpgradeStar();
    if (button === Button.video) this.openVideo();
    else if (button === Button.firstPieces) this.openSelectPieceView(1);
    else if (button === Button.secondPieces) this.openSelectPieceView(2);
    else if (button === Button.reset) this.onReset();
    return undefined;
  }

  async onUpgradeStar(): Promise<void> {
    if (!this.#canUpgrade()) return;
    const { bag, skill } = playerData;
    // Kept from before the request, because both fields change when the player turns to another
    // skill while it runs.
    const { data, idList } = this;
    const extendItems = addUp(this.costPieces.map((_, i) => this.#choiceFor(i + 1)));
    // A star without slots sends no extendItems at all; spreading `false` adds no key.
    const body = { id: data.Id, ...(this.costPieces.length > 0 && { extendItems }) };
    const reply = await gameApi.ask(GameRoute.connector_skillNewHandler_starUp, body, true);
    if (!reply) return;
    void bag.resultData(reply.consumeItems);
    skill.updateSkillStar(reply.skillIdStar);
    // The player may have turned to another skill.
    const isShown = this.valid && this.data === data;
    if (isShown) {
      // Cleared before the redraw, which would otherwise try the old choices against the price of
      // the new star.
      this.selectItemList = {};
      this.updateView(true);
    }
    overallEventTarget.emit('SkillUp', [...idList]);
    // Comes after updateView, because showSkill empties the holders in which the effects play.
    if (isShown) this.showStarUpEffect();
  }

  /** Tells the player what is missing. */
  #canUpgrade(): boolean {
    const { Id } = this.data;
    const { skill, bag } = playerData;
    const { cost1 = 0, cost2 = [] } = this.#price;
    const piece = this.#ownPiece;
    const choices = cost2.map(([, count], i) => ({ count, total: totalOf(this.#choiceFor(i + 1)) }));
    if (skill.getSkillLV(Id) <= 0) viewManage.showTips('该技能暂未获得！');
    else if (skill.getSkillStar(Id) >= sysData.sysSkill.getSkillMaxStar(Id))
      viewManage.showTips('该技能星级已满！');
    else if (bag.getAmount(piece) < cost1) showPropSourceView(piece);
    else {
      // Only the first slot that falls short is reported. Nothing chosen asks for a choice; a
      // choice that is too small, such as 3 of 5, leads to the summons instead.
      const missing = choices.find(({ count, total }) => total < count);
      if (!missing) return true;
      if (missing.total === 0) viewManage.showTips('请选择碎片！');
      else confirmByTips(SUMMON_FIRST, () => sysData.sysFuncOpen.goHome(Functions.SUMMON));
    }
    return false;
  }

  showStarUpEffect(): void {
    this.playEffects(this.starUpEffect);
  }

  // Guide

  /** First what stars are, then the button. */
  guideMask(): void {
    // Runs only at step 9 and while no guide is showing. A tap stores step 10 before guideMask1 is
    // scheduled, since that one returns at any other step; its own tap stores 11.
    if (playerData.guideData[GuideType.Skill] !== 9 || guideMask()?.isGuide) return;
    const tapped = () => {
      playerData.setGuideData(GuideType.Skill, 10);
      this.scheduleOnce(() => this.guideMask1());
    };
    pointAt(this.guideNode, { view: this._view, desId: 51, rectId: 5, tapped });
  }

  guideMask1(): void {
    if (playerData.guideData[GuideType.Skill] !== 10 || guideMask()?.isGuide) return;
    const tapped = () => playerData.setGuideData(GuideType.Skill, 11);
    pointAt(this.btnUpStar, { view: this._view, tapped });
  }
}
