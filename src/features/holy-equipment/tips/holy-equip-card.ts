/*
 * Fills a card with one piece of holy equipment and runs its buttons. The setters lead into a few
 * private steps: setData builds a preview from config rows, while the chat, other-player and
 * own-piece setters go through #showPiece, which works from a record. Just setServerData keeps the
 * record and the type, and the action and share buttons do nothing without that record. The card
 * can't close itself: the view that holds it puts its own closing into closeCallBack, and the
 * button handlers call that.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { AttrPair } from '#features/equipment/rows';
import { BaseAttrItemSecond } from '#features/equipment/stats/attr-items';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { AttrNames } from '#state/public-def/attributes';
import { ChatMsgType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { changeNumToK, setSprite } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { qualities } from '#ui/theme';
import { viewManage } from '#ui/views/view-manage';
import { CellTouch, HolyEquipItem } from '../cells/holy-equip-item';
import { HolyRarityCustomAttrItem } from '../cells/holy-rarity-custom-attr-item';
import type { HolyPieceRow } from '../rows';
import { capOf, type HolyEquipRecord, scoreOfPiece } from '../values';
import { Preview, TipType } from './open-tips';

/** What the action button says, and where it and the others show. */
const looks: Record<TipType, { action?: string; lock?: boolean; share?: boolean; isWorn?: boolean }> = {
  [TipType.wear]: { action: '穿戴', lock: true, share: true },
  [TipType.takeOff]: { action: '卸下', lock: true, share: true, isWorn: true },
  [TipType.replace]: { action: '替换', lock: true, share: true },
  [TipType.worn]: { isWorn: true },
  [TipType.listed]: { lock: true },
  [TipType.use]: { action: '使用', share: true },
  [TipType.readOnly]: { share: true },
};

/** What the rare attributes of a piece to come are called, by its rarity. */
const rareWords = ['稀有', '凡品', '良品', '极品'];

const abbreviated = (value: number) => changeNumToK(value, 1);

/** All about one piece, or about what a chest can become, with what can be done with it. */
export class HolyEquipCard extends Component {
  holyEquip = ref(HolyEquipItem);
  qualityBg = ref(Sprite);
  txtName = ref(Label);
  rarityTag = ref(Sprite);
  txtFight = ref(Label);
  /** What strengthening adds to it. */
  addFight = ref(Label);
  txtLimit = ref(Label);
  score = ref(Label);
  baseNode = ref(RowList);
  rareTitle = ref(Label);
  /** Rare attributes that the piece has. */
  rarityNode = ref(RowList);
  /** Rare attributes that a piece from a chest may have. */
  possible = ref(RowList);
  lock = ref(Sprite);
  /** Of an unlocked piece and of a locked one. */
  lockFrames = refs(SpriteFrame);
  btnShare = ref(Node);
  btnReplace = ref(Node);
  btnLabel = ref(Label);
  txtOpen = ref(Label);
  /** Marks the worn piece. */
  nodeTips = ref(Node);
  /** Ends the view in which the card lies. */
  closeCallBack: () => void = () => {};
  type: TipType = TipType.wear;
  /**
   * Filled by setServerData alone; while it is null, the action and share handlers return at once.
   */
  #own: HolyEquipRecord | null = null;

  /** What a piece of the kind can be, or what the chest can become. */
  setData(itemId: number, mode: number = Preview.piece): void {
    const { sysHolyEquip, sysItem } = sysData;
    const item = sysItem.getItemCfg(itemId);
    // An item whose effect starts with 301 leads to row 301; an item without an effect is looked
    // up under its own id.
    const row = sysHolyEquip.getHolyEquipCfg(item?.effect?.[0] ?? itemId);
    // Without the item or its row the whole card is hidden, and the labels keep what they had.
    this.node.active = !!item && !!row;
    if (!item || !row) return;
    this.#showHead(item, row);
    this.txtFight.text = abbreviated(playerData.holyEquipData.getHolyBaseFightByEquipId(row.id));
    this.#showLimits(row.strLevelCap, String(row.score));
    this.#showBase(row.attr, []);
    const count = row.attrNumber === 1 ? '一' : '二';
    const way = mode === Preview.chosenChest ? '自选' : '随机获得';
    // With one attribute, rarity 2 and a chest to choose from, this reads "(自选一条良品属性)". The rarity
    // indexes rareWords directly, whereas the tag in #showHead counts from 1.
    this.rareTitle.text = `(${way}${count}条${rareWords[row.rarity]}属性)`;
    if (mode === Preview.piece) this.holyEquip.initData(row.id);
    else this.holyEquip.initItemData(itemId);
    // A plain piece gives names, which are turned into ids with value 0. A chest gives a record
    // whose keys arrive as strings, hence Number(id); its values are kept just for the chest that
    // lets the player choose.
    const rares: AttrPair[] =
      mode === Preview.piece
        ? sysHolyEquip.getRarityAttrRandomList(row.attrLibrary).map(name => [AttrNames[name], 0])
        : Object.entries(sysHolyEquip.getAllCustomHolyRareAttrList(itemId)).map(([id, value]) => [
            Number(id),
            mode === Preview.chosenChest ? value : 0,
          ]);
    // The two lists of rare attributes exclude each other: here the possible ones show, and
    // #showPiece switches them the other way round.
    this.rarityNode.node.active = false;
    this.possible.node.active = true;
    this.possible.showRows(rares, BaseAttrItemSecond, (line, [id, value]) => {
      line.updateUI([id, value]);
      // A value of 0 means that the roll is still open, so the line shows the attribute without a
      // number.
      line.value.node.active = value > 0;
    });
    this.#showButtons({});
    this.#showOpening();
  }

