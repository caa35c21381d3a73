/*
 * Gives each listed view a sample state to be looked at. The keys are the paths of the views, and
 * each function receives its view. Most of them call equip first, which replaces the relic data in
 * playerData, and only then fill the view, because the views read playerData while they are being
 * filled.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ReliqueBigReward } from '#features/relics/draw/relique-big-reward';
import type { ReliqueGainView } from '#features/relics/draw/relique-gain-view';
import { relicItemOf } from '#features/relics/items';
import type { ReliqueBookView } from '#features/relics/relique-book-view';
import { ReliqueData } from '#features/relics/relique-data';
import type { ReliqueTipsView } from '#features/relics/relique-tips-view';
import type { ReliqueOtherView } from '#features/relics/screen/relique-other-view';
import type { ReliqueStrengthMaster } from '#features/relics/screen/relique-strength-master';
import type { ReliqueUpStarView } from '#features/relics/upgrade/relique-up-star';
import type { ReliqueUpgradeView } from '#features/relics/upgrade/relique-upgrade-view';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { RELIC_DUST } from '#state/public-def/materials';

/** A player who has come far; the last slot is still closed, and one is empty. */
function equip(): void {
  own({ 10006: 128, 1006: 1_234_567, [RELIC_DUST]: 12_345, [relicItemOf(21)]: 6 });
  // A new object each time, so nothing that another sample changed is carried over. The six levels
  // add up to 207; slot 7 is left out and therefore closed.
  playerData.reliqueData = new ReliqueData({
    idLvs: { 1: 42, 2: 40, 3: 40, 4: 38, 5: 35, 6: 12 },
    idStars: { 1: 15, 2: 8, 6: 12, 9: 7, 12: 3, 14: 5, 17: 4, 21: 2, 23: 1 },
    allGroup: JSON.stringify({ 0: [1, 6, 9, 0, 17, 21, 0] }),
    allGroupName: { 1: '首领方案' },
    setGroupId: 0,
    minCount: 18,
    score: 72,
  });
}

/**
 * One of each, in the shape in which rewards arrive.
 */
const won = [3, 9, 17, 25, 28].map(id => ({ itemId: relicItemOf(id), amount: 1 }));

const explain = (view: ReliqueTipsView) => {
  equip();
  // Matches equip: relic 17 lies in slot 5, which is at level 35, and has 4 stars.
  view.initView(5, 17, 35, 4);
};

export default {
  'view/relique/relique_view': () => {
    equip();
    // The server knows of none of them.
    gameApi.reliqueApi.getReliqueAllGroup = () => Promise.resolve(undefined);
  },
  'view/relique/relique_upgrade': (view: ReliqueUpgradeView) => {
    equip();
    // In plan 0 relic 21 lies in slot 6.
    view.updateInfo(6, 21, 0);
  },
  'view/reliqueUpgradeTipsView': explain,
  'view/reliqueUpgradeOtherTipsView': explain,
  'view/reliqueUpstarView': (view: ReliqueUpStarView) => {
    equip();
    // Equip gives relic 21 two stars, so 3 is the next one.
    view.setData(6, 0, 21, 3);
  },
  'view/reliqueStrengthenMaster': (view: ReliqueStrengthMaster) => {
    equip();
    // Shows the total of 207 from equip.
    view.initView();
  },
  'view/reliqueOtherView': (view: ReliqueOtherView) =>
    view.initData(
      [1, 6, 9, 17, 21].map((id, i) => ({ id, type: [1, 2, 3, 5, 6][i]!, value: 30, valueEx: 4 })),
    ),
  'view/reliqueGainView': (view: ReliqueGainView) => {
    equip();
    view.updateInfo(won, 1, 5);
  },
  'view/reliqueBigReward': (view: ReliqueBigReward) => view.setData(relicItemOf(21)),
  'view/reliqueLuckyDraw': equip,
  'view/reliqueBookView': (view: ReliqueBookView) => {
    equip();
    view.initView();
  },
} satisfies Samples;
