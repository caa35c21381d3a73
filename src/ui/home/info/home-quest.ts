import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { GameRoute } from '#messages/game-route';
import { gameApi, MsgCode } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { TaskState, taskProgress } from '#state/task-progress';
import { changeNumToK, dropItems, setSprite } from '#state/utils';
import { colors } from '../../theme';
import { holders, type MainTask, tables } from '../neighbours';

/** The task of the main line: what to do next, and what it brings. A tap takes the reward or shows the way. */
export class HomeQuest extends Component {
  rewardicon = ref(Sprite);
  rewardlabel = ref(Label);
  textlabel = ref(RichText);
  /** Shines while the reward can be taken. */
  tipsAnima = ref(Node);
  #isClaiming = false;

  /** Hidden when there is nothing left to do. */
  init = (): void => {
    const task = currentTask();
    this.node.active = task !== undefined;
    if (!task) return;
    const { done, target } = progressOf(task);
    const color = done >= target ? colors.gain : colors.loss;
    this.textlabel.text = `主线：${task.name} <color=${color}>(${done}/${target})</color>`;
    const [itemId = 0, amount = 0] = task.rewards?.[0] ?? [];
    const item = sysData.sysItem.getItemCfg(itemId);
    this.rewardicon.node.active = item !== undefined;
    this.rewardlabel.text = item ? `x${changeNumToK(amount, 1)}` : '';
    if (item) void setSprite(this.rewardicon, DRD.icon.itemPath + item.icon);
    this.tipsAnima.active = done >= target;
  };

  onclickQuest(): void {
    const task = currentTask();
    if (!task || this.#isClaiming) return;
    const { done, target } = progressOf(task);
    if (done >= target) this.#claim(task);
    else {
      const { guide = 0, gobuttonListid = 0 } = task;
      overallEventTarget.emit('WeakGuide', { guide, gobuttonListid });
    }
  }

  #claim({ taskid }: MainTask): void {
    this.#isClaiming = true;
    gameApi.request(GameRoute.connector_playerHandler_taskFinish, { taskId: taskid }, ({ code, data }) => {
      this.#isClaiming = false;
      if (code !== MsgCode.OK) return;
      holders().role?.setTaskStatus(data.taskStatus ?? {});
      holders().bag?.resultData(data.rewards);
      if (this.valid) dropItems(data.rewards, this.rewardicon.node);
      overallEventTarget.emit('MainTaskFinish');
    });
  }
}

/** Nothing at the end of the main line. */
function currentTask(): MainTask | undefined {
  const { taskid = 0 } = holders().role?.getMainTask() ?? {};
  const task = tables().sysCodex?.findById(taskid);
  return task && progressOf(task).state !== TaskState.claimed ? task : undefined;
}

function progressOf(task: MainTask) {
  return taskProgress(task, holders().role?.getTaskStatus(task.taskid) ?? 0);
}
