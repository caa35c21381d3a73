/*
 * Fills the statue with made-up lines, so that its views can be shown as samples. Each sample runs
 * `pray`, and where a view needs a call of its own, that comes after the data stands.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Line } from '#features/statue/lines';
import type { StatuePrayPopView } from '#features/statue/prayer/statue-pray-pop-view';
import { StatueData } from '#features/statue/statue-data';
import type { StatueView } from '#features/statue/statue-view';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

/**
 * `share` is the percentage of `most` that the first line gets, and each later line gets 10 points
 * more. `lines(4, 60)` gives 60, 70, 80 and 90 %, with qualities 2 to 5 and locks 0, 1, 0, 1.
 */
const lines = (count: number, share: number): Line[] =>
  sysData.sysStatue
    .getHightQuality(1)
    .slice(0, count)
    .map(([attrId, most], i) => ({
      index: i + 1,
      attrId,
      attrVal: Math.round((most * (share + 10 * i)) / 100),
      qulity: 2 + i,
      lock: i % 2,
    }));

function pray(): void {
  own({ 60101: 12_345, 60115: 48, 60121: 3 });
  playerData.statueData = new StatueData({
    lv: 8,
    exp: 40,
    schemeInfo: [{ id: 1, detail: lines(4, 60) }],
    newSchemeInfo: [{ id: 1, detail: lines(5, 40), type: 2 }],
  });
  // Replaced on this one object, so that a view which asks for the statue leaves the sample as it
  // is.
  playerData.statueData.requestStatueInfo = async () => {};
}

export default {
  'view/statue/statue_view': (view: StatueView) => {
    pray();
    view.initOpenInd(1);
  },
  'view/statue/upgrade_page': pray,
  'view/statue/pray_page': pray,
  'view/statue/pray_result': (view: StatuePrayPopView) => {
    pray();
    view.init(1);
  },
} satisfies Samples;
