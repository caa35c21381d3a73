import type { Node } from '#engine/node';
import { playerData } from '#state/player-data';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getLocalStorage } from '#state/utils';
import type { GuideOverlay } from '../../views/slots';
import { viewManage } from '../../views/view-manage';
import { callOut } from '../side/entry-rail';
import { EquipScreen } from '../slots';
import type { HomeInfo } from './home-info';

/** "1" for a player who knows the game. */
export const GUIDES_OFF = 'skip_new_player_guide';

export const isSkipGuide = (): boolean => getLocalStorage(GUIDES_OFF) === '1';

export interface WeakGuide {
  guide: number;
  /** A function to open in place of showing something; 0 for none. */
  gobuttonListid: number;
}

/** The overlay with what the home screen asks of it. */
interface PointingOverlay extends GuideOverlay {
  clickCB: (() => void) | null;
  setTargetNode(node: Node, view: object | null, isForced: boolean): void;
  openGuide(): void;
}

type Target = (home: HomeInfo) => Node | null;

/** In a fight, striking is what opens boxes and leads on. */
const unlessFighting =
  (target: Target): Target =>
  home =>
    home.strike_node?.active ? home.strike_node : target(home);
const besideHero =
  (functionId: number): Target =>
  home =>
    home.node.getComponentInChildren(EquipScreen)?.showEntrance(functionId) ?? null;
const challenge = unlessFighting(home => home.tiaozhan_node);
const park: Target = home => home.park_enter;
const guild: Target = home => home.guild_enter;
const summon: Target = home => home.summon_node;

/** What the guides point at, by their numbers. */
const targets: Readonly<Record<number, Target>> = {
  1: unlessFighting(home => home.guanzi_node),
  2: home => home.guanzi_lv_node,
  3: home => (home.bossbt_node?.active ? home.bossbt_node : null),
  4: summon,
  5: challenge,
  6: home => home.hero_enter,
  7: home => home.head_icon,
  8: home => home.touxian_node,
  10: summon,
  12: home => home.jjcNode,
  13: challenge,
  14: park,
  15: park,
  16: home => home.shilian_enter,
  17: home => home.skill_enter,
  18: home => home.pet_node,
  19: guild,
  20: guild,
  21: () => playerData.homeEnterData.buttonTo(Functions.ONLINE_REWARDS),
  22: besideHero(Functions.RELICS),
  23: besideHero(Functions.WINGS),
  24: challenge,
  25: challenge,
};

/** By the numbers of the guides, functions whose ways in are hidden until they open: players hear what they wait for. */
const hiddenFunctions: Readonly<Record<number, FunctionOpenId>> = {
  4: Functions.SUMMON,
  10: Functions.SUMMON,
  12: Functions.ARENA,
  16: Functions.TRIAL,
  21: Functions.ONLINE_REWARDS,
};

/** Of the summon view. */
export const PET_POOL = 2001;

export function showWeakGuide(home: HomeInfo, { guide, gobuttonListid }: WeakGuide): void {
  const overlay = viewManage.guideMask as PointingOverlay | null;
  if (playerData.isReview || isSkipGuide() || overlay?.isGuide) return;
  if (gobuttonListid !== 0) {
    sysData.sysFuncOpen.goHome(gobuttonListid);
    return;
  }
  const hidden = hiddenFunctions[guide];
  if (hidden && !sysData.sysFuncOpen.isOpenElseTell(hidden)) return;
  playerData.curGuideId = guide;
  if (guide === 10) playerData.guideSummonType = PET_POOL;
  const target = targets[guide]?.(home);
  if (!overlay || !target) return;
  callOut(target);
  overlay.clickCB = () => overlay.close();
  overlay.setTargetNode(target, null, false);
  overlay.openGuide();
}
