/*
 * Serves two kinds of event with one view. `checkData` asks `isFight` and then shows either items
 * and fight buttons, or answers and a button to confirm. What the player picks is kept in
 * `wingLevelData`, where the click handlers read it. A boss fight runs as request, replay and
 * `updateMsg`, which books costs and rewards, refreshes the node and closes the view; a crush and
 * the special item skip the replay.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { getServerOpenDay, setSprite } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { MONSTER_BANE, WingLevelEeventType, type WingTextRow } from '../rows';
import { isFight } from '../sys-wing-level';
import type { EventOption } from '../wing-level-data';
import { replay, tryFight } from './chapter-fight';
import { EventView } from './event-view';
import { WingCheckItem } from './wing-check-item';
import { WingItemInfo } from './wing-item-info';

const { answer } = WingLevelEeventType;

/** Monsters that guard a node, or somebody who asks the player a question. */
export class EventMonsterView extends EventView {
  label_name = ref(Label);
  icon = ref(Medallion);
  label_des = ref(Label);
  node_head = ref(Node);
  bossName = ref(Label);
  bossIcon = ref(Sprite);
  node_reward_content = ref(Node);
  label_tit = ref(Label);
  /** The answers. */
  node_down_content = ref(RowList);
  /** The items that help. */
  node_items = ref(RowList);
  node_no_item = ref(Node);
  btn_sure = ref(Node);
  btn_leave = ref(Node);
  btn_fight = ref(Node);
  btn_cursh = ref(Node);
  btn_try = ref(Node);
  /**
   * The text of the event, with its question and answers; null when the row has no text group.
   */
  _tVo: WingTextRow | null = null;
  _checkItems: WingCheckItem[] = [];

  checkData(): void {
    const { _evo: row } = this;
    // Zero means no item. One left over from another event would be sent along with this fight by
    // `#option`.
    playerData.wingLevelData.selectMonsterItemId = 0;
    const { sysWingLevel } = sysData;
    if (!row) return;
    const isMonster = isFight(row);
    this.label_name.text = row.name;
    void setSprite(this.icon.icon, DRD.icon.wingLevelEventIcon + row.icon);
    this._tVo = row.textGroup ? (sysWingLevel.getTextConf(row.textGroup)[0] ?? null) : null;
    this.setDes();
    // The reward of a question stands in `effect`. For a fight that column lists the monsters, so
    // the reward comes from `award`.
    const awards = isMonster ? row.award : row.effect;
    this.createAwardItem(sysWingLevel.getAwardConf(awards?.[0]?.[0] ?? 0)?.award ?? []);
    const isCrushed = isMonster && this.#canCrush(row.id);
    // A crush takes neither an item nor a trial, so its button replaces all that belongs to a real
    // fight.
    for (const node of [this.node_items.node, this.btn_try]) node.active = isMonster && !isCrushed;
    this.label_tit.node.active = !isCrushed;
    this.btn_fight.active = isMonster && !isCrushed;
    this.btn_cursh.active = isCrushed;
    this.btn_sure.active = !isMonster;
    this.node_down_content.node.active = !isMonster;
    // Stays off for questions; for monsters `createMonsterItem` decides it afterwards.
    this.node_no_item.active = false;
    if (isMonster) this.createMonsterItem(isCrushed ? [] : sysWingLevel.eventMonsterItems);
    else this.createAnsterItem((this._tVo?.text ?? '').split(','));
  }

