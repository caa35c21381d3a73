/*
 * Plays the profile pages by tapping and typing, each test in a game of its own from `startPlay`.
 * The helpers open the settings page and go through the rename dialog; the tests then compare
 * `play.player` with what the client holds in `playerData` and with what the page shows. Waits
 * after the taps matter, because views open and answers come only while the game runs.
 * `expectAgreement` is called once the steps before it have settled.
 */
import { expect, test } from 'vitest';
import { EditBox } from '#engine/ui/edit-box';
import { useHandler } from '#features/bag/item-use';
import { guideMask } from '#features/guide/guide-mask';
import { ChangeSexView } from '#features/profile/change-sex-view';
import { reasonOf } from '#features/profile/gift-code';
import { HeadItem } from '#features/profile/head-select-view';
import { RoleInfoView } from '#features/profile/role-info-view';
import { RoleSkinView } from '#features/profile/role-skin-view';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { GUIDES_OFF } from '#ui/home/info/weak-guides';

const { ItemIdGold } = ItemIdStatic;

/** Of the swordsmen. */
const [ROBE, ROBE_ITEM, SWORDSMAN] = [6001, 26_001, 2];

/**
 * Leaves `set_main_view` open, which `rename` and the other helpers rely on, since they tap
 * buttons by paths below it.
 */
async function openProfile(play: Play): Promise<RoleInfoView> {
  await play.tap('toxiang');
  await play.tap('设置', 0.5);
  return play.find('set_main_view')!.getComponentsInChildren(RoleInfoView)[0]!;
}

/**
 * Goes through the dialog without checking the outcome, so it serves for names that are refused as
 * well.
 */
async function rename(play: Play, name: string): Promise<void> {
  await play.tap('set_main_view/改名', 0.5);
  await play.type(play.find('changeName')!.getComponentsInChildren(EditBox)[0]!, name);
  await play.tap('changeName/确定', 0.5);
}

test('the first new name brings something, the next one costs', async () => {
  const play = await startPlay();
  const page = await openProfile(play);
  const gold = playerData.bag.getAmount(ItemIdGold);
  await rename(play, '阿狸');
  expect([play.player.info.name, page.txt_name.text]).toEqual(['阿狸', '阿狸']);
  // The first name costs nothing and brings 100, shown in `rewardView`, which has to be closed
  // before the page can be used again.
  expect(playerData.bag.getAmount(ItemIdGold)).toBe(gold + 100);
  await play.tap('rewardView/close', 0.5);
  await rename(play, '阿狸');
  await rename(play, '小满');
  // With only `gold + 100` at hand the change does not go through, and the old name stays.
  expect(play.player.info.name).toBe('阿狸');
  await play.give(ItemIdGold, 300);
  await rename(play, '小满');
  // The change takes 300: `gold + 100 + 300 - 300` leaves `gold + 100`.
  expect([play.player.info.name, playerData.bag.getAmount(ItemIdGold)]).toEqual(['小满', gold + 100]);
  expectAgreement(play);
});

test('the first choice of sex is free, and changing it is asked for', async () => {
  const play = await startPlay();
  const page = await openProfile(play);
  // A task leads to it, which locks nothing else.
  play.memory.delete(GUIDES_OFF);
  playerData.curGuideId = 7;
  // The page is open already, so it is enabled by hand to make it look at the new guide id.
  page.onEnable();
  await play.run(0.1);
  expect([guideMask()!.pTargetNode, guideMask()!.force]).toEqual([page.btn_sex, false]);
  // Guides are switched off again, so that no mask takes part in the taps that follow.
  play.memory.set(GUIDES_OFF, '1');
  const choose = async (sex: 1 | 2) => {
    await play.tap('set_main_view/选择', 0.5);
    await play.tap(
      play.find('changeSexView')!.getComponentsInChildren(ChangeSexView)[0]![`img_hook${sex}`].parent!,
    );
    await play.tap('changeSexView/确定', 0.5);
  };
  await choose(2);
  // Checked in three places: the player's record, the client's role, and the top view, which shows
  // that the dialog has closed.
  expect([play.player.info.sex, playerData.role._roleData.sex, play.views().at(-1)]).toEqual([
    2,
    2,
    'set_main_view',
  ]);
  // The same sex again is answered with a tip and leaves the dialog open, hence the tap on its
  // close button.
  await choose(2);
  expect(play.find('请选中不同性别')).toBeDefined();
  await play.tap('changeSexView/close', 0.5);
  await play.give(ItemIdGold, 200);
  // This time a confirm window comes in between. The change takes exactly the 200 just given, so
  // the amount ends at 0.
  await choose(1);
  await play.tap('confirmwindow/确定', 0.5);
  expect([play.player.info.sex, play.player.items[ItemIdGold]]).toEqual([1, 0]);
  expectAgreement(play);
});

