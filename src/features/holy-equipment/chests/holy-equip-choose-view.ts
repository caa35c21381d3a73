/*
 * Two views turn chests into holy equipment. initView decides by the item type: a random chest
 * gets a list of pieces and a number, a chest to choose from gets three lists for position and
 * rare attributes. The choice is kept in #equipId and #rares, which the click handlers read.
 * onClickOpen sends its request directly, while onClickCustom goes through the confirming view,
 * which sends the request itself and answers by callback; the replies of both end in storeOpened.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import type { AttrPair } from '#features/equipment/rows';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { getQualityColorHex, revealNum } from '#state/utils';
import { CommonListView } from '#ui/common/controls/common-list-view';
import { CommonNumberInput } from '#ui/common/quantity/common-number-input';
import { closeOnceSpent } from '#ui/common/quantity/owned-item-view';
import { RowList } from '#ui/kit/row-list';
import { OcclusionView } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { HolyEquipBagItem, RowOf } from '../cells/holy-equip-bag-item';
import { CellTouch, HolyEquipItem, kindRecord } from '../cells/holy-equip-item';
import type { HolyPieceRow } from '../rows';
import { HolyEquipPosName } from '../sys-holy-equip';

/** Opens chests: the player chooses the kind of piece, and out of the better ones its rare attributes too. */
export class HolyEquipChooseView extends OcclusionView {
  propItem = ref(PropItem);
  txtName = ref(Label);
  ownNum = ref(Label);
  random = ref(Node);
  custom = ref(Node);
  /** The pieces that a chest can become. */
  content = ref(RowList);
  numberInput = ref(CommonNumberInput);
  /** What a chest to choose from will become. */
  piece = ref(HolyEquipItem);
  /** Its two rare attributes and its position, from the lowest: a list unfolds over those below it. */
  lists = refs(CommonListView);
  #itemId = 0;
  /**
   * The callbacks of the lists keep it up to date, and both requests send it.
   */
  #equipId = 0;
  /**
   * Index 0 belongs to the attribute list next to the position list, index 1 to the one after it.
   */
  #rares: AttrPair[] = [];

  /** With the piece for the position chosen already. */
  initView(itemId: number, position = 1): void {
    const { sysHolyEquip, sysItem } = sysData;
    const item = sysItem.getItemCfg(itemId);
    const pieces = sysHolyEquip.piecesOf(itemId);
    // A position without a piece falls back to the first piece; with no piece at all the view
    // hides its parts.
    const piece = pieces.find(({ type }) => type === position) ?? pieces[0];
    if (!item || !piece) {
      for (const node of [this.propItem.node, this.random, this.custom]) node.active = false;
      return;
    }
    closeOnceSpent(this, itemId);
    this.#itemId = itemId;
    this.#equipId = piece.id;
    const owned = playerData.bag.getAmount(itemId);
    this.propItem.setData({ itemId, amount: owned }, false);
    this.txtName.text = item.name;
    this.txtName.color = `#${getQualityColorHex(item.quality)}`;
    this.ownNum.text = `拥有：${owned}`;
    const isRandom = item.type === ItemType.ItemTypeHolyEquipGift1;
    this.random.active = isRandom;
    this.custom.active = !isRandom;
    if (isRandom) {
      this.numberInput.initData(owned);
      this.#showPieces(pieces);
    } else this.#offer(pieces, itemId);
  }

  #showPieces(pieces: readonly HolyPieceRow[]): void {
    this.content.showRows(pieces, HolyEquipBagItem, (row, { id }) => {
      row.setData(kindRecord(id), false, RowOf.chest, id === this.#equipId);
      row.selectCallBack = () => {
        this.#equipId = id;
        // Draws the rows again so that the mark moves to the piece just chosen.
        this.#showPieces(pieces);
      };
    });
  }

