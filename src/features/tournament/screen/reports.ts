/*
 * Fills two windows: the replays of a match, and the rewards for the places of a tournament. The
 * replay window fetches the records of one round, from the own server's contest or the cross one,
 * and hands both kinds of answer to the same #show. Its rows keep their record, so a tap can open
 * the fight. The reward window takes its rows from sysData; setData has to come before start,
 * which chooses by raceType what to list first.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import type { FightRecord } from '#messages/records/fight-record';
import type { TournamentMatch } from '#messages/records/tournament';
import type { ReplyOf } from '#messages/routes';
import { MsgCode, type Result } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { scoreText } from '#state/utils';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { CommonHead } from '#ui/common/players/common-head';
import { RowList } from '#ui/kit/row-list';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { askedId } from '../matches';
import { OccupationPVPHelper } from '../occupation-pvp-helper';
import { RaceType, type TournamentRewardRow } from '../rows';

/**
 * Named after the local route, but the answer of the cross query goes through the same type.
 */
type Replays = Result<ReplyOf<'area.occupationPvPHandler.getAreaOccPvPFinalsReplayInfo'>>;

/** The fights of a match, which can be seen again. */
export class OccupationPVPReportView extends ViewObject {
  nodeEmpty = ref(Node);
  pfItem = ref(Prefab);
  scrollView = ref(ScrollView);
  xScrollView: XScrollView | null = null;

  override onLoad(): void {
    // #show relies on this list being there, so it is made on load and not with the first answer.
    this.xScrollView = new XScrollView(this.scrollView);
  }

  async setData(match: TournamentMatch, round: number): Promise<void> {
    // The view may be closed while the answer is under way; #show checks for that.
    this.#show(await playerData.occupationPVPData.getAreaOccPvPFinalsReplayInfo(round, askedId(match)));
  }

  /** Group 0 are the finals. */
  async setData4Cross(match: TournamentMatch, group: number, round: number): Promise<void> {
    const { occupationPVPData: data } = playerData;
    if (this.valid) this.#show(await data.getCrossOccPvPFinalsReplayInfo(group, round, askedId(match)));
  }

  #show({ code, data }: Replays): void {
    // On a failed answer the list and the empty notice stay as they were, so an error isn't shown
    // as a match without fights.
    if (!this.valid || code !== MsgCode.OK) return;
    const { replaylist = [] } = data;
    this.xScrollView!.showRows(replaylist, this.pfItem, OccupationPVPReportItem, (row, record) =>
      row.setData(record),
    );
    // Set on each good answer, so the notice goes away again when a later one has fights.
    this.nodeEmpty.active = replaylist.length === 0;
  }
}

/** One session: the left one has lost, or won. */
export class OccupationPVPReportItem extends Component {
  comState = ref(CommonStateSwitch);
  comHeadLeft = ref(CommonHead);
  comHeadRight = ref(CommonHead);
  txtNameLeft = ref(Label);
  txtNameRight = ref(Label);
  txtFightLeft = ref(Label);
  txtFightRight = ref(Label);
  record: FightRecord = {};

  setData(record: FightRecord): void {
    this.record = record;
    // Only the first fighter of each side is shown. A side without one becomes an empty record,
    // and its name an empty text.
    const { leftFights: [left = {}] = [], rightFights: [right = {}] = [], winSide = 0 } = record;
    // A winSide of 0 is the left one and gives state 1; any other value gives state 0. A missing
    // winSide counts as 0.
    this.comState.state = winSide === 0 ? 1 : 0;
    const sides = [
      { fighter: left, head: this.comHeadLeft, name: this.txtNameLeft, fight: this.txtFightLeft },
      { fighter: right, head: this.comHeadRight, name: this.txtNameRight, fight: this.txtFightRight },
    ];
    for (const { fighter, head, name, fight } of sides) {
      head.init(fighter.id, fighter.head, 0, fighter.role_type);
      head.iconbg.node.active = false;
      name.text = plainText(fighter.name ?? '');
      fight.text = `战力:${scoreText(fighter.fightScore)}`;
    }
  }

  async btnReplayClick(): Promise<void> {
    // The whole record is passed on, not just the two fighters shown in the row.
    await OccupationPVPHelper.openFight(this.node, this.record);
  }
}

/** What the places of a tournament bring. */
export class OccupationPVPRewardView extends ViewObject {
  /** The own server, or all. */
  comState = ref(CommonStateSwitch);
  toggleContainer = refs(Toggle);
  list = ref(RowList);
  raceType: RaceType = RaceType.local;

  setData(raceType: RaceType): void {
    this.raceType = raceType;
    this.comState.state = raceType === RaceType.local ? 0 : 1;
  }

  override start(): void {
    // Opens on the first career for the own server. The cross contest isn't split by career here.
    if (this.raceType === RaceType.local) this.showRewards(1);
    else this.showCrossRewards();
  }

  onToggleCheck(_event: unknown, tab: string): void {
    // Tabs count from 0 and careers from 1: tab '0' asks for career 1.
    this.showRewards(Number(tab) + 1);
  }

  showRewards(career: number): void {
    // Ticks the matching tab, which start needs too, as no tap has done it there.
    for (const [i, toggle] of this.toggleContainer.entries()) toggle.checked = i === career - 1;
    this.#show(({ occupation }) => occupation === career);
  }

  showCrossRewards(): void {
    this.#show(() => true);
  }

  #show(isWanted: (row: TournamentRewardRow) => boolean): void {
    // The contest is chosen first and then the career, so a filter only sees rows of the present
    // raceType.
    const rows = sysData.sysOccupationPVP.rewardsOf(this.raceType).filter(isWanted);
    this.list.showRows(rows, OccupationPVPRewardItem, (item, row) => item.setData(row));
  }
}

export class OccupationPVPRewardItem extends Component {
  txtRank = ref(Label);
  iconRank = ref(Node);
  /** Of the first three. */
  imageRanks = refs(Node);
  comItems = refs(PropItem);

  setData({ rank: [best, worst], rewards }: TournamentRewardRow): void {
    // A medal stands for a single place: [1, 1] gets the first one, while [4, 8] is written as
    // "4-8".
    const hasMedal = best === worst && best <= this.imageRanks.length;
    this.iconRank.active = hasMedal;
    for (const [i, medal] of this.imageRanks.entries()) medal.active = i === best - 1;
    this.txtRank.node.active = !hasMedal;
    this.txtRank.text = `${best}-${worst}`;
    for (const [i, cell] of this.comItems.entries()) {
      const reward = rewards[i];
      // Cells without a reward are hidden: with two rewards and four cells, the last two
      // disappear. Rewards beyond the number of cells are not shown.
      cell.node.active = !!reward;
      if (reward) cell.setData(reward);
    }
  }
}
