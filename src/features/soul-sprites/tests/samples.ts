/*
 * Supplies the sprite views with sample data, so that each can be shown by itself. `call` fills
 * the player's bag, level and sprite data for the views that draw on the whole collection, while
 * the others are handed their few values directly. The keys are the paths of the views, and each
 * entry runs with the view or node that it belongs to.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import { card } from '#features/chat/tests/card-sample';
import { SoulDetailItem } from '#features/soul-sprites/cells/soul-detail-item';
import { Soultem } from '#features/soul-sprites/cells/soultem';
import type { ChooseSoulSpriteView } from '#features/soul-sprites/details/choose-soul-sprite-view';
import type { SoulSpriteDetailView } from '#features/soul-sprites/details/soul-sprite-detail-view';
import type { SoulSpriteGotTopView } from '#features/soul-sprites/details/soul-sprite-got-top-view';
import type { SoulSpriteReplaceView } from '#features/soul-sprites/details/soul-sprite-replace-view';
import type { SoulSpriteUpgradeView } from '#features/soul-sprites/details/soul-sprite-upgrade-view';
import { CALL_ITEMS, CHANGING_STONE, SOUL_JADE } from '#features/soul-sprites/items';
import { setLocked } from '#features/soul-sprites/locks';
import { emptySeat } from '#features/soul-sprites/seats';
import { playerData } from '#state/player-data';
import { ChatMsgType } from '#state/public-def/chat';

/**
 * Builds the id from quality and place: 9 and 1 give 1_161_091. Negative slots are seats of the
 * fight, positive ones those of the bag.
 */
const spriteAt = (slot: number, quality: number, place: number, level: number) => ({
  slot,
  soulId: 1_161_000 + 10 * quality + place,
  level,
  exp: 0,
});

const fight = [spriteAt(-1, 9, 1, 100), spriteAt(-2, 6, 3, 42)];

/** Someone who has two in the fight, and some in the bag. */
function call(): void {
  // The second kind of call item is left out, so a call without its item can be seen too.
  own({ 1006: 1_234_567, [CALL_ITEMS[0]]: 12, [CALL_ITEMS[2]]: 1, [SOUL_JADE]: 12_345, [CHANGING_STONE]: 2 });
  const bag = [
    ...[spriteAt(1, 1, 1, 1), spriteAt(2, 1, 3, 1), spriteAt(3, 3, 2, 12), spriteAt(4, 4, 5, 1)],
    ...[spriteAt(5, 5, 1, 60), spriteAt(6, 7, 2, 20), spriteAt(7, 8, 3, 90), spriteAt(8, 3, 1, 4)],
  ];
  playerData.role._roleData.level = 45;
  // The server knows nothing of them.
  playerData.soulSpriteData.getSoulSpriteInfo = () => Promise.resolve(true);
  // Leaves the third seat of the fight closed, whatever the level set above would allow.
  playerData.soulSpriteData.isSeatOpen = slot => slot !== -3;
  // Three free calls for type 1, none for types 2 and 3.
  const calls = [3, 0, 0].map((count, i) => ({ type: i + 1, count }));
  // The statuses 0, 1 and 2 take turns over the ten sprites, so each of them occurs in the
  // collection.
  const collected = [...fight, ...bag].map(({ soulId }, i) => ({ soulId, status: i % 3 }));
  // Eight sprites and three empty seats make up the 11 of `maxSlot`; the two numbers have to
  // change together.
  playerData.soulSpriteData.initSoulSpriteData({
    fightList: fight,
    callList: calls,
    collectList: collected,
    maxSlot: 11,
    bagSlotList: [...bag, ...[9, 10, 11].map(emptySeat)],
  });
  // Seat 7 holds the sprite of quality 8 at level 90.
  setLocked(7, true);
}

export default {
  'view/soul/soul_main': call,
  'view/soul/soul_collect': call,
  'view/soul/soul_replace': (view: SoulSpriteReplaceView) => {
    // The sprites have to be in place before the view is set up with them.
    call();
    view.initView(3);
  },
  'view/soul/choose_soul': (view: ChooseSoulSpriteView) =>
    view.init([1, 2, 3, 4].map(place => ({ itemId: 1_161_030 + place, amount: 1 }))),
  'view/soulSpriteUpgradeView': (view: SoulSpriteUpgradeView) => {
    call();
    view.initView(3);
  },
  'view/soulSpriteDetailView': (view: SoulSpriteDetailView) => view.setOtherData(fight),
  'view/soulSpriteTopView': (view: SoulSpriteGotTopView) => view.initView(1_161_082, 8),
  'view/soul/detail_item': (node: Node) => node.getComponent(SoulDetailItem)!.init(1_161_063, 100),
  'view/soul/soultem': (node: Node) => node.getComponent(Soultem)!.setData({ id: 1_161_063, value: 100 }),
  'view/chat/cards/soul_sprite': card(ChatMsgType.SOUL_SPRITE, () => ({
    data: { soulId: 1_161_031, level: 12 },
  })),
} satisfies Samples;
