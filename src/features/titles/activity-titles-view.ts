/*
 * Shows a title beside the next one, with the tasks between them, and carries out the promotion.
 * updateData redraws the page from playerData and the tables; it runs on enabling, on two events,
 * and after a claim or a promotion. It also sets canUpTitle, which decides whether a tap on the
 * button promotes or goes to #help, where a finished task is claimed or the player is sent to
 * where a running one is done. A promotion passes from the server's reply to titleUpgradeShow,
 * which changes the player's data before the redraw and opens the success view.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { RichText } from '#engine/ui/rich-text';
import { CCWarn } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { TaskState, taskProgress } from '#state/task-progress';
import { dropItems, revealNum, setNodeGray } from '#state/utils';
import { CommonTittle } from '#ui/common/controls/common-tittle';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { GrowthRow } from '#ui/widgets/growth-row';
import { PropItem } from '#ui/widgets/prop-item';
import { EquipView } from '../equipment/screen/equip-view';
import { pointAt } from '../guide/guide-mask';
import { ActivityTitlesGuide, titleGuide } from '../role/title-guide';
import { finishTask } from '../tasks/finish-task';
import type { TaskRow } from '../tasks/sys-codex';
import { ActivityTitlesItem } from './activity-titles-item';
import type { TitleRow } from './sys-activity-titles';
import type { PromotionReply } from './tittle-api';

/** Steps of the guide; it begins once another guide has led the player here. */
const GuideStep = { tasks: 1, promotion: 2, over: 3 } as const;

/**
 * Keyed by the first number of a task's eventConfig. A condition that is absent here gives 0 in
 * #help, and the main line then falls back to passLv.
 */
const guides: Partial<Record<number, number>> = {
  [TaskConditionType.value_playerLevel]: ActivityTitlesGuide.openTng,
  [TaskConditionType.alone_openBox]: ActivityTitlesGuide.openTng,
  [TaskConditionType.system_equipDress]: ActivityTitlesGuide.openTng,
  [TaskConditionType.value_fightScore]: ActivityTitlesGuide.openTng,
  [TaskConditionType.value_boxLevel]: ActivityTitlesGuide.upgradeTng,
  [TaskConditionType.value_stagePass]: ActivityTitlesGuide.passLv,
  [TaskConditionType.alone_arenaFight]: ActivityTitlesGuide.challengeJJC,
  [TaskConditionType.value_roleStage]: ActivityTitlesGuide.changeJob,
  [TaskConditionType.value_awakenNum]: ActivityTitlesGuide.juexing,
};

/** The player's title: what it allows, what the next one brings, and what is to be done for it. */
export class ActivityTitlesView extends ViewObject {
  titIcon_left = ref(CommonTittle);
  titIcon_right = ref(CommonTittle);
  /** Between the two. */
  arr = ref(Node);
  nodeLevelLimit = ref(GrowthRow);
  attr_normal = refs(GrowthRow);
  titleItemList = ref(RowList);
  txtBreakTips = ref(RichText);
  comBreakReward = ref(PropItem);
  upTitleNode = ref(Node);
  jsRed = ref(Node);
  /** At the last title, in place of the tasks. */
  midNodeHight = ref(Node);
  /** The way to the next career: how far the hero is, and what leads there once it is open. */
  awakeRow = ref(Node);
  downNode = ref(Node);
  bar = ref(ProgressBar);
  barTxt = ref(Label);
  goAwakeNode = ref(Node);
  /** No task is left to be done. */
  canUpTitle = false;

  override onEnable(): void {
    this.updateData();
    // Comes after updateData, because the guide may point at the list that is filled there.
    this.scheduleOnce(this.guideMask);
  }

  override start(): void {
    // Either event rebuilds the whole page, canUpTitle included, so progress made while it is open
    // shows without reopening it.
    for (const event of ['TaskUpdate', 'RED_TITLE_CHANGE'] as const) {
      overallEventTarget.on(event, this.updateData, this);
    }
  }

  override hide(): void {
    super.hide();
    // Tasks may have been claimed or the title raised while the page was open, so listeners are
    // told when it is left.
    overallEventTarget.emit('RED_TITLE_CHANGE');
  }

