/*
 * Shows the levels of the bird game and leads into a flight. updateGame draws everything from
 * playerData and hands each level its table row; the level in turn hands each prize its score and
 * its index. Taps travel the other way: a start goes up to the panel's fly, a prize asks the
 * server for itself and then has the panel draw again. Since the server is awaited in between, the
 * code checks that the panel is still valid before touching it.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { PropItem } from '#ui/widgets/prop-item';
import { BirdOption, type BirdRow } from './rows';

/** Row of the window-tips table: whether to buy a play. */
const BUY = 70_006;

/** The levels of the bird game, with the plays that are left. */
export class BirdDiffcultyView extends Component {
  label_hightest_score = ref(Label);
  label_num = ref(RichText);
  items = refs(BirdDifficultyItem);

  override onLoad(): void {
    overallEventTarget.on('MinigameBirdGameEnd', this.updateGame, this);
    overallEventTarget.on('DayAlarmClock', this.dayOut, this);
  }

  updateGame = (): void => {
    const { minigameBirdData: bird } = playerData;
    const rows = sysData.sysBird.getRewardByGroup(bird.group);
    for (const [i, item] of this.items.entries()) {
      // Levels and items are matched by position. An item without a row is hidden, so a group may
      // have fewer levels than the view has places.
      const row = rows[i];
      item.node.active = !!row;
      if (row) item.setData(row, this);
    }
    const left = bird.playNum;
    const plays = `剩余次数：<color=${left <= 0 ? '#fe3434' : '#FFF3CF'}>${left}</color>`;
    // None left is not the same as nobody knows.
    this.label_num.text = bird.isKnown ? plays : '';
    this.label_hightest_score.node.active = sysData.sysBird.isDailyGame;
    this.label_hightest_score.text = `总积分：${bird.totalScore}`;
  };

  /** Of two flights only the later one would count. */
  fly = oneAtATime(async (row: BirdRow): Promise<void> => {
    const { minigameBirdData: bird } = playerData;
    // Without a record playNum reads 0, which would offer a purchase to a player who may have
    // plays left. So the record is fetched first, and the flight is dropped if that fails.
    if (!bird.isKnown && !(await bird.requestBirdInfo())) return;
    if (!this.valid) return;
    // A flight that was cut short may be flown again even with no plays left.
    if (bird.playNum <= 0 && !bird.isCutShort) {
      this.onAddGameNum();
      return;
    }
    // The server has to accept the start before the scene is loaded; a refusal leaves the player
    // on this page.
    if (!(await bird.start(row.level)) || !this.valid) return;
    viewManage.shortLoad('view/bird/bird_game_scene', view => {
      view.show();
      view.init(row);
    });
  });

  onAddGameNum(): void {
    if (playerData.minigameBirdData.playNum > 0) {
      viewManage.showTips('超过次数上限无法购买');
      return;
    }
    const [itemId, amount] = sysData.sysBird.game1PlayTimesCost;
    const icon = `<img src='${sysData.sysItem.getItemCfg(itemId)?.icon}'/>`;
    confirmByTips(BUY, () => void this.#buy(itemId, amount), { values: [icon, amount] });
  }

  async #buy(itemId: number, amount: number): Promise<void> {
    // Checked after the player has agreed, since the amount may have changed while the question
    // was open.
    if (playerData.bag.getAmount(itemId) < amount) {
      viewManage.showTips(`${sysData.sysItem.getItemCfg(itemId)?.name}不足`);
      return;
    }
    await playerData.minigameBirdData.requestActivityOption(BirdOption.buyPlay);
    if (this.valid) this.updateGame();
  }

  dayOut = async (): Promise<void> => {
    const isKnown = await playerData.minigameBirdData.requestBirdInfo();
    // A hidden panel is not redrawn, though the record has been renewed all the same.
    if (isKnown && this.valid && this.node.activeInScene) this.updateGame();
  };
}

/** A level: how far the player has come there, and the way into it. */
export class BirdDifficultyItem extends Component {
  label_name = ref(Label);
  label_best = ref(Label);
  content = ref(Node);
  reward = ref(Prefab);
  #row!: BirdRow;
  #panel!: BirdDiffcultyView;

  setData(row: BirdRow, panel: BirdDiffcultyView): void {
    this.#row = row;
    this.#panel = panel;
    const best = playerData.minigameBirdData.levelScore[row.level] ?? 0;
    this.label_name.text = row.name;
    this.label_best.text = `最高分：${best}`;
    showRows(this.content, this.reward, row.reward, BirdDifficultyRewardItem, (item, prize, index) => {
      const [itemId, amount, needScore] = prize;
      item.setData(itemId, amount, needScore, row.level, index, panel);
    });
  }

  onClickStart(): Promise<void> {
    // Goes through the panel so that all levels share its one-at-a-time guard; a guard in each
    // item would let two levels start together.
    return this.#panel.fly(this.#row);
  }
}

/** What a score brings. */
export class BirdDifficultyRewardItem extends Component {
  item = ref(PropItem);
  label_count = ref(Label);
  _canGet = false;
  _ind = 0;
  _diff = 0;

  setData(
    itemId: number,
    amount: number,
    needScore: number,
    difficulty: number,
    index: number,
    panel: BirdDiffcultyView,
  ): void {
    const { rewards, levelScore } = playerData.minigameBirdData;
    // The server's list holds places in the row's reward table, so the index must be the prize's
    // position there, not its item id.
    const isClaimed = (rewards[difficulty] ?? []).includes(index);
    this._ind = index;
    this._diff = difficulty;
    // Reaching the score exactly is enough: with a best of 50, an unclaimed prize for 50 can be
    // taken and one for 51 cannot. A level never flown counts as 0.
    this._canGet = !isClaimed && (levelScore[difficulty] ?? 0) >= needScore;
    this.item.setData({ itemId, amount });
    this.item.setGetIcon(isClaimed);
    this.item.showRed(this._canGet);
    this.item.clickHandler = () => this.clickItemFunc(index, panel);
    this.label_count.text = String(needScore);
  }

  async clickItemFunc(index: number, panel: BirdDiffcultyView): Promise<void> {
    if (!this._canGet) return;
    await playerData.minigameBirdData.requestGetReward(this._diff, index);
    if (panel.valid) panel.updateGame();
    // Stands outside the check above, so it goes out even when the panel was closed during the
    // wait.
    overallEventTarget.emit('MinigameRedUpate');
  }
}
