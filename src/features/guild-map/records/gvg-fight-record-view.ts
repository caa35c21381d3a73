/*
 * Lists the latest answer of the server about the player's fights, filtered by the chosen tab, and
 * lets a recorded fight be replayed. `#show` asks for one batch and hands each fight to a
 * `GvgFightRecordItem`, which draws both sides with the same helper and keeps the fight for the
 * replay button. There is no paging; a tab change asks again and replaces the list.
 */
import { showDuel } from '#battle/field/duel';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { ScrollView } from '#engine/ui/scroll-view';
import type { MapFight } from '#messages/records/guild-map';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { scoreText } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { GvgFightRecordType } from '../kinds';
import type { GvgMainView } from '../screen/gvg-main-view';
import { recordTime } from '../tech/gvg-tech-tac-record-view';

/**
 * Positions count from 0, so 50 rows are asked for as 0 to 49.
 */
const SHOWN = 50;

/** Fights in which the player stood: as attacker, as defender, or all. */
export class GvgFightRecordView extends HalfFullScreenView {
  fights = ref(ScrollView);
  row = ref(Prefab);
  empty = ref(Node);
  #type = 0;
  #list: XScrollView | null = null;

  async init(_view: GvgMainView): Promise<void> {
    // Goes straight to `#show`, because `onClickToggle` ignores the type that is already set, and
    // `#type` starts at 0.
    await this.#show(0);
  }

  async onClickToggle(_event: unknown, type: string): Promise<void> {
    if (Number(type) !== this.#type) await this.#show(Number(type));
  }

  async #show(type: number): Promise<void> {
    this.#type = type;
    const reply = await gameApi.gvgApi.getRecord(type, 0, SHOWN - 1);
    // A slow reply for a tab the player has left would otherwise overwrite the newer list.
    if (!this.valid || type !== this.#type) return;
    const { list = [] } = reply ?? {};
    // The note for an empty list needs a real reply. When none came, the list is blank but the
    // note stays hidden.
    this.empty.active = !!reply && list.length === 0;
    this.#list ??= new XScrollView(this.fights);
    this.#list.showRows(list, this.row, GvgFightRecordItem, (item, fight) => item.init(fight));
  }
}

export class GvgFightRecordItem extends Component {
  leftCommonHead = ref(CommonHead);
  rightCommonHead = ref(CommonHead);
  leftName = ref(Label);
  rightName = ref(Label);
  leftGuildName = ref(Label);
  rightGuildName = ref(Label);
  leftFightScore = ref(Label);
  rightFightScore = ref(Label);
  leftHpBar = ref(ProgressBar);
  rightHpBar = ref(ProgressBar);
  leftTroop = ref(Label);
  rightTroop = ref(Label);
  title = ref(Label);
  date = ref(Label);
  location = ref(Label);
  replayBtn = ref(Node);
  winBg = ref(Node);
  loseBg = ref(Node);
  /**
   * Kept for `#place` and `onClickReplay`, which run after `init` has returned.
   */
  #fight: MapFight = {};

  get #place(): string {
    return sysData.sysCrossGVG.getBuilderById(this.#fight.cityId ?? 0)?.name ?? '';
  }

  init(fight: MapFight): void {
    // Has to come before `#place` is read below, or the name would be that of the fight shown
    // before.
    this.#fight = fight;
    const { type, dt = 0, isWin, left = {}, right = {}, leftTroop = [], rightTroop = [], record } = fight;
    // Every type other than defense is titled as an attack.
    this.title.text = type === GvgFightRecordType.DEFENSE ? '防守' : '进攻';
    this.date.text = recordTime(dt);
    this.location.text = this.#place;
    this.winBg.active = isWin === 1;
    // Anything but 1 counts as lost, a missing result included.
    this.loseBg.active = isWin !== 1;
    this.replayBtn.active = !!record;
    const show = (player: PlayerShow, head: CommonHead, name: Label, guild: Label, score: Label) => {
      const { id, head: picture, skins = {}, role_type, serverId } = player;
      // The guards of a city have none.
      head.node.active = !!id;
      if (id) head.init(id, picture, playerData.getHeadF(skins), role_type, true, serverId);
      name.text = player.name ?? '';
      guild.text = player.guildName ?? '';
      score.text = id ? `战力：${scoreText(player.fightScore)}` : '';
    };
    show(left, this.leftCommonHead, this.leftName, this.leftGuildName, this.leftFightScore);
    show(right, this.rightCommonHead, this.rightName, this.rightGuildName, this.rightFightScore);
    showTroop(this.leftHpBar, this.leftTroop, leftTroop);
    showTroop(this.rightHpBar, this.rightTroop, rightTroop);
  }

  async onClickReplay(): Promise<void> {
    if (this.#fight.record) await showDuel(this.#fight.record, `次元战争·${this.#place}`, () => {});
  }
}

/**
 * Draws the troops left out of those that came: [30, 120] fills the bar to 0.25 and reads 30/120.
 * Missing numbers count as 0, and the check on `came` keeps a division by zero out of the bar.
 */
function showTroop(bar: ProgressBar, label: Label, [left = 0, came = 0]: readonly number[]): void {
  bar.progress = came > 0 ? left / came : 0;
  label.text = `兵力 ${left}/${came}`;
}
