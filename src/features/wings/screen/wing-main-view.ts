/*
 * Runs the main wing screen: the seats of the current scheme, the list of owned pieces, the suits
 * in effect and the red points. updateView redraws all of it from playerData and sysData; changes
 * to pieces, items or scheme schedule that redraw, while a filter choice redraws only the list.
 * Two pairs of values have to stay in step: curScheme with wingData.curScheme, and the curPos of
 * this filter with the one in filterViews.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton, Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK, getServerOpenDay, openHelpWindow, setSprite, showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { setItemIcon } from '#ui/widgets/item-icon';
import { CellPlace, type WingEquipItem } from '../cells/wing-equip-item';
import { WingPutOnItem } from '../cells/wing-put-on-item';
import { WingFuseView } from '../fuse/wing-fuse-view';
import { showTips, TipType } from '../tips/open-tips';
import { plainPiece, type WingRecord } from '../values';
import { schemeFunction } from '../wing-equip-data';
import { SCHEMES } from '../wing-lookup';
import { showWings } from '../wing-models';
import { type SuitEntry, suitEntries, suitLines } from './suit-summary';
import { WingBagList } from './wing-bag-list';
import { anyPiece, FilterOf, filterPieces, type WingFilter } from './wing-filter';
import { type FilterPage, WingFilterView } from './wing-filter-view';

/**
 * Pages count from 1, while view_tab and showPage count from 0, hence the `- 1` wherever they
 * meet.
 */
const Page = { strength: 1, fuse: 2, looks: 3 } as const;
/**
 * There is none for the looks, because that tab opens another view and never becomes selectTab.
 */
const titles = ['羽翼强化', '羽翼融合'];

/** Shown beside the number of pieces; what comes beyond it is kept all the same. */
const CAPACITY = 1200;
/** Shown until the player has a look. */
const FIRST_LOOK = 201;

/** The three schemes of wings, one at a time, and the pieces that the player has. */
export class WingMainView extends FullScreenView {
  title = ref(Label);
  suit_tab = refs(Toggle);
  wingItems = refs(WingPutOnItem);
  model_node = ref(Node);
  lock_state = ref(Node);
  btn_skin = ref(Node);
  btnBook = ref(Node);
  suit_nodes = refs(Node);
  suitIcons = refs(Sprite);
  suitCounts = refs(Label);
  effect_lbls = refs(RichText);
  empty_effect = ref(Node);
  view_tab = refs(Toggle);
  fusePage = ref(WingFuseView);
  wing_num = ref(Label);
  item_icon = ref(Sprite);
  own_num = ref(Label);
  btnCopy = ref(Node);
  bag = ref(WingBagList);
  filterViews = ref(WingFilterView);
  selectTab: number = Page.strength;
  curScheme = 1;
  /**
   * What the list was last narrowed to. It is replaced as a whole by #narrow and never changed in
   * place.
   */
  filter: WingFilter = { ...anyPiece };
  /** The empty position for which the list shows what fits. */
  #asked = 0;
  /**
   * Kept in the order of suit_nodes, because a tap on a suit brings only its index.
   */
  suitEffect: SuitEntry[] = [];

