/*
 * Shows another player's wings on two tabs, one row for each scheme that has pieces and a page for
 * the advanced looks. The received record is kept, because the attribute view opened from here
 * needs its schemes later.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { OthersLooksPage } from '#features/advanced-looks/others-looks-page';
import { looksOf, wingLooks } from '#features/wings/advanced/wing-looks';
import type { WingInfo } from '#messages/records/wing';
import { DRD } from '#state/drd';
import type { ModelLook } from '#state/player/looks';
import { playerData } from '#state/player-data';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { OtherWingSchemeItem } from './other-wing-scheme-item';

const titles = ['普通羽翼', '高级羽翼'];

/** The wings of another player. */
export class WingOtherMainView extends HalfFullScreenView {
  title = ref(Label);
  content = ref(RowList);
  looks = ref(OthersLooksPage);
  data: WingInfo | null = null;

  override onLoad(): void {
    // This field lies in the player's own wing data, so other code that reads it sees scheme 1
    // too.
    playerData.wingData.curScheme = 1;
  }

  initView(wingInfo: WingInfo, hero: ModelLook): void {
    this.data = wingInfo;
    const worn = (wingInfo.schemeList ?? []).filter(({ detail }) => detail?.length);
    // Without any worn pieces one empty scheme is shown, so the list has at least one row.
    const schemes = worn.length > 0 ? worn : [{ id: 1, detail: [], suitIdList: [] }];
    this.content.showRows(schemes, OtherWingSchemeItem, (row, scheme) => row.setData(scheme));
    this.looks.init(wingLooks, looksOf(wingInfo), hero);
  }

  changeWingTab(_event: unknown, data: string): void {
    // The tab number comes as text counted from 1: '2' gives the second title.
    this.title.text = titles[Number(data) - 1] ?? '';
  }

  onClickAttributes(): void {
    this.viewManage.shortLoad(DRD.viewObject.wingEquipAttrView, view => {
      view.show();
      view.initOther(this.data?.schemeList);
    });
  }
}
