import { ref } from '#engine/refs';
import type { WingInfo } from '#messages/records/wing';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { OtherWingSchemeItem } from './other-wing-scheme-item';

/** The wings of another player. */
export class WingOtherMainView extends HalfFullScreenView {
  content = ref(RowList);
  data: WingInfo | null = null;

  override onLoad(): void {
    playerData.wingData.curScheme = 1;
  }

  initView(wingInfo: WingInfo): void {
    this.data = wingInfo;
    const worn = (wingInfo.schemeList ?? []).filter(({ detail }) => detail?.length);
    const schemes = worn.length > 0 ? worn : [{ id: 1, detail: [], suitIdList: [] }];
    this.content.showRows(schemes, OtherWingSchemeItem, (row, scheme) => row.setData(scheme));
  }

  onClickAttributes(): void {
    this.viewManage.shortLoad(DRD.viewObject.wingEquipAttrView, view => {
      view.show();
      view.initOther(this.data?.schemeList);
    });
  }
}
