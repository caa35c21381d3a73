import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { TaskState, taskProgress } from '#state/task-progress';
import { changeNumToK, dropItems } from '#state/utils';
import { colors } from '../../theme';
import { setItemIcon } from '../../widgets/item-icon';

/** The task of the main line that the player is at. */
interface MainTask {
  taskid: number;
  name: string;
  /** Ends with the target. */
  eventConfig: readonly number[];
  rewards?: readonly ItemPair[];
  /** The function that helps with it; 0 for none. */
  gobuttonListid?: number;
  /** What on the home screen helps with it, where no function does. */
  guide?: number;
}

/** The task of the main line: what to do next, and what it brings. A tap takes the reward or shows the way. */
export class HomeQuest extends Component {
  rewardicon = ref(Sprite);
  rewardlabel = ref(Label);
  textlabel = ref(RichText);
  /** Shines while the reward can be taken. */
  tipsAnima = ref(Node);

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
    setItemIcon(this.rewardicon, itemId);
    this.tipsAnima.active = done >= target;
  };

  async onclickQuest(): Promise<void> {
    const task = currentTask();
    if (!task) return;
    const { done, target } = progressOf(task);
    if (done >= target) await this.#claim(task);
    else {
      const { guide = 0, gobuttonListid = 0 } = task;
      overallEventTarget.emit('WeakGuide', { guide, gobuttonListid });
    }
  }

  async #claim({ taskid }: MainTask): Promise<void> {
    const reply = await gameApi.askOnce(GameRoute.connector_playerHandler_taskFinish, { taskId: taskid });
    if (!reply) return;
    playerData.role?.setTaskStatus(reply.taskStatus ?? {});
    playerData.bag?.resultData(reply.rewards);
    if (this.valid) dropItems(reply.rewards, this.rewardicon.node);
    overallEventTarget.emit('MainTaskFinish');
  }
}

/** Nothing at the end of the main line. */
function currentTask(): MainTask | undefined {
  const { taskid = 0 } = playerData.role?.getMainTask() ?? {};
  const task = sysData.sysCodex?.findById(taskid);
  return task && progressOf(task).state !== TaskState.claimed ? task : undefined;
}

function progressOf(task: MainTask) {
  return taskProgress(task, playerData.role?.getTaskStatus(task.taskid) ?? 0);
}
