import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import type { Entrance } from '#state/slots/entrances';
import { roleData } from '#ui/home/role-data';
import { giftOf, ownFamily } from './offers';

/** Packs from this one on are the large ones, up to the second; they have an entrance of their own. */
export const FIRST_LARGE = 36_001;
const LAST_LARGE = 36_012;

/** The advanced first charge with a look of its own. */
const SPECIAL_GIFT = 10_004;

/** The record of a first charge that has this many values holds all days. */
export const ALL_CLAIMED = 6;

/** Of a first charge: the gift and when its offer began. */
const endOfOffer = ([giftId, start = 0]: readonly number[] = []): number =>
  start + (giftOf(giftId)?.effectTime ?? 0);

/** The packs from one id to another. */
const packsOf = (from: number, to: number) => ({
  isShown: (isOver: boolean) =>
    !isOver && playerData.xianshi.some(offer => (offer?.[0] ?? 0) >= from && (offer?.[0] ?? 0) <= to),
  /** The earliest end among them; 0 without any. */
  endsAt() {
    const ends = playerData.xianshi.flatMap((offer: readonly number[] | null) => {
      if (!offer) {
        CCError('homeView updateXianshiTime:playerData.xianshi:', playerData.xianshi);
        return [];
      }
      const [giftId = 0, start = 0] = offer;
      const gift = giftId >= from && giftId <= to ? giftOf(giftId) : undefined;
      return gift ? start + gift.effectTime : [];
    });
    return ends.length > 0 ? Math.min(...ends) : 0;
  },
});

const { activityIcon } = DRD.icon;

export const entrances: Readonly<Record<number, Entrance>> = {
  [Functions.FIRST_CHARGE]: {
    isShown: isOver => !isOver && (roleData().shouchong?.length ?? ALL_CLAIMED) < ALL_CLAIMED,
    endsAt: () => (roleData().shouchong?.[2] === 1 ? -1 : endOfOffer(roleData().shouchong)),
    ended: () => void (roleData().shouchong?.[2] !== 1 && delete roleData().shouchong),
    picture: () => `${activityIcon}img_shouchong${ownFamily()}`,
  },
  [Functions.ADVANCED_FIRST_CHARGE]: {
    isShown: isOver => !isOver && roleData().shouchongex !== undefined,
    endsAt: () => endOfOffer(roleData().shouchongex),
    ended: () => void delete roleData().shouchongex,
    picture: () =>
      activityIcon + (roleData().shouchongex?.[0] === SPECIAL_GIFT ? 'img_shouchong03' : 'img_shouchong02'),
  },
  [Functions.LIMITED_OFFERS]: packsOf(0, FIRST_LARGE - 1),
  [Functions.LARGE_OFFERS]: packsOf(FIRST_LARGE, LAST_LARGE),
  [Functions.DIRECT_GIFTS]: {
    isShown: () => giftOf(playerData.zhigou.at(-1)?.[0]) !== undefined,
    picture() {
      const gift = playerData.isReview ? undefined : giftOf(playerData.zhigou.at(-1)?.[0]);
      return gift && `activity_first/${gift.show[0]?.[10]}`;
    },
  },
};
