/*
 * Shows a single piece of wings and carries out what its buttons ask for. Own pieces come in
 * through setServerData and those of others through setOtherData, and both draw by way of #show.
 * The type kept from there decides which buttons are visible and whether the main button wears,
 * replaces or takes off. Requests to the server change playerData only once a reply has come. The
 * window around the card sets closeCallBack, by which most actions close it.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { revealNum, showRedPoint } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { qualities } from '#ui/theme';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { WingSubAttrItem } from '../cells/attr-items';
import { WingSuitPanel } from '../cells/suit-panel';
import { CellPlace, WingEquipItem } from '../cells/wing-equip-item';
import { mainOf, subsOf, type WingRecord } from '../values';
import { schemeNames } from '../wing-lookup';
import { TipType } from './open-tips';

/** Rows of the window-tips table. */
const Question = { reset: 230_001, replaceWithRest: 230_002, replace: 230_003 } as const;

/**
 * What the main button says for each type. It is empty for the worn piece, whose card hides that
 * button.
 */
const actions: Record<TipType, string> = {
  [TipType.wear]: '穿戴',
  [TipType.takeOff]: '卸下',
  [TipType.replace]: '替换',
  [TipType.worn]: '',
};

/** All about one piece of wings, with what can be done with it. */
export class WingEquipCard extends Component {
  sName = ref(Label);
  qualityName = ref(Label);
  wingItem = ref(WingEquipItem);
  mainAttrName = ref(Label);
  mainAttrVal = ref(Label);
  subNode = ref(Node);
  subContent = ref(RowList);
  suit = ref(WingSuitPanel);
  /** Marks the worn piece beside another. */
  putOn = ref(Node);
  btnUp = ref(Node);
  btnFull = ref(Node);
  btnReset = ref(Node);
  btnPutOn = ref(Node);
  btnLabel = ref(Label);
  btnGround = ref(Sprite);
  gold = ref(SpriteFrame);
  blue = ref(SpriteFrame);
  /** 0 for a piece that is not the player's. */
  type: TipType | 0 = 0;
  sData: WingRecord | null = null;
  equip_pos = 0;
  /** Ends the view in which the card lies. */
  closeCallBack: () => void = () => {};

  override onLoad(): void {
    overallEventTarget.on('WingEquipBagUpdate', this.#follow, this);
  }

  /** After a broken connection the player's pieces have come anew. */
  #follow = (): void => {
    // Without a piece the id 0 is looked up, which belongs to none.
    const piece = playerData.wingData.getWingEquipByUniqueId(this.sData?.id ?? 0);
    // Type 0 is skipped, because the id of somebody else's piece may also be that of an own one.
    // The comparison is by object: only a record that has been replaced is drawn again, not one
    // that is still the same.
    if (this.type && piece && piece !== this.sData) this.setServerData(piece, this.type);
  };

  setServerData(piece: WingRecord, type: TipType): void {
    const row = this.#show(piece);
    // A piece without a row hides the card, and type and position stay as they were.
    if (!row) return;
    const { wingData } = playerData;
    this.type = type;
    this.equip_pos = row.type;
    // The worn piece beside another belongs to the player as well, but counts as not own here, so
    // that only the other card has buttons.
    const isOwn = type !== TipType.worn;
    // At the limit the button for raising gives way to the one that only says so; the two are
    // never active together.
    const isFull = piece.level >= row.levelLimit;
    this.btnUp.active = isOwn && !isFull;
    this.btnFull.active = isOwn && isFull;
    this.btnReset.active = isOwn && piece.level > 0;
    this.btnPutOn.active = isOwn;
    this.btnLabel.text = actions[type];
    // Who has put on a piece mostly wants to raise it.
    this.btnGround.frame = type === TipType.takeOff ? this.blue : this.gold;
    this.putOn.active = !isOwn;
    const { curScheme } = wingData;
    const canRise = type === TipType.takeOff && wingData.getEquipedUpgradeRedBySchemePos(curScheme, row.type);
    showRedPoint(this.btnUp, canRise);
    const isBetter =
      (type === TipType.wear || type === TipType.replace) &&
      wingData.getWingHighQualityRedByScheme(curScheme, row.type, piece.equip_id, piece.id);
    showRedPoint(this.btnPutOn, isBetter);
  }

  /** The piece that the player wears there in the scheme that he looks at. */
  setEquipedWingTips(position: number): void {
    const { wingData } = playerData;
    // If the position is empty in this scheme, there is nothing to compare with and the card
    // disappears.
    const worn = wingData.wornAt(position, wingData.curScheme);
    if (worn) this.setServerData(worn, TipType.worn);
    else this.node.active = false;
  }

  setOtherData(piece: WingRecord, worn?: readonly number[]): void {
    // Set to 0 so that #follow leaves this card alone.
    this.type = 0;
    // Drawn from a copy, so the lock and state marks are cleared for display without touching the
    // caller's record.
    this.#show({ ...piece, lock_status: 0, state: 0 }, worn);
    for (const node of [this.btnUp, this.btnFull, this.btnReset, this.btnPutOn, this.putOn])
      node.active = false;
  }

