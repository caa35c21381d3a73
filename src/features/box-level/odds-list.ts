/*
 * Lists the chance of each quality at the box's level beside that at the next one, with charcoal
 * as an extra row once its function is open. `show` draws the qualities first and then the
 * charcoal part, which also picks the note below. Fractions are turned into display text at the
 * last moment, so calculations must be done before `setBoxlvNumScale`.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { EquipBoxLvItem } from '#features/equipment/equip-box-lv-item';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { setBoxlvNumScale, WHOLE } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { listedOdds, qualityOdds } from '../equipment/quality-odds';

/** The look that brings more charcoal; its second privilege says how much. */
const CHARCOAL_LOOK = 13_003;
const CHARCOAL_GROUND = 'img_tngpz_pzs051';

/** What boxes hold at a level and at the next one. */
export class OddsList extends Component {
  nowTitle = ref(Label);
  nextTitle = ref(Label);
  rows = ref(RowList);
  charcoal = ref(EquipBoxLvItem);
  note = ref(Label);
  /** Says when charcoal comes. */
  openNote = ref(Label);

  show(level: number, isAnimated: boolean): void {
    const { sysEquip } = sysData;
    const next = sysEquip.findByLvBoxRef(level + 1);
    this.nowTitle.text = `当前等级: ${level}`;
    // At the highest level both titles name the same level, as there is no next one to announce.
    this.nextTitle.text = next ? `下一等级: ${level + 1}` : `当前等级: ${level}`;
    const odds = listedOdds(qualityOdds(sysEquip.quality_color, sysEquip.findByLvBoxRef(level)!, next));
    this.rows.showRows(odds, EquipBoxLvItem, (row, { quality, now, next }, index) =>
      row.init(setBoxlvNumScale(now), setBoxlvNumScale(next), quality, index, isAnimated),
    );
    this.#showCharcoal(level, isAnimated);
  }

  #showCharcoal(level: number, isAnimated: boolean): void {
    const { sysEquip, sysFuncOpen } = sysData;
    const { boxLv, boxLock } = sysEquip.equipboxdata;
    const isOpen = sysFuncOpen.IsOpenFunction(Functions.STRENGTHENING);
    this.charcoal.node.active = isOpen;
    this.openNote.node.active = !isOpen;
    this.openNote.text = `${sysFuncOpen.getFuncOpenCfg(Functions.STRENGTHENING)?.openTips ?? ''}后开启炉炭掉落`;
    // Until charcoal is open, the note appears for a limited range: with a `boxLv` of 5 and a
    // `boxLock` of 10, at levels 5 to 9.
    this.note.node.active = isOpen || (boxLv <= level && level < boxLock);
    this.note.text = isOpen ? '炉炭掉落概率随掉落等级增加' : '更高等级的宝箱可开出更好的装备';
    if (!isOpen) return;
    const { now, next } = getCurrAndNextLvCstove(level, sysEquip.getMaxBoxLv());
    // The look multiplies the chance: with 0.1 now and a bonus of 0.5, the bracket holds the text
    // for 0.05. The next level's chance is shown without it.
    const more = hasCharcoalLook() ? `+(${setBoxlvNumScale(now * charcoalBonus())})` : '';
    // Charcoal has no quality of its own, so it borrows the first colour and takes the index after
    // the last: 5 if there are five colours.
    const [first] = sysEquip.quality_color;
    const count = sysEquip.quality_color.length;
    this.charcoal.init(setBoxlvNumScale(now) + more, setBoxlvNumScale(next), first!, count, isAnimated);
    // Set after `init`, so that the item's name has the last word over the borrowed quality.
    this.charcoal.quality.text = sysData.sysItem.getItemCfg(ItemIdStatic.ItemIdEquipUpgrade)?.name ?? '';
    this.charcoal.setGround(CHARCOAL_GROUND);
  }
}

/** How likely a box holds charcoal, at a level and at the next one, as fractions. */
export function getCurrAndNextLvCstove(level: number, highest: number): { now: number; next: number } {
  const chance = (boxLevel: number) => {
    const extras = sysData.sysEquip.findByLvBoxRef(boxLevel)?.gid ?? [];
    // The third number of an entry is its share of `WHOLE`, so a quarter of `WHOLE` gives 0.25. A
    // missing level or entry counts as 0.
    return (extras.find(([itemId]) => itemId === ItemIdStatic.ItemIdEquipUpgrade)?.[2] ?? 0) / WHOLE;
  };
  // At the highest level, say 30 of 30, the next level is capped to 30 and both chances are equal.
  return { now: chance(level), next: chance(Math.min(level + 1, highest)) };
}

const hasCharcoalLook = () => playerData.role.getIsUnlock(SkinType.box, CHARCOAL_LOOK);

function charcoalBonus(): number {
  const row = sysData.sysSet.getDressSum(SkinType.box).find(({ id }) => id === CHARCOAL_LOOK);
  return (row?.privilege?.[1]?.[1] ?? 0) / WHOLE;
}
