/*
 * Fills one row of a road's report, which is either a single fight or the line that sums up the
 * road. `setData` tells the two apart, keeps the record of a fight for the replay, and passes the
 * row on to the method that draws its kind. The time of a fight is not read from its record but
 * worked out from the start of the fighting and the round, so the row index has to be turned into
 * a round first.
 */
import { showDuel } from '#battle/field/duel';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import type { FighterRecord, FightRecord } from '#messages/records/fight-record';
import { calendarTime } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { fillNumber, WHOLE } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { GuildWarRoadName } from '../kinds';
import { ROUND_SECONDS } from '../timetable';

/** How a road has ended for the own guild; `dtMill` is that of its first fight. */
export interface RoadSummary {
  /**
   * A code and not a flag: 1 is a win, 2 a loss and 3 a win because nobody came to fight. It is
   * also the index into `results`.
   */
  isWin: number;
  dtMill: number;
}

const results = ['', '本路胜利', '本路失利', '无人应战，本路胜利'];
const WON_ALONE = 3;

/** A duel of a road, or how the road has ended. */
export class GuildWarReportItem extends Component {
  reportNode = ref(Node);
  fail = ref(Node);
  victory = ref(Node);
  myHead = ref(CommonHead);
  enemyHead = ref(CommonHead);
  myName = ref(Label);
  enemyName = ref(Label);
  myBar = ref(ProgressBar);
  enemyBar = ref(ProgressBar);
  txtTime = ref(Label);
  nodeResult = ref(Node);
  resFail = ref(Node);
  resVictory = ref(Node);
  resTxt = ref(Label);
  resTime = ref(Label);
  #record: FightRecord | null = null;
  #road = 1;

  /** Rows count from 0; the summary, if there is one, is the first. */
  setData(index: number, row: RoadSummary | FightRecord, road: number, result: number): void {
    // Only a summary has the key `isWin`, so its presence picks the kind of row and narrows the
    // type for the lines below.
    const isSummary = 'isWin' in row;
    this.#road = road;
    // Null on a summary, which makes a tap on replay do nothing there.
    this.#record = isSummary ? null : row;
    this.nodeResult.active = isSummary;
    this.reportNode.active = !isSummary;
    // A summary takes index 0 and pushes the fights down by one, so index 1 is round 0. Without a
    // summary the index is the round itself.
    if (isSummary) this.#showSummary(row.isWin, road);
    else this.#showDuel(row, result > 0 ? index - 1 : index);
  }

  #showSummary(isWin: number, road: number): void {
    this.resVictory.active = isWin === 1 || isWin === WON_ALONE;
    this.resFail.active = !this.resVictory.active;
    this.resTxt.text = results[isWin] ?? '';
    const rounds = playerData.guildWar.getAllRoadRounds()[road - 1] ?? 0;
    this.resTime.text = `共${rounds}回合`;
  }

  #showDuel({ leftFights = [], rightFights = [], winSide = 0 }: FightRecord, round: number): void {
    // An absent fighter is treated as an empty record: the name stays blank, and a missing life
    // value counts as `WHOLE`, which fills the bar.
    const show = (fighter: FighterRecord = {}, head: CommonHead, name: Label, bar: ProgressBar) => {
      head.initFighter(fighter);
      name.text = fighter.name ?? '';
      bar.progress = (fighter.lifePercBef ?? WHOLE) / WHOLE;
    };
    show(leftFights[0], this.myHead, this.myName, this.myBar);
    show(rightFights[0], this.enemyHead, this.enemyName, this.enemyBar);
    // Side 0 is the left one, drawn here as the player's own. A missing `winSide` therefore counts
    // as a win.
    this.victory.active = winSide === 0;
    this.fail.active = winSide !== 0;
    const start = playerData.guildWar.getStartFightTime();
    // Rounds follow each other at a fixed distance: round 0 shows the start itself, round 2 the
    // start plus twice `ROUND_SECONDS`.
    const { hour, minute } = calendarTime(start + round * ROUND_SECONDS);
    this.txtTime.text = `${fillNumber(hour)}:${fillNumber(minute)}`;
  }

  /** Shows the fight once more. */
  async onClickReplay(): Promise<void> {
    if (this.#record) await showDuel(this.#record, `公会战·${GuildWarRoadName[this.#road - 1]}`, () => {});
  }
}
