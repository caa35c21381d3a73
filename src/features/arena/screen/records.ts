/*
 * Shows the player's past arena fights and lets him replay or share them. The view asks for the
 * list when it refreshes, fills a scroll list with one item per report and then clears the red
 * point for attacks. An item keeps its report for the buttons: a replay first fetches the whole
 * record by `targetId` and `dtMill`, while sharing hands on the report itself.
 */
import { showDuel } from '#battle/field/duel';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { shareFight } from '#features/chat/cards/shared-fights';
import { GameRoute } from '#messages/game-route';
import type { ArenaReport } from '#messages/records/arena';
import type { FightRecord } from '#messages/records/fight-record';
import { gameApi } from '#startup/game-api';
import { DAY, HOUR } from '#startup/game-calendar';
import { plainText } from '#state/chat-cards';
import { PlayerData, playerData } from '#state/player-data';
import { ChannelType, ChatBattleType } from '#state/public-def/chat';
import { RedPointType } from '#state/public-def/red-points';
import { getSecond, loadUIRole, scoreText } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import type { ArenaNode } from './arena-view';

/** How long ago it was. */
function ago(seconds: number): string {
  // Less than a minute counts as one, and so does a negative value, when the report's time lies
  // ahead of the clock. 30 seconds give 1, 3599 seconds give 59.
  if (seconds < HOUR) return `${Math.max(1, Math.floor(seconds / 60))}分钟前`;
  // Rounded down as well: 7200 seconds are 2 hours, 90000 seconds are 1 day.
  return seconds < DAY ? `${Math.floor(seconds / HOUR)}小时前` : `${Math.floor(seconds / DAY)}天前`;
}

/** The player's last fights, those in which others have attacked him among them. */
export class ArenaViewDzjl extends HalfFullScreenView {
  scrollView = ref(ScrollView);
  row = ref(Prefab);
  empty = ref(Node);
  /** Set by the opener. */
  view: ArenaNode | null = null;
  #list: XScrollView | null = null;

  override refresh(): void {
    void this.init();
  }

  async init(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.area_arenaHandler_arenaGetRecords, {});
    if (!reply || !this.valid) return;
    const { list = [] } = reply;
    this.empty.active = list.length === 0;
    // Made on the first answer and used again on later refreshes, so one scroll view does not get
    // several lists.
    this.#list ??= new XScrollView(this.scrollView);
    this.#list.showRows(list, this.row, ArenaReportItem, (item, report) => item.setData(report));
    // They have been seen now.
    playerData.redData.updateRed(RedPointType.arenaBeFight, 0);
  }
}

/** One of them, as a stage on which both stand. */
export class ArenaReportItem extends Component {
  /** The player stands at the left. */
  models = refs(Node);
  names = refs(Label);
  scores = refs(Label);
  result = refs(Node);
  change = ref(Label);
  when = ref(Label);
  #report: ArenaReport = {};

  setData(report: ArenaReport): void {
    this.#report = report;
    const { showInfo = {}, isAttack, isWin, scoreAdd = 0, time = 0 } = report;
    // The player comes first, the opponent second; `names`, `scores` and `models` have to be in
    // this order too.
    const sides = [{ ...playerData.getPlayerShow(), valueStr: '' }, showInfo];
    for (const [i, { name = '', fightScore, role_type = 1, skins }] of sides.entries()) {
      this.names[i]!.text = plainText(name);
      this.scores[i]!.text = scoreText(fightScore);
      // The x scale below is derived from y, whose sign stays as it is, so filling the item again
      // does not turn the second model back.
      const model = this.models[i]!;
      // Clears what an earlier call has left, or two models would stand in one place.
      model.destroyAllChildren();
      // They face each other.
      model.setScale(i === 0 ? model.scaleY : -model.scaleY, model.scaleY);
      void loadUIRole(PlayerData.getOtherPlayerModel(role_type, skins), model);
    }
    // Index 0 is the node for a victory, index 1 the one for a defeat.
    for (const [i, node] of this.result.entries()) node.active = i === (isWin ? 0 : 1);
    this.change.text = `积分${scoreAdd >= 0 ? '+' : ''}${scoreAdd}`;
    this.when.text = `${isAttack ? '挑战' : '被挑战'} · ${ago(getSecond() - time)}`;
  }

  async onclickReplay(): Promise<void> {
    const record = await this.#read();
    if (record) await showDuel(record, '战斗回放', () => {});
  }

  onclickShare(): void {
    shareFight(this.#report, ChatBattleType.ARENA, ChannelType.WORLD);
  }

  /**
   * No reply and a reply without a record end alike: the tip shows, and `onclickReplay` gets
   * undefined and plays nothing.
   */
  async #read(): Promise<FightRecord | undefined> {
    const { targetId = 0, dtMill = 0 } = this.#report;
    const reply = await gameApi.ask(GameRoute.area_arenaHandler_arenaGetRecordRead, { targetId, dtMill });
    if (!reply?.record) viewManage.showTips('战斗记录已过期');
    return reply?.record;
  }
}
