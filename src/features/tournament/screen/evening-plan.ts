/*
 * Fills the timetable of one evening and the list of the champion's rewards. `beginsOf` yields the
 * start of the first part followed by those of the final rounds, and `refresh` pairs them by index
 * with the names and labels. `raceType` selects names, times and rewards together.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { calendarTime } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showRows } from '#ui/kit/row-list';
import { PropItem } from '#ui/widgets/prop-item';
import { RaceType } from '../rows';
import { OccPVPFinalTotalRound } from '../stages';

/**
 * Must have as many names as `beginsOf` has times: one for the first part and one for each final
 * round.
 */
const names = {
  [RaceType.local]: ['预选赛', '八强赛', '四强赛', '冠军赛'],
  [RaceType.cross]: ['小组赛', '决赛第一轮', '决赛第二轮', '决赛第三轮'],
};

/** When each part of a tournament begins. */
function beginsOf(type: RaceType): number[] {
  const { occupationPVPData: data } = playerData;
  const rounds = Array.from({ length: OccPVPFinalTotalRound }, (_, i) => i + 1);
  if (type === RaceType.cross) {
    const finals = data.getCrossFinalRoundStartTime();
    return [
      data.crossInfo?.raceOpenTime ?? 0,
      ...rounds.map(round => data.getCrossFinalRoundTime(finals, round).startTime),
    ];
  }
  const finals = data.pvpFinalsInfo?.raceTime ?? 0;
  return [
    data.pvpPreInfo?.raceStartTime ?? 0,
    ...rounds.map(round => data.getFinalPVPRoundTime(finals, round).startTime),
  ];
}

/** What an evening brings, and what the champion gets. */
export class EveningPlan extends Component {
  txtNames = refs(Label);
  txtTimes = refs(Label);
  rewarditem = ref(Prefab);
  content = ref(Node);
  raceType: RaceType = RaceType.local;

  override start(): void {
    this.refresh();
  }

  /**
   * `start` calls it once; after a later change of `raceType` it has to be called again.
   */
  refresh(): void {
    for (const [i, time] of beginsOf(this.raceType).entries()) {
      const { hour, minute } = calendarTime(time);
      this.txtNames[i]!.text = names[this.raceType][i]!;
      // Only the minutes are padded: 20 and 5 become 20:05.
      this.txtTimes[i]!.text = `${hour}:${String(minute).padStart(2, '0')}`;
    }
    const career = sysData.sysHero.getRoleCareerById(playerData.getRoleId());
    // Across servers the first row is taken whatever its career; otherwise the row must match the
    // player's. With no such row the list is empty.
    const { rewards = [] } =
      sysData.sysOccupationPVP
        .rewardsOf(this.raceType)
        .find(({ occupation }) => this.raceType === RaceType.cross || occupation === career) ?? {};
    showRows(this.content, this.rewarditem, rewards, PropItem, (cell, reward) => cell.setData(reward));
  }
}
