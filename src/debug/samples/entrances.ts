import type { EntranceRow } from '#state/tables/sys-func-open';
import { getSecond } from '#state/utils';
import type { HomeEnterLevel2View } from '#ui/home/entrances/home-enter-level2-view';
import type { HomeEnterLevel3View } from '#ui/home/entrances/home-enter-level3-view';
import { standIn } from '../sample-data';
import type { Samples } from '../samples';

const names = ['累计充值', '七日签到', '战令', '成长基金', '周年庆典大奖', '限时礼包', '转盘', '月卡'];

const rows = names.map(
  (name, i): EntranceRow => ({
    id: 900 + i,
    name,
    icon: 'emoji/wrapped-gift',
    activity: [i + 1],
    weight: [],
  }),
);

function runActivities(): void {
  const running = names.map((_, i) => [i + 1, { actId: i + 1, actType: 0, redPoint: i % 2 }] as const);
  const activityTimeMap = new Map([[2, getSecond() + 300_000]]);
  standIn({ activityData: { activityMap: new Map(running), activityTimeMap } });
}

export default {
  'view/home/entrances/home_enter_level2': (view: HomeEnterLevel2View) => {
    runActivities();
    view.show();
    return view.init(rows);
  },
  'view/homeEnterLevel3View': (view: HomeEnterLevel3View) => {
    runActivities();
    view.init(rows, rows[0]!);
  },
} satisfies Samples;
