/*
 * Shows how many members are left on both sides of one road, and opens the view of its battle on a
 * tap while the fight lasts. setData fills it from the allocation; later the scene calls
 * updateBattleState with losses and members, or setRoadState where no fight is known. Ends are
 * reckoned from the start of the fight plus ROUND_SECONDS for each round.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import type { GuildWarAllocation } from '#messages/records/guild-war';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { countOn } from '../guild-war-data';
import { GuildWarStateEnum, Side } from '../kinds';
import { ROUND_SECONDS } from '../timetable';

const { Combat, Settlement } = GuildWarStateEnum;

/** Where a road is fought for: how many are left on both sides. A tap shows who fights. */
export class GuildWarFightItem extends Component {
  sword_node = ref(Node);
  leftNum = ref(RichText);
  road = 1;
  state = 0;
  data: GuildWarAllocation | null = null;
  isBattleing = false;
  cur_round = 0;

  setData(road: number, state: number, data: GuildWarAllocation): void {
    this.road = road;
    this.state = state;
    this.data = data;
    this.isBattleing = state === Combat;
    this.sword_node.active = this.isBattleing;
    if (this.isBattleing) this.#show(countOn(data, Side.own, road), countOn(data, Side.other, road));
  }

  updateBattleState(
    finished: number,
    ownLost: number,
    own: number,
    theirLost: number,
    theirs: number,
    round: number,
  ): void {
    this.cur_round = round;
    this.sword_node.active = finished !== 1;
    // The longest road decides here: with 2, 5 and 3 rounds, a finished road turns to Settlement
    // only after 5. setRoadState and isFighting go by the road's own rounds.
    const end = this.#endAfter(Math.max(...playerData.guildWar.getAllRoadRounds()));
    this.state = finished === 1 && end > 0 && getSecond() > end ? Settlement : Combat;
    // Once the road is finished the text is left as it was.
    if (finished !== 1) this.#show(own - ownLost, theirs - theirLost);
  }

  /** Nothing is known of its fight. */
  setRoadState(road: number): void {
    this.cur_round = 0;
    this.sword_node.active = false;
    const end = this.#endOf(road);
    this.state = end > 0 && getSecond() > end ? Settlement : Combat;
  }

  #show(own: number, theirs: number): void {
    this.leftNum.text = `<color=#8DDB85>${own}</color>:<color=#EF695B>${theirs}</color>`;
  }

  #endAfter(rounds: number): number {
    const start = playerData.guildWar.getStartFightTime();
    // 0 means that no start is known. Callers that look for a passed end must test for it, and
    // isFighting is then false, so a tap does nothing.
    return start > 0 ? start + ROUND_SECONDS * rounds : 0;
  }

  #endOf(road: number): number {
    return this.#endAfter(playerData.guildWar.getAllRoadRounds()[road - 1] ?? 0);
  }

  isFighting(): boolean {
    return getSecond() < this.#endOf(this.road);
  }

  onClickBtn(): void {
    if (!this.isFighting()) return;
    viewManage.shortLoad(DRD.viewObject.guildBattleInfoView, view => {
      void view.show();
      view.initView(this.road, this.cur_round);
    });
  }
}
