/*
 * Builds item cells, currency bars, attribute lines and the like, feeds them records and checks
 * the nodes, texts and calls that follow. Small tables and player data are put into the shared
 * `sysData` and `playerData` once, so what a test changes there lasts into the next, while the
 * scene is built anew each time. `setData` does not wait for what it loads, so tests let some
 * frames pass before they look at a light.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { SpriteFrame } from '#engine/asset';
import { resources } from '#engine/bundles';
import { Node } from '#engine/node';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { SysItemCfg } from '#state/tables/sys-item';
import { builtNode, builtScene, frames, nodeIn } from '#tests/ui-scene';
import type { ViewManage } from '../views/view-manage';
import { PropIntro } from './prop-intro';
import { PropItem, type PropRecord } from './prop-item';
import { PropTxtItem } from './prop-txt-item';
import { QualityFrame } from './quality-frame';
import { LabelColor, QualityFnt } from './quality-texts';
import { QuantityItem } from './quantity-item';
import { _ObjType, StatsItem, StatsItemCore } from './stats-item';

/**
 * All items share one picture, so `setData` has no reason to clear it when one follows another.
 */
const item = (id: number, type: number, quality: number) => ({
  id,
  type,
  quality,
  name: `物品${id}`,
  icon: 'emoji/gem-stone',
  manual: '说明',
});

/**
 * `bag.getAmount` reads this at each call, so a test changes what the player owns by writing here.
 * An id without an entry counts as 0.
 */
const amounts: Record<number, number> = {};
const loadHolyQualitySpine = vi.fn();
const loadHolyRaritySpine = vi.fn();
let manager: ViewManage;

beforeAll(async () => {
  Object.assign(sysData, {
    sysItem: new SysItemCfg({
      itemRef: [
        ...[item(1, 1, 2), item(2, 1, 5), item(3, 18, 6), item(4, 18, 6), item(5, 41, 1)],
        ...[item(1002, 1, 1), item(1005, 1, 1), item(1007, 1, 1), item(1008, 1, 1)],
      ],
      itemWay: [],
    } as unknown as ConstructorParameters<typeof SysItemCfg>[0]),
    sysEquip: {
      attr: [],
      foreverAttr: [{ type: 7, desc: '', config: 0 }],
      // The list starts with 0 for quality 0, with f2 for 1 and with f9 for 2, and is empty from 3
      // on. The font test goes through these four cases.
      fingColorId: (quality: number) => ({
        bottom: `kit/cell_${quality}`,
        equip: ['0', 'f2', 'f9'].slice(quality),
      }),
    },
    sysHolyEquip: { getHolyEquipCfg: (id: number) => ({ rarity: id === 3 ? 0 : 1 }) },
    sysFuncOpen: { goHome: vi.fn(), hasScreen: () => true },
  });
  // Only item 1 is new in the bag, and the career's looks are 2. The tests of the new mark and of
  // core attributes count on both.
  Object.assign(playerData, {
    bag: { getAmount: (id: number) => amounts[id] ?? 0, bagCheckRed: ({ id }: { id: number }) => id === 1 },
    role: { aspectSeries: 2 },
    holyEquipData: { holyEquipTypeName: ['icon_fan'], loadHolyQualitySpine, loadHolyRaritySpine },
  });
  // What the pictures look like is not at stake here.
  vi.spyOn(console, 'error').mockReturnValue();
});

// Clearing forgets the calls but keeps what the mocks do: counts start at zero, and the console
// stays silent.
beforeEach(async () => {
  manager = await builtScene();
  vi.clearAllMocks();
});

async function cell(record: PropRecord): Promise<PropItem> {
  const made = (await builtNode('view/home/common/prop_item')).getComponent(PropItem)!;
  made.setData(record);
  return made;
}

