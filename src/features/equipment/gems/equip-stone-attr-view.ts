/*
 * Lists the summed attributes of the inlaid gems. initView takes the totals and turns the
 * attribute table into a sorted, filtered queue, which update then empties row by row. Totals are
 * kept by attribute name while table rows carry ids, so #valueOf translates between the two.
 */
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { playerData } from '#state/player-data';
import { AttrNames, attrNameOf } from '#state/public-def/attributes';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { StatsItemCore } from '#ui/widgets/stats-item';
import { AttrGroupType, type AttributeRow } from '../rows';

const { atk, def, hp, spd } = AttrNames;
const ALWAYS: ReadonlySet<number> = new Set([hp, spd, atk, def]);

/** What all gems give together. */
export class EquipStoneAttrView extends HalfFullScreenView {
  scroll = ref(ScrollView);
  rows = ref(Node);
  row = ref(Prefab);
  empty = ref(Node);
  #waiting: AttributeRow[] = [];
  #values: Record<string, number> = {};

  initView(): void {
    this.rows.destroyAllChildren();
    this.scroll.scrollToTop();
    // Has to come before the filtering below, which reads these totals.
    this.#values = playerData.equipUpgrades.getShowAttrs();
    // Attributes in ALWAYS are listed even at 0, others only above 0; both must still pass the
    // checks on `show` and `type`.
    const isListed = ({ id, show, type }: AttributeRow) =>
      show !== 1 &&
      type !== AttrGroupType.basic &&
      type !== AttrGroupType.final &&
      (ALWAYS.has(id) || this.#valueOf(id) > 0);
    // toSorted makes a new array, so the shared table keeps its order, and shifting rows off the
    // queue does not touch it.
    this.#waiting = sysData.sysEquip.attr.toSorted((a, b) => a.Order - b.Order).filter(isListed);
    this.scroll.node.active = this.#waiting.length > 0;
    this.empty.active = !this.scroll.node.active;
  }

  /** A row in each frame, so that opening does not stall. */
  override update(): void {
    const row = this.#waiting.shift();
    if (!row) return;
    const node = instantiate(this.row);
    node.getComponent(StatsItemCore)?.init(row, revealNum(row.id, this.#valueOf(row.id), true));
    this.rows.addChild(node);
  }

  #valueOf(id: number): number {
    return this.#values[attrNameOf(id) ?? ''] ?? 0;
  }
}
