import { playerData } from '#state/player-data';
import { Functions, GuideType } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { BoxUpgradeRed } from '#state/public-def/red-points';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { canLeaveCareer } from '../role/career/role-career';
import { isNewToAuto } from './guide-auto';

/** A place of the home screen that is pointed out until the player has followed. */
export interface Introduction {
  /** The functions that must be open. */
  opens: readonly number[];
  /** Field of the home guide with what is pointed at. */
  node: HomePlace;
  /** The text beside it. */
  desId: number;
  /** What else must hold. */
  when?: () => boolean;
  /** The step that the tap leads to has its own guide behind the place; until that has been followed, it all begins again. */
  goesOn?: boolean;
  /** The step that the tap stores, if it isn't the first. With 0 the place itself stores one once the player is there. */
  step?: number;
}

type HomePlace =
  | 'nodeShilian'
  | 'nodeJjc'
  | 'nodeRole'
  | 'nodePet'
  | 'nodeAuto'
  | 'nodeGuild'
  | 'nodePark'
  | 'skillNode'
  | 'afkFarmingNode'
  | 'titleNode'
  | 'qhLvNode';

/** With so many boxes opened by hand, the player has seen enough of it. */
const MANY_BOXES = 20;

/** The experience suffices for another level. */
export const canLevelUp = (): boolean => {
  const { isTop, isCapped, need } = playerData.role.levelState();
  return !isTop && !isCapped && playerData.bag.getAmount(ItemIdStatic.ItemIdExp) >= need;
};

/** Not while it is on its way: then coins do not help. */
const canRaiseBox = (): boolean => {
  const red = playerData.role.isRedTitle();
  return red === BoxUpgradeRed.Gold || red === BoxUpgradeRed.Up;
};

/** By the keys of the guide state. */
export const introductions = {
  [GuideType.UpLevel]: {
    opens: [Functions.TITLES],
    node: 'titleNode',
    desId: 136,
    when: canLevelUp,
    goesOn: true,
  },
  8: { opens: [Functions.TALENTS], node: 'nodeRole', desId: 108, step: 2 },
  [GuideType.Guanzifuben]: { opens: [Functions.COPIES, Functions.BOX_COPY], node: 'nodeJjc', desId: 113 },
  [GuideType.Zidong]: {
    opens: [],
    node: 'nodeAuto',
    desId: 116,
    // Whoever has found it by himself may have switched it off for a reason.
    when: () =>
      isNewToAuto() && playerData.role.getTaskConditions(TaskConditionType.alone_openBox) >= MANY_BOXES,
  },
  [GuideType.gonghui]: { opens: [Functions.GUILD], node: 'nodeGuild', desId: 114 },
  [GuideType.Park]: { opens: [Functions.HOME_PARK], node: 'nodePark', desId: 115 },
  19: {
    opens: [Functions.TITLES],
    node: 'titleNode',
    desId: 119,
    when: () => playerData.role.levelState().isCapped && playerData.role.titleCanUp(),
  },
  20: { opens: [Functions.HOME_PARK, Functions.PRACTICE], node: 'nodePark', desId: 120, step: 0 },
  [GuideType.pata]: { opens: [Functions.TOWER], node: 'nodeJjc', desId: 121 },
  // What it leads to is grey until then.
  22: { opens: [Functions.CAREER], node: 'nodeRole', desId: 122, when: canLeaveCareer },
  [GuideType.lhkj]: { opens: [Functions.WING_CHAPTERS], node: 'nodeJjc', desId: 123 },
  [GuideType.towerDefend]: { opens: [Functions.TOWER_DEFENCE], node: 'nodeJjc', desId: 126, step: 2 },
  [GuideType.TFGame]: { opens: [Functions.TACTICAL_FAIRIES], node: 'nodeJjc', desId: 127 },
  [GuideType.AFKFarming]: { opens: [Functions.IDLE_REWARDS], node: 'afkFarmingNode', desId: 129 },
  [GuideType.EternalNight]: { opens: [Functions.NIGHT_COPY], node: 'nodeJjc', desId: 130 },
  31: { opens: [Functions.BOX_LEVEL], node: 'qhLvNode', desId: 131, when: canRaiseBox },
  [GuideType.Shilian]: { opens: [Functions.TRIAL], node: 'nodeShilian', desId: 132 },
} satisfies Record<number, Introduction>;

export const isOpen = (id: number): boolean => sysData.sysFuncOpen.IsOpenFunction(id);
