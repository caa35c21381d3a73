import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite, showRedPoint } from '#state/utils';
import { Branch } from '#ui/kit/branch';
import { Medallion } from '#ui/kit/medallion';
import type { TalentRow } from './talent-lookup';

/** By the number of seats, the two seats that each branch joins. */
const joints: Readonly<Record<number, readonly (readonly [number, number])[]>> = {
  6: [
    [1, 2],
    [1, 3],
    [2, 4],
    [3, 5],
    [4, 6],
    [5, 6],
  ],
  8: [
    [1, 2],
    [2, 3],
    [2, 4],
    [3, 5],
    [4, 6],
    [5, 7],
    [6, 7],
    [1, 8],
  ],
};

const levelOf = ({ type, seat }: TalentRow) => playerData.talant.findTypeToLv(type, seat);
const isOpen = ({ type, seat }: TalentRow) => sysData.sysHero.getTalantType(type, seat);

/** The plate of a talent by how far it is: not learnt, learnt, at its highest level. */
const Plate = { open: 3, learnt: 5, highest: 6 } as const;

/** The colours of a notice. */
const USUAL = '#543222';
const FULL = '#f9131d';

/** What is to be said of a talent. */
export function describe(row: TalentRow) {
  const { sysHero } = sysData;
  const level = levelOf(row);
  const most = sysHero.getTalentMaxLv(row.id);
  const isFull = level >= most;
  const isClosed = !isOpen(row);
  const missing = `<color=${USUAL}>${sysHero.getTalantUnlockStr(row.type, row.seat)}</color>`;
  return {
    level,
    most,
    isFull,
    isClosed,
    /** What it does now, or at the first level that the player can learn. */
    text: sysHero.findTalant(row.id, level === 0 && !isClosed ? 1 : level)?.text ?? '',
    /** Empty while nothing keeps the player from raising it. */
    notice: isFull ? `<color=${FULL}>天赋已满级</color>` : isClosed ? missing : '',
  };
}

/** A talent in its seat. */
export class PosUiItem extends Component {
  medallion = ref(Medallion);
  talantdata: TalentRow | null = null;
  lv = 0;
  #look: ((row: TalentRow) => void) | null = null;

  /** Calls back when the player wants to see it. */
  fill(row: TalentRow, look: (row: TalentRow) => void): void {
    this.talantdata = row;
    this.#look = look;
    void setSprite(this.medallion.icon, DRD.icon.talenticon + row.icon);
    this.refresh(false);
  }

  /** In a preview nothing is closed. */
  refresh(isOwn: boolean): void {
    const row = this.talantdata;
    if (!row) return;
    const most = sysData.sysHero.getTalentMaxLv(row.id);
    this.lv = levelOf(row);
    this.medallion.label.text = `${this.lv}/${most}`;
    // Learnt talents keep their colour when the next level is still closed.
    const isClosed = isOwn && !isOpen(row);
    this.medallion.locked = isClosed && this.lv === 0;
    this.medallion.lock.active = isClosed;
    this.medallion.quality = this.lv === 0 ? Plate.open : this.lv < most ? Plate.learnt : Plate.highest;
  }

  oncliclButton(): void {
    if (this.talantdata) this.#look?.(this.talantdata);
  }
}

/** A tree of six or eight talents. */
export class TalentTree extends Component {
  /** The layouts, each with its seats and branches in order. */
  usednode1 = ref(Node);
  posNode = refs(PosUiItem);
  bar1 = refs(Branch);
  usednode2 = ref(Node);
  posNode2 = refs(PosUiItem);
  bar2 = refs(Branch);
  rows: readonly TalentRow[] = [];

  /** A tree of any other size has no place here. */
  show(rows: readonly TalentRow[], look: (row: TalentRow) => void): void {
    this.rows = rows;
    this.usednode1.active = rows.length === 6;
    this.usednode2.active = rows.length === 8;
    for (const row of rows) this.seatOf(row)?.fill(row, look);
  }

  seatOf({ seat }: TalentRow): PosUiItem | undefined {
    return this.#seats[seat - 1];
  }

  get #seats(): readonly PosUiItem[] {
    if (this.rows.length === 6) return this.posNode;
    return this.rows.length === 8 ? this.posNode2 : [];
  }

  choose(row: TalentRow): void {
    for (const seat of this.#seats) seat.medallion.chosen = seat.talantdata === row;
  }

  /** Light runs between talents that the player has learnt; in a preview, between those that he could learn. */
  refresh(isOwn: boolean): void {
    for (const seat of this.#seats) {
      seat.refresh(isOwn);
      const id = seat.talantdata?.id ?? 0;
      showRedPoint(seat.node, isOwn && sysData.sysHero.getTalenRedByPos(id));
    }
    const isLit = (seat: number) => {
      const row = this.rows.find(row => row.seat === seat);
      return row !== undefined && isOpen(row) && (!isOwn || levelOf(row) > 0);
    };
    const branches = this.rows.length === 6 ? this.bar1 : this.bar2;
    for (const [i, [from, to]] of (joints[this.rows.length] ?? []).entries())
      branches[i]!.lit = isLit(from) && isLit(to);
  }
}

/** The tab of a tree. */
export class TalentItem extends Component {
  str = ref(Label);
  /** Its grounds, while its tree is shown and while another one is. */
  yse = ref(Node);
  no = ref(Node);
  id = 0;
  callback: ((type: number) => void) | null = null;

  init(type: number, callback: (type: number) => void): void {
    this.id = type;
    this.callback = callback;
    this.str.text = sysData.sysHero.findByTalentTypeRef(type);
  }

  setType(chosen: number): void {
    this.yse.active = chosen === this.id;
    this.no.active = chosen !== this.id;
  }

  setRed(): void {
    showRedPoint(this.node, sysData.sysHero.getTalenRedByType(this.id));
  }

  onclickButton(): void {
    this.callback?.(this.id);
  }
}

/** One tab for each tree of a career. */
export function makeTabs(
  strip: Node,
  prefab: Prefab,
  types: readonly number[],
  show: (type: number) => void,
): TalentItem[] {
  strip.destroyAllChildren();
  return types.map(type => {
    const node = instantiate(prefab);
    strip.addChild(node);
    const tab = node.getComponent(TalentItem)!;
    tab.init(type, show);
    return tab;
  });
}
