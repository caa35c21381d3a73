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
    viewManage.shortLoad(viewObject.gvgMapBornView, view => {
      view.init(row, map);
      view.show();
    });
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
    1: () =>
      viewManage.shortLoad(viewObject.gvgRelationshipView, view => {
        void view.init(map);
        void view.show();
      }),
    2: () =>
      viewManage.shortLoad(viewObject.gvgCityWallView, view => {
        view.init(map);
        void view.show();
      }),
    3: () =>
      viewManage.shortLoad(viewObject.gvgTechView, view => {
        view.init(map);
        void view.show();
      }),
    4: () =>
      viewManage.shortLoad(viewObject.gvgFightRecordView, view => {
        void view.init(map);
        void view.show();
      }),
    5: () =>
      viewManage.shortLoad(viewObject.gvgRankView, view => {
        void view.init(map);
        void view.show();
      }),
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
