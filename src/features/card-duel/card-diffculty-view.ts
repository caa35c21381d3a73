/*
 * Lists the kinds of duel with the plays left today, and takes the player from a tap to the table.
 * An item hands its row to `play` of the panel, which first takes up an unfinished duel, then
 * makes sure that a play is left, and only then starts practice or looks for an opponent. `#looks`
 * holds whether a search is on, from the request until a match is announced or the player cancels.
 * Game events and the change of day draw the list anew.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { type CardGameRow, MATCH } from './rows';

/** What can be played, and how often today. */
export class CardDiffcultyView extends Component {
  items = refs(CardDifficultyItem);
  label_num = ref(Label);
  /** While an opponent is looked for. */
  node_match = ref(Node);
  /** Whether he has asked for one. */
  #looks = false;

  override onLoad(): void {
    overallEventTarget.on('MinigameBirdGameEnd', this.updateGame, this);
    overallEventTarget.on('MinigameDataUpdate', this.updateGame, this);
    overallEventTarget.on('DayAlarmClock', this.dayOut, this);
    overallEventTarget.on('MinigameMatched', this.#stopLooking, this);
    this.node_match.active = false;
  }

  /** Nobody shall be put at a table while he is elsewhere. */
  override onDestroy(): void {
    if (this.#looks) void playerData.minigameCardData.requestMatch(false);
  }

  updateGame = (): void => {
    const { minigameCardData: duel } = playerData;
    const rows = sysData.sysCard.getRewardByGroup(duel.group) ?? [];
    this.label_num.text = duel.record ? `今日次数：${duel.record.plays}` : '';
    for (const [i, item] of this.items.entries()) {
      // Items are reused: with 2 rows and 3 items the third hides, and a row beyond the last item
      // is not shown.
      item.node.active = i < rows.length;
      if (rows[i]) item.setData(rows[i], this);
    }
  };

  onAddGameNum(playsLeft: number, itemId: number): void {
    if (playsLeft > 0) {
      viewManage.showTips('超过次数上限无法购买');
      return;
    }
    const row = sysData.sysShop.findByIdItemPrice(itemId);
    if (!row) return;
    viewManage.open(DRD.viewObject.commonAddItem, view => view.init(row));
  }

  dayOut = async (): Promise<void> => {
    const isKnown = await playerData.minigameCardData.requestCardInfo();
    // The view may have been closed or left during the request, so both are checked before
    // anything is drawn.
    if (isKnown && this.valid && this.node.activeInScene) this.updateGame();
  };

  /** False once he has gone elsewhere: no table opens there, and nothing more is paid. */
  get #isSeen(): boolean {
    return this.valid && this.node.activeInScene;
  }

  /** A second opponent would cost another play, and end the duel with the first. */
  play = oneAtATime(async ({ type }: CardGameRow): Promise<void> => {
    const { minigameCardData: duel } = playerData;
    const { ticket = 0 } = sysData.sysCard.confConstRef;
    // Without a record the plays would count as 0 below and a ticket could be spent for nothing,
    // so it is fetched first.
    if (!duel.record && !(await duel.requestCardInfo())) return;
    // An unfinished duel goes before whatever was tapped. `resume` has already stored it when it
    // gives a type other than 0.
    const left = await duel.resume();
    if (!this.#isSeen) return;
    if (left) {
      viewManage.showTips('继续未完成的牌局');
      openCardGame(left);
      return;
    }
    const plays = duel.record?.plays ?? 0;
    // The order matters: with plays left no ticket is touched, with 0 plays and 1 ticket that one
    // is exchanged, and the offer to buy comes only without a ticket or after a failed exchange.
    if (plays <= 0 && !(playerData.bag.getAmount(ticket) > 0 && (await duel.convertTicket()))) {
      if (this.#isSeen) this.onAddGameNum(plays, ticket);
      return;
    }
    if (!this.#isSeen) return;
    if (type === MATCH) {
      // Set before the request goes out, so that a match announced during the wait can clear it,
      // and closing the view in that time still withdraws the search.
      this.#looks = true;
      const isWaiting = await duel.requestMatch(true);
      // Somebody who was waiting already is told of before the answer comes.
      this.#looks &&= isWaiting;
      // A match that came first has left `#looks` false, so the waiting node does not appear after
      // the opponent was found.
      this.node_match.active = this.#looks;
      return;
    }
    if ((await duel.startPractice(type)) && this.#isSeen) openCardGame(type);
  });

  async onClickCancel(): Promise<void> {
    // Unless the server confirms, the search counts as still on: the node stays, and `onDestroy`
    // will withdraw it again.
    if (await playerData.minigameCardData.requestMatch(false)) this.#stopLooking();
  }

  #stopLooking = (): void => {
    this.#looks = false;
    this.node_match.active = false;
  };
}

export class CardDifficultyItem extends Component {
  icon = ref(Sprite);
  label_name = ref(Label);
  label_text = ref(Label);
  rewards = ref(Node);
  button = ref(Label);
  #row!: CardGameRow;
  #panel!: CardDiffcultyView;

  setData(row: CardGameRow, panel: CardDiffcultyView): void {
    this.#row = row;
    this.#panel = panel;
    this.label_name.text = row.name;
    this.label_text.text = row.text;
    this.button.text = row.type === MATCH ? '匹配' : '开始';
    void setSprite(this.icon, row.icon);
    PropItem.showItems(this.rewards, row.win);
  }

  async onClickStart(): Promise<void> {
    // The items share the one `play` of the panel, so its guard holds across all of them and not
    // just for each button.
    await this.#panel.play(this.#row);
  }
}

/** The table of the duel that stands in `minigameCardData`. */
export function openCardGame(type: number): void {
  // Only the type is passed on, so the duel must have been stored before the call, as `resume` and
  // `startPractice` do when they succeed.
  viewManage.shortLoad('view/card/card_game_view', view => {
    view.show();
    view.init(type);
  });
}
