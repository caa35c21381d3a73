/*
 * Plays through the dress book and the fashion shop with a test server, and compares what the
 * player sees with what the server holds. The first test activates a suit piece by piece, with one
 * answer lost on the way, then checks previews and large suits. The second buys a look in the shop
 * and uses an item that unlocks one. Each step builds on the state left by the one before.
 */
import { expect, test, vi } from 'vitest';
import { useHandler } from '#features/bag/item-use';
import { DressBookIconItem } from '#features/dress-book/dress-book-items';
import { DressBookView } from '#features/dress-book/dress-book-view';
import { FashionShopItem } from '#features/shop/fashion/fashion-shop-item';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';

/** An item that becomes a piece of equipment. */
const SHIELD = 13_001;

test('pieces of a suit strengthen the hero at its steps, each once, and all of them show', async () => {
  const play = await startPlay();
  play.unlock(Functions.DRESS_BOOK);
  const suit = [104, 204, 304];
  // The server keeps unlocked looks as JSON text, listed by type; the reload brings them to the
  // client.
  play.player.info.equipSkin = JSON.stringify({ 1: [104], 2: [204], 3: [304] });
  await play.reload();
  expect(playerData.dressBookData.getRed()).toBe(true);
  sysData.sysFuncOpen.goHome(Functions.DRESS_BOOK);
  await play.run(1);
  const view = play.find('dress_book')!.getComponent(DressBookView)!;
  // A function, because each activation changes which cells are ready.
  const ready = () =>
    view.node.getComponentsInChildren(DressBookIconItem).filter(({ node_act }) => node_act.active);
  expect(ready().map(({ id }) => id)).toEqual(suit);
  const score = playerData.attr.getFightScore();
  await play.tap(ready()[0]!.node, 1);
  // One piece reaches no step of this suit, so the score must stay equal although the server has
  // noted the piece.
  expect([play.player.dressBook, playerData.attr.getFightScore()]).toEqual([[104], score]);
  play.server.faults.plan('connector.handbookHandler.onSkinActive', 'cut');
  await play.tap(ready()[0]!.node);
  // Three cells were ready, the first tap left two, and this one must leave one, even without its
  // answer.
  await play.until(() => ready().length === 1, 'the piece is active though the answer was lost', 40);
  await play.run(2);
  expect(play.player.dressBook).toEqual([104, 204]);
  // The second piece reaches a step, so the score rises now, whichever way the client learned of
  // it.
  expect(playerData.attr.getFightScore()).toBeGreaterThan(score);
  await play.tap(ready()[0]!.node, 1);
  // The third piece completes the suit: nothing is left to activate, and one of nine suits is
  // whole.
  expect([playerData.dressBookData.getRed(), view.bar_txt.text]).toEqual([false, '1/9']);
  expect(playerData.dressBookData.getAttr().atk_bonus).toBe(6000);
  expectAgreement(play);

  const isShield = ({ id }: DressBookIconItem) => id === SHIELD;
  // The hero does not have the shield, so the click opens the preview, which must not say that it
  // is owned.
  await view.node.getComponentsInChildren(DressBookIconItem).find(isShield)!.onClickAct();
  await play.run(0.5);
  expect(play.text('commonFashionBookView')).toContain('勇者圆盾');
  expect(play.find('commonFashionBookView/已拥有')).toBeUndefined();
  await play.tap('commonFashionBookView/close', 0.5);
  playerData.dressBookData.actDress.push(SHIELD);
  // The push above sends no event; choosing the page again rebuilds the cells, and this one now
  // counts as active and thus owned.
  view.onClickToggle(null, '0');
  await play.run(0.1);
  await view.node.getComponentsInChildren(DressBookIconItem).find(isShield)!.onClickAct();
  await play.run(0.5);
  expect(play.find('commonFashionBookView/已拥有')).toBeDefined();
  await play.tap('commonFashionBookView/close', 0.5);

  const whole = sysData.sysDress.dressConf.flatMap(({ packageContent }) => packageContent).slice(0, 14);
  // Fourteen pieces are more than one shelf holds and divide evenly by neither three nor four, so
  // the last shelf has spare cells.
  const large = [{ ...sysData.sysDress.dressConf[0]!, packageContent: whole }];
  vi.spyOn(sysData.sysDress, 'getDressConfsByViewToggleId').mockReturnValue(large);
  // Page 0 takes the layout for many pieces, page 1 the one for fashions.
  for (const page of ['0', '1']) {
    view.onClickToggle(null, page);
    await play.run(0.1);
    const shown = view.node
      .getComponentsInChildren(DressBookIconItem)
      .filter(({ node }) => node.activeInScene);
    // Each piece shows once and in order, and the spare cells stay hidden.
    expect(shown.map(({ id }) => id)).toEqual(whole);
  }
  vi.restoreAllMocks();
});

test('the shop sells looks, and puts what was bought last', async () => {
  const play = await startPlay();
  for (const id of [Functions.SHOP, Functions.LOOKS]) play.unlock(id);
  await play.reload();
  expect(sysData.sysShop.isFashionShopRed()).toBe(true);
  sysData.sysFuncOpen.goHome(Functions.SHOP);
  await play.run(0.5);
  await play.tap('shop_view/时装', 0.5);
  // Opening the page of fashions is enough to clear its dot; nothing has been bought yet.
  expect(sysData.sysShop.isFashionShopRed()).toBe(false);
  const names = () =>
    play
      .find('shop_view')!
      .getComponentsInChildren(FashionShopItem)
      .filter(({ node, data }) => node.active && data)
      .map(({ data }) => data!.name);
  const [hat, robe] = ['猎风礼帽', '猎风披肩'];
  // Before the purchase the hat is not on offer, and another look stands last.
  expect([names().includes(hat), names().at(-1)]).toEqual([false, '骑士羽盔']);
  await play.tap('shop_view/￥30', 3);
  await play.tap('rewardView/确定', 0.5);
  // The hat is offered to who has the robe.
  expect([play.player.items[26_008], names().slice(-2)]).toEqual([1, [hat, robe]]);

  // The page of fashions lists no hats.
  const item = { itemId: 26_041, amount: 1 };
  await play.give(item.itemId, item.amount);
  useHandler(item)!();
  await play.run(0.5);
  // Using the item unlocks its look, after which the same item offers no further use.
  expect([playerData.role.getIsUnlock(SkinType.hatEx, 5001), useHandler(item)]).toEqual([true, null]);
  expectAgreement(play);
});