  /** A piece that somebody shares. */
  setChatData(piece: HolyEquipRecord): void {
    // Level 0 is passed because a record carries no strengthening level of its own; that belongs
    // to the position.
    this.#showPiece(piece, 0);
    this.#showButtons({});
    this.txtOpen.node.active = false;
  }

  /** A piece that somebody else wears; `effect` is what counts of the level of its position. */
  setOtherData(piece: HolyEquipRecord, level: number, effect = level): void {
    this.#showPiece(piece, level);
    // Comes after #showPiece, which has put the piece into the item cell.
    this.holyEquip.setOtherSelfStrengthLv(level, effect);
    this.#showButtons({});
    this.txtOpen.node.active = false;
  }

  setServerData(piece: HolyEquipRecord, type: TipType): void {
    this.type = type;
    this.#own = piece;
    const look = looks[type];
    // Strengthening belongs to the position, so just the types marked isWorn (takeOff and worn)
    // read its level. A piece from the bag is shown with level 0, even if its position has been
    // strengthened.
    const level = look.isWorn ? playerData.holyEquipData.getHolyStrengthLvByPos(piece.pos) : 0;
    this.#showPiece(piece, level);
    this.holyEquip.setSelfStrengthLv(level);
    this.#showButtons(look);
    // The status is the index: 0 takes the first frame, 1 the second, and a status without a frame
    // clears the sprite.
    this.lock.frame = this.lockFrames[piece.lock_status] ?? null;
    // Must follow #showButtons, which switches this mark off for every type.
    this.nodeTips.active = type === TipType.worn;
    if (type === TipType.worn) this.txtOpen.node.active = false;
    else this.#showOpening();
  }

  /**
   * Fills the card with what is worn at the position, and hides it when nothing is.
   */
  setEquipedHolyTips(position: number): void {
    const worn = playerData.holyEquipData.wornAt(position);
    if (worn) this.setServerData(worn, TipType.worn);
    else this.node.active = false;
  }

