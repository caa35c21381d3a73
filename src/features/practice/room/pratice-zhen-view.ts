/*
 * Lets the player leaf through his halos and send one to a point, or show one on the stage. initVo
 * sets point_id, which decides between the two uses; start() loads the halos and then refreshes
 * the practice time each minute. zhenInd is the choice that everything follows from: arrows and
 * cells change it through #choose, which redraws the whole view, and #setDes settles what the
 * button says. onClickToPratice acts on that choice.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { pointAt } from '#features/guide/guide-mask';
import { cvSdk } from '#startup/platform/cv-sdk';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { SubscribeType } from '#state/public-def/subscriptions';
import { sysData } from '#state/sys-data';
import { WxSubscribeMessage } from '#state/tables/sys-subscribe';
import { timeConvert } from '#state/utils';
import { countDown, stopClock } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';
import { GuideStep, isPast, pass } from '../guide-steps';
import { RoomKind } from '../shown-room';
import { showFigure } from './figure';
import { HaloCell } from './halo-cell';

const GUIDE_TEXT = 12;
const MINUTE = 60;

/** Chooses the halo for a point, or for the stage where the player shows one. */
export class PraticeZhenView extends ViewObject {
  hero_node = ref(Node);
  zhenLb = ref(Label);
  /** What it earns in a minute. */
  buffIconList = refs(Sprite);
  buffLbList = refs(Label);
  awardCt = ref(RowList);
  tmLb = ref(RichText);
  actLb = ref(Label);
  beginBtn = ref(Node);
  beginLb = ref(Label);
  btnLeft = ref(Node);
  btnRight = ref(Node);
  zhenCt = ref(RowList);
  scr = ref(ScrollView);
  /** Around the halos. */
  rect_node = ref(Node);
  /** 0 for the stage. */
  point_id = 0;
  zhenArr: number[] = [];
  zhenInd = 0;

  initVo(pos: number): void {
    this.point_id = pos;
  }

  override onLoad(): void {
    overallEventTarget.on('PraticeSecCostAndPro', this.close, this);
  }

  override async start(): Promise<void> {
    this.zhenArr = playerData.haloData.getAllHalo();
    // Drawn before the times are asked for, so the halos show at once; #showTime brings the label
    // up to date afterwards.
    this.#show();
    this.schedule(this.#showTime, MINUTE);
    await this.#showTime();
    if (this.valid) this.#guide();
  }

  #showTime = async (): Promise<void> => {
    await playerData.pratice.getMountTime();
    // sec_id is read after the wait, so the time belongs to the halo chosen by then, even if the
    // player has leafed on.
    if (this.valid) this.tmLb.text = playerData.pratice.getHaloPraticeTime(this.sec_id);
  };

  get sec_id(): number {
    // 0 when the player has no halo.
    return this.zhenArr[this.zhenInd] ?? 0;
  }