  #offer(pieces: readonly HolyPieceRow[], itemId: number): void {
    // Object keys are strings, so the ids are turned back into numbers.
    const offered = Object.entries(sysData.sysHolyEquip.getAllCustomHolyRareAttrList(itemId)).map(
      ([id, value]): AttrPair => [Number(id), value],
    );
    // The first two are chosen from the start and match the texts[i] set on the lists below;
    // otherwise confirming at once would fail the check in onClickCustom.
    this.#rares = offered.slice(0, 2);
    // Reversed, the position list comes first and the attribute lists follow in the order of
    // #rares.
    const [positions, ...attributes] = this.lists.toReversed();
    const nameOf = ({ type }: HolyPieceRow) => HolyEquipPosName[type - 1]!;
    const showPiece = () => this.piece.setSData(kindRecord(this.#equipId), CellTouch.none);
    // #equipId must belong to one of these pieces, otherwise find gives undefined and nameOf
    // throws.
    positions!.setData(pieces.map(nameOf), nameOf(pieces.find(({ id }) => id === this.#equipId)!));
    positions!.clickCallback = index => {
      this.#equipId = pieces[index]!.id;
      showPiece();
    };
    showPiece();
    const texts = offered.map(pair => textOf(pair));
    for (const [i, list] of attributes.entries()) {
      list.setData(texts, texts[i]);
      list.clickCallback = index => {
        // Both lists offer the same attributes, so one can be picked twice here; onClickCustom
        // turns that down.
        this.#rares[i] = offered[index]!;
      };
    }
    for (const list of this.lists)
      list.clickBtnCallback = () => {
        for (const other of this.lists) if (other !== list) other.closeView();
      };
  }

  /** The piece as it will be. */
  onClickPiece(): void {
    const pos = sysData.sysHolyEquip.getPosTypeById(this.#equipId);
    // Attributes are keyed by id, so picking one of them twice leaves a single entry in the
    // preview.
    const piece = { ...kindRecord(this.#equipId), pos, attr: Object.fromEntries(this.#rares) };
    this.viewManage.shortLoad(DRD.viewObject.holyEquipTips, view => {
      view.show();
      view.setChatData(piece);
    });
  }

  async onClickOpen(): Promise<void> {
    const num = this.numberInput.getNum();
    if (num <= 0) {
      this.viewManage.showTips('请选择数量');
      return;
    }
    const body = { itemId: this.#itemId, num, equipId: this.#equipId };
    const reply = await gameApi.askOnce(GameRoute.connector_holyEquipHandler_onSelectHolyEquip, body);
    // Without a reply nothing is stored and the view stays open with its choice.
    if (!reply) return;
    storeOpened(reply);
    // The view may have been closed while the reply was on its way.
    if (this.valid) this.close();
  }

  onClickCustom(): void {
    const [attrId1, attrId2] = this.#rares;
    // Fewer than two offered attributes leave a gap in #rares, which is refused here just like two
    // equal ids.
    if (!attrId1 || !attrId2 || attrId1[0] === attrId2[0]) {
      this.viewManage.showTips('请选择两条不同的稀有属性');
      return;
    }
    const choice = { itemId: this.#itemId, equipId: this.#equipId, attrId1, attrId2 };
    this.viewManage.shortLoad('view/holy_equip/custom_choose_tips', view => {
      view.show();
      view.initView(choice, isDone => {
        // Cancelling answers false, and this view then stays open with its choices.
        if (isDone && this.valid) this.close();
      });
    });
  }
}

const textOf = ([id, value]: AttrPair) => `${sysData.sysEquip.attrName(id)}+${revealNum(id, value)}`;

type Opened = Awaited<ReturnType<typeof askCustom>>;

/**
 * Only the ids of the attributes are sent; the values in the choice serve the display.
 */
const askCustom = ({ itemId, equipId, attrId1, attrId2 }: CustomChoice) =>
  gameApi.askOnce(GameRoute.connector_holyEquipHandler_onCustomHolyEquip, {
    itemId,
    equipId,
    attrId1: attrId1[0],
    attrId2: attrId2[0],
  });

/**
 * Serves both ways of opening: hands rewards and costs to the bag, then emits the event on which
 * listeners such as the decompose view draw again.
 */
function storeOpened({ costList, rewards }: NonNullable<Opened>): void {
  playerData.bag.showCommonReward(rewards);
  void playerData.bag.resultData(costList);
  // The number of chests has changed too.
  overallEventTarget.emit('HolyEquipBagUpdate', EquipButton.HolyEquip);
}

/** What the player wants out of a chest. */
export interface CustomChoice {
  itemId: number;
  equipId: number;
  attrId1: AttrPair;
  attrId2: AttrPair;
}

/** Asks once more before a chest becomes the chosen piece. */
export class HolyCustomChooseTips extends OcclusionView {
  txtPos = ref(RichText);
  attrs = refs(Label);
  /**
   * Stays null when the piece has no row, and onClickChoose then does nothing.
   */
  info: CustomChoice | null = null;
  clickCallBack: (isDone: boolean) => void = () => {};

  initView(info: CustomChoice, answer: (isDone: boolean) => void): void {
    // Set before the row is looked up, so that cancelling can answer even when the piece has no
    // row.
    this.clickCallBack = answer;
    const row = sysData.sysHolyEquip.getHolyEquipCfg(info.equipId);
    if (!row) return;
    closeOnceSpent(this, info.itemId);
    this.info = info;
    const position = HolyEquipPosName[row.type - 1];
    this.txtPos.text = `确定要选择的部位为<b><color=#f74343>【${position}】</color></b>`;
    for (const [i, pair] of [info.attrId1, info.attrId2].entries())
      this.attrs[i]!.text = `【${sysData.sysEquip.attrName(pair[0])} +${revealNum(...pair)}】`;
  }

  onClickCancel(): void {
    this.clickCallBack(false);
    this.close();
  }

  async onClickChoose(): Promise<void> {
    if (!this.info) return;
    const reply = await askCustom(this.info);
    if (!reply) return;
    storeOpened(reply);
    // Answers before closing, so that the chest view closes as well; without a reply both stay
    // open.
    this.clickCallBack(true);
    if (this.valid) this.close();
  }
}
