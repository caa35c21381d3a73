import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { dropItems, setNodeGray } from '#state/utils';
import { leadsSomewhere } from '../activity-recharge-data';
import type { CardRow, GiftEntranceRow } from '../rows';
import { ActivityRechargeItem } from './activity-recharge-item';
import { ActivityRGEnterItem } from './activity-rg-enter-item';

const { AUTO_FISHING_CARD, AUTO_FISHING_TRY_CARD, MANOR_CARD, RES_CARD } = PRIVILEGE_CARD_ID;

/** Offered where they are used, and so no part of the list. */
const fishingCards: readonly number[] = [AUTO_FISHING_CARD, AUTO_FISHING_TRY_CARD];
const parkCards: readonly number[] = [MANOR_CARD, RES_CARD];

const TOP = 0.3;
const SCROLL_TIME = 0.1;

/** Privilege cards, and the ways into what pays for recharges. */
export class ActivityPermiscardView extends Component {
  item = ref(Prefab);
  rgEnterItem = ref(Prefab);
  scr = ref(ScrollView);
  content = ref(Node);
  /** Takes all that waits. */
  btn = ref(Node);
  /** The place in the list of the first row where something waits; -1 for none. */
  _canInd = -1;

  override onLoad(): void {
    for (const event of ['UpdateActivityRecharge', 'HomeEnterUpdate'] as const)
      overallEventTarget.on(event, this.#build, this);
  }

  override onEnable(): void {
    playerData.activityRechargeData.requestRecharData(() => {
      overallEventTarget.emit('UpdateActivityRecharge');
    });
  }

  #build(): void {
    this.content.destroyAllChildren();
    const rows = giftRows();
    const before = this._canInd;
    this._canInd = rows.map(row => this.#addRow(row)).indexOf(true);
    // Once for each: the list is also built anew when a window over it has closed.
    if (this._canInd >= 0 && this._canInd !== before) {
      const place = this._canInd / rows.length;
      this.scr.scrollToPercentVertical(1 - (place < TOP ? 0 : place), SCROLL_TIME);
    }
    setNodeGray(this.btn, this._canInd < 0);
  }

  /** Whether something waits there. */
  #addRow(row: CardRow | GiftEntranceRow): boolean {
    const isCard = 'funcId' in row;
    const isListed = isCard
      ? sysData.sysFuncOpen.IsOpenFunction(row.funcId) && !parkCards.includes(row.id)
      : leadsSomewhere(row);
    if (!isListed) return false;
    const node = instantiate(isCard ? this.item : this.rgEnterItem);
    this.content.addChild(node);
    if (isCard) {
      const record = playerData.activityRechargeData.getCardVoById(row.id);
      return node.getComponent(ActivityRechargeItem)!.setData(row, record);
    }
    const entrance = node.getComponent(ActivityRGEnterItem)!;
    entrance.init(row);
    return entrance.getRGEnterRed();
  }

  onOneClick(): void {
    const first = giftRows()[this._canInd];
    if (!first) return;
    const { activityRechargeData } = playerData;
    // What waits behind an entrance alone is taken there.
    if ('function' in first && !activityRechargeData.getPowerCardRed()) {
      sysData.sysFuncOpen.goHome(first.function);
      return;
    }
    activityRechargeData.requestOneKeyGetGift(({ data }) => {
      if (this.valid) dropItems(data?.reward, this.node, true);
    });
  }
}

/** Once today's free gift is taken, the row that has it comes last. */
function giftRows(): (CardRow | GiftEntranceRow)[] {
  const { powerCardConfList, rechargeGiftAct } = sysData.sysActRechargeGift;
  const cards = powerCardConfList.filter(({ id }) => !fishingCards.includes(id));
  const [first, ...others] = [...cards, ...rechargeGiftAct];
  if (!first) return [];
  return playerData.activityRechargeData.dayReward > 0 ? [...others, first] : [first, ...others];
}