  get #isShown(): boolean {
    return playerData.pratice.sPraticeData?.mount === this.sec_id;
  }

  #show = (): void => {
    const { pratice } = playerData;
    const { role_type, skins } = playerData.getPlayerShow();
    const halo = this.sec_id;
    const row = sysData.sysHalo.getHaloAppearanceById(halo);
    const { immobilizationRewards = [], hangupRewardsShow = [] } = row ?? {};
    showFigure(this.hero_node, halo, role_type, skins);
    this.zhenLb.text = row?.name ?? '';
    for (const [i, icon] of this.buffIconList.entries()) {
      // Icons beyond the halo's rewards get item 0, which hides the icon and empties its label.
      const [itemId, amount] = immobilizationRewards[i] ?? [0, 0];
      icon.node.active = itemId > 0;
      setItemIcon(icon, itemId);
      this.buffLbList[i]!.text = itemId ? `${amount}/min` : '';
    }
    this.awardCt.showRows(hangupRewardsShow, PropItem, (cell, itemId) =>
      cell.setData({ itemId, amount: 1 }, false),
    );
    this.btnLeft.active = this.zhenInd > 0;
    this.btnRight.active = this.zhenInd < this.zhenArr.length - 1;
    this.tmLb.text = pratice.getHaloPraticeTime(halo);
    this.zhenCt.showRows(this.zhenArr, HaloCell, (cell, id, i) => {
      // Each redraw marks the chosen cell and those that are already practising.
      cell.setData(id, i === this.zhenInd, !!pratice.isIncomeing(id));
      cell.clickCallback = () => this.#choose(i);
    });
    this.#setDes();
  };

  #setDes(): void {
    const { pratice } = playerData;
    // A countdown from an earlier call would go on writing into the label, so it is stopped before
    // the text is set.
    stopClock(this.actLb);
    this.actLb.text = '';
    // The stage has neither pause nor busy halos: its button stays on and changes between showing
    // the halo and taking it down.
    if (this.point_id === 0) {
      this.beginLb.text = this.#isShown ? '取消展示' : '展示';
      this.beginBtn.active = true;
      return;
    }
    this.beginLb.text = '开始修炼';
    const isBusy = !!pratice.isIncomeing(this.sec_id);
    // The pause is what is left of 1800 seconds and goes below 0 once it is over. A record from
    // 300 seconds ago leaves 1500; one from 2000 seconds ago gives -200, which lets him begin.
    this.beginBtn.active = !isBusy && pratice.pause <= 0;
    // A busy halo is named first, even during a pause. When the countdown ends, #setDes runs again
    // and brings the button back.
    if (isBusy) this.actLb.text = '修炼中';
    else if (pratice.pause > 0)
      countDown(
        this.actLb,
        () => pratice.pause,
        left => `冷却时间：${timeConvert(left, false)}`,
        () => this.#setDes(),
      );
  }

  #choose(index: number): void {
    // Keeps the index inside the list; with no halos the upper end is -1 and the result is still
    // 0.
    this.zhenInd = Math.max(0, Math.min(index, this.zhenArr.length - 1));
    this.#show();
  }

  onClickLeft(): void {
    this.#go(this.zhenInd - 1);
  }

  onClickRight(): void {
    this.#go(this.zhenInd + 1);
  }

  /** The chosen one is always in sight. */
  #go(index: number): void {
    this.#choose(index);
    // The place in the list as a share of its length: index 2 of 5 halos is 2 / 4 = 0.5. The 1
    // prevents 0 / 0 with a single halo.
    this.scr.scrollToPercentHorizontal(this.zhenInd / Math.max(1, this.zhenArr.length - 1), 0.1);
  }

  async onClickToPratice(): Promise<void> {
    const { pratice } = playerData;
    if (this.point_id === 0) {
      // 0 takes down the halo that is shown now. The view stays open if the change isn't accepted.
      if ((await pratice.setShowMount(this.#isShown ? 0 : this.sec_id)) && this.valid) this.close();
      return;
    }
    if (!pratice.canPratice(pratice.nowInRoomType)) return;
    // With a master who asks money of this player, nothing begins here: the cost window receives
    // the halo and the point instead.
    if (pratice.needPayManagerCost()) {
      this.viewManage.open('view/praticeCostView', view => view.initData(this.sec_id, this.point_id));
      return;
    }
    cvSdk.subscribeSystemMessage(WxSubscribeMessage.pratice, SubscribeType.homePractise);
    const hasBegun = await pratice.begin(this.sec_id, this.point_id);
    if (!hasBegun) this.viewManage.showTips('无法在这里修炼');
    // Whoever was refused may try another halo, unless somebody has taken the point; in rooms of others he may not.
    const kind = pratice.nowInRoomType;
    const isOver = hasBegun || kind === RoomKind.other;
    // Refused in his own room with point 3 still free, isOver is false and no halo is found there,
    // so the view stays for another try. If somebody holds point 3 by now, it closes.
    if (this.valid && (isOver || pratice.getMapZhenVoByTypeAndPoint(kind, this.point_id))) this.close();
  }

  /**
   * The second step of the guide, for a player who has tapped the first point but not finished.
   * Opening the view for the stage doesn't count.
   */
  #guide(): void {
    if (!isPast(GuideStep.begun) || isPast(GuideStep.finished) || this.point_id === 0) return;
    pointAt(this.rect_node, {
      view: this,
      desId: GUIDE_TEXT,
      rectId: 5,
      tapped: () => pass(GuideStep.finished),
    });
  }
}
