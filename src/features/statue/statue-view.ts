import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { ActivityRankPromoteGid } from '#features/rank-sprint/sys-activity-rank-promote';
import { audioManage } from '#state/audio-manage';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FunctionOpenId, HELP_VIEW_ID } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { openHelpWindow, showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';

const { openid_200013: PRAYERS } = FunctionOpenId;

/** By how much the statue swells when it rises, and for how long. */
const SWELL = 0.2;
const SWELL_SECONDS = 0.5;

/** The statue in the home park: one page raises it, the other is for prayers. */
export class StatueView extends FullScreenView {
  label_lv = ref(Label);
  viewNode = refs(Node);
  btnNode = refs(Toggle);
  statue = ref(Node);
  statueGift = ref(Node);
  _openInd = 0;

  /** Before the view starts: the page that it opens with. */
  initOpenInd(index: number): void {
    this._openInd = index;
  }

  override onLoad(): void {
    for (const page of this.viewNode) page.active = false;
    const on = overallEventTarget.onFor(this);
    on('statueRedChange', () => this.refresh());
    on('statueLevelUp', () => this.#celebrate());
  }

  override onDestroy(): void {
    overallEventTarget.offOwner(this);
    playerData.actRankPromote?.checkRankPromoteOpenAndRedUp(ActivityRankPromoteGid.statueId);
  }

  override async start(): Promise<void> {
    this.statueGift.active = !playerData.isReview;
    await playerData.statueData.requestStatueInfo();
    if (!this.valid) return;
    this.refresh();
    this.showPage(this._openInd);
  }

  refresh(): void {
    const { statueData } = playerData;
    const [upgrade, prayers] = this.btnNode.map(({ node }) => node);
    const canPray = sysData.sysFuncOpen.IsOpenFunction(PRAYERS);
    showRedPoint(upgrade, statueData.getUpgradeRed());
    prayers!.active = canPray;
    if (canPray) showRedPoint(prayers, statueData.getPrayRed());
    this.label_lv.text = `圣像等级Lv.${statueData.statueMsg.lv}`;
  }

  #celebrate(): void {
    void audioManage.playOneShot('sound/sound_12');
    stopTweens(this);
    tween(this)
      .during(SWELL_SECONDS, share => this.statue.setScale(1 + SWELL * Math.sin(Math.PI * share)))
      .start();
  }

  onClickToggle(_event: unknown, index: string): void {
    this.showPage(Number(index));
  }

  showPage(index: number): void {
    this.btnNode[index]!.checked = true;
    for (const [i, page] of this.viewNode.entries()) page.active = i === index;
  }

  onclickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.statue);
  }

  onClickShop(): void {
    this.viewManage.shortLoad(DRD.viewObject.shopLimitbuyView, view => {
      view.type = _ShopType.SX;
      view.init();
      view.show();
    });
  }

  override close(): void {
    tellRed(RedPointType.home);
    super.close();
  }
}
