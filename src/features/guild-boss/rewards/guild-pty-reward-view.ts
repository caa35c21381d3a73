/*
 * Presents the result of a guild fight in two ways: one row for each kind of award, and below them
 * all items together. The view turns the pushed result into rows and drops the kinds that brought
 * nothing. Each row item then picks at most two items to show, with the damage row choosing
 * differently from the others. The full list shows everything, so what a row leaves out can still
 * be seen there.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { PushOf } from '#messages/pushes';
import { ItemIdStatic } from '#state/public-def/items';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';

interface Item {
  itemId?: number;
  amount?: number;
}

interface Row {
  award: readonly Item[];
  txt: string;
  sort: number;
}

/** The row of the damage alone shows what is special about it. */
const DAMAGE = 2;
/**
 * The only items that the damage row shows; its others appear just in the list of all items.
 */
const special: readonly number[] = [ItemIdStatic.ItemIdExtractSkill, ItemIdStatic.ItemIdExtractPet];

/** What the evening has brought; it comes by mail. */
export class GuildPtyRewardView extends ViewObject {
  txtLevel = ref(Label);
  nodeReward = ref(Node);
  content = ref(Node);
  scrView = ref(Node);
  itemPref1 = ref(Prefab);
  itemPref2 = ref(Prefab);

  initView(result: PushOf<'onGuildChallengeResultNotify'>): void {
    const { rank = 0, rankAward = [], partAward = [], contriAward = [], killAward = [] } = result;
    // Each row carries its sort, because the filter shifts positions: without rankAward and
    // partAward the damage row stands at index 0, yet is still known by its 2.
    const rows: Row[] = [
      { award: rankAward, txt: '报名奖励:', sort: 0 },
      { award: partAward, txt: '参与奖励:', sort: 1 },
      { award: contriAward, txt: `伤害贡献奖励(第${rank}名)`, sort: DAMAGE },
      { award: killAward, txt: '击杀奖励:', sort: 3 },
    ].filter(({ award }) => award.length > 0);
    this.txtLevel.text = '公会讨伐';
    showRows(this.nodeReward, this.itemPref1, rows, GuildPtyRewardItem, (row, entry, i) =>
      row.setData(i, entry),
    );
    // Items are strung together and not summed, so one that occurs in two awards gets two cells.
    const items = rows.flatMap(({ award }) => award);
    this.scrView.active = items.length > 0;
    showRows(this.content, this.itemPref2, items, PropItem, (cell, { itemId = 0, amount = 0 }) =>
      cell.setData({ itemId, amount }),
    );
  }
}

export class GuildPtyRewardItem extends Component {
  txtName = ref(Label);
  icon1 = ref(Sprite);
  num1 = ref(Label);
  item1 = ref(Node);
  icon2 = ref(Sprite);
  num2 = ref(Label);
  item2 = ref(Node);

  setData(_index: number, { award, txt, sort }: Row): void {
    // A damage award of 1003, ItemIdExtractSkill and ItemIdExtractPet shows the last two. Other
    // rows show just their first item, and the second place stays hidden.
    const shown = sort === DAMAGE ? award.filter(({ itemId = 0 }) => special.includes(itemId)) : award;
    this.txtName.text = txt;
    this.#show(this.item1, this.icon1, this.num1, shown[0]);
    this.#show(this.item2, this.icon2, this.num2, sort === DAMAGE ? shown[1] : undefined);
  }

  #show(node: Node, icon: Sprite, num: Label, item?: Item): void {
    // Switched both ways, so a row that is set again brings back a place hidden before.
    node.active = !!item;
    if (!item) return;
    setItemIcon(icon, item.itemId ?? 0);
    num.text = String(item.amount ?? 0);
  }
}
