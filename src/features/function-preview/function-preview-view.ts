/*
 * Lists the previews in the order that functionPreviews gives them and claims their rewards. The
 * view draws through init, again when its dot is told and again after a claim; an item draws one
 * entry and passes taps on its prize back to getAward. A claim adds its ids to
 * playerData.systemForecast, the same text from which the next init works out what is claimed and
 * how the rows are sorted.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { gameApi } from '#startup/game-api';
import { tellRed, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { TaskConditionType } from '#state/public-def/tasks';
import { setSprite, showCommonReward } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import { type FunctionPreviewEntry, functionPreviews } from './previews';

/** What opens when, and what the player gets once it has opened. */
export class ActivityFunctionPreviewItem extends Component {
  functionName = ref(Label);
  conditions = ref(Label);
  functionIcon = ref(Sprite);
  propItem = ref(PropItem);
  /** Marks of what has been claimed, and of what can be. */
  getAwrad = ref(Node);
  canGetAwrad = ref(Node);

  init({ row, isGet, isFinished }: FunctionPreviewEntry, view: ActivityFunctionPreview): void {
    this.functionName.text = row.name;
    this.conditions.text = conditionOf(row);
    void setSprite(this.functionIcon, DRD.icon.activityFunctionPreviewIcon + row.icon);
    this.getAwrad.active = isGet;
    // The two marks exclude each other, and a preview that has not opened yet shows neither.
    this.canGetAwrad.active = !isGet && isFinished;
    this.propItem.node.active = !isGet;
    const [itemId, amount] = row.rewards;
    const shown = this.propItem.data;
    if (shown?.itemId !== itemId || shown.amount !== amount)
      this.propItem.setData({ itemId, amount }, true, isFinished);
    this.propItem.clickHandler = () => view.getAward();
  }
}

/**
 * Looks at the first condition alone. If it asks for main tasks and three are still missing, the
 * text is 完成3个主线任务后开启; with none missing, another kind of condition or no current task, it is the
 * row's own effectName.
 */
function conditionOf({ effectName, eventConfig }: FunctionPreviewEntry['row']): string {
  const [kind, target = 0] = eventConfig?.[0] ?? [];
  const current = playerData.role.getMainTask();
  if (kind !== TaskConditionType.value_mainlineTask || !current) return effectName;
  const left = playerData.role.needFinishNumTask(current.taskid, target);
  return left > 0 ? `完成${left}个主线任务后开启` : effectName;
}

/** Functions that open next. */
export class ActivityFunctionPreview extends HalfFullScreenView {
  content = ref(Node);
  afpItem = ref(Prefab);

  override onLoad(): void {
    watchDots(this, () => this.init(), [RedPointType.functionPreview]);
  }

  init(): void {
    showRows(this.content, this.afpItem, functionPreviews(), ActivityFunctionPreviewItem, (item, entry) =>
      item.init(entry, this),
    );
  }

  /** Takes all rewards that wait, whichever of them was tapped. */
  getAward = oneAtATime(async () => {
    const waiting = functionPreviews().filter(({ isGet, isFinished }) => !isGet && isFinished);
    // The ids travel as one text, such as 1018,1019, which is also the form in which they are kept
    // below.
    const ids = waiting.map(({ row }) => row.Id).join(',');
    const reply = await gameApi.activityApi.requestFunctionPreviewGetAwrad(ids);
    // Without a reply nothing is recorded, so the rewards can still be claimed later.
    if (!reply) return;
    // Dropping an empty text keeps a comma from leading the list on the first claim.
    playerData.systemForecast = [playerData.systemForecast, ids].filter(Boolean).join(',');
    void playerData.bag.resultData(reply.rewards);
    showCommonReward(reply.rewards ?? []);
    // The view may have been closed while the request was under way; the claim is recorded all the
    // same and just the redraw is left out.
    if (this.valid) this.init();
    tellRed(RedPointType.homeEnter);
  });

  onclickClose(): void {
    tellRed(RedPointType.functionPreview);
    this.close();
  }
}
