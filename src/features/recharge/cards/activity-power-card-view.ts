/*
 * Shows one card row together with the player's record of it, and calls back when the card comes
 * into force. `initVo` keeps the row and hands it to the card part and the opening part; each
 * `UpdateActivityRecharge` event then reads the record anew and takes the same path. Events that
 * come before a row is set do nothing.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import type { CardRow } from '../rows';
import { giftsOf } from './card-gifts-view';
import type { CardRecord } from './card-state';
import { PrivilegeCardItem } from './privilege-card-item';

/** What comes at once with a card. */
export class CardOpening extends Component {
  /** What it is worth. */
  rateLb = ref(Label);
  rateNode = ref(Node);
  openRewards = ref(Node);
  #row: CardRow | null = null;

  init(row: CardRow): void {
    this.#row = row;
    this.rateNode.active = !!row.rate;
    this.rateLb.text = `超值${row.rate}%`;
    PropItem.showItems(this.openRewards, row.openRewards);
  }

  /** All that it brings. */
  onclickPreview(): void {
    const row = this.#row;
    if (!row) return;
    viewManage.open('view/recharge/card_gifts', view => view.initData(row.id, giftsOf(row), row.name));
  }
}

/** All about one privilege card, and its purchase. */
export class ActivityPowerCardView extends ViewObject {
  card = ref(PrivilegeCardItem);
  opening = ref(CardOpening);
  /** The player has bought the card here. */
  buyPowerCardCallback: (() => void) | null = null;
  #row: CardRow | null = null;
  #isActive = false;

  override onLoad(): void {
    overallEventTarget.on('UpdateActivityRecharge', this.#cardsChanged, this);
  }

  initVo(row: CardRow | undefined, record: CardRecord): void {
    // Without a row the view keeps what it showed before.
    if (!row) return;
    this.#row = row;
    this.#isActive = record?.effect === 1;
    this.card.init({ config: row, cardVo: record });
    this.opening.init(row);
  }

  #cardsChanged(): void {
    if (!this.#row) return;
    // Read before `initVo` overwrites it. Only the step from not in force to in force calls back,
    // so a later event for the same card, true to true, stays quiet.
    const wasActive = this.#isActive;
    this.initVo(this.#row, playerData.activityRechargeData.getCardVoById(this.#row.id));
    if (this.#isActive && !wasActive) this.buyPowerCardCallback?.();
  }
}
