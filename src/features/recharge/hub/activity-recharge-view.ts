/*
 * Switches between the two tabs and keeps a red dot on each. On every enabling it first settles
 * whether the war order tab is visible, then the dots, then the tab to start on; each step reads
 * what the one before has set. Later changes of the data only redraw the dots and leave the chosen
 * tab alone.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { tellRed, watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';

/**
 * The numbers are places in `tabList`, and also what the tab buttons pass as text.
 */
const Tab = { warOrders: 0, privileges: 1 } as const;

/** All that the player can buy for some time or for good, on two tabs. */
export class ActivityRechargeView extends HalfFullScreenView {
  zhanlingView = ref(Node);
  /** War orders, then privileges. */
  tabList = refs(Toggle);
  redTq = ref(Node);
  redWarOrder = ref(Node);
  secInd: number = Tab.privileges;

  override getViewName(): string {
    return 'ActivityRechargeView';
  }

  override onLoad(): void {
    watchDots(this, this.#showDots);
    overallEventTarget.on('UpdateActivityRecharge', this.#showDots, this);
  }

  override onEnable(): void {
    const hasPage = this.zhanlingView.children.length > 0;
    // Must come before `#showDots`, which lights the war order dot only while this tab is active.
    this.tabList[Tab.warOrders]!.node.active = hasPage && playerData.activityRechargeData.hasWarOrderList();
    this.#showDots();
    // War orders come first only if something waits there; otherwise the view starts on the
    // privileges.
    this.#select(this.redWarOrder.active ? Tab.warOrders : Tab.privileges);
  }

  onClickButton(_event: unknown, tab: string): void {
    if (Number(tab) !== this.secInd) this.#select(Number(tab));
  }

  #select(tab: number): void {
    this.secInd = tab;
    this.tabList[tab]!.checked = true;
  }

  /**
   * An arrow function, so that it keeps its `this` when it is handed over as a callback.
   */
  #showDots = (): void => {
    const data = playerData.activityRechargeData;
    this.redTq.active = data.getPowerCardRed() || data.getMonthSignRed() || data.getContinuousPayRed();
    this.redWarOrder.active =
      this.tabList[Tab.warOrders]!.node.active &&
      (data.getWarOrderRed() || data.getFundRed() || data.getSignFundRed());
  };

  onclickClose(): void {
    tellRed(RedPointType.rechargeGift);
    this.close();
  }
}
