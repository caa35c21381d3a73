/*
 * Checks what the bag stores from replies and which effects follow: events, requests for skills,
 * equipment and looks, and the marks of new items. Before each test a fresh player with two of
 * item 1005 is started, and three events are noted by short names in heard. The item table is
 * overlaid with a few made-up items, so that each kind can be tried without depending on real
 * rows. Many tests look at the effects right after resultData without awaiting it, as it runs
 * synchronously up to its first await.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { ItemChange } from '#messages/records/item-change';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { specialItems } from '#state/slots/item-kinds';
import { sysData } from '#state/sys-data';
import type { ItemRow } from '#state/tables/sys-item';
import { startPlayer } from '#tests/player-stage';

/** As of a feature that nobody has yet. */
const PIECE = 901 as ItemType;

/** Items of their own kinds, beside those of the tables. */
const kinds: Record<number, ItemType> = {
  11: ItemType.ItemTypeSkill,
  13: ItemType.ItemTypeEquip,
  18: PIECE,
  47: ItemType.ItemTypeSkillPiece,
};

let stage: ReturnType<typeof startPlayer>;
/**
 * Serves as the list of noted events and also as the owner of the listeners, so it is emptied and
 * never replaced.
 */
const heard: string[] = [];

beforeEach(() => {
  stage = startPlayer({ bagItems: [{ itemId: 1005, amount: 2 }] });
  heard.length = 0;
  // Drops the listeners of the test before; otherwise each event would be noted several times.
  overallEventTarget.offOwner(heard);
  // Taken before the spy is set, since the mock falls back to it and would otherwise call itself
  // without end.
  const { getItemCfg } = sysData.sysItem;
  vi.spyOn(sysData.sysItem, 'getItemCfg').mockImplementation(function (this: object, id) {
    return kinds[id] ? ({ id, type: kinds[id], show: 1 } as ItemRow) : getItemCfg.call(sysData.sysItem, id);
  });
  const note = (name: string) => () => void heard.push(name);
  overallEventTarget.on('BagItemChangeUpdateRed', note('red'), heard);
  overallEventTarget.on('GetNewSkill', note('skill'), heard);
  overallEventTarget.on('LevelUp', note('level'), heard);
  // Vitest runs a function returned from beforeEach as cleanup after the test.
  return () => vi.restoreAllMocks();
});

/**
 * Without a third argument the item counts as one that the player had none of before.
 */
const change = (itemId: number, amount: number, newAmount = amount): ItemChange => ({
  itemId,
  amount,
  newAmount,
});
const routes = () => stage.requests.map(([route]) => route);

test('a reply says what the player then has; experience may bring a level', () => {
  const { bag, role } = playerData;
  // The amounts come from newAmount, not from adding up: 1006 has 50, though just 5 came. The red
  // event depends on the last change of the list, which is a loss here, so nothing is heard.
  void bag.resultData([change(1006, 5, 50), change(1005, -2, 0)]);
  expect([bag.getAmount(1006), bag.getAmount(1005), bag.getAmount(4)]).toEqual([50, 0, 0]);
  expect(heard).toEqual([]);
  void bag.resultData([change(1005, -1, 0), change(1006, 5, 55)]);
  // splice(0) hands out the notes and empties the list for the next step.
  expect(heard.splice(0)).toEqual(['red']);
  // newAmountEx carries the level. The first change raises it to 2 but is a loss, so just the
  // level is heard; the second repeats level 2 and is a gain, so just the red event follows.
  void bag.resultData([{ ...change(ItemIdStatic.ItemIdExp, -10, 7), newAmountEx: 2 }]);
  void bag.resultData([{ ...change(ItemIdStatic.ItemIdExp, 1, 8), newAmountEx: 2 }]);
  expect([bag.getAmount(ItemIdStatic.ItemIdExp), role._roleData.level]).toEqual([8, 2]);
  expect(heard).toEqual(['level', 'red']);
});

test('pieces of their own go to the features that keep them', () => {
  const [keep, stored] = [vi.fn(), vi.fn()];
  specialItems.add({ [PIECE]: { keep, stored } });
  const changes = [change(18, 1)];
  void playerData.bag.resultData(changes);
  // keep takes the single change in place of the bag, so the amount stays 0 and no event is sent;
  // stored then gets the whole list.
  expect(keep).toHaveBeenCalledWith(changes[0]);
  expect(stored).toHaveBeenCalledWith(changes);
  expect([playerData.bag.getAmount(18), heard]).toEqual([0, []]);
});

