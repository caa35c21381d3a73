/*
 * Draws a piece in its cell and a row of what the suit brings. `setData` paints the cell and keeps
 * what a later click needs; the click then activates a ready piece or opens a preview of any
 * other. An activation goes to the server first, and `playerData` changes only after a valid
 * reply. The events sent at the end make the blocks and the view draw themselves again, this cell
 * included.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { setSprite, showRedPoint } from '#state/utils';
import { Niche } from '#ui/kit/niche';
import { viewManage } from '#ui/views/view-manage';
import type { ItemRecord } from '#ui/widgets/item-info';
import { type Piece, pieceOf } from './pieces';
import type { SuitType } from './rows';

/** How far a piece is. */
export const PieceState = { active: 0, ready: 1, locked: 2 } as const;
/**
 * Shares its name with the constant, so one import serves as both value and type: 0, 1 or 2.
 */
export type PieceState = (typeof PieceState)[keyof typeof PieceState];

/** A piece of a suit on its shelf. */
export class DressBookIconItem extends Component {
  niche = ref(Niche);
  /** It can be activated. */
  node_act = ref(Node);
  node_lock = ref(Node);
  bid = 0;
  id = 0;
  /** The item that the piece comes from; 0 where it has none. */
  itemData: ItemRecord = { itemId: 0, amount: 1 };
  #piece: Piece | undefined;

  setData(bookId: number, type: SuitType, id: number, state: PieceState): void {
    const piece = pieceOf(type, id);
    this.bid = bookId;
    this.id = id;
    this.#piece = piece;
    // Only fashions have a `dress`, so equipment and items leave the id at 0.
    this.itemData = { itemId: piece?.dress?.default?.[0] ?? 0, amount: 1 };
    this.niche.quality = piece?.quality ?? 0;
    this.niche.owned = state !== PieceState.locked;
    // What is missing is told by the lock alone.
    for (const { node } of [this.niche.bar, this.niche.stars]) node.active = false;
    this.niche.label.text = piece?.name ?? '';
    // Cells are filled again at each redraw; without this, an id that names no piece would keep
    // the picture of the one before.
    this.niche.icon.node.active = piece !== undefined;
    if (piece) void setSprite(this.niche.icon, piece.picture);
    this.node_act.active = state === PieceState.ready;
    this.node_lock.active = state === PieceState.locked;
    showRedPoint(this.niche.node, state === PieceState.ready);
  }

  async onClickAct(): Promise<void> {
    // The visible mark is itself the condition, so what a click does always matches what the cell
    // shows.
    if (this.node_act.active) await this.#activate(this.bid, this.id);
    else this.#preview();
  }

  /**
   * Takes the ids as arguments because the cell may be given another piece while the reply is
   * awaited.
   */
  async #activate(bookId: number, id: number): Promise<void> {
    const reply = await gameApi.askOnce(GameRoute.connector_handbookHandler_onSkinActive, { id });
    const { dressBookData } = playerData;
    // Without an id in the reply nothing changes. An id that is already listed, as when the
    // player's data was replaced meanwhile, must not add its score twice.
    if (!reply?.id || dressBookData.actDress.includes(reply.id)) return;
    dressBookData.actDress.push(reply.id);
    // Counts the active pieces of the suit, so the push has to come before it; the events come
    // after both, as their listeners read the new state.
    dressBookData.addComat(bookId);
    void audioManage.playOneShot('sound/rare');
    overallEventTarget.emit('AttrChange');
    overallEventTarget.emit('DressBookAct');
  }

  #preview(): void {
    const { dress, exterior } = this.#piece ?? {};
    viewManage.open(DRD.viewObject.commonFashionBookView, view => {
      // A fashion that no item brings is shown by its own row; everything else goes by item,
      // exterior and whether it is owned.
      if (dress && !dress.default) view.initLook(dress);
      else view.init(this.itemData, exterior, this.niche.owned);
    });
  }
}

const REACHED = '#669837';
const AHEAD = '#594E3E';

/** What a suit brings with some of its pieces. */
export class DressBookAtrrItem extends Component {
  lb_name = ref(Label);
  lb_add = ref(Label);
  lb_count = ref(Label);

  setData(name: string, value: string, count: number, isReached: boolean): void {
    this.lb_name.text = name;
    this.lb_add.text = `+${value}`;
    this.lb_count.text = `${count}件激活`;
    for (const label of [this.lb_name, this.lb_add, this.lb_count]) label.color = isReached ? REACHED : AHEAD;
  }
}