  /** The server is so old that nobody need fight there any more. */
  #canCrush(eventId: number): boolean {
    // `jump` pairs an event id with a server day: an entry [12, 30] lets event 12 be crushed from
    // day 30 on.
    const { jump } = sysData.sysWingLevel.LevelConfigRef;
    return jump.some(([id, day]) => id === eventId && getServerOpenDay() >= day);
  }

  setDes(): void {
    const { _evo: row, _tVo: text } = this;
    const isMonster = isFight(row);
    this.label_des.text = row?.text ?? '';
    this.label_tit.text = isMonster ? '选择道具' : (text?.title ?? '');
    // The last group of `effect` supplies the name and picture of the boss. For questions, or when
    // no such monster is found, the head is hidden.
    const boss = isMonster ? sysData.sysMonster.findMonsterById(row.effect.at(-1)?.[0] ?? 0) : undefined;
    this.node_head.active = !!boss;
    if (!boss) return;
    this.bossName.text = boss.name;
    void setSprite(this.bossIcon, DRD.icon.bossIcon + boss.icon);
  }

  createAwardItem(award: readonly ItemPair[]): void {
    PropItem.showItems(this.node_reward_content, award);
  }

  createMonsterItem(itemIds: readonly number[]): void {
    const amounts: number[] = [];
    // The amounts are gathered while the cells are filled, so the next line relies on `showRows`
    // having filled them when it returns.
    this.node_items.showRows(itemIds, WingItemInfo, (cell, itemId) => amounts.push(cell.setData(itemId)));
    // The length is checked because `every` is true for an empty list: a crush lists no items and
    // must not bring up this hint.
    this.node_no_item.active = amounts.length > 0 && amounts.every(amount => amount === 0);
  }

  // Questions

  createAnsterItem(answers: readonly string[]): void {
    this._checkItems = [];
    // Empty ones are left out, and the others keep their numbers.
    const shown = answers.map((text, index) => ({ text, index })).filter(({ text }) => text);
    // The answers "A,,C" show as numbers 0 and 2. A remembered choice of 2 is kept, while a 1 is
    // reset to -1.
    const { wingLevelData } = playerData;
    // An answer to another question counts here only if this one has it too.
    if (!shown.some(({ index }) => index === wingLevelData.selectAnswerInd))
      wingLevelData.selectAnswerInd = -1;
    this.node_down_content.showRows(shown, WingCheckItem, (cell, { index, text }) => {
      cell.setData(text, index, answer);
      cell.setClickHandler(() => this.onClickAnswerCheck(index));
      this._checkItems.push(cell);
    });
  }

  onClickAnswerCheck(chosen: number): void {
    // Compares answer numbers, not places in the list, which differ as soon as an empty answer has
    // been left out.
    for (const cell of this._checkItems) cell.setSelect(cell.getIndex() === chosen);
  }

  async onClickSure(): Promise<void> {
    const { wingLevelData } = playerData;
    if (!wingLevelData.hasEnoughEventPoint()) return;
    const { selectAnswerInd } = wingLevelData;
    if (selectAnswerInd < 0) {
      viewManage.showTips('最少选择一个答案');
      return;
    }
    if (this._evo?.type !== answer) return;
    // `correct` counts from 1 and the choice from 0: with `correct` at 2, index 1 is right. The
    // server is told 1 for a right answer and 2 for a wrong one.
    const win = selectAnswerInd + 1 === this._tVo?.correct ? 1 : 2;
    if (await this.settle({ win })) viewManage.showTips(win === 1 ? '恭喜答对' : '回答错误，获得参与奖励');
    // Closes after a refusal too, only then without a tip.
    this.close();
  }

  // Monsters

  get #option(): EventOption | undefined {
    const { selectMonsterItemId } = playerData.wingLevelData;
    // No item gives no option at all, rather than one that names item 0.
    return selectMonsterItemId ? { use: [selectMonsterItemId] } : undefined;
  }

  async onclickCursh(): Promise<void> {
    await this.requestAndUpdate();
  }

  async onClickFight(): Promise<void> {
    // With this item there is no replay to watch: the request goes out, and the map is brought up
    // to date.
    if (playerData.wingLevelData.selectMonsterItemId === MONSTER_BANE) await this.useItemFight();
    else await this.fightBossEvent();
  }

  async useItemFight(): Promise<void> {
    await this.requestAndUpdate();
  }

  async requestAndUpdate(): Promise<void> {
    await playerData.wingLevelData.requestChapterEvent(...this.place, this.#option);
    await this.updateMsg();
  }

  /** The server decides, and the player sees how it came about. */
  async fightBossEvent(): Promise<void> {
    const { wingLevelData } = playerData;
    // The request has to be over before the replay, which takes its record from `wingLevelData`
    // and not from this reply.
    const reply = await wingLevelData.requestChapterEvent(...this.place, this.#option);
    await this.openFightBoss();
    // Any `winSide` but 0 counts as a defeat. The tip waits for the end of the replay, so as not
    // to give away the result.
    if (reply?.record?.winSide) viewManage.showTips('挑战失败，提升实力后再来吧');
    await this.updateMsg();
  }

  async openFightBoss(): Promise<void> {
    const { bossEventRecord } = playerData.wingLevelData;
    // Without a record there is nothing to watch, and the caller goes straight on to `updateMsg`.
    if (bossEventRecord) await replay(bossEventRecord, this._evo?.name ?? '');
  }

  /** Also after a refusal or a defeat: the map shows what is true. */
  async updateMsg(): Promise<void> {
    const { wingLevelData } = playerData;
    wingLevelData.dealCostAndReward();
    await wingLevelData.refreshNode(this._mapId, this._nodeId);
    this.close();
  }

  /** For who wants to know whether he is strong enough. */
  async openFight(): Promise<void> {
    const { _evo: row } = this;
    if (isFight(row)) await tryFight(row, this._mapId);
  }
}
