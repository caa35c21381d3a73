/*
 * Draws the trial card and the full card for automatic fishing, once on opening and again on each
 * UpdateActivityRecharge event. The player's records of both cards decide through shownCards which
 * panels are visible.
 */
import { refs } from '#engine/refs';
import { ActivityPowerCardView } from '#features/recharge/cards/activity-power-card-view';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { ViewObject } from '#ui/views/view-object';

const { AUTO_FISHING_TRY_CARD, AUTO_FISHING_CARD } = PRIVILEGE_CARD_ID;
/**
 * The order matters: the arguments and results of shownCards and the panels in comCard are matched
 * to these ids by position.
 */
const cards = [AUTO_FISHING_TRY_CARD, AUTO_FISHING_CARD];

interface Card {
  effect?: number;
  buyCount?: number;
}

/** Which of the two cards the player can see. The one to try can be had once. */
export const shownCards = (
  trial: Card = {},
  card: Card = {},
): [isTrialShown: boolean, isCardShown: boolean] => [
  trial.effect === 1 || (!trial.effect && !trial.buyCount && !card.effect),
  card.effect === 1 || (!card.effect && !trial.effect),
];

/** The cards with which the player fishes automatically. */
export class FishingCardView extends ViewObject {
  comCard = refs(ActivityPowerCardView);

  override start(): void {
    overallEventTarget.on('UpdateActivityRecharge', this.updateCard, this);
    this.updateCard();
  }

  updateCard(): void {
    const data = playerData.activityRechargeData;
    const [trial, card] = cards.map(id => data.getCardVoById(id));
    // With no records both cards show. A running trial (effect 1) leaves just the trial; a spent
    // one (effect 0, buyCount 1) leaves just the full card.
    const shown = shownCards(trial, card);
    for (const [i, item] of this.comCard.entries()) {
      const config = sysData.sysActRechargeGift.powerCardConfDic.get(cards[i]!);
      // A card without a configuration row stays hidden and its panel is not filled.
      item.node.active = shown[i]! && !!config;
      if (config) item.initVo(config, data.getCardVoById(config.id));
    }
  }
}
