import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { DrawButton } from '#features/prize-draws/draw-button';
import { showWonCards } from '#features/prize-draws/won-cards';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { openHelpWindow } from '#state/utils';
import { PrizePlanet } from '#ui/activities/prize-planet';
import { PrizeWheel } from '#ui/activities/prize-wheel';
import { RunningLight } from '#ui/activities/running-light';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { ThousandOption, TICKET } from './rows';

declare module '#state/event-payloads' {
  interface EventPayloads {
    /** A place on the wheel that has been won. */
    ThousandTurnIndex: [index: number];
  }
}

/** Of the light, before it comes to rest. */
const TURNS = 2;

/** Rules and odds, in the help table. */
const HELP = 1052;

/** A place on the wheel. It changes by itself when it has been won. */
export class ActivityThousandTurnItem extends PrizePlanet {
  spr_got = ref(Node);
  /** Of a grand prize. */
  icon_flag = ref(Node);
  id = 0;
  index = 0;

  override onLoad(): void {
    overallEventTarget.on('ThousandTurnIndex', this.updateData, this);
  }

  updateData = (index: number): void => {
    if (index === this.index) this.setData(this.id, index);
  };

  setData(id: number, index: number): void {
    this.id = id;
    this.index = index;
    const prize = sysData.sysActThousand.thousandRewardConf.get(id);
    if (!prize) return;
    const isWon = playerData.actThousand.rewards.includes(index);
    this.setReward(prize.reward[0]);
    this.spr_got.active = isWon;
    if (isWon) this.seat.quality = 0;
    this.icon_flag.active = prize.showTyoe === 1;
  }
}

/** The wheel of the present round. Each of its prizes is won once, then the next round begins. */
export class ActivityThousandTurn extends Component {
  wheel = ref(PrizeWheel);
  label_round = ref(Label);
  play = ref(DrawButton);
  /** The next milestone. */
  reward_item = ref(PropItem);
  label_reward = ref(Label);
  /** The next stage reward. */
  rich_des = ref(Label);
  take = ref(Node);
  items: readonly ActivityThousandTurnItem[] = [];
  /** Won, and the player's already, while the light still runs. */
  #won: ItemChange[] | null = null;
  readonly #light = new RunningLight(this, step => this.#point(step % this.items.length));

  /** Who leaves the page sees at once what he has won. */
  override onDisable(): void {
    this.#showWon();
  }

  refresh(): void {
    if (this.#won) return;
    const { actThousand } = playerData;
    const round = actThousand.getClientRound();
    const row = sysData.sysActThousand.getTurnConfByRound(actThousand.cycle, round);
    this.items = this.wheel.show(row?.reward ?? [], ActivityThousandTurnItem, (item, id, i) =>
      item.setData(id, i),
    );
    const isOver = actThousand.round > round;
    this.label_round.text = isOver ? '奖励已全部抽完' : `第${round}轮`;
    this.play.node.active = !isOver;
    this.play.show(...TICKET);
    const state = actThousand.getCurRewardState();
    this.take.active = state === 0;
    this.rich_des.text =
      state < 0 ? '本轮抽奖券已领完' : state === 0 ? '闯关奖励可领取' : `再闯${state}关可领抽奖券`;
    const [distance, itemId, amount] = actThousand.getNeedStageDis(false);
    this.reward_item.setData({ itemId, amount });
    this.label_reward.text = distance < 0 ? '关卡好礼已全部达成' : `再闯${distance}关可领关卡好礼`;
  }

  async onClickTake(): Promise<void> {
    await playerData.actThousand.requestActivityOption(ThousandOption.takeStageReward);
  }

  async onClickPlay(): Promise<void> {
    const { actThousand } = playerData;
    if (this.#won) return;
    if (!actThousand.canPlay()) {
      viewManage.showTips('抽奖券不足');
      return;
    }
    this.#won = [];
    const left = this.items.map((_, place) => place).filter(place => !actThousand.rewards.includes(place));
    const reply = await actThousand.requestActivityOption(ThousandOption.play);
    this.#won = reply?.lotteryRewards ?? null;
    if (!reply) return;
    // Only the new record tells where the prize lay. The last one of a wheel begins the next.
    await gameApi.activityApi.newRecords.get(actThousand.actId);
    if (!this.#won) return;
    const index = left.find(place => actThousand.rewards.includes(place)) ?? left[0] ?? 0;
    if (!this.valid || !this.node.activeInScene) this.#showWon();
    else
      this.#light.run(TURNS * this.items.length + index + 1, () => {
        overallEventTarget.emit('ThousandTurnIndex', index);
        this.#showWon();
        this.refresh();
      });
  }

  onClickHelp(): void {
    openHelpWindow(HELP);
  }

  onClickPreview(): void {
    viewManage.open('view/activityThousandPreview');
  }

  #point(place: number): void {
    for (const [i, { light }] of this.items.entries()) light.active = i === place;
  }

  #showWon(): void {
    if (!this.#won) return;
    const won = this.#won;
    this.#won = null;
    this.#light.stop();
    if (won.length > 0) showWonCards('恭喜中奖', won);
  }
}
