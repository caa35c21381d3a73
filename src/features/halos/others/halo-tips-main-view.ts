/*
 * Shows the halos of another player on two pages, one for his level and one for his advanced
 * looks. `initView` keeps his details and the look he shows, and that look decides which page
 * opens first. Both the opening and the tabs go through `#showPage`, which fills the chosen page
 * again from the kept details. All levels and looks are read from the tables, and nothing is
 * requested here.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { drawWorn } from '#features/advanced-looks/draw';
import { OthersLooksPage } from '#features/advanced-looks/others-looks-page';
import { showGains } from '#features/equipment/stats/attr-items';
import { getOtherPlayerModel } from '#state/player/looks';
import type { PlayerDetails } from '#state/slots/player-blocks';
import { sysData } from '#state/sys-data';
import { Plaque } from '#ui/kit/plaque';
import { RowList } from '#ui/kit/row-list';
import { Stars } from '#ui/kit/stars';
import { FullScreenView } from '#ui/views/full-screen-view';
import { haloLooks, looksOf } from '../halo-looks';
import { stageText } from '../screen/halo-upgrade-view';

const draw = drawWorn('mount');

const heroOf = ({ showInfo: { role_type = 0, skins = {} } = {} }: PlayerDetails) =>
  getOtherPlayerModel(role_type, skins);

/**
 * By page number, as `getPageById` and the tabs count them.
 */
const titles = ['阵法升级', '高级阵法'];

/** How far another player is with his halos. */
export class HaloTipsUpgradeView extends Component {
  hero_node = ref(Node);
  title = ref(Plaque);
  cur_stage = ref(Label);
  star_list = ref(Stars);
  item_list = ref(RowList);

  initData(details: PlayerDetails): void {
    const { sysHalo } = sysData;
    // A missing level counts as 0, which has no row, so the look is missing too and the branch
    // below is taken.
    const row = sysHalo.getNormalInfoByLv(details.mount?.n_lv ?? 0);
    const look = sysHalo.getHaloAppearanceById(row?.appearanceId ?? 0);
    if (!row || !look) {
      this.star_list.lit = 0;
      return;
    }
    this.title.label.text = look.name;
    this.title.quality = look.quality;
    draw(this.hero_node, look, heroOf(details));
    this.cur_stage.text = stageText(row);
    this.star_list.lit = row.star;
    // The second list is empty because there is no next level to compare with.
    showGains(this.item_list, [...row.magicList, row.characteristic], []);
  }
}

/** The halos of another player. */
export class HaloTipsMainView extends FullScreenView {
  btnNode = refs(Toggle);
  level = ref(HaloTipsUpgradeView);
  looks = ref(OthersLooksPage);
  title = ref(Label);
  closeCallBack: (() => void) | null = null;
  data: PlayerDetails = {};
  /** The halo that he shows; 0 for none. */
  #worn = 0;

  initView(lookId: number, details: PlayerDetails): void {
    // Details and look must be set before the page is shown, since `#showPage` reads both.
    this.data = details;
    this.#worn = lookId;
    this.#showPage(sysData.sysHalo.getPageById(lookId).page);
  }

  onclickButton(_event: unknown, index: string): void {
    this.#showPage(Number(index));
  }

  /**
   * Sets the tab as well, because the first page is chosen by code and not by a tap. The looks
   * page needs his mount record and stays unfilled without one.
   */
  #showPage(index: number): void {
    this.btnNode[index]!.checked = true;
    this.title.text = titles[index]!;
    const { mount } = this.data;
    if (index === 0) this.level.initData(this.data);
    else if (mount) this.looks.init(haloLooks, looksOf(mount, this.#worn), heroOf(this.data));
  }

  onClose(): void {
    this.close();
    // Runs after closing, and only if someone has set it.
    this.closeCallBack?.();
  }
}
