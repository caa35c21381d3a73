/*
 * Puts two players side by side with their attributes. The sides come either from a fight record,
 * as its first two fighters, or from the player himself and somebody he looks at; both ways end in
 * show, which fills the heads and then the list. A panel is filled once, since the list adds rows
 * and does not remove old ones.
 */
import { FightRecordPanel } from '#battle/ui/battle-details-view';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { FighterRecord, FightRecord } from '#messages/records/fight-record';
import { plainText } from '#state/chat-cards';
import { asFighter } from '#state/player/loadout';
import { playerData } from '#state/player-data';
import type { PlayerDetails } from '#state/slots/player-blocks';
import { CommonHead } from '#ui/common/players/common-head';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { withFinalValues } from './final-values';
import { PlayerAttrCompare } from './player-attr-compare';

/** Whose values stand on one side. */
export class ComparedPlayer extends Component {
  head = ref(CommonHead);
  txt_name = ref(Label);
  txt_level = ref(Label);

  setData(fighter: FighterRecord): void {
    this.node.active = true;
    this.txt_name.text = plainText(fighter.name ?? '');
    this.txt_level.text = `Lv.${fighter.level ?? 1}`;
    this.head.initFighter(fighter);
    // Who looks at a fight is not led away from it.
    this.head.clicktype = false;
  }
}

/** The first fighters of both sides of a fight. */
export class AttrValueCompare extends FightRecordPanel {
  left = ref(ComparedPlayer);
  right = ref(ComparedPlayer);
  list = ref(PlayerAttrCompare);
  isInit = false;

  setData({ leftFights = [], rightFights = [] }: FightRecord): void {
    const [[own], [other]] = [leftFights, rightFights];
    // A record that lacks a fighter on either side returns before isInit is set, so a later
    // complete one can still fill the panel.
    if (this.isInit || !own || !other) return;
    this.isInit = true;
    this.show(own, other, withFinalValues(own.attrs ?? {}));
  }

  /**
   * With ownAttrs left empty, the list takes the values that the player has now. The list wants
   * the other side first and the own one second.
   */
  protected show(own: FighterRecord, other: FighterRecord, ownAttrs = {}): void {
    this.left.setData(own);
    this.right.setData(other);
    this.list.initView(withFinalValues(other.attrs ?? {}), ownAttrs);
  }
}

/** The player as he is now, and somebody whom he looks at. */
export class AttrView extends AttrValueCompare {
  compare({ showInfo = {}, attrs = {} }: PlayerDetails): void {
    if (this.isInit) return;
    this.isInit = true;
    // The attrs come last in the spread and so replace any that asFighter has set. No own values
    // are passed, as the left side is the player himself.
    this.show(asFighter(playerData.getPlayerShow()), { ...asFighter(showInfo), attrs });
  }
}

export class AttrCompareView extends HalfFullScreenView {
  attrView = ref(AttrView);

  setData(details: PlayerDetails): void {
    this.attrView.compare(details);
  }
}
