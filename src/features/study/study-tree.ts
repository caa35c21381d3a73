import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { groupBy } from '#state/utils';
import { Branch } from '#ui/kit/branch';
import { ParkStudyItem } from './park-study-item';
import type { TalentRow } from './rows';
import { StudyNodeState } from './study-data';

/** The most talents side by side. */
const MOST = 4;

/** Design units between two lines of talents, and between their outermost seats or those of a pair. */
const UP = 130;
const ACROSS = 525;
const PAIR = 330;

/** From the ground to the first line, from the last one to the sky, and from one crown to the next. */
const BELOW = 115;
const ABOVE = 150;
const CROWN = 650;

/** Learnt, or studied for the first time. */
const isBegun = (id: number) => playerData.study.getItemType(id) > StudyNodeState.unlock;

/** From the lowest line: each talent stands above all that lead to it. */
function linesOf(rows: readonly TalentRow[]): TalentRow[][] {
  const heights = new Map<number, number>();
  const heightOf = (row: TalentRow): number => {
    const known = heights.get(row.id);
    if (known !== undefined) return known;
    // Talents that lead to each other end here.
    heights.set(row.id, 0);
    const parents = [...row.fatherNode, ...row.fatherNodeAlso].flatMap(
      ([id]) => sysData.sysHome.getTalentCfg(id) ?? [],
    );
    const height = Math.max(0, ...parents.map(parent => heightOf(parent) + 1));
    heights.set(row.id, height);
    return height;
  };
  const levels = [...groupBy(rows, heightOf)].sort(([a], [b]) => a - b);
  return levels.flatMap(([, level]) =>
    Array.from({ length: Math.ceil(level.length / MOST) }, (_, i) => level.slice(i * MOST, (i + 1) * MOST)),
  );
}

/** All talents, as they lead to each other. */
export class StudyTree extends Component {
  scroll = ref(ScrollView);
  ground = ref(Node);
  /** At the foot of the trunk. */
  root = ref(Node);
  crown = ref(Prefab);
  branch = ref(Prefab);
  seat = ref(Prefab);
  readonly #seats = new Map<number, ParkStudyItem>();
  readonly #branches: { branch: Branch; from: number; to: number }[] = [];

  show(choose: (id: number) => void): void {
    const rows = sysData.sysHome.homeTalentRef;
    if (this.#seats.size === 0) this.#grow(rows);
    for (const row of rows) this.#seats.get(row.id)?.init(row, choose);
    for (const { branch, from, to } of this.#branches) branch.lit = isBegun(from) && isBegun(to);
  }

  /** Brings a talent into sight. */
  turnTo(id: number): void {
    const { y } = this.#seats.get(id)?.node ?? { y: 0 };
    this.scroll.scrollToPercentVertical(y / Math.max(1, this.ground.height - BELOW - ABOVE));
  }

  #grow(rows: readonly TalentRow[]): void {
    const lines = linesOf(rows);
    const height = BELOW + (lines.length - 1) * UP + ABOVE;
    this.ground.height = height;
    this.root.setPosition(0, BELOW - height / 2);
    // Each crown hides the foot of the next one.
    for (let i = Math.ceil((height - ABOVE) / CROWN) - 1; i >= 0; i--) this.#place(this.crown, 0, i * CROWN);
    const places = new Map(
      lines.flatMap((line, i) => {
        const gap = Math.min(PAIR, ACROSS / Math.max(1, line.length - 1));
        return line.map(({ id }, j) => [id, [gap * (j - (line.length - 1) / 2), i * UP]] as const);
      }),
    );
    for (const { id: from, childNode } of rows)
      for (const to of childNode) {
        const [start, end] = [places.get(from)!, places.get(to)];
        if (!end) continue;
        const branch = this.#place(this.branch, 0, 0).getComponentInChildren(Branch)!;
        branch.join(start, end, (start[0] - end[0]) / 8);
        this.#branches.push({ branch, from, to });
      }
    for (const [id, place] of places)
      this.#seats.set(id, this.#place(this.seat, ...place).getComponent(ParkStudyItem)!);
  }

  #place(prefab: Prefab, x: number, y: number): Node {
    const node = instantiate(prefab);
    this.root.addChild(node);
    node.setPosition(x, y);
    return node;
  }
}
