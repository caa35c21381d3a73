/*
 * Adds the player's own actions to the page of looks: turning to the next look, wearing, using a
 * skill, unlocking and raising. Each action waits for the server and stops quietly if nothing
 * comes back; otherwise the page is redrawn from what the kind then holds. Raising is the longest
 * path: onclickUpgrade checks level and price, sends the request, and passes the result to #take,
 * which hands it out in a fixed order. Changes to the bag from elsewhere also redraw the page.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import type { ModelLook } from '#state/player/looks';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { showCommonReward, showPropSourceView, showRedPoint } from '#state/utils';
import { Price } from '#ui/kit/price';
import { swell } from '#ui/kit/swell';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { LookPage } from './look-page';
import type { Look, LooksOwned, Raised } from './looks';

/** Stars of which the preview tells. */
const PREVIEWED = [1, 2, 3, 4, 5];

/** Seconds between two looks at whether something still covers the page. */
const MOMENT = 0.3;

/** The player's own looks of a kind: he unlocks and raises them, wears one, and uses the skill of one. */
export class OwnLooksPage extends LookPage {
  /** What the look stands on. */
  stage = ref(Node);
  btn_left = ref(Node);
  btn_right = ref(Node);
  /** Puts the look on or takes it off. */
  btn_on = ref(Node);
  txt_btn_on = ref(Label);
  btn_use = ref(Node);
  /** What the skill does. */
  node_rect = ref(Node);
  txt_btn_use = ref(Label);
  btn_uplv = ref(Price);
  /** What the next step costs; a tap explains it. */
  costItem = ref(PropItem);
  /** What the next step brings beside the look itself. */
  rewardTips = ref(RichText);

  override onLoad(): void {
    // The shared skill opens its own view here; without this callback a tap on it would do
    // nothing.
    this.skillItem.callback = () => this.onClickOpenSpSkill();
    const on = overallEventTarget.onFor(this);
    on('updateIllusionSkillLv', () => this.updateSpSkill());
    // The second one also comes when an answer was lost with a connection.
    for (const event of ['BagItemChange', 'ChangeFuncIcon'] as const)
      on(event, () => this.scheduleOnce(this.#refresh));
  }

  override onEnable(): void {
    // An opener may set the kind after the page has come.
    if (this.kind) this.initView(this.select_idx);
  }

  /**
   * A hidden page skips the update and catches up in onEnable when it is shown again. Being an
   * arrow function, it keeps its page when it is handed to the scheduler.
   */
  #refresh = (): void => {
    if (this.node.activeInScene) this.initView(this.select_idx);
  };

  protected owned(): LooksOwned {
    return this.kind.owned();
  }

  protected wearer(): ModelLook {
    const { equipSkinSet } = playerData.role._roleData;
    return playerData.getNewModel(playerData.getRoleId(), equipSkinSet);
  }

  protected isRed({ id }: Look): boolean {
    return this.kind.canRaise(id);
  }

  protected override showLook(look: Look): void {
    super.showLook(look);
    const { kind } = this;
    // levelOf is taken off its object and called alone, so whoever implements it must not rely on
    // this.
    const { worn, used, levelOf } = kind.owned();
    const level = levelOf(look.id);
    this.btn_on.active = level > 0;
    this.btn_use.active = level > 0;
    this.txt_btn_on.text = worn === look.id ? '脱下' : '幻化';
    this.txt_btn_use.text = used === look.id ? '已使用' : '使用';
    this.btn_left.active = this.select_idx > 0;
    this.btn_right.active = this.select_idx < kind.looks().length - 1;
    // Gift and price both belong to the step away from the present level: at level 0 they are
    // those of unlocking, at level 2 those of going to 3.
    this.#showGift(kind.stepOf(look.id, level)?.gift, level);
    this.#showPrice(look, level);
  }

  #showGift(gift: ItemPair | undefined, level: number): void {
    const item = gift && sysData.sysItem.getItemCfg(gift[0]);
    this.rewardTips.node.active = item !== undefined;
    if (!item) return;
    const word = level > 0 ? '升级获得' : '解锁获得';
    this.rewardTips.text = `<b>${word}</b> ${item.name}<color=#4B4639>×${gift[1]}</color>`;
  }

