import type { PreviewPathRow, PreviewRow } from '#features/activities/rows';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { HomeManorItem, ItemIdStatic, type ItemPair } from '#state/public-def/items';
import { HOLY_CHEST, WING_BOX } from '#state/public-def/materials';
import { TaskConditionType } from '#state/public-def/tasks';
import type { Formulas } from '#tools/tables/formulas';
import { readTables } from '#tools/tables/read-tables';
import type { References } from '#tools/tables/references';

/**
 * Functions that are announced, in the order in which players who begin with a server reach them: with their buttons on
 * the home screen, and with what there is to begin with. Without that it is gold.
 */
const announced: readonly [FunctionOpenId, icon: string, button: string, gift?: ItemPair][] = [
  [Functions.TASKS, 'emoji/clipboard', 'quest_node'],
  [Functions.SUMMON, 'emoji/magic-wand', 'summon_node'],
  [Functions.SKILLS, 'emoji/crossed-swords', 'skill_enter'],
  [Functions.SHOP, 'scene/stall', 'shop_node'],
  [Functions.PETS, 'emoji/fox', 'pet_node'],
  [Functions.CAREER, 'part/swordsman', 'hero_enter'],
  [Functions.COPIES, 'emoji/castle', 'dungeon_enter'],
  [Functions.HALO_COPY, 'emoji/crystal-ball', 'dungeon_enter'],
  [Functions.TEAM_COPY, 'emoji/busts-in-silhouette', 'dungeon_enter'],
  [Functions.TRIAL, 'emoji/mountain', 'shilian_enter'],
  [Functions.HOME_PARK, 'emoji/house-with-garden', 'park_enter', [HomeManorItem.Item_seed_2, 5]],
  [Functions.STATUE, 'emoji/candle', 'park_enter', [ItemIdStatic.ItemIdGongpin, 100]],
  [Functions.HOLY_EQUIPMENT, 'emoji/shield', 'extendButton', [HOLY_CHEST, 4]],
  [Functions.RELICS, 'emoji/scroll', 'relic_way', [ItemIdStatic.ItemReliqueCoin, 10]],
  [Functions.MINE, 'emoji/pick', 'park_enter'],
  [Functions.ARTIFACTS, 'emoji/trident-emblem', 'extendButton'],
  [Functions.WILD_BOSSES, 'emoji/ogre', 'wildBossBtn'],
  [Functions.FISHING, 'emoji/fishing-pole', 'park_enter'],
  [Functions.SOUL_SPRITES, 'emoji/ghost', 'sprite_way', [ItemIdStatic.ItemSoulSpriteItem, 5]],
  [Functions.TOWER_DEFENCE, 'emoji/paw-prints', 'dungeon_enter'],
  [Functions.WINGS, 'emoji/feather', 'wing_way', [WING_BOX, 4]],
  [Functions.TOURNAMENT, 'emoji/trophy', 'dungeon_enter'],
  [Functions.COLLECTION, 'emoji/framed-picture', 'extendButton'],
  [Functions.PRACTICE, 'emoji/martial-arts-uniform', 'park_enter'],
  [Functions.WING_CHAPTERS, 'emoji/sunrise-over-mountains', 'dungeon_enter'],
  [Functions.TACTICAL_FAIRIES, 'emoji/butterfly', 'dungeon_enter'],
  [Functions.CROSS_TOURNAMENT, 'emoji/crown', 'dungeon_enter'],
];

/**
 * All ids are equally long: whether one is claimed is looked up in the text of all that are. Those in `ANNOUNCED` of the
 * preview button are known elsewhere: 1028 is fishing.
 */
const FIRST_PREVIEW = 1011;

const buttons = [...new Set(announced.map(([, , button]) => button))];

function systemForecastRef(): PreviewRow[] {
  const functions = readTables().FunctionOpenRef;
  return announced.flatMap(([functionId, icon, button, gift], i) => {
    const row = functions.find(({ refId }) => refId === functionId);
    // Its feature has been taken out.
    if (!row) return [];
    const { name, open, openTips } = row;
    // How many tasks are missing the list counts itself; the text is for when none is.
    const isByTasks = open?.[0]?.[0] === TaskConditionType.value_mainlineTask;
    return {
      Id: FIRST_PREVIEW + i,
      name,
      icon,
      effectName: isByTasks ? '已开启' : openTips,
      eventConfig: open?.map(each => [...each]),
      rewards: gift ?? [ItemIdStatic.ItemIdGold, 20 + 10 * i],
      animationPath: `${buttons.indexOf(button) + 1}`,
    };
  });
}

const systemForecastPathRef = (): PreviewPathRow[] => buttons.map((name, i) => ({ Id: i + 1, name }));

export const formulas = { systemForecastRef, systemForecastPathRef } satisfies Formulas;

export const references: References = [['systemForecastRef.rewards.0', 'itemRef.id']];
