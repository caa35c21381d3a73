/*
 * Shows a fight record in a view with a page on the fight and, where the prefab has one, a page on
 * attributes. The view keeps the record and hands it to a page whenever that page is opened, so a
 * hidden page is not filled.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { FighterRecord, FightRecord } from '#messages/records/fight-record';
import { scoreText } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';

/** Shows something of a fight. The comparison of attributes derives from it. */
export abstract class FightRecordPanel extends Component {
  abstract setData(record: FightRecord): void;
}

/** Who fought whom, and who has won. */
export class FightDetails extends FightRecordPanel {
  left = ref(RowList);
  right = ref(RowList);
  leftWon = ref(Node);
  rightWon = ref(Node);

  /**
   * A record without `winSide` counts as won by the left; a value other than 0 or 1 marks neither
   * side.
   */
  setData({ leftFights = [], rightFights = [], winSide = 0 }: FightRecord): void {
    const fill = (row: FighterRow, fighter: FighterRecord) => row.setData(fighter);
    this.left.showRows(leftFights, FighterRow, fill);
    this.right.showRows(rightFights, FighterRow, fill);
    this.leftWon.active = winSide === 0;
    this.rightWon.active = winSide === 1;
  }
}

export class FighterRow extends Component {
  commonHead = ref(CommonHead);
  pName = ref(Label);
  pLevel = ref(Label);
  pZdl = ref(Label);

  setData(fighter: FighterRecord): void {
    const { name = '', level = 1, fightScore } = fighter;
    this.commonHead.initFighter(fighter);
    this.pName.text = name;
    this.pLevel.text = `Lv.${level}`;
    this.pZdl.text = scoreText(fightScore);
  }
}

/** A fight record on two pages. */
export class BattleDetailsView extends HalfFullScreenView {
  title = ref(Label);
  attrView = optional(FightRecordPanel);
  fightView = ref(FightRecordPanel);
  tabs = ref(Node);
  record: FightRecord | null = null;

  override onLoad(): void {
    // With a single page there is nothing to switch between.
    this.tabs.active = !!this.attrView;
  }

  setData(record: FightRecord): void {
    this.record = record;
    this.onclickToggle(null, '0');
  }

  /**
   * Any tab other than '0' means the attributes. `setData` also calls this, without an event, to
   * start on the fight.
   */
  onclickToggle(_event: unknown, tab: string): void {
    const isFight = tab === '0';
    this.fightView.node.active = isFight;
    if (this.attrView) this.attrView.node.active = !isFight;
    this.title.text = isFight ? '战斗详情' : '属性对比';
    // A tab may be chosen before a record has come; then just the title and the visible page
    // change.
    if (this.record) (isFight ? this.fightView : this.attrView)?.setData(this.record);
  }
}