test('a cell shows count, ribbon and marks of its record, and nothing of the one before', async () => {
  const made = await cell({ itemId: 1, amount: 123456, flagType: 3 });
  // A hidden ribbon keeps its last text, so the text counts only while `tab` is active.
  const ribbon = () => (made.tab.active ? made.flagTxt.text : '');
  expect([made.num.text, ribbon(), made.icon_sui.active]).toEqual(['12.3万', '翻牌', false]);
  made.setGetIcon(true);
  made.setLockIcon(true);
  made.setGrayIcon(true);
  // `setData` lowers the marks and the grey set just above. The record's own text goes before the
  // usual one of flag 3, and type 41 counts as a piece.
  made.setData({ itemId: 5, amount: 1, flagType: 3, flagStr: '大奖' }, false);
  expect([made.num.node.active, ribbon(), made.icon_sui.active]).toEqual([false, '大奖', true]);
  expect([made.got.active, made.lock.active, made.icon1.grey]).toEqual([false, false, false]);
  // The new mark needs all three: the check asked for, 2 as the place, and a bag that reports the
  // item.
  made.setData({ itemId: 1, amount: 1 }, true, true, true, 2);
  expect([ribbon(), made.newItem.active]).toEqual(['', true]);
});

test('the light of precious items is loaded once and follows the item; a still cell has none', async () => {
  const load = vi.spyOn(resources, 'load');
  const made = await cell({ itemId: 2, amount: 1 });
  // The first load may still run here. No second one starts, and when the prefab comes, the light
  // takes the quality of the item held by then, 6 and not 5.
  made.setData({ itemId: 4, amount: 1 });
  await frames(4);
  const light = made.ani.getComponentInChildren(QualityFrame)!;
  const color = light.rays.color;
  made.setData({ itemId: 2, amount: 1 });
  await frames(4);
  expect(made.ani.children.length).toBe(1);
  expect(light.rays.color).not.toBe(color);
  made.setData({ itemId: 1, amount: 1 });
  expect(made.ani.active).toBe(false);
  const lights = () => load.mock.calls.filter(([, path]) => path.includes('biankuang')).length;
  expect(lights()).toBe(1);
  // Not made by `cell`, which fills at once: `closeAllAni` has to be set before `setData`.
  const still = (await builtNode('view/home/common/prop_item')).getComponent(PropItem)!;
  still.closeAllAni = true;
  still.setData({ itemId: 2, amount: 1 });
  await frames(2);
  expect([lights(), still.ani.children.length]).toEqual([1, 0]);
});

test('holy equipment shows its quality and rarity in place of a count', async () => {
  const made = await cell({ itemId: 3, amount: 1 });
  const looks = () => [made.num, made.szTab].map(({ node }) => node.active);
  // The count is hidden although `needNum` is true, because `setData` lets the kind of the item
  // adorn the cell after it has shown the count. Item 3 has rarity 0 and so no sign; item 4 has
  // rarity 1.
  expect([looks(), loadHolyQualitySpine.mock.calls.length]).toEqual([[false, false], 1]);
  made.setData({ itemId: 4, amount: 1 });
  expect([looks(), loadHolyRaritySpine.mock.calls[0]]).toEqual([
    [false, true],
    [made.szTabAni, 1],
  ]);
  made.setData({ itemId: 1, amount: 1 });
  expect([looks(), made.szAni.active]).toEqual([[true, false], false]);
});

test('a tap goes to the owner, or tells what the item is', async () => {
  // Answers without loading a window; the call alone shows that the item info was asked for.
  const shortLoad = vi.spyOn(manager, 'shortLoad').mockResolvedValue(undefined);
  const made = await cell({ itemId: 1, amount: 1 });
  const clicked = vi.fn();
  made.setClickHandler(clicked);
  made.onClickTips();
  expect([clicked.mock.calls, shortLoad.mock.calls.length]).toEqual([[[made]], 0]);
  made.setClickHandler(null);
  made.onClickTips();
  // This silences only the item info. A handler is looked for first and would still run.
  made.isTouch = false;
  made.onClickTips();
  expect(shortLoad).toHaveBeenCalledOnce();
});

