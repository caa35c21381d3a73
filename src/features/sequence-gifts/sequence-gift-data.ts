import type { OrderGiftGroupRow, OrderGiftRow } from '#features/shop/rows';
import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { checkTask } from '#state/tables/task-conditions';
import { getSecond } from '#state/utils';
import { isGiftOpen } from './way';

declare module '#state/player-data' {
  interface PlayerData {
    sequenceGiftData: SequenceGiftData;
  }
}

declare module '#state/event-payloads' {
  interface EventPayloads {
    SequenceGiftBuyScuccess: [giftId: number, groupId: number];
    SequenceGiftOpen: [];
  }
}

type GiftGroups = ReplyOf<'connector.shopHandler.orderGiftInfo'>;

interface RunningGroup {
  groupId: number;
  /** Server seconds. */
  endTime: number;
  gets: number[];
  row: OrderGiftGroupRow;
}

const giftsOf = (groupId: number) => sysData.sysShop.getOrderGiftListByGroup(groupId);

/** Gifts that open one after the other, in groups that last for some days. */
export class SequenceGiftData {
  giftGroupInfos: GiftGroups = {};

  /** Groups begin when the player has come far enough, which the server knows. */
  async checkGiftGroupInfo(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.connector_shopHandler_orderGiftInfo, {});
    if (reply) {
      this.giftGroupInfos = reply;
      this.isNeedShowGiftView(reply);
    }
    overallEventTarget.emit('SequenceGiftOpen');
  }

  /** Entrances that have just come or gone are put in their places. */
  isNeedShowGiftView({ groups = [] }: GiftGroups): void {
    if (groups.length > 0) overallEventTarget.emit('SequenceGiftRedPoint');
  }

  /** Those that run, as long as a gift is left. */
  get #running(): RunningGroup[] {
    return (this.giftGroupInfos.groups ?? []).flatMap(({ groupId = 0, endTime = 0, gets = [] }) => {
      const row = sysData.sysShop.getOrderGiftGroup(groupId);
      const isLeft = endTime > getSecond() && giftsOf(groupId).some(({ id }) => !gets.includes(id));
      return row && isLeft ? [{ groupId, endTime, gets, row }] : [];
    });
  }

  getAllGroupGiftTypeList(): number[] {
    return [...new Set(this.#running.map(({ row }) => row.type))].sort((a, b) => a - b);
  }

  /** Only one group of a kind runs at a time. */
  getMaxGiftGroup(kind: number): Pick<RunningGroup, 'groupId' | 'endTime'> | undefined {
    return this.#running.find(({ row }) => row.type === kind);
  }

  isShowEntrance(): boolean {
    return sysData.sysFuncOpen.IsOpenFunction(Functions.SEQUENCE_GIFTS) && this.#running.length > 0;
  }

  getAllGroupGiftRedPoint(): boolean {
    return this.#running.some(({ groupId }) =>
      giftsOf(groupId).some(({ id }) => this.getGiftIdRedPoint(id, groupId)),
    );
  }

  /** It costs nothing and can be taken. */
  getGiftIdRedPoint(giftId: number, groupId: number): boolean {
    const gift = giftsOf(groupId).find(({ id }) => id === giftId);
    return !!gift && !isPaid(gift) && !this.isGetGift(giftId) && this.isOpenGiftById(giftId);
  }

  isGetGift(giftId: number): boolean {
    return (this.giftGroupInfos.groups ?? []).some(({ gets }) => gets?.includes(giftId));
  }

  isOpenGiftById(giftId: number): boolean {
    const gift = sysData.sysShop.orderGiftGroupRef.find(({ id }) => id === giftId);
    const group = this.giftGroupInfos.groups?.find(({ groupId }) => groupId === gift?.group);
    return (
      !!gift &&
      !!group &&
      isGiftOpen(gift, giftsOf(gift.group), group.gets ?? [], condition => checkTask(condition).finish)
    );
  }

  updateGiftGroupInfo(giftId: number, groupId: number): void {
    const group = this.giftGroupInfos.groups?.find(each => each.groupId === groupId);
    if (group && !group.gets?.includes(giftId)) group.gets = [...(group.gets ?? []), giftId];
  }

  /** Bought or claimed: it is the player's now. */
  take(giftId: number): void {
    const gift = sysData.sysShop.orderGiftGroupRef.find(({ id }) => id === giftId);
    if (!gift) return;
    this.updateGiftGroupInfo(giftId, gift.group);
    overallEventTarget.emit('SequenceGiftBuyScuccess', giftId, gift.group);
    // The next group of its kind begins once this one has nothing left.
    if (!this.#running.some(({ groupId }) => groupId === gift.group)) void this.checkGiftGroupInfo();
  }
}

export const isPaid = ({ type }: OrderGiftRow): boolean => type === 1;
