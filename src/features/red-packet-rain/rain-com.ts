import { Component } from '#engine/component';
import type { PushOf } from '#messages/pushes';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { Greeting, greetings } from '#ui/home/greetings';
import { viewManage } from '#ui/views/view-manage';
import type { ActivityRedPacketRainTipsView } from './rain-tips-view';
import type { RainNotice } from './rows';

/** Invites to each round with a popup over the home screen, as soon as nothing else is open there. */
export class ActivityRedPacketRainCom extends Component {
  #popup: ActivityRedPacketRainTipsView | null = null;
  /** The newest invitation that the player has heard of. The server repeats it with each connection. */
  #heardOf = '';

  override onLoad(): void {
    overallEventTarget.on('PushActivityDetail', this.showRedPacketRainTips, this);
    for (const notice of playerData.actRedPacketRainData.readyData.values())
      this.showRedPacketRainTips(notice);
  }

  showRedPacketRainTips = ({ activityId = 0, msg = '' }: PushOf<'pushActivityDetail'>): void => {
    const row = sysData.sysActivity.activityConfigs.get(activityId);
    if (row?.modelId !== ACTIVITY_MODE_TYPE.ACTIVITY_TYPE_40) return;
    const notice = JSON.parse(msg) as RainNotice;
    if (notice.opt !== 1) return;
    const news = `${activityId} ${notice.et} ${getSecond() >= notice.rt}`;
    if (news === this.#heardOf) return;
    this.#heardOf = news;
    if (playerData.actRedPacketRainData.isInView) return;
    if (this.#popup?.valid) this.#popup.close();
    greetings.add(Greeting.round, () => {
      if (news === this.#heardOf) this.#invite(activityId, notice);
    });
  };

  #invite(activityId: number, notice: RainNotice & { opt: 1 }): void {
    if (!this.valid || getSecond() >= notice.et) return;
    const isRunning = getSecond() >= notice.rt;
    viewManage.shortLoad(DRD.viewObject.activityRedPacketRainTipsView, view => {
      view.show();
      view.init(isRunning, isRunning ? notice.et : notice.rt, activityId);
      this.#popup = view;
    });
  }
}

/** Sits on the home screen, as long as that is there. */
export function announceRounds(): void {
  const home = playerData.activityData.activityListView?.node;
  if (home && !home.getComponent(ActivityRedPacketRainCom)) home.addComponent(ActivityRedPacketRainCom);
}
