/*
 * Opens the item windows and rows on a test stage and compares what they show, send and store.
 * Item rows come from `rows` through a mocked `getItemCfg`, and the server's answers are set
 * beforehand with `stage.reply` and `stage.refuse`. `stage` and `changes` are shared by the tests
 * and set anew before each one, whereas `rows` is not.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { ItemType } from '#state/public-def/items';
import { specialItems } from '#state/slots/item-kinds';
import { sysData } from '#state/sys-data';
import type { ItemRow, ItemWayRow } from '#state/tables/sys-item';
import { put, putTables } from '#state/testing/stage';
import { builtNode, frames } from '#tests/ui-scene';
import { startUiStage, type UiStage } from '#tests/ui-stage';
import { itemPicture } from '#ui/widgets/item-icon';
import type { CommonGetTopPropItemView } from './common-get-top-prop-item-view';
import { CommonItemChooseItem } from './common-item-choose-item';
import type { CommonPropInfoChooseView } from './common-prop-info-choose-view';
import type { CommonPropInfoView } from './common-prop-info-view';
import type { CommonPropSynthesisView } from './common-prop-synthesis-view';
import { CommonSourceItem } from './common-source-item';

const CHOOSE = 'view/home/common/common_prop_info_choose';
const SYNTHESIS = 'view/home/common/common_prop_synthesis';
const USE = 'connector.playerHandler.useItem';

const SOUL = 902 as ItemType;

/**
 * Only the fields that matter here; `item` adds the rest. Row 6 points to book 5 through `effect`,
 * and row 7 lists a name for each career.
 */
const rows: Record<number, Partial<ItemRow>> = {
  1: { type: ItemType.ItemTypeRandomGift, name: '宝箱' },
  2: { type: ItemType.ItemTypeNormal, name: '卷轴' },
  3: { type: SOUL, name: '魂灵' },
  4: { type: ItemType.ItemTypePiece, name: '碎片', effect: [10, 2, 3] },
  5: { type: ItemType.ItemTypeSkill, name: '书' },
  6: { type: ItemType.ItemTypeSkillPiece, name: '残页', effect: [5] },
  7: { type: ItemType.ItemTypeEquip, name: '剑,杖,枪' },
};
/**
 * The row is spread last, so its own fields win over the defaults. An id without a row gives
 * undefined, like an unknown item.
 */
const item = (id: number) =>
  rows[id] && { id, icon: 'emoji/package', quality: 1, manual: '说明', ...rows[id] };
let stage: UiStage;
let changes = 0;

beforeEach(async () => {
  stage = await startUiStage();
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(sysData.sysItem, 'getItemCfg').mockImplementation(id => item(id) as ItemRow | undefined);
  changes = 0;
  // Without this, listeners left from earlier tests would count as well and `changes` would rise
  // by more than one for an event.
  overallEventTarget.removeAll('CommonChooseItemChange');
  overallEventTarget.on('CommonChooseItemChange', () => changes++);
});

test('the window of a box grows with its contents, five in a line', async () => {
  const sizeOf = async (entries: number) => {
    // Writes into the shared row, so item 1 keeps these contents in later tests.
    rows[1]!.effectExtra = Array.from({ length: entries }, () => [2, 1, 9090]);
    const { content, srcCtent } = await stage.open<CommonPropInfoChooseView>(CHOOSE, view =>
      view.init({ itemId: 1, amount: 4 }),
    );
    return [content.width, content.height, srcCtent.content.children.length];
  };
  // No entries still take one line, and 11 take three: 670 + 2 * 138 = 946. Thirty would need six
  // lines, but the height stops at five, 670 + 4 * 138 = 1222, while the list still has its 30
  // rows.
  expect([await sizeOf(0), await sizeOf(11), await sizeOf(30)]).toEqual([
    [686, 670, 0],
    [686, 946, 11],
    [686, 1222, 30],
  ]);
});

