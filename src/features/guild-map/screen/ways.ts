import { DRD } from '#state/drd';
import { _ShopType } from '#state/public-def/shops';
import { viewManage } from '#ui/views/view-manage';
import { GvgObjectType } from '../kinds';
import type { MapPlaceRow } from '../rows';
import type { GvgMainView } from './gvg-main-view';

const { viewObject } = DRD;

/** The window of a place that was tapped; it shows once all is known. */
export function openPlace(row: MapPlaceRow, map: GvgMainView): void {
  if (row.type === GvgObjectType.CITY_WALL)
    viewManage.shortLoad(viewObject.gvgMapCityWallView, async view => {
      await view.init(row, map);
      view.show();
    });
  else if (row.type === GvgObjectType.BORN)
    viewManage.open(viewObject.gvgMapBornView, view => view.init(row, map));
  else if (row.type === GvgObjectType.MINE)
    viewManage.shortLoad(viewObject.gvgMineView, async view => {
      await view.init(row, map);
      view.show();
    });
  else if (row.type === GvgObjectType.BOSS)
    viewManage.shortLoad(viewObject.gvgMapBossView, async view => {
      await view.init(row, map);
      view.show();
    });
}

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
  pages[number]?.();
}