test('skills are activated together, copies as well, fragments are told of once', () => {
  vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockReturnValue(true);
  kinds[12] = ItemType.ItemTypeSkill;
  // Two skills in one reply lead to one request, and two changes of fragments to one event.
  void playerData.bag.resultData([change(11, 1), change(12, 1), change(47, 1), change(47, 1, 2)]);
  const ACTIVE = 'connector.skillNewHandler.active';
  expect(routes()).toEqual([ACTIVE]);
  void playerData.bag.resultData([change(11, 1, 2)]);
  // What that has cost.
  void playerData.bag.resultData([change(11, -2, 0)]);
  expect(routes()).toEqual([ACTIVE, ACTIVE]);
  expect(heard.filter(name => name === 'skill')).toEqual(['skill']);
});

test('an item that stands for equipment becomes a piece; without an answer it stays an item', async () => {
  // No reply is prepared for the conversion yet, so the item has to survive the failed attempt.
  await playerData.bag.resultData([change(13, 1)]);
  expect([playerData.bag.getAmount(13), playerData.equip.getEquipSlot0Id()]).toEqual([1, []]);
  stage.reply('connector.equipHandler.getEquipByItem', { equip: { id: 7, equip_id: 101 } });
  playerData.bag.initBagType13();
  // initBagType13 does not hand back the promise of the conversion, so a turn of the event loop
  // lets it settle.
  await new Promise(setImmediate);
  expect([playerData.bag.getAmount(13), playerData.equip.getEquipSlot0Id()]).toEqual([0, [7]]);
  expect(playerData.role.getInSkinTool(13)).toBe(true);
});

test('a look that comes as an item is unlocked, as far as there is one', async () => {
  // 0 stands for an item without a look, for which no request may go out.
  vi.spyOn(sysData.sysSet, 'findByItemId').mockImplementation(id => (id === 100_102 ? 8002 : 0));
  stage.reply('connector.equipHandler.skinActive', { consumeItems: [] });
  void playerData.bag.resultData([change(100_101, 1), change(1006, 1)]);
  expect(routes()).toEqual([]);
  vi.mocked(sysData.sysSet.findByItemId).mockImplementationOnce(() => 8002);
  void playerData.bag.resultData([change(100_102, 1)]);
  await new Promise(setImmediate);
  expect(playerData.role.getIsUnlock(8, 8002)).toBe(true);
});

test('what came with a lost answer has its effects all the same', () => {
  vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockReturnValue(true);
  const { bag } = playerData;
  // Item 1005 is missing from the new list and drops from 2 to 0, while 11 rises from 0 to 1 and
  // passes through resultData like any gain.
  bag.replaceAll([{ itemId: 11, amount: 1 }]);
  expect([bag.getAmount(11), bag.getAmount(1005)]).toEqual([1, 0]);
  expect(routes()).toEqual(['connector.skillNewHandler.active']);
});

test('before the tables are there, changes are stored without their effects', () => {
  vi.spyOn(sysData, 'isFilled', 'get').mockReturnValue(false);
  // With no item table at all, any attempt to read a row would throw before the amounts are
  // stored.
  vi.spyOn(sysData, 'sysItem', 'get').mockReturnValue(undefined as never);
  void playerData.bag.resultData([change(100_102, 1), change(13, 1)]);
  expect([playerData.bag.getAmount(100_102), playerData.bag.getAmount(13), routes()]).toEqual([1, 1, []]);
});

test('what comes is new until the bag was closed', () => {
  const { bag } = playerData;
  const gift = 3001;
  bag.setPopNum(gift, 1);
  expect(bag.redHasNewBagItem()).toBe(true);
  // Emptying the marks is what the bag view does when it is destroyed; initBagItemState then marks
  // what is held as known.
  bag.bagNewItem = {};
  bag.initBagItemState();
  // A known item that the client counts up itself stays known, while the gain from a reply below
  // makes it new again.
  bag.addPopNum(gift, 1);
  expect([bag.getAmount(gift), bag.redHasNewBagItem()]).toEqual([2, false]);
  void bag.resultData([change(gift, 1, 3)]);
  expect(bag.redHasNewBagItem()).toBe(true);
  // Going from 3 to 0 drops the mark altogether, so the item is no longer known and the next
  // addPopNum counts as new.
  bag.reducePopNum(gift, 3);
  expect(bag.redHasNewBagItem()).toBe(false);
  bag.addPopNum(gift, 1);
  expect(bag.redHasNewBagItem()).toBe(true);
});