test('used items bring their rewards into the bag, and a refusal keeps the window', async () => {
  const open = (itemId: number) =>
    stage.open<CommonPropInfoChooseView>(CHOOSE, view => view.init({ itemId, amount: 4 }));
  const scroll = await open(2);
  const box = await open(1);
  // The number starts at 1 for an ordinary item and at the whole amount for a random gift.
  expect([scroll.numberInput.getNum(), box.numberInput.getNum()]).toEqual([1, 4]);
  stage.refuse(USE);
  await box.onClickUse();
  // After the refusal the window is open, no change was announced and nothing was stored, so the
  // same box can be used again below.
  expect([box.node.ending, changes, stage.stored]).toEqual([false, 0, []]);
  stage.reply(USE, { consumes: [{ itemId: 1, amount: -4 }], rewards: [{ itemId: 2, amount: 9 }] });
  await box.onClickUse();
  // Consumed items are stored as negative amounts, before the rewards, and the whole answer
  // announces a single change.
  expect([box.node.ending, changes, stage.stored]).toEqual([
    true,
    1,
    [
      [1, -4],
      [2, 9],
    ],
  ]);
  expect(stage.requests.at(-1)).toEqual([USE, { itemId: 1, amount: 4 }]);
});

test('soul sprites go only where there is room', async () => {
  // An object, so that the registered function sees the new value when the test changes `left`
  // later.
  const room = { left: 2 };
  specialItems.add({ [SOUL]: { room: () => room.left } });
  const view = await stage.open<CommonPropInfoChooseView>(CHOOSE, view =>
    view.init({ itemId: 3, amount: 9 }),
  );
  view.numberInput.edit.typed('5');
  stage.refuse(USE, 976);
  await view.onClickUse();
  // Five were typed but there is room for two, so two are sent. `splice` empties the tips, and the
  // later check sees only the second one.
  expect([stage.requests.at(-1)?.[1], stage.tips.splice(0)]).toEqual([
    { itemId: 3, amount: 2 },
    ['魂灵背包不足！'],
  ]);
  room.left = 0;
  // With no room left the tip must come from the view itself, so the count of requests may not
  // grow.
  const sent = stage.requests.length;
  await view.onClickUse();
  expect([stage.requests.length, stage.tips, view.node.ending]).toEqual([sent, ['魂灵背包不足！'], false]);
});

test('fragments make whole pieces only', async () => {
  const open = (amount: number) =>
    stage.open<CommonPropSynthesisView>(SYNTHESIS, view => view.init({ itemId: 4, amount }));
  const shown = ({ item_sui, item_finish }: CommonPropSynthesisView) =>
    [item_sui, item_finish].map(cell => `${cell.getData()?.itemId} x ${cell.getData()?.amount}`);
  const view = await open(25);
  // 25 fragments at 10 a turn give 2 turns: 20 fragments spent and 2 * 3 pieces made.
  expect(shown(view)).toEqual(['4 x 20', '2 x 6']);
  view.numberInput.edit.typed('1');
  expect(shown(view)).toEqual(['4 x 10', '2 x 3']);
  stage.reply(USE, { rewards: [{ itemId: 2, amount: 3 }] });
  await view.onClickUse();
  // The amount sent is the number of turns, 1, and not the 10 fragments it costs.
  expect([stage.requests.at(-1)?.[1], view.node.ending, changes]).toEqual([
    { itemId: 4, amount: 1 },
    true,
    1,
  ]);

  const few = await open(9);
  // Nine fragments allow no turn: the cost shown is that of one, the result is 0.
  expect(shown(few)).toEqual(['4 x 10', '2 x 0']);
  few.onClickUse();
  // The button for the least number sets 1 although none can be made, so the second tap is refused
  // by the comparison with `ownNum`, not by the check for 0.
  few.numberInput.onClikChangeNum(null, 'minsub');
  few.onClickUse();
  expect([stage.tips, few.node.ending]).toEqual([['碎片不足', '碎片不足'], false]);
});

test('a precious item stays for two seconds at least', async () => {
  const view = await stage.open<CommonGetTopPropItemView>(DRD.viewObject.commonGetTopProp, view =>
    view.initView(2),
  );
  // The taps fall at 1.9 and 2.0 seconds; the limit itself already lets the view close.
  stage.wait(1.9);
  view.close();
  expect(view.node.ending).toBe(false);
  stage.wait(0.1);
  view.close();
  expect(view.node.ending).toBe(true);
});

