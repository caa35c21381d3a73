// Spirits that fight beside the hero. On the screen: 魂灵; in messages: soulSpirit.

import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import type { PieceInUse } from '#state/slots/in-use';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { explainSprite } from './details/explain-sprite';
import { bestSeated, FIGHT_SEATS } from './seats';
import { SoulSpriteData } from './soul-sprite-data';
import { SysSoulSprite } from './sys-soul-sprite';

/**
 * A missing id is looked up as 0, and an id without a row gives undefined instead of a look.
 */
function lookOf(soulId: number | undefined): PieceInUse | undefined {
  const row = sysData.sysSoulSprite.getSoulSpriteCfg(soulId ?? 0);
  return row && { icon: DRD.icon.itemPath + row.icon, quality: row.quality };
}

/** Who fights beside the hero, and at which levels. */
const fighting = (): string =>
  FIGHT_SEATS.map(slot => playerData.soulSpriteData.seatAt(slot))
    .map(({ soulId, level }) => `${soulId} ${level}`)
    .join();

/**
 * The entries that need player data are functions, so they read it when they are called and not
 * while this module loads.
 */
export default feature({
  player: { soulSpriteData: SoulSpriteData },
  tables: { sysSoulSprite: SysSoulSprite },
  heroBuffs: () => playerData.soulSpriteData.getBuff(),
  dots: {
    // The checks are joined by `||`: the first that holds lights the dot and the later ones are
    // not run.
    [Functions.SOUL_SPRITES]() {
      const { soulSpriteData: sprites } = playerData;
      return (
        sprites.getAllCollectRedPoint() ||
        sprites.getAllCallRedPoint() ||
        sprites.getAllFightSlotRed() ||
        sprites.getAllFightonRed()
      );
    },
  },
  inUse: { [Functions.SOUL_SPRITES]: () => lookOf(playerData.soulSpriteData.getFightSoulSprite()?.soulId) },
  items: {
    [ItemType.ItemTypeSoulSpirit]: {
      // Neither id nor amount is used here; the sprite data is simply refreshed.
      keep: () => playerData.soulSpriteData.refresh(),
      present: itemId =>
        viewManage.shortLoad(DRD.viewObject.soulSpriteTopView, view => {
          void view.show();
          // A sprite won as an item is presented at level 1.
          view.initView(itemId, 1);
        }),
    },
    [ItemType.ItemTypeSoulSpiritRandomGift]: { room: () => playerData.soulSpriteData.getLeftSoulBag() },
  },
  explains: { [ItemType.ItemTypeSoulSpirit]: ({ itemId }) => explainSprite(itemId) },
  ofOthers: [
    {
      functionId: Functions.SOUL_SPRITES,
      place: 5,
      name: '魂灵',
      // `setOtherData` picks its first sprite with `bestSeated` too, so the icon and the details
      // that open from it agree.
      piece: ({ soulSpirits = [] }) => lookOf(bestSeated(soulSpirits)?.soulId),
      open({ soulSpirits = [] }) {
        viewManage.shortLoad(DRD.viewObject.soulSpriteDetailView, view => {
          view.show();
          view.setOtherData(soulSpirits);
        });
      },
    },
  ],
  atHome: { [Functions.SOUL_SPRITES]: () => playerData.soulSpriteData.getSoulSpriteInfo() },
  returned({ soulSpirits }) {
    // Taken before `initFightList` puts in the new seats, since afterwards there would be nothing
    // to compare with. The text holds id and level for each fight seat in order, such as "3 5,7
    // 2", so a new level or two sprites trading places counts as a change as well.
    const before = fighting();
    playerData.soulSpriteData.initFightList(soulSpirits);
    // The event is sent only if the text differs, so a reply with the same seats causes no swap.
    // The refresh follows in both cases, and its result goes back to the caller.
    if (fighting() !== before) overallEventTarget.emit('SoulSpriteSwap');
    return playerData.soulSpriteData.refresh();
  },
});
