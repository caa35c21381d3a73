/*
 * Opens the views of the tower defence by key and hands the loaded view, in its own type, to a
 * callback. Both functions look the key up in DRD.viewObject and load from the same bundle; one
 * goes through ports, the other calls viewManage itself and tells it whether the view is more than
 * a tip. Showing and filling the view is left to the callback.
 */
import { DRD } from '#state/drd';
import { ports } from '#state/ports';
import { viewManage } from '#ui/views/view-manage';
import type { TDGameTips } from '../run/td-game-tips';
import type { TDMain } from '../run/td-main';
import type { TDPauseView } from '../run/td-pause-view';
import type { TDResultView } from '../run/td-result-view';
import type { TDBossResultView } from '../summon/td-boss-result-view';
import type { TDCallMythView } from '../summon/td-call-myth-view';
import type { TDCallQualityTipsView } from '../summon/td-call-quality-tips-view';
import type { TDEffectPreview } from '../summon/td-effect-preview';
import type { TDEnhView } from '../summon/td-enh-view';
import type { TDRandSummonView } from '../summon/td-rand-summon-view';
import type { TDChapterRewardPreview } from './td-chapter-reward-preview';
import type { TDEntranceView } from './td-entrance-view';
import type { TDInjuryStatsView } from './td-injury-stats-view';
import type { TDPetDetailView } from './td-pet-detail-view';
import type { TDPetSelectView } from './td-pet-select-view';
import type { TDPetSkillTips } from './td-pet-skill-tips';

/** All that the tower defence shows lies in a bundle of its own. */
export const BUNDLE = 'tower_defence';

/**
 * Ties a key to the class of its view, so that callbacks get the right type without a cast. The
 * classes are imported as types only, so naming one here does not load its module. A new view
 * needs an entry here before it can be opened by key.
 */
interface Views {
  towerDefendBossResultView: TDBossResultView;
  towerDefendCallMythView: TDCallMythView;
  towerDefendCallQualityTipsView: TDCallQualityTipsView;
  towerDefendChapterRewardPreview: TDChapterRewardPreview;
  towerDefendEffectPreview: TDEffectPreview;
  towerDefendEnhView: TDEnhView;
  towerDefendEntranceView: TDEntranceView;
  towerDefendGameTips: TDGameTips;
  towerDefendInjuryStatsView: TDInjuryStatsView;
  towerDefendMainView: TDMain;
  towerDefendPauseView: TDPauseView;
  towerDefendPetDetailView: TDPetDetailView;
  towerDefendPetSelectView: TDPetSelectView;
  towerDefendPetSkillTips: TDPetSkillTips;
  towerDefendRandSummonView: TDRandSummonView;
  towerDefendResultView: TDResultView;
}

type ViewKey = keyof Views;

/** These only tell something: the game goes on under them, and so do taps. */
const tips: readonly ViewKey[] = ['towerDefendCallQualityTipsView', 'towerDefendGameTips'];

/** Comes and goes with a change of scenes. */
export function openAsScene<Key extends ViewKey>(key: Key, ready: (view: Views[Key]) => void): void {
  ports.viewManage.loadBundle(BUNDLE, DRD.viewObject[key], ready);
}

/**
 * The last argument is false for the two tips and true for the other keys, so a new view counts as
 * no tip until it is listed there.
 */
export function openInRun<Key extends ViewKey>(key: Key, ready: (view: Views[Key]) => void): void {
  viewManage.loadWithin(BUNDLE, DRD.viewObject[key], ready, !tips.includes(key));
}
