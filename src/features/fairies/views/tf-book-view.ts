/*
 * Lets the player arrange the fairies for the next run and read about each kind. setData fills the
 * shelves, then the places, then the details of the chosen fairy; clicks on a card or a taken
 * place lead to #choose, which leaves shelves and places as they are. The buttons for up and down
 * build a complete new line-up and pass it to #change, which requests it, stores it if accepted
 * and draws everything again through setData.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { inPieces, setSprite } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { Niche } from '#ui/kit/niche';
import { RowList, showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import type { ElfRow, Shape } from '../rows';
import { openAddInfo } from './open';
import { adjoinText } from './tf-attribute-view';
import { TFTermItem } from './tf-term-item';

/** The cells that a fairy needs. */
export class ShapeSign extends Component {
  cells = refs(Sprite);

  /** Three by three, the anchor in the middle. */
  show(shape: Shape): void {
    for (const [i, cell] of this.cells.entries()) {
      // Turns the index into an offset from the anchor, three cells to a row with dy falling: 0
      // gives (-1, 1), 4 gives (0, 0) and 8 gives (1, -1). A part of the shape more than one cell
      // away would match no cell.
      const [dx, dy] = [(i % 3) - 1, 1 - Math.floor(i / 3)];
      cell.node.opacity = shape.some(([x, y]) => x === dx && y === dy) ? 255 : 50;
    }
  }
}

/** A kind of fairy in the book. */
export class TFCardItem extends Component {
  niche = ref(Niche);
  shape = ref(ShapeSign);
  nodeUp = ref(Node);
  nodeNew = ref(Node);
  nodeChosen = ref(Node);
  row: ElfRow | null = null;
  /**
   * Set by whoever owns the card; until then a click does nothing.
   */
  clicked: ((row: ElfRow) => void) | null = null;

  setData(row: ElfRow, isOwned: boolean, isNew: boolean): void {
    const { haloData, tfGameData } = playerData;
    this.row = row;
    void setSprite(this.niche.icon, `icon/${row.model}`);
    this.niche.label.text = row.name;
    this.niche.note.text = row.typeDesc;
    // Quality 2 stands in when the halo has no appearance row.
    this.niche.quality = sysData.sysHalo.getHaloAppearanceById(row.id)?.quality ?? 2;
    this.niche.owned = isOwned;
    this.niche.num.text = '未拥有';
    this.niche.bar.progress = 0;
    this.niche.stars.lit = haloData.getAdvanceLvById(row.id);
    this.shape.show(row.shape);
    this.nodeUp.active = tfGameData.haloList.some(({ id }) => id === row.id);
    // Both have the same corner, and whoever takes part has been noticed.
    this.nodeNew.active = isNew && !this.nodeUp.active;
  }

  onclickCard(): void {
    if (this.row) this.clicked?.(this.row);
  }
}

const CARDS_A_SHELF = 3;

export class TFCardShelf extends Component {
  cards = refs(TFCardItem);
}

/** Who goes into the next run, and all fairies with what they can do. */
export class TFBookView extends Component {
  places = refs(Medallion);
  shelves = ref(RowList);
  txtName = ref(Label);
  txtDesc = ref(Label);
  txtAdjoin = ref(Label);
  terms = ref(Node);
  pfTerm = ref(Prefab);
  btnUp = ref(Node);
  btnDown = ref(Node);
  btnLocked = ref(Node);
  /**
   * Id of the fairy whose details are shown, 0 before the first choice.
   */
  chosen = 0;

  setData(): void {
    const { tfGameData } = playerData;
    const { haloElfRef } = sysData.sysTFGame;
    const available = tfGameData.availableElfs();
    // The table holds a list of rows for each kind, and the first one represents it. A kind with
    // an empty list is dropped.
    const kinds = [...haloElfRef.values()].flatMap(([row]) => row ?? []);
    this.shelves.showRows(inPieces(kinds, CARDS_A_SHELF), TFCardShelf, ({ cards }, rows) => {
      for (const [i, card] of cards.entries()) {
        const row = rows[i];
        // The last shelf may not be full: with 7 kinds it shows one card and hides the other two.
        card.node.active = !!row;
        if (!row) continue;
        const isOwned = available.includes(row.id);
        card.setData(row, isOwned, isOwned && !tfGameData.newElfRecords.includes(row.id));
        card.clicked = ({ id }) => this.#choose(id);
      }
    });
    // Stored after the shelves are filled, because the cards compare with the former record.
    // Stored earlier, it would leave no card marked as new.
    tfGameData.newElfRecords = available;
    this.#showPlaces();
    // Keeps the choice when the view is drawn again. The first time it takes the first fairy of
    // the line-up, or else the first kind in the table, which must not be empty.
    this.#choose(this.chosen || (tfGameData.haloList[0]?.id ?? [...haloElfRef.keys()][0]!));
  }

