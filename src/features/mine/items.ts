/*
 * Item ids by which the mine's tools and its mineral are looked up in the bag.
 */
import { ItemIdStatic } from '#state/public-def/items';

export const HammerId = ItemIdStatic.ItemIdGaozi;
export const DrillId = 60_002;
export const BombId = 60_003;
export const MineralId = ItemIdStatic.ItemIdParkStudy;
