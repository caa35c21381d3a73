import type { PreviewPathRow, PreviewRow } from '#features/activities/rows';
import { FunctionOpenId } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { readTables } from '#tools/tables/read-tables';
import type { References } from '#tools/tables/references';

/** Functions that are announced, in the order in which they open, with their buttons on the home screen. */
const announced: readonly [FunctionOpenId, icon: string, button: string][] = [
  [FunctionOpenId.openid_700002, 'emoji/clipboard', 'quest_node'],
  [FunctionOpenId.openid_169001, 'emoji/magic-wand', 'summon_node'],
  [FunctionOpenId.openid_10030, 'emoji/crossed-swords', 'skill_enter'],
  [FunctionOpenId.openid_160001, 'emoji/shopping-cart', 'shop_node'],
  [FunctionOpenId.openid_10050, 'emoji/fox', 'pet_node'],
  [FunctionOpenId.openid_10001, 'part/swordsman', 'hero_enter'],
  [FunctionOpenId.openid_300001, 'emoji/castle', 'dungeon_enter'],
  [FunctionOpenId.openid_300005, 'emoji/crystal-ball', 'dungeon_enter'],
  [FunctionOpenId.openid_300004, 'emoji/busts-in-silhouette', 'dungeon_enter'],
  [FunctionOpenId.openid_300102, 'emoji/mountain', 'shilian_enter'],
  [FunctionOpenId.godEquip, 'emoji/trident-emblem', 'extendButton'],
  [FunctionOpenId.openid_1200001, 'emoji/shield', 'extendButton'],
  [FunctionOpenId.relique, 'emoji/scroll', 'extendButton'],
  [FunctionOpenId.openid_1400001, 'emoji/ghost', 'extendButton'],
  [FunctionOpenId.openid_1300001, 'emoji/feather', 'extendButton'],
  [FunctionOpenId.openid_1500001, 'emoji/framed-picture', 'extendButton'],
];

/** All ids are equally long: whether one is claimed is looked up in the text of all that are. */
const FIRST_PREVIEW = 1101;

const buttons = [...new Set(announced.map(([, , button]) => button))];

function systemForecastRef(): PreviewRow[] {
  const functions = readTables().FunctionOpenRef;
  return announced.flatMap(([functionId, icon, button], i) => {
    const row = functions.find(({ refId }) => refId === functionId);
    // Its feature has been taken out.
    if (!row) return [];
    const { name, open, openTips } = row;
    return {
      ...{
        Id: FIRST_PREVIEW + i,
        name,
        icon,
        effectName: openTips,
        eventConfig: open?.map(each => [...each]),
      },
      rewards: [ItemIdStatic.ItemIdGold, 20 + 10 * i],
      animationPath: `${buttons.indexOf(button) + 1}`,
    };
  });
}

const systemForecastPathRef = (): PreviewPathRow[] => buttons.map((name, i) => ({ Id: i + 1, name }));

export const formulas = { systemForecastRef, systemForecastPathRef } satisfies Formulas;

export const references: References = [['systemForecastRef.rewards.0', 'itemRef.id']];
