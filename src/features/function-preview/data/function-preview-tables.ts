import type { PreviewPathRow, PreviewRow } from '#features/activities/rows';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { readTables } from '#tools/tables/read-tables';
import type { References } from '#tools/tables/references';

/** Functions that are announced, in the order in which they open, with their buttons on the home screen. */
const announced: readonly [FunctionOpenId, icon: string, button: string][] = [
  [Functions.TASKS, 'emoji/clipboard', 'quest_node'],
  [Functions.SUMMON, 'emoji/magic-wand', 'summon_node'],
  [Functions.SKILLS, 'emoji/crossed-swords', 'skill_enter'],
  [Functions.SHOP, 'emoji/shopping-cart', 'shop_node'],
  [Functions.PETS, 'emoji/fox', 'pet_node'],
  [Functions.CAREER, 'part/swordsman', 'hero_enter'],
  [Functions.COPIES, 'emoji/castle', 'dungeon_enter'],
  [Functions.HALO_COPY, 'emoji/crystal-ball', 'dungeon_enter'],
  [Functions.TEAM_COPY, 'emoji/busts-in-silhouette', 'dungeon_enter'],
  [Functions.TRIAL, 'emoji/mountain', 'shilian_enter'],
  [Functions.ARTIFACTS, 'emoji/trident-emblem', 'extendButton'],
  [Functions.HOLY_EQUIPMENT, 'emoji/shield', 'extendButton'],
  [Functions.WILD_BOSSES, 'emoji/ogre', 'wildBossBtn'],
  [Functions.RELICS, 'emoji/scroll', 'extendButton'],
  [Functions.SOUL_SPRITES, 'emoji/ghost', 'extendButton'],
  [Functions.WINGS, 'emoji/feather', 'extendButton'],
  [Functions.COLLECTION, 'emoji/framed-picture', 'extendButton'],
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