test('a list of cells follows its records, however fast they change; none leave it as it is', async () => {
  const parent = nodeIn(manager.layer1, 'rewards');
  const records = (count: number) =>
    Array.from({ length: count }, (_, i) => ({ id: i + 10, itemId: 1, amount: i + 1 }));
  const counts = () => parent.children.map(node => node.getComponent(PropItem)!.num.text).join(' ');
  PropItem.showItems(parent, records(4));
  // Four cells of the first call are still on their way. This call outdates them; otherwise nine
  // would arrive.
  PropItem.showItems(parent, records(5));
  await frames(5);
  expect(counts()).toBe('1 2 3 4 5');
  const ids: unknown[] = [];
  // Three of the five cells stay and are filled again at once, so no frame has to pass. The
  // callback gets the record's own id, from 10 up, beside the index.
  PropItem.showItems(parent, records(3), true, true, (_, id, index) => ids.push([id, index]));
  expect([counts(), ids]).toEqual([
    '1 2 3',
    [
      [10, 0],
      [11, 1],
      [12, 2],
    ],
  ]);
  PropItem.showItems(parent, []);
  PropItem.showItems(parent, null);
  expect(parent.children.length).toBe(3);
});

test('a value under an item is a chance, or what its unit says', async () => {
  const made = (await builtNode('view/home/common/prop_txt_item')).getComponent(PropTxtItem)!;
  const text = (...[value, suffix]: [value: number, suffix?: string]) => {
    made.setData(1, 2, value, suffix);
    return made.numTxt.text;
  };
  // Without a unit, 12345 stands for 12.345 percent, rounded to 12.35%, and 0 shows nothing. With
  // a unit the number stays as it is, and 0 is written too.
  expect([text(12_345), text(0), text(3, '份'), text(0, '份')]).toEqual(['12.35%', '', '3份', '0份']);
});

test('a bubble hangs into the screen from its place', async () => {
  const made = (await builtNode('view/home/common/prop_intro')).getComponent(PropIntro)!;
  // A place at 375 or 667 already belongs to the upper half of its axis, one at 374 or 666 to the
  // lower. Anchor 1 lets the bubble reach back towards smaller coordinates, anchor 0 towards
  // larger ones.
  for (const [x, y, anchor] of [
    [375, 667, [1, 1]],
    [374, 666, [0, 0]],
    [700, 10, [1, 0]],
  ] as const) {
    made.init(1, { x, y, z: 0 });
    const { anchorX, anchorY, worldPosition } = made.item;
    expect([[anchorX, anchorY], worldPosition.x, worldPosition.y]).toEqual([anchor, x, y]);
  }
  made.onclickButton();
  expect(made.item.ending).toBe(true);
});

test('labels take the colours and the font of a quality', async () => {
  const node = nodeIn(manager.layer0, 'name');
  const label = node.addComponent(Label);
  const colors = node.addComponent(LabelColor, { label });
  // Set before the first frame, two colours repeat the first one; the same pair set later repeats
  // the second.
  colors.setColor({ rgba: ['#1', '#2'] });
  await frames(1);
  expect(label.gradient).toEqual(['#1', '#1', '#2']);
  // The cases run in turn on one label, so each starts from the gradient of the one before. After
  // #3 alone, four colours are expected to show three times #3 still.
  for (const [rgba, gradient] of [
    [
      ['#1', '#2'],
      ['#1', '#2', '#2'],
    ],
    [['#3'], ['#3', '#3', '#3']],
    [
      ['#1', '#2', '#3', '#4'],
      ['#3', '#3', '#3'],
    ],
    [
      ['#1', '#2', '#3'],
      ['#1', '#2', '#3'],
    ],
  ] as const) {
    colors.setColor({ rgba });
    expect(label.gradient).toEqual(gradient);
  }
  const fonts = node.addComponent(QualityFnt, { qualityFntList: 'f1 f2', defalutFnt: 'f0' });
  const font = (quality: number) => {
    fonts.setQuality(quality);
    return label.font;
  };
  expect([font(0), font(1), font(2), font(3)]).toEqual(['f0', 'f2', 'f2', 'f0']);
});