test('gift codes work once, and refusals are told in words for players', async () => {
  const play = await startPlay();
  await openProfile(play);
  // Codes are typed into the same `changeName` view as names; only the button, 兑换, differs.
  const redeem = async (code: string) => {
    await play.tap('set_main_view/礼包码', 0.5);
    await play.type(play.find('changeName')!.getComponentsInChildren(EditBox)[0]!, code);
    await play.tap('changeName/兑换', 0.5);
  };
  await redeem('WELCOME');
  expect(play.views().at(-1)).toBe('rewardView');
  await play.tap('rewardView/close', 0.5);
  expectAgreement(play);
  await redeem('WELCOME');
  await play.until(() => !!play.find('你已使用过该礼包码'), 'he is told why not');
  // Two different reasons share one text, and one that is not known, such as `x`, gets the general
  // words for a wrong code.
  expect(['code had use', 'code invalid', 'x'].map(reasonOf)).toEqual([
    '礼包码失效或领完',
    '礼包码失效或领完',
    '礼包码输入错误',
  ]);
});

test('a head that the player has the item for is his as soon as he sees it', async () => {
  const play = await startPlay();
  await play.give(100_301, 1);
  const page = await openProfile(play);
  await play.tap(page.commonHead, 0.5);
  // A function, so that the items are looked up afresh at each call.
  const heads = () => play.find('headSelectView')!.getComponentsInChildren(HeadItem);
  expect(heads().at(-1)!.isLocked).toBe(false);
  // Its dot leads there from the head, and not into the wardrobe, until he uses it.
  const dots = () =>
    [page.commonHead.node, page.btn_replace].map(node => node.child('red_point')?.active ?? false);
  expect(dots()).toEqual([true, false]);
  // Selecting the head is not enough to clear the dot; the button 使用 below does that.
  await play.tap(heads().at(-1)!, 0.1);
  expect(dots()).toEqual([true, false]);
  await play.tap('headSelectView/使用', 0.5);
  expect(dots()).toEqual([false, false]);
  expect([play.player.info.head, playerData.role._roleData.head, play.views().at(-1)]).toEqual([
    '16001',
    '16001',
    'set_main_view',
  ]);
  expectAgreement(play);
});

test('a fashion of the bag is chosen on its page, unlocked and worn', async () => {
  const play = await startPlay();
  play.unlock(Functions.LOOKS);
  // The item, the class and the worn looks are written straight into the player's record, so the
  // client learns of them only through the reload below.
  play.player.items[ROBE_ITEM] = 1;
  play.player.info.roleType = SWORDSMAN;
  play.player.info.equipSkinSet = { [SkinType.cloth]: 2, [SkinType.role]: 1 };
  await play.reload();
  // Using the item from the bag leads to the page instead of spending it; the robe is then already
  // chosen there.
  useHandler({ itemId: ROBE_ITEM, amount: 1 })!();
  await play.until(() => play.views().includes('set_main_view'), 'the page opens');
  await play.run(0.5);
  const page = play.find('set_main_view')!.getComponentsInChildren(RoleSkinView)[0]!;
  expect([page.data?.id, page.attr_label.text]).toEqual([ROBE, '生命 +2000 ']);
  expect(playerData.role.getfadSkinRed()).toBe(true);
  const before = playerData.attr.getFightScore();
  // A fault is planned for the unlocking call, and the robe must still become his, so the wait
  // below gets a longer limit.
  play.server.faults.plan('connector.equipHandler.skinActive', 'cut');
  await play.tap('set_main_view/解锁', 2);
  await play.until(() => page.use_btn.node.active, 'it is his all the same', 60);
  await play.run(2);
  expect(playerData.role.getfadSkinRed()).toBe(false);
  expect(playerData.attr.getFightScore()).toBeGreaterThan(before);
  await play.tap('set_main_view/穿戴', 0.5);
  // Wearing the robe fills `clothEx` and sets `cloth` and `role`, which were 2 and 1 before, to 0.
  const worn = { [SkinType.chat]: 9001, [SkinType.clothEx]: ROBE, [SkinType.cloth]: 0, [SkinType.role]: 0 };
  expect([play.player.info.equipSkinSet, page.used_btn.active]).toEqual([worn, true]);

  // Those of other families can be looked at only.
  page.onclickToggle(null, '2');
  await play.run(0.5);
  await play.tap(page.content.content.children[0]!, 0.5);
  expect([page.skinTips.text, page.lock_btn.active]).toEqual(['法师职业才可穿戴', true]);
  expectAgreement(play);
});
