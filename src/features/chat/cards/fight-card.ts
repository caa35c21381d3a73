/*
 * Shows a shared fight with its two leading fighters and lets it be watched again. Drawing first
 * empties the panel, then asks the chat view for the record and fills the panel when it arrives.
 * The record and the expiry found while drawing are kept, and the play button's handler relies on
 * both.
 */
import { showDuel } from '#battle/field/duel';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ChatRecord } from '#messages/records/chat';
import type { FighterRecord, FightRecord } from '#messages/records/fight-record';
import { type CardOf, plainText } from '#state/chat-cards';
import { beginLoad } from '#state/latest-load';
import { PlayerData } from '#state/player-data';
import type { ChatMsgType } from '#state/public-def/chat';
import { bossIsNear, getSecond, loadUIRole, scoreText } from '#state/utils';
import type { ChatView } from '../screen/chat-view';
import { CardPanel } from './card-panel';

/** A fight that others can watch. */
export class FightCard extends CardPanel<typeof ChatMsgType.BATTLE> {
  /** Over who has won. */
  winTips = refs(Node);
  nicks = refs(Label);
  scores = refs(Label);
  models = refs(Node);
  playButton = ref(Node);
  note = ref(Label);
  #fightRecord: FightRecord | undefined;
  #isOver = false;

  draw({ data = {} }: CardOf<typeof ChatMsgType.BATTLE>, _record: ChatRecord, view: ChatView): void {
    // Tells later whether this is still the latest draw, since the panel can be given another card
    // while a record is being read.
    const isWanted = beginLoad(this.node);
    // A missing or zero expireTime means that the fight does not expire. The very second of expiry
    // already counts as over.
    this.#isOver = !!data.expireTime && data.expireTime <= getSecond();
    this.#setFightRecord(undefined);
    void view.fights.read(data).then(record => {
      // An answer for a destroyed panel or for an earlier card is dropped.
      if (this.valid && isWanted()) this.#setFightRecord(record);
    });
  }

  #setFightRecord(record: FightRecord | undefined): void {
    this.#fightRecord = record;
    const { leftFights = [], rightFights = [] } = record ?? {};
    // Without a record this stays undefined and marks neither side. With a record, a missing
    // winSide means 0, the left.
    const winSide = record && (record.winSide ?? 0);
    for (const [side, fighter] of [leftFights[0], rightFights[0]].entries()) {
      this.winTips[side]!.active = winSide === side;
      this.#showFighter(side, fighter);
    }
    this.playButton.active = record !== undefined && !this.#isOver;
    this.note.text = this.#isOver ? '已过期' : '回放';
  }

  #showFighter(side: number, fighter: FighterRecord | undefined): void {
    const model = this.models[side]!;
    this.nicks[side]!.text = plainText(fighter?.name ?? '');
    this.scores[side]!.text = fighter ? scoreText(fighter.fightScore) : '';
    // A new load is begun even if no fighter follows, and the old model is removed, so an empty
    // side keeps nothing of the last card.
    beginLoad(model);
    model.destroyAllChildren();
    // They face each other.
    model.setScale(side === 0 ? model.scaleY : -model.scaleY, model.scaleY);
    if (fighter)
      void loadUIRole(PlayerData.getOtherPlayerModel(fighter.role_type ?? 1, fighter.skins), model);
  }

  async onclickVideo(): Promise<void> {
    if (bossIsNear('观看战斗回放')) return;
    // Checked here as well as on the button, because the record may not have arrived yet.
    if (this.#fightRecord && !this.#isOver) await showDuel(this.#fightRecord, '战斗回放', () => {});
  }
}