test('the bar of a currency follows the bag and leads to the shop', async () => {
  const bar = (await builtNode('view/home/common/quantity_item')).getComponent(QuantityItem)!;
  const { goHome } = sysData.sysFuncOpen;
  amounts[1002] = 3;
  bar.init(1002, true, 5);
  expect([bar.num.text, bar.btn.active]).toEqual(['3 / 5', true]);
  amounts[1002] = 250_000;
  // The amount has changed already, but the bar goes by the id in the event: news of item 1 leaves
  // the old text standing.
  overallEventTarget.emit('BagItemChange', { id: 1, num: 1 });
  expect(bar.num.text).toBe('3 / 5');
  overallEventTarget.emit('BagItemChange', { id: 1002, num: 1 });
  expect(bar.num.text).toBe('25.0万 / 5');
  bar.onclickButton();
  bar.init(1007);
  bar.onclickButton();
  const opened = [[160005], [160003]];
  expect(vi.mocked(goHome).mock.calls).toEqual(opened);
  const shortLoad = vi.spyOn(manager, 'shortLoad').mockResolvedValue(undefined);
  // From here on clicks end at the item info, first under this flag and then for item 1008, so
  // `goHome` gets no further calls.
  playerData.isReview = true;
  bar.onclickButton();
  playerData.isReview = false;
  bar.init(1008);
  expect(bar.btn.active).toBe(false);
  bar.onclickButton();
  expect([shortLoad.mock.calls.length, vi.mocked(goHome).mock.calls]).toEqual([2, opened]);
  // Nothing stands for an item that the tables do not know.
  bar.icon.frame = new SpriteFrame('coin', '', 10, 10);
  bar.init(99);
  expect(bar.icon.frame).toBeNull();
});

test('a line of a comparison marks what is better, worse or new', async () => {
  const line = (await builtNode('view/home/common/stats_item')).getComponent(StatsItem)!;
  // The digits are `yes`, `no`, `new` and the parent of `new`. The parent is up whenever a mark
  // is; a new value raises `yes` as well, hence 1011.
  const marks = (kind: _ObjType) => {
    line.init(kind, '攻击', '12');
    return [line.yes, line.no, line.new, line.new!.parent].map(mark => Number(mark!.active)).join('');
  };
  expect([marks(_ObjType.Add), marks(_ObjType.Less), marks(_ObjType.New), marks(_ObjType.Null)]).toEqual([
    '1001',
    '0101',
    '1011',
    '0000',
  ]);
  // Only the two labels are given: `init` must do without the marks, even for a kind that would
  // raise them.
  const bare = new Node().addComponent(StatsItem, { id: line.id, num: line.num });
  bare.init(_ObjType.New, '生命', '8');
  expect(line.num.text).toBe('8');
});

test('an attribute tells whether it is a core one of the career and whether it is for ever', async () => {
  const line = (await builtNode('view/home/common/stats_item_core')).getComponent(StatsItemCore)!;
  const looks = (id: number, tagIcon?: [number, number][], hidesTip?: boolean) => {
    line.init({ id, name: '攻击', icon: 'emoji/gem-stone', tagIcon }, '12', hidesTip);
    return [line.hexin.active, line.foreverAttrTipsBtn!.active];
  };
  // The pair [2, 1] fits the career's looks with its flag up, and `foreverAttr` lists type 7.
  expect(
    looks(7, [
      [1, 1],
      [2, 1],
    ]),
  ).toEqual([true, true]);
  // Here the flag is 0, and the last argument hides the tip although attribute 7 is for ever.
  expect(looks(7, [[2, 0]], true)).toEqual([false, false]);
  expect(looks(8)).toEqual([false, false]);
});
