/*
 * Lists the rewards of each chapter of one difficulty, with toggles to change to another. Both
 * opening and switching go through init, which stores the stage and difficulty, fetches the
 * matching rows and redraws the list. A toggle changes only the difficulty; the stage stays the
 * one given at opening.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ClickEvent } from '#engine/ui/pressable';
import { Toggle } from '#engine/ui/toggle';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import type { ChapterRow } from '../rows';
import { ActTeamClgDiff } from '../sys-activity-team-challenge';

/** What a chapter brings. */
export class ActivityTCDiffRewardItem extends Component {
  chapterNum = ref(Label);
  chapterReward = ref(Node);

  init({ level, rewards }: ChapterRow): void {
    this.chapterNum.text = `第${level}关`;
    PropItem.showItems(this.chapterReward, rewards);
  }
}

/** What all chapters of a difficulty bring. */
export class ActivityTCDiffRewardView extends HalfFullScreenView {
  diffTips = ref(Label);
  diffToggle = refs(Toggle);
  actTCDiffRewardSV = ref(RowList);
  nothingTips = ref(Node);
  _currDiff: number = ActTeamClgDiff.EASY;
  /**
   * A placeholder until init: the chapters have stages 1 and 2, so 0 matches none.
   */
  _stage = 0;

  init(stage: number, diff: number): void {
    this._stage = stage;
    this._currDiff = diff;
    const { sysActTeamChallenge } = sysData;
    this.diffTips.text = `奖励-${sysActTeamChallenge.getDiffText(diff)}`;
    const rows = sysActTeamChallenge.getChapters(stage, diff);
    this.actTCDiffRewardSV.showRows(rows, ActivityTCDiffRewardItem, (item, row) => item.init(row));
    // The tip takes the place of the list when the stage and difficulty have no chapters.
    this.nothingTips.active = rows.length === 0;
    // Difficulties start at 1 and toggles at 0, so difficulty 3 checks toggle 2. A difficulty
    // without a toggle would throw here.
    this.diffToggle[diff - 1]!.checked = true;
  }

  onclickToggle(_event: ClickEvent, data: string): void {
    // A tap on the difficulty already shown changes nothing, not even the scroll position.
    if (Number(data) === this._currDiff) return;
    this.init(this._stage, Number(data));
    // Comes after the new rows are in, so that the new difficulty is read from its first chapter.
    this.actTCDiffRewardSV.scrollToTop();
  }
}