  #showPlaces(): void {
    const { tfGameData } = playerData;
    const { sysHalo, sysTFGame } = sysData;
    const open = tfGameData.unlockedPositions();
    for (const [i, place] of this.places.entries()) {
      place.node.active = i < sysTFGame.positions;
      if (!place.node.active) continue;
      const entry = tfGameData.haloList.find(({ pos }) => pos === i);
      const [row] = sysTFGame.haloElfRef.get(entry?.id ?? 0) ?? [];
      place.icon.node.active = !!row;
      if (row) void setSprite(place.icon, `icon/${row.model}`);
      place.quality = row ? (sysHalo.getHaloAppearanceById(row.id)?.quality ?? 2) : 0;
      // Places count from 0 and open from the front. With open at 2, places 0 and 1 can be used,
      // and place 2 is locked and names the chapter for position 3, as getPosNeedPassId is asked
      // with a count from 1.
      place.locked = i >= open;
      place.label.text = row?.name ?? (i < open ? '空位' : `第${sysTFGame.getPosNeedPassId(i + 1)}章`);
    }
  }

  #choose(id: number): void {
    const { tfGameData, haloData } = playerData;
    const [row] = sysData.sysTFGame.haloElfRef.get(id) ?? [];
    // An unknown id changes nothing, so the former choice stays.
    if (!row) return;
    this.chosen = id;
    this.txtName.text = row.name;
    this.txtDesc.text = row.desc;
    this.txtAdjoin.text = `相邻的精灵：${adjoinText(row.adjoin)}`;
    // Goes over the cards and not just the new one, so that the former choice loses its mark.
    for (const card of this.node.getComponentsInChildren(TFCardItem))
      card.nodeChosen.active = card.row?.id === id;
    const level = haloData.getEnhanceLvAndExpById(id).lv;
    const entries = sysData.sysHalo.getHaloStrengthenCfgByLv(level)?.elfEntrys ?? 1;
    const terms = sysData.sysTFGame.haloElfTermRef.filter(({ elfType }) => elfType === id);
    showRows(this.terms, this.pfTerm, terms, TFTermItem, (item, term) => {
      // With 2 entries open, a term of entry 3 is locked and gets the level that opens it. An open
      // term gets 0.
      const isLocked = term.entry > entries;
      item.setData4Fight(term, isLocked ? sysData.sysHalo.getHaloStrengthenMinLv(term.entry) : 0, false);
    });
    const isIn = tfGameData.haloList.some(each => each.id === id);
    const isOwned = tfGameData.availableElfs().includes(id);
    this.btnUp.active = isOwned && !isIn;
    this.btnDown.active = isIn;
    this.btnLocked.active = !isOwned;
  }

  // The line-up

  onclickUp(): Promise<void> | undefined {
    const { tfGameData } = playerData;
    const taken = tfGameData.haloList.map(({ pos }) => pos);
    // The lowest free place: with 0 and 2 taken out of three, it is 1.
    const free = Array.from({ length: tfGameData.unlockedPositions() }, (_, i) => i).find(
      i => !taken.includes(i),
    );
    // Compared with undefined because place 0 is a valid result. The list is a new one, so the
    // present line-up stays untouched until the request is accepted.
    if (free !== undefined) return this.#change([...tfGameData.haloList, { id: this.chosen, pos: free }]);
    viewManage.showTips('没有空位，请先让一位精灵下阵');
    return undefined;
  }

  onclickDown(): Promise<void> | undefined {
    const { haloList } = playerData.tfGameData;
    // The last fairy can't be taken out, which keeps the line-up from becoming empty.
    if (haloList.length > 1) return this.#change(haloList.filter(({ id }) => id !== this.chosen));
    viewManage.showTips('至少要有一位精灵上阵');
    return undefined;
  }

  /**
   * The place arrives as text and is turned into a number before it is compared. A click on an
   * empty place does nothing.
   */
  onclickPlace(_event: unknown, place: string): void {
    const entry = playerData.tfGameData.haloList.find(({ pos }) => pos === Number(place));
    if (entry) this.#choose(entry.id);
  }

  /** It counts for runs that begin from now on. */
  async #change(list: { id: number; pos: number }[]): Promise<void> {
    const { tfGameData } = playerData;
    tfGameData.settingBattle = true;
    const isDone = await tfGameData.requestFightListChanged(list);
    tfGameData.settingBattle = false;
    // If the request is refused, the old list stays, and setData below draws that one again.
    if (isDone) tfGameData.haloList = list;
    // The view may have gone while the request was under way. An accepted line-up is stored by
    // then, but the nodes must not be touched any more.
    if (!this.valid) return;
    this.setData();
    overallEventTarget.emit('TFUpdateRed');
  }

  onclickAddInfo(): void {
    const [row] = sysData.sysTFGame.haloElfRef.get(this.chosen) ?? [];
    if (row) openAddInfo(row);
  }

  onclickLocked(): void {
    viewManage.showTips('拥有同名阵法后，精灵就会加入');
  }
}