  #show(piece: WingRecord, worn?: readonly number[]) {
    const { sysWing, sysEquip } = sysData;
    const row = sysWing.getWingEquipCfg(piece.equip_id);
    this.node.active = row !== undefined;
    if (!row) return undefined;
    this.sData = piece;
    this.sName.text = row.name;
    // Quality 1 is at index 0. A quality outside the list gets the first colour.
    this.sName.outlineColor = (qualities[row.quality - 1] ?? qualities[0]).text;
    this.qualityName.text = sysWing.getWingQualityColorName(row.quality);
    this.wingItem.setData(piece, CellPlace.tips);
    // Of a piece that nobody has yet, what it will have at least.
    const main = mainOf(piece, sysWing) ?? [
      sysWing.getMainAttrByLibId(row.mainAttr)?.attr ?? 0,
      sysWing.mainValueAt(row.mainAttr, 0),
    ];
    this.mainAttrName.text = sysEquip.attrName(main[0]);
    this.mainAttrVal.text = `+${revealNum(...main)}`;
    const subs = subsOf(piece, sysWing);
    this.subNode.active = subs.length > 0;
    this.subContent.showRows(subs, WingSubAttrItem, (line, [id, value, most]) =>
      line.updateUI([id, value], most),
    );
    this.suit.setData(row.suitId, row.quality, worn);
    return row;
  }

  // Buttons

  onClickUpgrade(): void {
    // Kept before closing, so that the next window gets this piece whatever becomes of the card.
    const piece = this.sData;
    if (!piece) return;
    this.closeCallBack();
    viewManage.shortLoad(DRD.viewObject.wingUpgradeView, view => {
      void view.show();
      view.setData(piece);
    });
  }

  onClickFull(): void {
    viewManage.showTips(`${this.sName.text}已满级`);
  }

  onReset(): void {
    confirmByTips(Question.reset, () => void this.onRequestRest());
  }

  async onRequestRest(): Promise<void> {
    const piece = this.sData;
    if (!piece) return;
    // Id and position are noted before the wait, as #follow may put another record into the card
    // before the reply comes.
    const { id, main_id } = piece;
    const position = this.equip_pos;
    const reply = await gameApi.askOnce(GameRoute.connector_wingHandler_onWingReset, { primaryKey: id });
    if (!reply) return;
    viewManage.showTips('重置成功');
    playerData.bag.showCommonReward(reply.reward);
    // The reply is used only for the reward. Level 0 and the main value that goes with it are
    // entered here.
    playerData.wingData.changeLevel(id, position, 0, sysData.sysWing.mainValueAt(main_id, 0));
    // The card may have been destroyed during the wait.
    if (this.valid) this.closeCallBack();
  }

  async onWearOrUnWear(): Promise<void> {
    const piece = this.sData;
    if (!piece) return;
    // Taking off needs no question. The request lives outside the class, so it does not depend on
    // the card that has just been closed.
    if (this.type === TipType.takeOff) {
      this.closeCallBack();
      await takeOff(this.equip_pos);
      return;
    }
    const { wingData } = playerData;
    const scheme = wingData.getEquipedScheme(piece.id);
    // A piece worn in another scheme is refused and not moved over. Schemes count from 1 and their
    // names from 0, so scheme 2 is schemeNames[1].
    if (scheme > 0 && scheme !== wingData.curScheme) {
      viewManage.showTips(`该羽翼已在${schemeNames[scheme - 1]}穿戴`);
      return;
    }
    const worn = wingData.wornAt(this.equip_pos, wingData.curScheme);
    // The position may have been emptied since the card was opened, and then there is nothing left
    // to replace.
    if (this.type === TipType.replace && !worn) return;
    // Only levels make a question necessary. A worn piece at level 0 is replaced at once.
    if (worn && worn.level > 0) this.#askToReplace(worn, piece);
    else await this.onRequestWear();
  }

  /** The levels go over to the new piece, as far as it can take them. */
  #askToReplace(worn: WingRecord, piece: WingRecord): void {
    // What both pieces have cost is added up and turned into a level of the new one. Suppose 100
    // went into the worn piece and 20 into the new one: if the level reached with 120 costs 110,
    // then 10 are left over, and the question that mentions a rest is asked.
    const { sysWing, sysItem } = sysData;
    const spentOn = ({ equip_id, level }: WingRecord) =>
      sysWing.getCostNumByUpLevel(level, sysWing.getWingEquipCfg(equip_id)?.quality ?? 0);
    const quality = sysWing.getWingEquipCfg(piece.equip_id)?.quality ?? 0;
    const { level, left } = sysWing.getWingUpLevelByCost(
      piece.equip_id,
      spentOn(worn) + spentOn(piece),
      quality,
    );
    const material = sysItem.getItemCfg(sysWing.wingParameter.wingStrPop)?.name ?? '';
    const question = left > 0 ? Question.replaceWithRest : Question.replace;
    confirmByTips(question, () => void this.onRequestWear(), { values: [level, `${material}x${left}`] });
  }

  async onRequestWear(): Promise<void> {
    // Read when the request is made, which may be after the question was answered, and before the
    // window closes.
    const id = this.sData?.id ?? 0;
    const position = this.equip_pos;
    const scheme = playerData.wingData.curScheme;
    // Without a piece or a scheme nothing is sent, and the window stays open.
    if (!id || !scheme) return;
    this.closeCallBack();
    const body = { primaryKey: id, scheme };
    const reply = await gameApi.askOnce(GameRoute.connector_wingHandler_onWingWearAndUpgrade, body);
    if (!reply) return;
    viewManage.showTips('穿戴成功');
    // The reply describes the exchange, so the levels that went over come from the server and not
    // from the forecast in the question.
    playerData.wingData.updateWingEquipExchange(reply, position);
  }
}

async function takeOff(pos: number): Promise<void> {
  // Noted before the request, because the player may switch to another scheme while it is under
  // way.
  const scheme = playerData.wingData.curScheme;
  const reply = await gameApi.ask(GameRoute.connector_wingHandler_onWingUnWear, { pos, scheme });
  if (!reply) return;
  viewManage.showTips('卸下成功');
  // Where the reply names no scheme or position, those that were sent are used. The id 0 empties
  // the position.
  playerData.wingData.updateWingEquipChange(reply.scheme ?? scheme, reply.pos ?? pos, 0);
}
