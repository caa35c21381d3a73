/*
 * Names the column that each id in the chapter tables refers to: `wingLevelRef.award2.0`, the
 * first value of an `award2` entry, is an id of `wingAwardRef`.
 */
import type { References } from '#tools/tables/references';

export const references: References = [
  ['wingLevelRef.before', 'wingLevelRef.id'],
  ['wingLevelRef.winTask', 'wingEventRef.id'],
  ['wingLevelRef.task.0', 'wingEventRef.id'],
  ['wingLevelRef.award2.0', 'wingAwardRef.id'],
  ['wingEventRef.award.0', 'wingAwardRef.id'],
  ['wingEventRef.textGroup', 'wingTextRef.group'],
  ['wingNodeRef.events', 'wingEventRef.id'],
  ['wingAwardRef.award.0', 'itemRef.id'],
  ['wingShopRef.goods.0', 'itemRef.id'],
  ['wingShopRef.price.0', 'itemRef.id'],
  ['LevelConfigRef.monsterItems', 'itemRef.id'],
];
