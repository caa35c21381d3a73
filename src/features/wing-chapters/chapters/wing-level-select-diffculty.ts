/*
 * Shows the reward bonus of a chapter and the rewards of its two difficulties, then sends the
 * player's pick to the server. `initData` has to run before `onEnable`, which reads the row from
 * `_conf`. A click leads through a confirmation to `selectDiffculty`. What is stored there is the
 * difficulty in the server's answer, which may differ from the one clicked, and after that the map
 * opens and this view closes.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { ClickEvent } from '#engine/ui/pressable';
import { RichText } from '#engine/ui/rich-text';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { PropItem } from '#ui/widgets/prop-item';
import type { WingLevelRow } from '../rows';

/** Of `add`: raises all rewards. */
const REWARDS = 2;
/** A question of the window-tips table. */
const SURE = 260_001;
/** Units of 100,000 in a percent. */
const PERCENT = 1000;

/** The player decides how hard a chapter shall be. */
export class WingLevelSelectDiffculty extends FullScreenView {
  label_per = ref(RichText);
  node_ordinary = ref(Node);
  node_hard = ref(Node);
  _conf!: WingLevelRow;

  initData(row: WingLevelRow): void {
    this._conf = row;
  }

  override onEnable(): void {
    const { add, award2 } = this._conf;
    // The last entry of this kind counts; its value of 20,000 would show as +20%.
    const bonus = add.findLast(([kind]) => kind === REWARDS);
    if (bonus)
      this.label_per.text = `<outline color=#593d19 width=2><color=#ffecb7>奖励加成</color><color=#56f04e>+${bonus[1] / PERCENT}%</color></outline>`;
    for (const [i, parent] of [this.node_ordinary, this.node_hard].entries()) {
      // `award2` goes by position: entry 0 belongs to the ordinary node, entry 1 to the hard one.
      // Without a matching award the node is left as it is.
      const award = sysData.sysWingLevel.getAwardConf(award2[i]?.[0] ?? 0)?.award;
      if (award) this.createReward(parent, award);
    }
  }

  createReward(parent: Node, award: readonly ItemPair[]): void {
    PropItem.showItems(parent, award);
  }

  onClickDiffculty(_event: ClickEvent, data: string): void {
    confirmByTips(SURE, () => void this.selectDiffculty(Number(data)));
  }

  async selectDiffculty(index: number): Promise<void> {
    // The index counts from 0 and `model` from 1, so a button with the data "1" asks for model 2.
    const body = { id: this._conf.id, model: index + 1 };
    const reply = await gameApi.ask(GameRoute.connector_wingChapterHandler_onChapterSelect, body);
    // Without an answer nothing is stored and the view stays open for another try.
    if (!reply || !this.valid) return;
    const { wingLevelData } = playerData;
    const { model = 0 } = reply;
    wingLevelData.difficulties.set(this._conf.id, model);
    wingLevelData.setDiffculty(model);
    // Who has begun keeps to what he chose first.
    if (model !== body.model)
      viewManage.showTips(`本周的难度已定为${sysData.sysWingLevel.getHardConf(model)?.[1] ?? ''}`);
    wingLevelData.openWingLevelScene(this._conf);
    this.close();
  }

  onClickHelp(): void {
    viewManage.open('view/wing_chapter/hard_view');
  }
}
