/*
 * Draws the part of the screen that both challenges share, and keeps no data of its own:
 * everything shown is read from the view and its teamData at the moment of the call. Drawing is
 * split in three, so that each part can be refreshed alone: showDiff for the difficulty and its
 * row of chapters, showChapter for the chosen chapter with its reward and boss, showRed for the
 * dots. Taps go straight back to the view, which decides what happens.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ClickEvent } from '#engine/ui/pressable';
import { Toggle } from '#engine/ui/toggle';
import { BossPortrait } from '#features/copies/bosses/boss-portrait';
import { sysData } from '#state/sys-data';
import { setNodeGray, showRedPoint } from '#state/utils';
import { Branch } from '#ui/kit/branch';
import { PropItem } from '#ui/widgets/prop-item';
import { ActivityTCChapterItem } from './chapter-item';
import type { ActivityTeamChallengeView } from './team-challenge-view';

/** A difficulty with its chapters, the boss of the chosen one and its reward: what both challenges look like. */
export class ActivityTCBoard extends Component {
  actName = ref(Label);
  duration = ref(Label);
  diff = ref(Label);
  diffTag = refs(Toggle);
  clgTime = ref(Label);
  chapterBtn = refs(ActivityTCChapterItem);
  /** From each chapter to the next; lit as far as the player has come. */
  chapterProgress = refs(Branch);
  bossNode = ref(BossPortrait);
  chapterTitle = ref(Label);
  passTips = ref(Node);
  chapterReward = refs(PropItem);
  btnReceive = ref(Node);
  claimedTips = ref(Node);
  clgBtn = ref(Node);
  /**
   * Has to be set from outside before any of the show methods or a tap, as they all read it
   * unchecked.
   */
  view!: ActivityTeamChallengeView;

  override onLoad(): void {
    // The chapters stand around the boss, where there is no room for his tags.
    this.bossNode.boss_tag_content.parent!.active = false;
  }

  /** Hidden until the record of the player is known. */
  showDiff(): void {
    this.node.active = true;
    const { teamData, curDiff } = this.view;
    this.diff.text = sysData.sysActTeamChallenge.getDiffText(curDiff);
    showClgTime(this.clgTime, this.view.getCurrDiffClgTime());
    // Cells and tags are counted from 0, chapters and difficulties from 1, hence the i + 1
    // throughout.
    for (const [i, cell] of this.chapterBtn.entries())
      cell.init(i + 1, teamData.checkChatperIsPass(curDiff, i + 1), this.view);
    for (const [i, tag] of this.diffTag.entries()) {
      const { dayCondition, passCondition } = teamData.checkDiffIsOpen(i + 1);
      // Gray if either the day has not come or the pass condition is not met.
      setNodeGray(tag.node, !dayCondition || !passCondition);
      tag.checked = i + 1 === curDiff;
    }
  }

  showChapter(chapter: number): void {
    const { teamData, curDiff, diffChapterList } = this.view;
    // Undefined when the difficulty has no such chapter; the reward cells and the boss are then
    // hidden.
    const row = diffChapterList[chapter - 1];
    for (const [i, cell] of this.chapterBtn.entries()) cell.setSelect(i + 1 === chapter);
    // A count, used below as the number of the furthest passed chapter. That holds as long as
    // chapters are passed in order.
    const passed = this.chapterBtn.filter((_, i) => teamData.checkChatperIsPass(curDiff, i + 1)).length;
    // With three chapters passed, links 0 and 1 light up, from 1 to 2 and from 2 to 3. With none
    // or one passed, no link does.
    for (const [i, way] of this.chapterProgress.entries()) way.lit = passed - 1 > i;
    this.passTips.active = chapter <= passed;
    this.chapterTitle.text = `第${chapter}关`;
    for (const [i, cell] of this.chapterReward.entries()) {
      const reward = row?.rewards[i];
      cell.node.active = !!reward;
      if (reward) cell.setData(reward);
    }
    const isClaimed = teamData.isRewardClaimed(curDiff, chapter);
    // Three states: claimed swaps the button for the tip, passed but unclaimed shows the button
    // with a dot, and not yet passed shows it gray without one.
    this.btnReceive.active = !isClaimed;
    this.claimedTips.active = isClaimed;
    setNodeGray(this.btnReceive, chapter > passed);
    showRedPoint(this.btnReceive, !isClaimed && chapter <= passed);
    // The first field of the camp's first entry is the boss. Each optional step may come up empty,
    // which ends in a hidden portrait instead of an error.
    const boss = sysData.sysMonster.findCampById(row?.monster[0] ?? 0).Monstercamp?.[0]?.[0];
    this.bossNode.node.active = !!boss;
    if (boss) this.bossNode.init(boss);
  }

  showRed(): void {
    const { teamData, curDiff } = this.view;
    for (const [i, tag] of this.diffTag.entries())
      showRedPoint(tag.node, teamData.checkTCDiffRewardRed(i + 1));
    for (const [i, cell] of this.chapterBtn.entries())
      showRedPoint(cell.node, teamData.checkTCChapterReward(curDiff, i + 1));
    showRedPoint(this.clgBtn, teamData.checkTeamChallengeCountRed());
  }

  /**
   * The difficulty arrives as text from the click event and is turned into a number for the view.
   */
  onclickLockTips(_event: ClickEvent, diff: string): void {
    this.view.onclickLockTips(Number(diff));
  }

  onclickButton(_event: ClickEvent, id: string): Promise<void> {
    return this.view.onclickButton(id);
  }
}

/** Nothing where challenges are not counted. */
export function showClgTime(label: Label, left: number): void {
  // Zero still counts as a number to show; only a negative one hides the label, together with its
  // parent.
  label.node.parent!.active = left >= 0;
  label.text = `剩余挑战次数：${left}`;
}
