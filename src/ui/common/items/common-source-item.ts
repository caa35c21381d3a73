import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import type { ItemWayRow } from '#state/tables/sys-item';
import { setSprite } from '#state/utils';
import { viewManage } from '../../views/view-manage';

/** A way to get an item, or to spend it, with the button that leads there. */
export class CommonSourceItem extends Component {
  icon = ref(Sprite);
  txt_name = ref(Label);
  desc = ref(Label);
  btn_go = ref(Node);
  btn_unlock = ref(Node);
  /** Runs before the jump, and may refuse it. */
  selectCallback: (() => boolean) | null = null;
  #openId = 0;
  /** What to open there: an activity, goods of the shop, or a page. */
  #goal: number | undefined;

  setData({ title, desc, icon, openId, param1 = [], goods }: ItemWayRow): void {
    this.txt_name.text = title;
    this.desc.text = desc;
    void setSprite(this.icon, DRD.icon.activityFunctionPreviewIcon + icon);
    this.#openId = openId;
    this.#goal = goods ?? param1[0];
    const isOpen = this.#isOpen(param1);
    this.btn_go.active = isOpen;
    this.btn_unlock.active = !isOpen;
  }

  onClickJump(): void {
    if (this.#openId === 0 || this.selectCallback?.() === false) return;
    sysData.sysFuncOpen.goHome(this.#openId, this.#goal);
  }

  onClickLock(): void {
    // What is open otherwise waits for its activity.
    if (sysData.sysFuncOpen.isOpenElseTell(this.#openId)) viewManage.showTips('活动未开启');
  }

  /** Functions of activities are open while one of theirs runs. */
  #isOpen(activities: readonly number[]): boolean {
    const { sysFuncOpen, sysActivity } = sysData;
    const model = sysFuncOpen.getFuncOpenCfg(this.#openId)?.activityType;
    if (!model || !sysActivity?.activityModelConfigs.has(model)) {
      return sysFuncOpen.IsOpenFunction(this.#openId);
    }
    const running = activities.find(id => playerData.activityData?.activityMap.has(id));
    this.#goal =
      running !== undefined && model === ACTIVITY_MODE_TYPE.ZHANLING
        ? sysActivity.activityConfigs.get(running)?.clientData?.[0]
        : running;
    return running !== undefined;
  }
}
