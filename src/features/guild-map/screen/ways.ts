/*
 * Leads from a tap on the map to the window behind it. A tapped place is matched by its type to a
 * window that is loaded, filled and only then shown. The buttons go by number through a table of
 * openers, most of which hand the map view on to the new window.
 */
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { _ShopType } from '#state/public-def/shops';
import { viewManage } from '#ui/views/view-manage';
import { GvgObjectType } from '../kinds';
import type { MapPlaceRow } from '../rows';
import type { GvgMainView } from './gvg-main-view';

const { viewObject } = DRD;

const places: Readonly<
  Record<number, 'gvgMapCityWallView' | 'gvgMapBornView' | 'gvgMineView' | 'gvgMapBossView'>
> = {
  [GvgObjectType.CITY_WALL]: 'gvgMapCityWallView',
  [GvgObjectType.BORN]: 'gvgMapBornView',
  [GvgObjectType.MINE]: 'gvgMineView',
  [GvgObjectType.BOSS]: 'gvgMapBossView',
};

/** The window of a place that was tapped; it shows once all is known. Whoever taps again meanwhile gets one all the same. */
export const openPlace = oneAtATime(async (row: MapPlaceRow, map: GvgMainView) => {
  const window = places[row.type];
  if (!window) return;
  // The callback is empty on purpose: showing waits until `init` has finished.
  const view = await viewManage.shortLoad(viewObject[window], () => {});
  await view?.init(row, map);
  // During the two waits the window may have gone or another errand may have priority. A window
  // that may not show is destroyed, or it would stay loaded and unseen.
  if (view?.valid && viewManage.errands.mayOpen()) view.show();
  else view?.node.destroy();
});

/** What the buttons of the map lead to, by their numbers. */
export function openPage(number: string, map: GvgMainView): void {
  const pages: Record<string, () => void> = {
    1: () => viewManage.open(viewObject.gvgRelationshipView, view => view.init(map)),
    2: () => viewManage.open(viewObject.gvgCityWallView, view => view.init(map)),
    3: () => viewManage.open(viewObject.gvgTechView, view => view.init(map)),
    4: () => viewManage.open(viewObject.gvgFightRecordView, view => view.init(map)),
    5: () => viewManage.open(viewObject.gvgRankView, view => view.init(map)),
    6: () => map.showGvgServerList(),
    7: () =>
      viewManage.shortLoad(viewObject.commonShop, view => {
        view.show();
        view.init(_ShopType.GVG);
      }),
    8: () =>
      viewManage.shortLoad(viewObject.gvgHelpView, view => {
        void view.show();
        view.init();
      }),
  };
  // Object keys are strings, so '3' finds entry 3; a number without an entry, such as '9', does
  // nothing.
  pages[number]?.();
}