  #showPrice(look: Look, level: number): void {
    const price = this.kind.priceOf(look.id, level);
    // At the highest level, or without a known price, the button and the cost beside it disappear
    // together.
    const canRise = !this.isHighest(look) && price !== undefined;
    for (const { node } of [this.btn_uplv, this.costItem]) node.active = canRise;
    this.btn_uplv.label.text = level > 0 ? this.kind.raising : '解锁';
    if (price) {
      this.btn_uplv.show(...price);
      // The cell stands for the kind of item, so its amount is 1; the button is given the real
      // price.
      this.costItem.setData({ itemId: price[0], amount: 1 }, false);
    }
    showRedPoint(this.btn_uplv.node, this.kind.canRaise(look.id));
  }

  override updateSpSkill(): void {
    super.updateSpSkill();
    showRedPoint(this.skillItem.node, this.kind.canRaiseSkill());
  }

  // Buttons

  onclickChange(_event: unknown, side: string): void {
    // Stepping past either end is harmless, since select ignores such an index.
    this.select(this.select_idx + (side === '1' ? -1 : 1));
  }

  async onclickPutOn(): Promise<void> {
    const { look } = this;
    if (!look) return;
    // Tapping the look that is already worn sends 0, which takes it off.
    const reply = await this.kind.wear(this.kind.owned().worn === look.id ? 0 : look.id);
    if (!reply) return;
    this.#refresh();
    overallEventTarget.emit('SkinSetChange');
  }

  async onclickUseSkill(): Promise<void> {
    const { look } = this;
    if (!look) return;
    if (this.kind.owned().used === look.id) viewManage.showTips(this.kind.inUse);
    else await this.#use(look.id);
  }

  async #use(id: number): Promise<void> {
    // The kind has stored the used look by the time this returns, so listeners of the event and
    // the redrawn button see the new one.
    if (!(await this.kind.useSkill(id))) return;
    overallEventTarget.emit('ChangeBuffEffect');
    this.#refresh();
  }

  onclickSkillPreview(): void {
    const { look, kind } = this;
    if (!look) return;
    // A star without a step or skill becomes an empty list, which flatMap drops, so the preview
    // gets fewer than five texts instead of gaps.
    const texts = PREVIEWED.flatMap(star => kind.stepOf(look.id, star)?.skill ?? []);
    viewManage.shortLoad(DRD.viewObject.skillStarUpgradePreview, view => {
      view.show();
      view.init(
        kind.owned().levelOf(look.id),
        texts.map(({ text }) => ({ txt: text })),
      );
    });
  }

  onClickOpenSpSkill(): void {
    viewManage.shortLoad(DRD.viewObject.illusionSkillView, view => {
      view.show();
      view.initView(this.kind);
    });
  }

  /** Unlocks the look, or raises it. */
  async onclickUpgrade(): Promise<void> {
    const { look, kind } = this;
    if (!look) return;
    const level = kind.owned().levelOf(look.id);
    const price = kind.priceOf(look.id, level);
    // Asked before the price, so that a look at the top gets its message even when no price exists
    // for that level.
    if (this.isHighest(look)) {
      viewManage.showTips('已达最高等级！');
      return;
    }
    if (!price) return;
    // Having exactly the price is enough: with a price of 10, an amount of 9 stops here and 10
    // goes on.
    if (playerData.bag.getAmount(price[0]) < price[1]) {
      if (kind.lacks) kind.lacks(price[0], level);
      else showPropSourceView(price[0]);
      return;
    }
    const raised = await kind.raise(look.id, level);
    if (!raised) return;
    // Has to be worked out before #take stores the new level. raise leaves the levels as they
    // were, so all of them being 0 means that this is the first look; after #take that would no
    // longer hold.
    const isFirst = kind.looks().every(({ id }) => kind.owned().levelOf(id) === 0);
    this.#take(raised, level);
    if (isFirst) this.#showFirstUse();
    // Uses the level from before the raise, so this happens on unlocking alone, and it leaves a
    // skill that is already in use in place.
    if (level === 0 && kind.usesFirst && kind.owned().used === 0) await this.#use(look.id);
  }

  /** The window of a gift would cover what the guide points at. */
  #showFirstUse = (): void => {
    // Looks again every 0.3 seconds until no view is coming and this page is on top. If the page
    // is no longer active by then, the guide is not told.
    if (viewManage.isViewComing || !viewManage.isOnTop(this)) this.scheduleOnce(this.#showFirstUse, MOMENT);
    else if (this.node.activeInScene) this.kind.firstUnlocked?.(this.node_rect, this.btn_use);
  };

  /**
   * The gain is measured from the old level to the new one, for example from 2 to 3, so before
   * must be the level read ahead of the request. The new level is learnt before the events and the
   * redraw, which read it from the kind.
   */
  #take({ id, level, costList, reward }: Raised, before: number): void {
    playerData.attr.addOrreduce(this.kind.gainOf(id, before, level));
    this.kind.learn(id, level);
    overallEventTarget.emit('AttrChange');
    void playerData.bag.resultData(costList);
    void playerData.bag.resultData(reward);
    showCommonReward(reward);
    void audioManage.playOneShot('sound/sound_12');
    // A higher level has another skill.
    if (this.kind.owned().used === id) overallEventTarget.emit('ChangeBuffEffect');
    this.#refresh();
    // Handing out the reward may have closed the page, and then there is no stage left to move.
    if (this.valid) swell(this.stage);
    // Sent last, when level, bag and attributes have been passed on, so that the red point of the
    // entrance is judged by the new state.
    overallEventTarget.emit('UpdateFuncEntranceRed', this.kind.entrance);
  }
}