  /**
   * Common part of the three setters that get a record. It hides the card when the piece has no
   * row, and leaves buttons, lock and opening text to the caller.
   */
  #showPiece(piece: HolyEquipRecord, level: number): void {
    const { sysHolyEquip } = sysData;
    const row = sysHolyEquip.getHolyEquipCfg(piece.equip_id);
    this.node.active = row !== undefined;
    if (!row) return;
    const { holyEquipData } = playerData;
    this.#showHead(row, row);
    this.holyEquip.setSData(piece, CellTouch.none);
    this.txtFight.text = abbreviated(holyEquipData.getOtherHolyBaseFight(piece));
    // Both numbers include refining: a row cap of 20 with 5 added by the refine row shows 25. The
    // call also empties addFight, so it has to come before that label is filled below.
    this.#showLimits(capOf(piece, sysHolyEquip), abbreviated(scoreOfPiece(piece, sysHolyEquip)));
    const { base, rare } = holyEquipData.getOtherHolyBaseAttrAndRareAttr(piece);
    const { attr, fight } = holyEquipData.getOtherHolyStrengthAttrsAndFight(piece, level);
    this.addFight.text = fight > 0 ? `+${abbreviated(fight)}` : '';
    this.#showBase(base, attr);
    this.rareTitle.text = '稀有属性';
    this.possible.node.active = false;
    this.rarityNode.node.active = true;
    this.rarityNode.showRows(rare, HolyRarityCustomAttrItem, (line, pair) =>
      line.updateUI(pair, row.attrLibrary),
    );
  }

  /**
   * Name and quality come apart from the rarity because a preview takes the first two from the
   * item, which may be a chest, and the rarity from the piece row.
   */
  #showHead({ name, quality }: Pick<HolyPieceRow, 'name' | 'quality'>, { rarity }: HolyPieceRow): void {
    this.txtName.text = name;
    // Quality counts from 1, so quality 3 takes the entry at index 2; one outside the list falls
    // back to the first entry.
    this.txtName.outlineColor = (qualities[quality - 1] ?? qualities[0]).text;
    const plate = sysData.sysEquip.fingColorId(quality)?.bottom;
    if (plate) void setSprite(this.qualityBg, DRD.icon.equipQuality + plate);
    // Rarity 1 takes the first name; a rarity without a name hides the tag.
    const tag = playerData.holyEquipData.holyEquipTypeName[rarity - 1];
    this.rarityTag.node.active = tag !== undefined;
    if (tag) void setSprite(this.rarityTag, DRD.icon.holyEquipIcon + tag);
  }

  #showLimits(cap: number, score: string): void {
    this.addFight.text = '';
    this.txtLimit.text = `强化上限：${cap}`;
    this.score.text = `评分：${score}`;
  }

  /** Each attribute with what strengthening adds to it; what only strengthening gives follows. */
  #showBase(base: readonly AttrPair[], strength: readonly AttrPair[]): void {
    const ids = [...new Set([...base, ...strength].map(([id]) => id))];
    const valueIn = (pairs: readonly AttrPair[], id: number) => pairs.find(([each]) => each === id)?.[1] ?? 0;
    this.baseNode.showRows(ids, BaseAttrItemSecond, (line, id) =>
      line.updateUI([id, valueIn(base, id)], [id, valueIn(strength, id)]),
    );
  }

  /**
   * A flag left out counts as off, so an empty look hides lock, share and action together.
   */
  #showButtons({ action, lock, share }: (typeof looks)[TipType]): void {
    this.lock.node.active = !!lock;
    this.btnShare.active = !!share;
    this.btnReplace.active = !!action;
    this.btnLabel.text = action ?? '';
    this.nodeTips.active = false;
  }

  /** From when on holy equipment can be worn. */
  #showOpening(): void {
    // Without a config row or a text in it, the label is hidden.
    const tips = sysData.sysFuncOpen.getFuncOpenCfg(Functions.HOLY_EQUIPMENT)?.openTips ?? '';
    this.txtOpen.node.active = tips !== '';
    this.txtOpen.text = tips;
  }

  // Buttons

  /** The view closes at once; the answer changes what lies under it. */
  async onClickBtn(): Promise<void> {
    const piece = this.#own;
    if (!piece) return;
    this.closeCallBack();
    // Wearing and replacing send the same request, so both end in the last branch.
    if (this.type === TipType.use) sysData.sysFuncOpen.goHome(Functions.HOLY_EQUIPMENT);
    else if (this.type === TipType.takeOff) await takeOff(piece.pos);
    else await wear(piece);
  }

  async onClickLock(): Promise<void> {
    const id = this.#own?.id ?? 0;
    const { holyEquipData } = playerData;
    // The piece is looked up afresh by its id, so the status to flip is the one now stored, and a
    // piece no longer found ends the click.
    const piece = holyEquipData.getHolyEquipByUniqueId(id);
    if (!piece) return;
    const status = piece.lock_status === 0 ? 1 : 0;
    const reply = await gameApi.ask(GameRoute.connector_holyEquipHandler_onSetHolyEquipStatus, {
      primaryKey: id,
      status,
    });
    if (!reply) return;
    // The reply decides the status, and a missing one counts as 0, unlocked. The data changes
    // before the events go out, so that listeners reading it find the new status.
    playerData.holyEquipData.updateHolyEquipLockStatus(id, piece.pos, reply.status ?? 0);
    overallEventTarget.emit('HolyEquipBagUpdate');
    overallEventTarget.emit('HolyEquipLock', id, reply.status ?? 0);
    // The card may have been destroyed while the request ran; data and events are handled either
    // way, but closing needs a live card.
    if (this.valid) this.closeCallBack();
  }

  onClickShare(): void {
    if (!this.#own) return;
    sysData.sysChat.openShareModeChatView(ChatMsgType.HOLY_EQUIP, this.#own);
    this.closeCallBack();
  }
}

/**
 * Without a reply the local data stays as it was and no message appears.
 */
async function wear({ id, pos }: HolyEquipRecord): Promise<void> {
  const body = { primaryKey: id, pos };
  const reply = await gameApi.ask(GameRoute.connector_holyEquipHandler_onHolyEquipWear, body);
  if (!reply) return;
  viewManage.showTips('穿戴成功');
  playerData.holyEquipData.updateHolyEquipChange(pos, id);
}

async function takeOff(pos: number): Promise<void> {
  const reply = await gameApi.ask(GameRoute.connector_holyEquipHandler_onHolyEquipUnWear, { pos });
  if (!reply) return;
  viewManage.showTips('卸下成功');
  // An id of 0 in place of a piece's id leaves the position empty.
  playerData.holyEquipData.updateHolyEquipChange(pos, 0);
}
