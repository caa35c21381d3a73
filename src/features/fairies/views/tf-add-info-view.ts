/*
 * Shows what one kind of fairy gains from the player's halos, with the present step beside the
 * next. sectionsOf collects the numbers from the player's data and the tables, and the view hands
 * each section to the big item with the same index. That item makes a small item for each row, and
 * rowTexts turns section and row number into the two texts. Row 0 stands for the step itself, the
 * rows after it for what the step gives.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { AttrPair } from '#features/equipment/rows';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { Stars } from '#ui/kit/stars';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import type { ElfRow } from '../rows';
import { FIRST_ELF, refinedNow } from '../state/tf-sprite-data';

export const AddKind = { upgrade: 1, refine: 2, advance: 3, enhance: 4 } as const;
export type AddKind = (typeof AddKind)[keyof typeof AddKind];

export interface AddSection {
  title: string;
  kind: AddKind;
  value: number;
  /**
   * Left out for enhance, whose second row tells of entries instead of attributes.
   */
  current?: readonly AttrPair[];
  /** Empty when there is no further step. */
  next: readonly (readonly number[])[];
  /**
   * Read for enhance only: how many entries are open now.
   */
  entries?: number;
}

/**
 * Keyed by the values of AddKind. Advance has no suffix because its step is drawn as stars.
 */
const suffixes = { 1: '阶', 2: '级', 3: '', 4: '级' } as const;
const MAX = 'Max';

/** What a row of a section says now, and after the next step. */
export function rowTexts(
  { kind, value, current = [], next, entries = 0 }: AddSection,
  row: number,
): [string, string] {
  const hasNext = next.length > 0;
  const suffix = suffixes[kind];
  if (row === 0) {
    // Enhance names the level that opens the next entry, which can be several levels away; the
    // others go up by one. With value 3, upgrade reads 3阶 and 4阶, while enhance with next [[10]]
    // reads 3级 and 10级.
    const level = kind === AddKind.enhance ? next[0]?.[0] : value + 1;
    const atEnd = kind === AddKind.refine ? MAX + suffix : MAX;
    if (kind === AddKind.advance) return ['', hasNext ? '' : MAX];
    return [`${value}${suffix}`, hasNext ? `${level}${suffix}` : atEnd];
  }
  if (kind === AddKind.enhance) return [`解锁词条${entries}`, hasNext ? `解锁词条${entries + 1}` : MAX];
  // Row 0 was the step, so row 1 is the first pair.
  const [id = 0, amount = 0] = current[row - 1] ?? [];
  if (!hasNext) return ['', MAX];
  const name = sysData.sysEquip.fingAttrId(id)?.name ?? '';
  // The next amount is found by its place in the list, not by attribute id, so both lists must
  // have the attributes in the same order.
  return [`${name}+${revealNum(id, amount, true)}`, revealNum(id, next[row - 1]?.[1] ?? 0, true)];
}

/** What the player's halos add to fairies, now and with the next step of each kind. */
export class TFAddInfoView extends HalfFullScreenView {
  items = refs(TFAddInfoBigItem);
  label_tit = ref(Label);

  setData({ id, name }: ElfRow): void {
    this.label_tit.text = `加成信息-${name}`;
    for (const [i, section] of sectionsOf(id).entries()) {
      // A missing section hides its own item and the others keep their places. There must be an
      // item for each entry of the list, hidden ones included.
      const item = this.items[i]!;
      item.node.active = !!section;
      if (section) item.setData(section);
    }
  }
}

function sectionsOf(id: number): (AddSection | undefined)[] {
  const { sysHalo } = sysData;
  const { haloData } = playerData;
  const level = sysHalo.getNormalInfoByLv(haloData.getNormalLv());
  const stage = level?.class ?? 0;
  // The next step is the next class, not the next level. Without a row for the present level the
  // class counts as 0, and class 1 is looked up.
  const higher = sysHalo.getHaloUpgradeByClass(stage + 1);
  const refined = refinedNow();
  const stars = haloData.getAdvanceLvById(id);
  // Without a row for the present stars the section is left out altogether.
  const advance = sysHalo.getAdvanceCfgByLv(id, stars);
  const { lv } = haloData.getEnhanceLvAndExpById(id);
  const entries = sysHalo.getHaloStrengthenCfgByLv(lv)?.elfEntrys ?? 1;
  // The value -1 means that no level opens a further entry; the section then gets an empty next
  // and reads Max.
  const nextEntry = sysHalo.getHaloStrengthenMinLv(entries + 1);
  // The extra bonus of the first fairy goes behind the common ones, now and for the next step
  // alike, which keeps the places in both lists matched.
  const ofLevel = (row: typeof level) =>
    row ? [...row.allElfAttrBonus, ...(id === FIRST_ELF ? row.spElfAttrrBonus : [])] : [];
  return [
    {
      title: '阵法升级',
      kind: AddKind.upgrade,
      value: stage,
      current: ofLevel(level),
      next: ofLevel(higher),
    },
    {
      title: '阵法炼化',
      kind: AddKind.refine,
      value: refined,
      current: sysHalo.getRefineTotalLevelCfg(refined)?.allElfAttrBonus ?? [],
      next: sysHalo.getRefineTotalLevelCfg(refined + 1)?.allElfAttrBonus ?? [],
    },
    advance && {
      title: '阵法升星',
      kind: AddKind.advance,
      value: stars,
      current: advance.elfAttrBonus,
      next: sysHalo.getAdvanceCfgByLv(id, stars + 1)?.elfAttrBonus ?? [],
    },
    {
      title: '阵法强化',
      kind: AddKind.enhance,
      value: lv,
      next: nextEntry === -1 ? [] : [[nextEntry]],
      entries,
    },
  ];
}

export class TFAddInfoBigItem extends Component {
  txtTitle = ref(Label);
  comSmall = ref(Prefab);
  nodeContainer = ref(Node);

  setData(section: AddSection): void {
    this.txtTitle.text = section.title;
    // One row for the step and one for each attribute: two attributes make rows 0, 1 and 2.
    // Enhance has just two, the level and the entries.
    const count = section.current ? section.current.length + 1 : 2;
    const rows = Array.from({ length: count }, (_, row) => row);
    showRows(this.nodeContainer, this.comSmall, rows, TFAddInfoSmallItem, (item, row) =>
      item.setData(section, row),
    );
  }
}

export class TFAddInfoSmallItem extends Component {
  txtDesc = ref(Label);
  txtNext = ref(Label);
  comStar1 = ref(Stars);
  comStar2 = ref(Stars);

  setData(section: AddSection, row: number): void {
    const hasStars = section.kind === AddKind.advance && row === 0;
    const [now, next] = rowTexts(section, row);
    this.txtDesc.text = now;
    this.txtNext.text = next;
    this.comStar1.node.active = hasStars;
    // After the last step the second stars are hidden, and the text Max from rowTexts stands
    // alone.
    this.comStar2.node.active = hasStars && section.next.length > 0;
    this.comStar1.lit = section.value;
    this.comStar2.lit = section.value + 1;
  }
}
