/*
 * Shows what a collection gives in total, on two tabs: its attributes, or lines of text for the
 * special effects that are counted. init stores whose collection it is and refreshView fills the
 * chosen tab from it, so init has to run before a toggle can refresh anything. The attribute tab
 * leaves the list to CommonAttrView with a filter, while the effect tab turns the card table into
 * entries for refreshEffectView.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { sysData } from '#state/sys-data';
import { CommonAttrView } from '#ui/common/controls/common-attr-view';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { fillLines } from '../cards/collection-item';
import { type CardEntry, effectText, entryOf, ownCollection } from '../cards/entries';
import type { CollectionData } from '../collection-data';

export const CollectionAccEffectType = { ATTR: 0, EFFECT: 1 } as const;
export type CollectionAccEffectType = (typeof CollectionAccEffectType)[keyof typeof CollectionAccEffectType];

/** The group of attributes that follow from others. */
const FINAL = 3;
const HIDDEN = 1;

/** All that the collection gives: its attributes, and how often the special effects have worked. */
export class CollectionAccEffectView extends HalfFullScreenView {
  attrView = ref(CommonAttrView);
  effectView = ref(Node);
  effectSV = ref(RowList);
  nothing = ref(Node);
  noEffects = ref(Node);
  tab: CollectionAccEffectType = CollectionAccEffectType.ATTR;
  #holder!: CollectionData;

  init(holder: CollectionData = ownCollection()): void {
    this.#holder = holder;
    this.refreshView(this.tab);
  }

  refreshView(tab: CollectionAccEffectType): void {
    this.tab = tab;
    const isAttr = tab === CollectionAccEffectType.ATTR;
    this.attrView.node.active = isAttr;
    this.effectView.active = !isAttr;
    if (isAttr) {
      // Set before init so that the filter is there when the list is filled. It drops hidden
      // attributes, those of the FINAL group and values of zero or less; if nothing is left, the
      // nothing node appears.
      this.attrView.checkCondition = ({ show, type }, value) =>
        show !== HIDDEN && type !== FINAL && value > 0;
      this.attrView.init(this.#holder.getCollectionAttr(true));
      this.nothing.active = this.attrView.attr.length === 0;
      this.noEffects.active = false;
    } else {
      const rows = sysData.sysCollection.collectionRef;
      this.refreshEffectView(rows.map(row => entryOf(row, this.#holder)));
    }
  }

  refreshEffectView(entries: readonly CardEntry[]): void {
    const { sysCollection, sysEquip } = sysData;
    const lines = entries.flatMap(({ config, lock, star }) => {
      const row = sysCollection.starRow(config.id, star);
      // Star 1 decides for the whole card: without a condition there the effect simply holds and
      // has no count to show. Locked cards and stars without a row give no line either, as an
      // empty array vanishes in flatMap.
      if (lock || !row || !sysCollection.starRow(config.id, 1)?.condition) return [];
      const color = sysEquip.fingColorId(config.quality)?.colour;
      const count = this.#holder.getCollectionEffectCount(config.id);
      const text = effectText(config, row);
      return `<color=${color}>${config.name}：</color>${text}，最多${row.max}次（已累计${count}次）`;
    });
    fillLines(this.effectSV, lines);
    // Overrules the true set by refreshView: without lines the list is hidden and noEffects stands
    // in its place.
    this.effectView.active = lines.length > 0;
    this.nothing.active = false;
    this.noEffects.active = lines.length === 0;
  }

  onClickToggle(_event: unknown, data: string): void {
    const tab = Number(data) as CollectionAccEffectType;
    if (tab !== this.tab) this.refreshView(tab);
  }
}