  /**
   * A player without a titleLevel counts as level 1. A level that is not in the table gives an
   * empty list, so callers must allow for a missing title.
   */
  get #titles() {
    return sysData.sysTitles.getTitleByLevel(playerData.role._roleData.titleLevel ?? 1);
  }

  /**
   * These are the tasks that lead out of the current title. Without a title the ids are undefined,
   * which yields an empty list.
   */
  get #tasks(): TaskRow[] {
    return sysData.sysTitles.getTaskByLevel(this.#titles[0]?.task);
  }

  updateData = (): void => {
    // At the last title next is null, and what concerns a further title is hidden. Without any
    // title the page stays as it is.
    const [title, next = null] = this.#titles;
    if (!title) return;
    this.titIcon_left.setData(title.level);
    this.titIcon_right.node.active = next !== null;
    this.arr.active = next !== null;
    if (next) this.titIcon_right.setData(next.level);
    this.nodeLevelLimit.init('等级上限', `${title.lv}级`, next ? `${next.lv}级` : '');
    this.#showAttributes(title, next);
    const tasks = next ? this.#tasks : [];
    // The test for next is needed because every() holds for the empty list of the last title. A
    // task that is finished but not yet claimed counts as done.
    this.canUpTitle = next !== null && tasks.every(task => stateOf(task) !== TaskState.running);
    this.titleItemList.showRows(tasks, ActivityTitlesItem, (row, task) =>
      row.setData(task, () => this.#help(task)),
    );
    this.midNodeHight.active = next === null;
    this.txtBreakTips.node.active = next !== null;
    this.txtBreakTips.text = `达成以上任务且<color=#669837>${title.name}-巅峰</color>时可突破头衔`;
    this.comBreakReward.node.active = next !== null;
    if (next) this.comBreakReward.setData({ itemId: next.award[0], amount: next.award[1] });
    this.upTitleNode.active = next !== null;
    // While a task is still running the button is grey, and onClickTitleUp answers a tap by
    // helping with a task.
    setNodeGray(this.upTitleNode, !this.canUpTitle);
    this.jsRed.active = this.canUpTitle;
    this.setAwakeDes();
  };

  setAwakeDes(): void {
    const { awakenData, role } = playerData;
    const { level = 1 } = role._roleData;
    // Steps count from 1: before any change of career the player is on step 1. If that step asks
    // for level 20 and the role has 12, the bar stands at 0.6 and the text reads 12/20.
    const step = role.zhuanzhiList.length + 1;
    const row = sysData.sysTitles.getAwakenScheduleByLevel(step);
    const hasNext = sysData.sysTitles.getAwakenScheduleByLevel(step + 1) !== undefined;
    this.goAwakeNode.active = awakenData.getCareerEvolveRedPoint();
    // Progress shows only while there is a current step and another after it, and the role has no
    // awakened career.
    this.downNode.active = !!row && hasNext && !awakenData.isAwakenRoleCareer(playerData.getRoleId());
    this.awakeRow.active = this.goAwakeNode.active || this.downNode.active;
    const [, needed = 1] = row?.task ?? [];
    // The bar stops at 1 when the level is beyond what is needed, while the text keeps the real
    // numbers. Without a row needed is 1, so the division still works.
    this.bar.progress = Math.min(1, level / needed);
    this.barTxt.text = `${level}/${needed}`;
  }

  onClickGoAwake(): void {
    this.viewManage.open('view/home/hero/hero_view');
    this.viewManage.whenAllSeen(() => this.close());
  }

  /** Points out the tasks, then what they are for. */
  guideMask = (): void => {
    const step = playerData.guideData[GuideType.Title];
    const isFirst = step === GuideStep.tasks;
    // Only steps 1 and 2 show anything, and a guide that is already on screen is not disturbed.
    // Step 1 points at the tasks and its tap stores 2; step 2 points at the button and its tap
    // stores 3, which ends the guide.
    if (!(isFirst || step === GuideStep.promotion) || this.viewManage.guideMask?.isGuide) return;
    pointAt(isFirst ? this.titleItemList.node : this.upTitleNode, {
      view: this,
      force: true,
      desId: isFirst ? 134 : 135,
      rectId: 5,
      tapped: () => {
        // The step is stored before guideMask is scheduled again, since it reads the step to
        // choose its target.
        playerData.setGuideData(GuideType.Title, isFirst ? GuideStep.promotion : GuideStep.over);
        if (isFirst) this.scheduleOnce(this.guideMask);
      },
    });
  };

  #showAttributes(title: TitleRow, next: TitleRow | null): void {
    // The rows on the page decide how many attributes appear. The two titles are matched by
    // position, so next.attr[i] must be the same attribute as title.attr[i]. A place that title
    // leaves empty gets id 0 and value 0.
    for (const [i, row] of this.attr_normal.entries()) {
      const [id = 0, value = 0] = title.attr[i] ?? [];
      row.init(
        sysData.sysEquip.attrName(id),
        revealNum(id, value),
        next ? revealNum(id, next.attr[i]?.[1] ?? 0) : '',
      );
    }
  }

  /** What is done is claimed; otherwise the player goes to where it is done. */
  async #help(task: TaskRow): Promise<void> {
    // Read before the claim: a task that was claimable ends here once claimed and does not send
    // the player elsewhere.
    const state = stateOf(task);
    if (state === TaskState.claimable) await this.taskFinish(task.taskid);
    if (state !== TaskState.running) return;
    // Set before goHome, because opening the main line reads the guide and resets it to 0.
    titleGuide.guideId = guides[task.eventConfig[0] ?? 0] ?? 0;
    if (task.gobuttonListid) sysData.sysFuncOpen.goHome(task.gobuttonListid);
  }

  async taskFinish(taskId: number): Promise<void> {
    const reply = await finishTask(taskId);
    // The page may have been closed while the claim was under way; then its node can no longer
    // carry the falling rewards.
    if (!reply || !this.valid) return;
    dropItems(reply.rewards, this.node, true);
    this.updateData();
  }

  /** Promotes, or helps with what is still to be done. */
  async onClickTitleUp(): Promise<void> {
    if (this.canUpTitle) {
      await this.#promote();
      return;
    }
    const tasks = this.#tasks;
    // A finished task goes first, so its reward is taken before the player is sent off to a
    // running one.
    const task =
      tasks.find(task => stateOf(task) === TaskState.claimable) ??
      tasks.find(task => stateOf(task) === TaskState.running);
    if (task) await this.#help(task);
  }

  /** The same, for those who have come to the last level of their title. */
  async btnBreakClick(): Promise<void> {
    const { level = 1 } = playerData.role._roleData;
    const cap = this.#titles[0]?.lv ?? 0;
    // The level matters only once the tasks are done. With a cap of 10, a player at level 8 then
    // gets the tip, while one with a running task gets help whatever his level.
    if (this.canUpTitle && level < cap) this.viewManage.showTips(`未达到头衔等级上限 ${cap}级`);
    else await this.onClickTitleUp();
  }

  async #promote(): Promise<void> {
    const { code, data, msg } = await gameApi.tittleApi.onTitleUpgrade();
    if (code !== MsgCode.OK) {
      CCWarn('onTitleUpgrade:', msg);
      return;
    }
    const { bag, role } = playerData;
    // A reply without newLv keeps the current level. newExp is compared with undefined because 0
    // is a value to be stored too.
    const { newLv = role._roleData.level ?? 1, newExp } = data;
    if (newExp !== undefined) bag.setPopNum(ItemIdStatic.ItemIdExp, newExp);
    role.setLv(newLv);
    this.titleUpgradeShow(data);
  }

  titleUpgradeShow({ rewards, equipDrops = [], taskStatus = {} }: PromotionReply): void {
    const { attr, equip, role } = playerData;
    // Still the title before the promotion, and its ComatRef is looked up by it. The level has to
    // be raised before the redraw and the success view, which takes titleLevel - 1 as the old
    // title.
    const { titleLevel = 1 } = role._roleData;
    void playerData.bag.resultData(rewards);
    if (equipDrops.length > 0) {
      equip.drawEquip(equipDrops);
      // Only the first drop is presented, and only if there is an EquipView.
      EquipView.instance?.presentDrop(equipDrops[0]?.id ?? 0);
    }
    attr.addOrreduce(sysData.sysTitles.getTitleComfByLevel(titleLevel));
    role.setTaskStatus(taskStatus);
    role._roleData.titleLevel = titleLevel + 1;
    sysData.sysSet.unlockBroder();
    overallEventTarget.emit('AttrChange');
    // The player's data changes even if the page was closed during the request; only the redraw
    // needs a live page.
    if (this.valid) this.updateData();
    this.viewManage.open('view/titles/break_success', view => {
      // One after the other: the reward would hide what it is for.
      view.closeCallback = () => dropItems(rewards, view.node, true);
    });
  }
}

/**
 * Worked out at each call from the task's row and the status stored for its id, so a claim shows
 * at the next redraw.
 */
const stateOf = (task: TaskRow): TaskState =>
  taskProgress(task, playerData.role.getTaskStatus(task.taskid)).state;
