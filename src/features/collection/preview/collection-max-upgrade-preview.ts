/*
 * Previews one card at its highest level and star, whatever its present state. init looks up both
 * maxima, shows the card with them and fills the attribute and effect lists from the last rows of
 * the level and star tables.
 */
import { ref } from '#engine/refs';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { CollectionItem, fillLines } from '../cards/collection-item';
import { attrLines, bold, type CardEntry, effectText, sumText } from '../cards/entries';

/** A card as it is with all levels and stars. */
export class CollectionMaxUpgradePreview extends ViewObject {
  collection = ref(CollectionItem);
  attrLayout = ref(RowList);
  attrLayout1 = ref(RowList);
  effectLayout = ref(RowList);

  init(entry: CardEntry): void {
    const { id } = entry.config;
    const { sysCollection } = sysData;
    const [lv, star] = [sysCollection.getCollectionMaxLevel(id), sysCollection.getCollectionMaxStar(id)];
    // A copy, so the caller's entry keeps its real level, star and lock.
    this.collection.init({ ...entry, lock: false, lv, star }, null);
    this.refreshAttrInfo(entry);
    this.refreshStarInfo(entry);
  }

  refreshAttrInfo({ config: { id } }: CardEntry): void {
    const { collectionLevelMap, collectionStarMap } = sysData.sysCollection;
    fillLines(this.attrLayout, attrLines(collectionLevelMap.get(id)?.at(-1)?.spEffectsBonus));
    fillLines(this.attrLayout1, attrLines(collectionStarMap.get(id)?.at(-1)?.baseEffect));
  }

  refreshStarInfo({ config }: CardEntry): void {
    // The last row stands for the highest star, so the rows have to be in rising order. With a max
    // of 10 the texts read 10/10 and the sum of ten times; a max of 0 leaves both out.
    const row = sysData.sysCollection.collectionStarMap.get(config.id)?.at(-1);
    const counted = row?.max
      ? [bold(`生效次数：${row.max}/${row.max}`), bold(`累计效果：${sumText(config, row, row.max)}`)]
      : [];
    fillLines(this.effectLayout, row ? [bold(effectText(config, row)), ...counted] : []);
  }
}