  override onLoad(): void {
    // These handlers use no payload, so one loop can register them. The three registered after it
    // read what the event brings.
    const events = {
      WingEquipUpgrade: this.updateEquipedChange,
      WingEquipBagUpdate: this.updateEquipBags,
      SkinSetChange: this.updateModel,
      CommonChooseItemChange: this.updateCustomBag,
      ClickWingSkinRed: this.updateSkinRed,
      GetWingCollectionReward: this.updateCollectionRed,
      updateIllusionSkillLv: this.updateAdvRed,
    } as const;
    for (const [event, handler] of Object.entries(events))
      overallEventTarget.on(event as keyof typeof events, handler, this);
    overallEventTarget.on('WingEquipChange', this.#worn, this);
    overallEventTarget.on('UpdateWingFilter', this.updateWingFilterBags, this);
    overallEventTarget.on('BagItemChange', this.#itemChanged, this);
    for (const seat of this.wingItems) seat.clickCallBack = this.#clickSeat;
  }

  /** Views over this one may have shown another scheme. */
  override onEnable(): void {
    // Suit lists that are given no worn pieces take the scheme from wingData, so it has to match
    // the one on this screen.
    playerData.wingData.curScheme = this.curScheme;
  }

  override onDestroy(): void {
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.Wing);
  }

  override start(): void {
    const { secondShow, thirdShow } = sysData.sysWing.wingParameter;
    // The first two tabs share one day. With secondShow 7 and thirdShow 14, day 5 shows no tab,
    // day 7 the first two and day 14 all three.
    const day = getServerOpenDay();
    // A single tab has nothing to choose.
    for (const [i, from] of [secondShow, secondShow, thirdShow].entries())
      this.suit_tab[i]!.node.active = day >= from;
    this.btnCopy.active = sysData.sysFuncOpen.hasScreen(Functions.NIGHT_COPY);
    // Not waited for, so the first draw below works with the pieces already held.
    void playerData.wingData.fetchPieces();
    this.updateView();
  }

  updateView(): void {
    const { wingData, bag } = playerData;
    const { wingStrPop } = sysData.sysWing.wingParameter;
    setItemIcon(this.item_icon, wingStrPop);
    this.own_num.text = changeNumToK(bag.getAmount(wingStrPop), 0);
    this.wing_num.text = `数量：${wingData.getAllWingBagList().length}/${CAPACITY}`;
    // The order of the seats in the array is their position, counted from 1.
    for (const [i, seat] of this.wingItems.entries()) seat.setData(this.curScheme, i + 1);
    this.view_tab[Page.fuse - 1]!.node.active = wingData.getMainWingAllList().length > 0;
    this.updateRedPoint();
    this.updateModel();
    this.showPage(this.selectTab - 1);
    this.initSuitEffect();
    this.updateWingBagList();
  }

  // What changes

  /** Once for all that an answer changes. */
  updateEquipedChange = (): void => this.scheduleOnce(this.#refresh);

  /** The position that the list was for has been filled. */
  #worn = (_scheme: number, position: number): void => {
    // #asked is set by a tap on a seat and not by the filter panel. After a tap on empty seat 3,
    // wearing a piece there lifts the restriction; a position picked in the panel alone leaves
    // #asked at 0 and stays.
    if (position === this.#asked && position === this.filter.curPos) this.#showOnly(0);
    this.updateEquipedChange();
  };

  updateEquipBags = (): void => this.scheduleOnce(this.#refresh);

  updateCustomBag = (): void => this.scheduleOnce(this.#refresh);

  /**
   * A field and not a fresh arrow at each call: the updaters above schedule this same function,
   * which lets several changes come down to one redraw.
   */
  #refresh = (): void => this.updateView();

  /** Material and gifts can also be bought while the view is open. */
  #itemChanged = ({ id }: { id: number }): void => {
    const { sysWing } = sysData;
    if (id === sysWing.wingParameter.wingStrPop || sysWing.isCustomItem(id)) this.updateCustomBag();
  };

  updateWingFilterBags = (filter: WingFilter, list: FilterOf): void => {
    // The decompose list sends the same event with its own number, which must not narrow this
    // list.
    if (list === FilterOf.bag) this.#narrow(filter);
  };

  #narrow(filter: WingFilter): void {
    this.filter = filter;
    // The list keeps its scroll position when it is shown anew, and that place means nothing once
    // other pieces are listed.
    this.bag.bag_scr.scrollToTop();
    this.updateWingBagList();
  }

  /** The wings that the hero wears. Until he has any look, the first that he could have. */
  updateModel = (): void => {
    const { wingData, role } = playerData;
    const { roleType, equipSkinSet } = role._roleData;
    const { wing } = playerData.getNewModel(roleType ?? 0, equipSkinSet);
    // Locked means that nothing is worn and no look is active. A hero who has looks but wears none
    // is not locked.
    const isLocked = !wing && wingData.getActiveWingSkinIdS().length === 0;
    this.lock_state.active = isLocked;
    const look = sysData.sysWing.getWingSkinById(isLocked ? FIRST_LOOK : wingData.useNormalId);
    // A locked hero gets the model from the row of the first look, since there is no worn one to
    // show.
    showWings(this.model_node, look, isLocked ? look?.modle : wing);
  };

  // Red points

  updateRedPoint(): void {
    const { wingData } = playerData;
    // Scheme tabs and the strength tab tell of all schemes, so the player learns of something
    // waiting in one not on screen; the seats below tell only of the current one.
    for (const scheme of SCHEMES)
      this.#mark(
        this.suit_tab[scheme - 1]!.node,
        wingData.getSchemeWingEquipRed(scheme) || wingData.getSchemeWingHighRed(scheme),
        wingData.getSchemeWingUpgradeRed(scheme),
      );
    this.#mark(
      this.view_tab[Page.strength - 1]!.node,
      wingData.getAllSchemeEquipedRed() || wingData.getAllSchemeHighQualityRed(),
      wingData.getAllSchemeEquipedUpgradeRed(),
    );
    for (const [i, { node }] of this.wingItems.entries())
      this.#mark(
        node,
        wingData.getEquipedRedBySchemePos(this.curScheme, i + 1) ||
          wingData.getEquipedHighQualityRedByScheme(this.curScheme, i + 1),
        wingData.getEquipedUpgradeRedBySchemePos(this.curScheme, i + 1),
      );
    this.updateAdvRed();
    this.updateCollectionRed();
    this.updateSkinRed();
  }

  /** An arrow when there is only something to strengthen. */
  #mark(node: Node, isWaiting: boolean, canRise: boolean): void {
    // Waiting alone or together with a possible rise gives the plain point; a rise alone gives the
    // arrow; neither gives nothing.
    showRedPoint(node, isWaiting || canRise, 1, undefined, canRise && !isWaiting);
  }

  updateAdvRed = (): void => {
    showRedPoint(this.view_tab[Page.looks - 1]!.node, playerData.wingData.getAllAdvRedPoint());
  };

  updateSkinRed = (): void => showRedPoint(this.btn_skin, playerData.wingData.getFirstActiveSkinRedPoint());

  updateCollectionRed = (): void => {
    // Many rows can share a page, so the set asks about each page once, and `some` stops at the
    // first that has a point.
    const pages = new Set(sysData.sysWing.wingBookRef.map(({ page }) => page));
    showRedPoint(
      this.btnBook,
      [...pages].some(page => playerData.wingData.getCollectPageRed(page)),
    );
  };

  // Suits

  initSuitEffect(): void {
    // One grouping feeds both the icons and the lines, so they can't disagree.
    const grouping = playerData.wingData.getCurSchemeActiveSuitIds(this.curScheme);
    this.suitEffect = suitEntries(grouping, sysData.sysWing);
    for (const [i, node] of this.suit_nodes.entries()) {
      const entry = this.suitEffect[i];
      // Nodes are reused between schemes, so those beyond the number of suits have to be hidden;
      // suits beyond the number of nodes are not shown.
      node.active = entry !== undefined;
      if (!entry) continue;
      void setSprite(this.suitIcons[i], DRD.icon.wingEquipIcon + entry.setCfg.smicon);
      this.suitCounts[i]!.text = `${entry.num}/${entry.maxNum}`;
    }
    const lines = suitLines(grouping, sysData.sysWing);
    for (const [i, label] of this.effect_lbls.entries()) {
      label.node.active = i < lines.length;
      label.text = lines[i] ?? '';
    }
    this.empty_effect.active = lines.length === 0;
  }

  onClickSuit(_event: unknown, index: string): void {
    const entry = this.suitEffect[Number(index)];
    // No entry stands behind an index past the suits of the current scheme.
    if (!entry) return;
    this.viewManage.shortLoad('view/wing/suit_effect_tips', view => {
      view.show();
      view.setData(entry);
    });
  }

  // Tabs

  changeSchemeTab(_event: unknown, data: string): void {
    const scheme = Number(data);
    if (scheme === this.curScheme) return;
    if (!sysData.sysFuncOpen.IsOpenFunction(schemeFunction(scheme), true)) {
      // The tap has already moved the check, while curScheme is unchanged. The old tab is checked
      // again later, by the scheme that is current at that moment.
      this.scheduleOnce(() => {
        this.suit_tab[this.curScheme - 1]!.checked = true;
      });
      return;
    }
    // Both are set before the redraw is scheduled, as seats read the one and other views the
    // other.
    this.curScheme = scheme;
    playerData.wingData.curScheme = scheme;
    this.updateEquipedChange();
  }

  changeWingTab(_event: unknown, data: string): void {
    const page = Number(data);
    if (page === Page.looks) {
      // They need the whole screen.
      this.view_tab[this.selectTab - 1]!.checked = true;
      this.viewManage.open('view/wing/advanced');
      return;
    }
    // updateView hides this tab when there is nothing to fuse, but only when it runs, so the tap
    // checks again.
    if (page === Page.fuse && playerData.wingData.getMainWingAllList().length === 0) {
      this.viewManage.showTips('粉色以上品质翼魄晶才可进行融合');
      this.view_tab[this.selectTab - 1]!.checked = true;
      return;
    }
    this.selectTab = page;
    this.showPage(page - 1);
  }

  showPage(index: number): void {
    this.title.text = titles[index] ?? '';
    this.view_tab[index]!.checked = true;
  }

  // The bag

  updateWingBagList(): void {
    const { wingData } = playerData;
    const { curPos } = this.filter;
    // It tells why only some are listed.
    for (const { position, seat } of this.wingItems) seat.chosen = position === curPos;
    // The filter tests the position once more; asking by position just gives it fewer pieces to go
    // through.
    const pieces = curPos === 0 ? wingData.getAllWingBagList() : wingData.getWingBagListByPos(curPos);
    // Gifts are put before the pieces and skip filterPieces, so only a chosen position hides them.
    // A filter by suit or quality leaves them at the top.
    const gifts = curPos === 0 ? this.getWingCustomItems() : [];
    const listed = filterPieces(pieces, this.filter).map(({ info }) => info);
    this.bag.show([...gifts, ...listed], this.#fill);
  }

  /**
   * Also runs for a cell that has shown another piece before, so both the content and the callback
   * are set each time.
   */
  #fill = (cell: WingEquipItem, piece: WingRecord): void => {
    if (sysData.sysWing.isCustomItem(piece.equip_id)) cell.initItemData(piece);
    else cell.setSData(piece, CellPlace.list);
    cell.selectCallBack = this.clickSelectBagItem;
  };

  /** Gifts that become pieces, the best first. */
  getWingCustomItems(): WingRecord[] {
    const items = playerData.bag.getBagItemList().filter(({ id }) => sysData.sysWing.isCustomItem(id));
    // The filtered array is new, so sorting it leaves the bag as it is. An item gives one cell,
    // whatever its amount.
    return items.sort((a, b) => b.quality - a.quality).map(({ id }) => plainPiece(id));
  }

  clickSelectBagItem = (equipId: number, piece: WingRecord): void => {
    // Has to come first: a gift is an item, and without a row among the pieces it would end at the
    // check below.
    if (sysData.sysWing.isCustomItem(equipId)) {
      this.#openGift(equipId);
      return;
    }
    const row = sysData.sysWing.getWingEquipCfg(equipId);
    if (!row) return;
    const worn = playerData.wingData.getWingEquipByPos(row.type, this.curScheme);
    // `worn` is the id of the piece in that position of the current scheme. The same id offers
    // taking off, another one opens the comparison, and 0 offers wearing.
    if (worn === piece.id) {
      showTips(piece, TipType.takeOff);
      return;
    }
    if (worn > 0)
      this.viewManage.shortLoad(DRD.viewObject.compareWingTips, view => {
        view.show();
        view.setData(piece, TipType.replace, row.type);
      });
    else showTips(piece, TipType.wear);
    // State 1 marks a piece not yet looked at. The tips are already being opened, so they don't
    // wait for the server.
    if (piece.state === 1) void this.changeWingState(row.type, piece.id);
  };

  #openGift(itemId: number): void {
    // isCustomItem admits choice gifts and the two kinds of wing gift; the latter go on to the
    // chooser below.
    if (sysData.sysItem.getItemCfg(itemId)?.type === ItemType.ItemTypeChoiceGift) {
      this.viewManage.open(DRD.viewObject.commonChooseView, view =>
        view.initView(itemId, ItemType.ItemTypeChoiceGift),
      );
      return;
    }
    this.viewManage.shortLoad(DRD.viewObject.wingEquipChoose, view => {
      view.show();
      view.initView(itemId);
    });
  }

  /** The player has looked at a new piece. */
  async changeWingState(position: number, id: number): Promise<void> {
    const reply = await gameApi.ask(GameRoute.connector_wingHandler_onWingRedPoint, { primaryKey: id });
    // Looked up only after the answer, since the piece may have gone in the meantime. Without an
    // answer it stays marked as new.
    const piece = reply && playerData.wingData.getWingEquipByIdAndPos(id, position);
    if (!piece) return;
    piece.state = 0;
    // The view may have been closed while waiting. The piece has still lost its mark and is drawn
    // right next time.
    if (this.valid) this.updateWingBagList();
  }

  /** An empty position shows what fits it. */
  #clickSeat = (id: number, _equipId: number, position: number): void => {
    const piece = playerData.wingData.getWingEquipByIdAndPos(id, position);
    if (piece) {
      showTips(piece, TipType.takeOff);
      return;
    }
    // A second tap on the same empty seat lifts the restriction: with curPos 3, seat 3 gives 0 and
    // seat 5 gives 5.
    this.#showOnly(this.filter.curPos === position ? 0 : position);
  };

  #showOnly(curPos: number): void {
    this.#asked = curPos;
    // Written into the panel's filter without an event. Left out, the next choice in the panel
    // would send its old position and undo this one.
    this.filterViews.filter.curPos = curPos;
    this.#narrow({ ...this.filter, curPos });
  }

  // Buttons

  onClickFilter(_event: unknown, page: string): void {
    // The page comes as text from the button, such as '2' for quality. Naming the bag makes
    // updateWingFilterBags accept the choices.
    this.filterViews.initView(Number(page) as FilterPage, FilterOf.bag);
  }

  onClickLooks(): void {
    this.viewManage.open(DRD.viewObject.wingOutLookView);
  }

  onClickAttributes(): void {
    this.viewManage.shortLoad(DRD.viewObject.wingEquipAttrView, view => {
      view.show();
      view.initView();
    });
  }

  onClickBook(): void {
    this.viewManage.open('view/wing/book');
  }

  onClickDecompose(): void {
    this.viewManage.open(DRD.viewObject.wingEquipResolve);
  }

  onClickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.wingEquip);
  }

  onClickCopy(): void {
    sysData.sysFuncOpen.goHome(Functions.NIGHT_COPY);
  }
}
