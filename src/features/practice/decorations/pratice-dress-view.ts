/*
 * Lists the decorations of one kind at a time and lets the player unlock, raise or show the chosen
 * one. The page and the chosen id are the whole state of the view: a tap changes them and calls
 * setData, which draws tabs, shelves and details anew. Requests don't redraw anything themselves;
 * they change the player's data, whose event brings setData back. A free decoration that isn't
 * shown yet is handed to the callback from initData, and the view closes.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { revealNum, setSprite, showPropSourceView, showRedPoint } from '#state/utils';
import { Price } from '#ui/kit/price';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { GrowthRow } from '#ui/widgets/growth-row';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { type DecorationRow, pratice_deco_type } from '../rows';
import { PraticeShelf } from './pratice-dress-item';

const PER_SHELF = 3;

/** Folders of those kinds whose pictures have one of their own. */
const folders: { [type in pratice_deco_type]?: string } = {
  [pratice_deco_type.stage]: 'wutai/',
  [pratice_deco_type.deco]: 'deco/',
};

/** The player's decorations: to unlock, to raise, and to show in his room. */
export class PraticeDressView extends FullScreenView {
  balance = ref(QuantityItem);
  barnode = refs(Toggle);
  content = ref(RowList);
  /** Of the chosen one. */
  detail = ref(Node);
  dressIcon = ref(Sprite);
  decoName = ref(Label);
  addLb = ref(Label);
  item_list = refs(GrowthRow);
  upBtn = ref(Price);
  showBtn = ref(Node);
  showLb = ref(Label);
  /** Says why it can't be shown yet. */
  lockedLb = ref(Node);
  page_idx = 0;
  /**
   * 0 stands for no choice yet; setData then takes the first row of the page.
   */
  select_id = 0;
  #move: (id: number) => void = () => {};

  /** What takes a free decoration to its place in the room. */
  initData(move: (id: number) => void): void {
    this.#move = move;
  }

  override onLoad(): void {
    this.balance.init(ItemIdStatic.ItemIdPraticeQiyu, false);
    // Changing a fixed piece can emit this event up to three times in one call, so the drawing is
    // scheduled instead of run inside the event.
    overallEventTarget.onFor(this)('PraticeChangeRoom', () => this.scheduleOnce(this.setData));
    this.setData();
  }