test('items are called by what they stand for', async () => {
  const skills: Record<number, string> = { 50: '火球' };
  putTables({
    sysSkill: {
      // Only item 5 teaches a skill. The fragment, item 6, reaches the same skill 50 by way of its
      // `effect`.
      getSkillItem: (id: number) => (id === 5 ? [50] : undefined),
      findById: (id: number) => skills[id] && { name: skills[id] },
    },
    sysHero: { findByIdList: () => ({ roleCareerRfid: 2 }) },
  });
  const row = (await builtNode('view/home/common/common_item_choose_item')).getComponent(
    CommonItemChooseItem,
  )!;
  const nameOf = (id: number) => {
    row.setItemData(id, 1);
    return row.txtName.text;
  };
  // Item 99 has no row, so the cell keeps the name of item 6, and the tap below reports 6 as well.
  expect([nameOf(2), nameOf(5), nameOf(6), nameOf(99)]).toEqual(['卷轴', '火球', '火球碎片', '火球碎片']);
  const chosen = vi.fn();
  row.selectCallBack = chosen;
  row.onClickBtn();
  expect(chosen).toHaveBeenCalledWith(6);
  row.setSelect(5);
  expect(row.select.active).toBe(false);
  const view = await stage.open<CommonPropInfoView>(DRD.viewObject.commonPropInfoView, view =>
    view.init({ itemId: 7, amount: 1 }),
  );
  // Career 2 takes the second of the names joined by commas.
  expect(view.itemName.text).toBe('杖');
});

test('pets and both sets of equipment have their pictures among their own kind', () => {
  putTables({
    sysPet: { findById: () => ({ icon: 'fox' }) },
    sysHero: { findByIdList: () => ({ roleCareerRfid: 2 }) },
  });
  const { ItemTypeNormal, ItemTypeCompanion, ItemTypeEquip, ItemTypeHolyEquip } = ItemType;
  const pictureOf = (type: ItemType, icon: string) =>
    itemPicture({ id: 1, name: '', type, quality: 1, icon, manual: '' });
  // The pet's picture comes from its own table rather than from the item's icon. Of three
  // equipment icons the second fits career 2, and a single icon serves any career.
  expect([
    pictureOf(ItemTypeNormal, 'scroll'),
    pictureOf(ItemTypeCompanion, 'item_1'),
    pictureOf(ItemTypeEquip, 'sword,staff,gun'),
    pictureOf(ItemTypeEquip, 'ring'),
    pictureOf(ItemTypeHolyEquip, 'shield'),
  ]).toEqual([
    `${DRD.icon.itemPath}scroll`,
    `${DRD.icon.peticon}fox`,
    `${DRD.icon.equipIcon}staff`,
    `${DRD.icon.equipIcon}ring`,
    `${DRD.icon.holyEquipIcon}shield`,
  ]);
});

test('sources of activities are open while one of their own runs', async () => {
  const WAR_ORDER = 5;
  const running = new Map([
    [71, {}],
    [72, {}],
  ]);
  const goHome = vi.fn();
  // Kept so that the real table can be put back at the end.
  const real = sysData.sysFuncOpen;
  // Functions 10 and 11 belong to activities. 9 and 12 have no type here, so `IsOpenFunction`
  // decides, and it refuses only 12.
  const activityTypes: Record<number, number> = { 10: 2, 11: WAR_ORDER };
  putTables({
    sysFuncOpen: {
      getFuncOpenCfg: (id: number) => ({ activityType: activityTypes[id] }),
      IsOpenFunction: (id: number) => id !== 12,
      goHome,
    },
    sysActivity: {
      activityModelConfigs: new Map([
        [2, {}],
        [WAR_ORDER, {}],
      ]),
      activityConfigs: new Map([[72, { clientData: [900] }]]),
    },
  });
  put({ activityData: { activityMap: running } });
  const row = (await builtNode('view/home/common/common_source_item')).getComponent(CommonSourceItem)!;
  const leadsTo = (openId: number, param1?: number[]) => {
    row.setData({ id: 1, title: '', desc: '', icon: 'emoji/package', openId, param1 } satisfies ItemWayRow);
    // If neither button showed, the result would be 'nothing', which no case expects.
    if (!row.btn_go.active) return row.btn_unlock.active ? 'locked' : 'nothing';
    row.onClickJump();
    return goHome.mock.lastCall;
  };
  // Function 10 skips activity 60, which is not running, and leads to 71. Function 11 finds 72
  // running but leads to 900, the first entry of its `clientData`. With only 60, or with no
  // activities given, function 10 stays locked.
  expect([
    leadsTo(9),
    leadsTo(9, [1]),
    leadsTo(12),
    leadsTo(10, [60, 71]),
    leadsTo(11, [72]),
    leadsTo(10, [60]),
    leadsTo(10),
  ]).toEqual([...[[9, undefined], [9, 1], 'locked', [10, 71], [11, 900], 'locked', 'locked']]);
  putTables({ sysFuncOpen: real });
  await frames(1);
});