  get #rows(): DecorationRow[] {
    // Pages count from 0 and types from 1: page 0 lists type 1.
    return sysData.sysHome.getPratiseDecoraConfByType(this.page_idx + 1);
  }

  setData = (): void => {
    const reds = playerData.pratice.getDecoRed();
    for (const [i, tab] of this.barnode.entries()) {
      tab.checked = i === this.page_idx;
      // The dots come in the order in which pratice_deco_type lists its values, so the tabs have
      // to stand in that order too.
      showRedPoint(tab.node, reds[i]!);
    }
    const rows = this.#rows;
    // Only an empty choice is replaced, so the chosen piece stays chosen when an upgrade causes a
    // new drawing.
    this.select_id ||= rows[0]?.id ?? 0;
    // Seven rows make three shelves, of 3, 3 and 1.
    const shelves = Array.from({ length: Math.ceil(rows.length / PER_SHELF) }, (_, i) =>
      rows.slice(i * PER_SHELF, (i + 1) * PER_SHELF),
    );
    this.content.showRows(shelves, PraticeShelf, (shelf, pieces) =>
      shelf.show(pieces, this.select_id, id => {
        this.select_id = id;
        this.setData();
      }),
    );
    const chosen = rows.find(({ id }) => id === this.select_id);
    this.detail.active = !!chosen;
    if (chosen) this.#showDetail(chosen);
  };

  get #isOwned(): boolean {
    const { tacitly } = sysData.sysHome.getPratiseDecoraConf(this.select_id) ?? {};
    return !!tacitly || playerData.pratice.getAllDecoStarById(this.select_id) > 0;
  }

  #showDetail({ id, name, txt, type, tacitly, mapIcon }: DecorationRow): void {
    const { pratice } = playerData;
    const { sysHome, sysEquip } = sysData;
    const star = pratice.getAllDecoStarById(id);
    void this.#showPicture(`${DRD.icon.pratice}${folders[type] ?? ''}${mapIcon}`);
    this.decoName.text = name;
    this.addLb.text = txt;
    const now = sysHome.getPratiseDecorateAttrConf(star);
    const next = sysHome.getPratiseDecorateAttrConf(star + 1);
    for (const [i, row] of this.item_list.entries()) {
      // Before the first star there may be no row of current values, so the names come from the
      // next level, and textOf shows 0 as the present value.
      const [attribute = 0] = (now ?? next)?.arrt[i] ?? [];
      row.node.active = attribute > 0;
      if (!attribute) continue;
      const textOf = (attr: typeof now) => revealNum(attribute, attr?.arrt[i]?.[1] ?? 0);
      // What everybody has from the start gives nothing.
      if (tacitly) row.init(sysEquip.attrName(attribute), revealNum(attribute, 0));
      else row.init(sysEquip.attrName(attribute), textOf(now), next && textOf(next));
    }
    // The price belongs to the star to be reached: with 0 stars it is that of star 1, the
    // unlocking. Without such a row there is nothing left to buy, and the button goes.
    const price = sysHome.getPratiseDecoraStarConf(id, star + 1);
    this.upBtn.node.active = !!price;
    this.upBtn.label.text = star > 0 ? '升级' : '解锁';
    if (price) this.upBtn.show(...price.consume);
    const isShown = pratice.isShown(id);
    const isFree = type === pratice_deco_type.deco;
    this.lockedLb.active = !this.#isOwned;
    // A fixed place can't be left empty: its piece is only replaced by another, so the button goes
    // while it is shown. A free one keeps the button, which then takes it away.
    this.showBtn.active = this.#isOwned && (isFree || !isShown);
    this.showLb.text = isShown ? '取消展示' : '展示';
  }

  /** As large as it is in the room, or smaller if it doesn't fit. */
  async #showPicture(path: string): Promise<void> {
    await setSprite(this.dressIcon, path);
    // The view may have been closed while the picture was loading.
    if (!this.valid) return;
    const { node } = this.dressIcon;
    const { width, height } = node.parent!;
    // In a frame of 200 by 200, a picture of 400 by 100 is scaled to 0.5, while one of 100 by 100
    // keeps its size, since 1 is the upper limit.
    node.setScale(Math.min(1, width / node.width, height / node.height));
  }

  onclickButton(_event: unknown, page: string): void {
    this.page_idx = Number(page);
    // The old id belongs to another kind and would match no row here, which would hide the
    // details.
    this.select_id = 0;
    this.setData();
  }

  async onclickUpLock(): Promise<void> {
    const { pratice } = playerData;
    const price = sysData.sysHome.getPratiseDecoraStarConf(
      this.select_id,
      pratice.getAllDecoStarById(this.select_id) + 1,
    );
    // Nothing is left to raise; the button is hidden then, too.
    if (!price) return;
    if (pratice.canRaise(this.select_id)) await pratice.upgradeDeco(this.select_id);
    else {
      this.viewManage.showTips('物品不足');
      showPropSourceView(price.consume[0]);
    }
  }

  async onclickShow(): Promise<void> {
    const { pratice } = playerData;
    const row = sysData.sysHome.getPratiseDecoraConf(this.select_id)!;
    if (!this.#isOwned) this.viewManage.showTips('解锁后可展示');
    else if (row.type !== pratice_deco_type.deco) await pratice.showDefaultDeco(row.id);
    else if (pratice.isShown(row.id)) await pratice.placeDecoration(row.id, 0);
    else {
      // No request is sent from here: the spot is still to be chosen, and the view has to make way
      // for that.
      this.#move(row.id);
      this.close();
    }
  }
}
