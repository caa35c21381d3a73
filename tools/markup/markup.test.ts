/*
 * Compiles small pieces of markup held in strings and checks either the faults that are told or
 * the nodes that come out. `build` parses and compiles a set of files with one shared list of
 * problems; `open` demands that this list is empty, makes nodes of the first file, puts them into
 * the scene and runs one step. What the handlers of the two example components hear goes into one
 * shared array, emptied before each test together with a fresh scene and screen size. Expected
 * sizes are worked out by hand from lengths, gaps and paddings in the markup.
 */
import { beforeEach, expect, test } from 'vitest';
import '#engine/components';
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { instantiate, Prefab, showExamples } from '#engine/prefab';
import type { AssetRef } from '#engine/prefab-data';
import { optional, ref, refs } from '#engine/refs';
import { registerComponents } from '#engine/registry';
import { screen } from '#engine/screen';
import { Button } from '#engine/ui/button';
import { EditBox } from '#engine/ui/edit-box';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import { FitsContent } from '#ui/kit/fits-content';
import { RowList } from '#ui/kit/row-list';
import { textStyles } from '#ui/theme';
import { compile } from './compile';
import { Library, type MarkupFile } from './library';
import { Problems } from './problems';
import { parseMarkup } from './source';

/**
 * The handlers below write here in the order in which they run, so a test can check both who was
 * called and when.
 */
const heard: string[] = [];

/**
 * Has one reference of each kind. `title` and `rows` must be filled or compiling tells a fault,
 * which is why markup that uses this component brings a label and at least one row even where the
 * test is about something else.
 */
class SellView extends Component {
  title = ref(Label);
  rows = refs(SellRow);
  /**
   * Stays null when no element refers to it; that is no fault.
   */
  hint = optional(Node);
  pageSize = 10;
  close() {}
  /**
   * `data` is the fixed text from the markup and not what the event carries, so tests can run a
   * click with null.
   */
  onclickSell(_event: unknown, data: string) {
    heard.push(`view ${data}`);
  }
}

/**
 * Asks for a part and for an asset: `icon` is found on an element, `item` is given by an `<asset>`
 * and is a prefab that nobody has instantiated yet.
 */
class SellRow extends Component {
  icon = ref(Sprite);
  item = optional(Prefab);
  onclickRow() {
    heard.push('row');
  }
}

// Markup names components by text, so they have to be registered before the first file is
// compiled.
registerComponents({ FitsContent, RowList, SellView, SellRow });

/**
 * The least that SellRow accepts. Tests put attributes and elements into it by replacing
 * `/></row>`, so this ending must stay as it is and occur just once.
 */
const row = '<row component="SellRow"><image ref="icon" src="emoji/fox"/></row>';

/** Compiles files by path; the first one is the result. */
function build(files: Record<string, string>) {
  const problems = new Problems();
  // Every file is parsed before the first is compiled, as a file may use one that comes later.
  const markup = Object.entries(files).map(([path, text]): MarkupFile => {
    return { bundle: 'resources', path, root: parseMarkup(`${path}.xml`, text, problems) };
  });
  const library = new Library(markup);
  // The other files are compiled too, though only the first result is kept: their faults have to
  // be told as well.
  const [prefab] = markup.map(file => compile(file, library, problems));
  return { prefab, faults: problems.lines() };
}

/**
 * Takes the place of loaded assets. The path becomes the name, by which a test can tell what a
 * reference was filled with.
 */
const assetOf = ({ kind, path }: AssetRef) =>
  kind === 'frame'
    ? new SpriteFrame(path, '', 10, 10)
    : new Prefab({ name: path, root: { name: path } }, () => null);

function open(files: Record<string, string>): Node {
  const { prefab, faults } = build(files);
  // Comes before the nodes are made, so that faulty markup fails with its own messages.
  expect(faults).toEqual([]);
  const node = instantiate(new Prefab(prefab!, assetOf));
  game.scene.addChild(node);
  // Sizes are measured only after a step; later changes in a test need another one.
  game.step(0);
  return node;
}

beforeEach(() => {
  // Empties the array in place, since the handlers hold on to this very one.
  heard.length = 0;
  // One test makes the screen higher, so the size is set anew for each.
  screen.resize(750, 1334);
  game.loadScene('test');
});

// Each case is a markup and its fault, a pattern where only part of the message matters. The last
// one shows the limit for shrinking texts: six letters of 22 want 132, and 40 is less than half of
// that, 66.
test.each([
  ['<view><lable/></view>', 'a.xml:1:7 unknown element "lable"; did you mean "label"?'],
  [
    '<row>\n  <label txt="x"/>\n</row>',
    'a.xml:2:10 unknown attribute of <label> "txt"; did you mean "text"?',
  ],
  ['<label style="heding"/>', 'a.xml:1:8 style: unknown text style "heding"; did you mean "heading"?'],
  ['<button style="golden"/>', 'a.xml:1:9 style: "golden" is not known here; did you mean "gold"?'],
  ['<row gap="larg"/>', 'a.xml:1:6 gap: "larg" is no gap; did you mean "large"?'],
  ['<label active="maybe"/>', 'a.xml:1:8 active: "maybe" is neither yes nor no'],
  ['<image/>', 'a.xml:1:1 <image> needs the attribute src'],
  ['<image src="kit/panl"/>', /^a.xml:1:8 src: No picture "kit\/panl"; did you mean kit\/panel/],
  ['<use prefab="sel_row"/>', 'a.xml:1:6 unknown prefab "sel_row"; did you mean "sell_row"?'],
  ['<use prefab="a"/>', 'a.xml:1:6 a contains itself'],
  ['<label><row/></label>', 'a.xml:1:8 nothing can stand in <label>'],
  ['<row>text</row>', 'a.xml:1:6 "text" belongs in a text attribute'],
  ['<row><label></row>', 'a.xml:1:6 <label> is not closed'],
  [
    '<view component="SelView"><label ref="title" click="onclickSell"/></view>',
    'a.xml:1:7 unknown component "SelView"; did you mean "SellView"?',
  ],
  ['<row component="SellRow"/>', 'a.xml:1:6 SellRow needs ref="icon" on a Sprite'],
  [
    '<row component="SellRow"><label ref="icon"/></row>',
    'a.xml:1:33 SellRow.icon wants a Sprite, which this is not',
  ],
  [
    row.replace('/></row>', '/><image ref="icn" src="kit/dot"/></row>'),
    /unknown reference "icn"; did you mean "icon"/,
  ],
  [
    row.replace('/></row>', '/><image ref="icon" src="kit/dot"/></row>'),
    /icon is one thing, and there is one already/,
  ],
  [
    row.replace('/></row>', ' click="onclickRwo"/></row>'),
    /unknown method "onclickRwo"; did you mean "onclickRow"/,
  ],
  [
    row.replace('/></row>', '/><asset ref="item" prefab="sell_rwo"/></row>'),
    /unknown prefab "sell_rwo"; did you mean/,
  ],
  ['<column><list row="sell_row"/></column>', /^a.xml:1:9 it has no height: give it one/],
  [
    '<column><tabs><tab text="一"/></tabs><pages><row/><row/></pages></column>',
    'a.xml:1:37 2 pages need as many tabs before them',
  ],
  ['<row width="100"><item/><item/></row>', 'a.xml:1:1 the content is 96 too wide for the 100 there are'],
  ['<column width="40"><label text="一二三四五六"/></column>', 'a.xml:1:20 the text needs 132 and has 40'],
])('%s is refused', (text, fault) => {
  // `sell_row` is there for the cases that use it or misspell it. As "view/" can be left out,
  // `<use prefab="a"/>` finds the very file it stands in.
  const { faults } = build({ 'view/a': text, 'view/sell_row': row });
  // A text must equal the whole output, so a second fault would fail the case; a pattern only has
  // to match somewhere in it.
  expect(faults.join('\n').replaceAll('view/a.xml', 'a.xml')).toEqual(
    typeof fault === 'string' ? fault : expect.stringMatching(fault),
  );
});

test('one fault is told once, where it is', () => {
  const faulty = row.replace('emoji/fox', 'emoji/foxx');
  const { faults } = build({
    a: '<row><use prefab="sell_row"/><use prefab="sell_row"/></row>',
    sell_row: faulty,
  });
  // The faulty file is compiled once by itself and used twice, yet there is one entry. Nor is the
  // icon reported as missing, since the element meant for it was left out as faulty.
  expect(faults).toEqual([expect.stringMatching(/^sell_row.xml:1:44 src: No picture "emoji\/foxx"/)]);
  const lacking = build({ a: '<row><use prefab="sell_row"/></row>', sell_row: '<row component="SellRow"/>' });
  expect(lacking.faults).toEqual(['sell_row.xml:1:6 SellRow needs ref="icon" on a Sprite']);
});

test('all faults of all files are told at once, in order', () => {
  const { faults } = build({ b: '<row>\n<lable/>\n<buton/></row>', a: '<row><iten/></row>' });
  // `b` is handed over first but told last: faults are sorted by file, then by place.
  expect(faults.map(fault => fault.split(' ')[0])).toEqual(['a.xml:1:6', 'b.xml:2:1', 'b.xml:3:1']);
});

test('components get their references, settings and clicks, also from prefabs in prefabs', () => {
  const view = open({
    'view/sell': `
      <view component="SellView" pageSize="20">
        <label ref="title" text="出售"/>
        <use prefab="sell_row" ref="rows" name="first"/>
        <column><use prefab="sell_row" ref="rows" click="onclickSell" data="2"/></column>
      </view>`,
    'view/sell_row': row.replace(
      '/></row>',
      ' click="onclickRow"/><asset ref="item" prefab="sell_row"/></row>',
    ),
  });
  const { title, rows, hint, pageSize } = view.getComponent(SellView)!;
  expect([view.name, title.node.name, hint, pageSize, rows.length]).toEqual(['sell', 'title', null, 20, 2]);
  // A name given to the element wins over the one taken from its reference, hence "first" and
  // "rows". The row may name itself as an asset, which is no containing as with `<use>`.
  expect(rows.map(({ node, icon, item }) => [node.name, icon.frame?.name, item?.name])).toEqual([
    ['first', 'emoji/fox', 'view/sell_row'],
    ['rows', 'emoji/fox', 'view/sell_row'],
  ]);
  for (const { clicks } of view.getComponentsInChildren(Button)) for (const click of clicks) click.run(null);
  // Buttons come parent before child: the icon of the first row, then the second row itself with
  // its data, then the icon inside it. Each click has found its method on the nearest component
  // that has it.
  expect(heard).toEqual(['row', 'view 2', 'row']);
});

test('what may be missing is left out with all that was meant for it, and works once it is there', () => {
  const view = open({
    a: `
      <view component="SellView Guide?" steps="3">
        <label ref="title hint_text" text="出售" component="Guide?" click="onclickStep"/>
        <box component="Guide?" step="2"><use prefab="sell_row?" ref="rows" click="onclickSell" data="1"/></box>
        <use prefab="guide_row?" ref="rows" click="onclickSell"/>
      </view>`,
    'view/sell_row': row,
  });
  const { title, rows } = view.getComponent(SellView)!;
  // Guide is not registered and `guide_row` does not exist. The label and the box remain without
  // what was meant for Guide, the last `<use>` is gone with its reference, and the one for
  // `sell_row` works as if it had no question mark.
  expect([title.node.name, rows.length, view.children.length]).toEqual(['title', 1, 2]);
  for (const { clicks } of view.getComponentsInChildren(Button)) for (const click of clicks) click.run(null);
  // The label's click went with Guide, so only the row's is left to run.
  expect(heard).toEqual(['view 1']);
});

test('a text that code fills in begins empty, unless it stands or examples are wanted', () => {
  const textOf = (attributes: string, hasExamples = false) => {
    showExamples(hasExamples);
    const { title } = open({
      a: `<view component="SellView">${attributes}<use prefab="sell_row" ref="rows"/></view>`,
      'view/sell_row': row,
    }).getComponent(SellView)!;
    // The switch holds for whatever is opened next, so it is turned back here. The text was
    // settled while opening and does not change with it.
    showExamples(false);
    return title.text;
  };
  expect(textOf('<label ref="title" text="7天"/>')).toBe('');
  expect(textOf('<label ref="title" text="7天"/>', true)).toBe('7天');
  expect(textOf('<button ref="title" text="领取" stands="yes"/>')).toBe('领取');
});

/**
 * In whole numbers, with y counted upwards from the lower edge, unlike in the layout.
 */
const box = (node: Node) => {
  const { x, y, width, height } = node.worldBox;
  return [x, y, width, height].map(Math.round);
};

test('rows, columns, grids and pins place things', () => {
  const view = open({
    a: `
      <column width="300" height="200" padding="10 20" gap="large" align="left" valign="top">
        <box name="wide" width="fill" height="30"/>
        <row name="line" gap="10"><box name="a" width="40" height="20"/><spacer/><box name="b" width="40" height="50"/></row>
        <grid name="cells" columns="3" gap="5" width="130"><box width="20" height="10"/><box width="20" height="10"/></grid>
        <box name="corner" pin="bottom right" margin="-5 5" width="10" height="10"/>
      </column>`,
  });
  const [left, bottom] = box(view) as [number, number];
  // Relative to the lower left corner of the column, wherever the scene puts it.
  const place = (path: string) => {
    const [x = 0, y = 0, ...size] = box(view.find(path)!);
    return [x - left, y - bottom, ...size];
  };
  // Padding is 10 across and 20 down: 300 - 2 * 10 = 280 wide, and the lower edge is at 200 - 20 -
  // 30 = 150.
  expect(place('wide')).toEqual([10, 150, 280, 30]);
  // The large gap is 24: 150 - 24 - 50 = 76.
  expect(place('line')).toEqual([10, 76, 280, 50]);
  // Centred in a row of 50: 76 + (50 - 20) / 2 = 91. The spacer takes what is left and pushes `b`
  // to the right end.
  expect(place('line/a')).toEqual([10, 91, 40, 20]);
  expect(place('line/b')).toEqual([250, 76, 40, 50]);
  expect(place('cells')).toEqual([10, 42, 130, 10]);
  // A pinned part ignores the padding, and its margin counts inwards: -5 across leads out over the
  // edge, 300 - 10 + 5 = 295.
  expect(place('corner')).toEqual([295, 5, 10, 10]);
});

test('a small picture to tap gets room for a finger, and stays where it is', () => {
  const open_ = (click: string) =>
    open({
      a: `
        <box component="SellRow" width="200" height="200"><image ref="icon" src="emoji/fox"/>
          <image name="help" src="kit/help" high="40" pin="top right" margin="8 -6" ${click}/>
        </box>`,
    });
  const plain = box(open_('').find('help')!);
  const button = open_('click="onclickRow"').find('help')!;
  // The button is larger than the picture, so it has to be shifted for the picture to stay at its
  // pin.
  expect(box(button.find('picture')!)).toEqual(plain);
  expect([button.width, button.height]).toEqual([72, 72]);
});

test('what changes while the game runs moves what stands beside it', () => {
  const view = open({
    a: `
      <row width="400" align="left" gap="10">
        <label name="name" text="一"/>
        <badge name="badge" text="新" active="no"/>
        <box name="after" width="10" height="10"/>
        <label name="rest" text="…" grow="yes"/>
      </row>`,
  });
  const after = view.child('after')!;
  const start = after.x;
  view.child('name')!.getComponent(Label)!.text = '一二三';
  game.step(0);
  // Two more letters of 22 each.
  expect(after.x - start).toBeCloseTo(44);
  view.child('badge')!.active = true;
  game.step(0);
  // While hidden, the badge takes neither its 40 nor a gap of 10.
  expect(after.x - start).toBeCloseTo(44 + 40 + 10);
  // The growing label gets the rest: 66 for three letters, 40 for the badge, 10 for the box and
  // three gaps of 10 leave 254.
  expect(box(view.child('rest')!)[2]).toBe(400 - 66 - 40 - 10 - 30);
});

test('a row whose children were all hidden comes back as high as before', () => {
  const view = open({
    a: '<column><row name="row"><label text="一" active="no"/><label text="二" active="no"/></row></column>',
  });
  const row = view.child('row')!;
  const shown = (isShown: boolean) => {
    for (const label of row.children) label.active = isShown;
    game.step(0);
    return row.height;
  };
  const height = shown(true);
  // The calls run from left to right, so the row is empty before it is shown again. If the texts
  // took their height from the row, they would come back with 0.
  expect([height > 20, shown(false), shown(true)]).toEqual([true, 0, height]);
});

test('a view fills the screen, and its middle grows with it', () => {
  screen.resize(750, 1624);
  const view = open({
    a: '<view><box name="top" height="100"/><box name="middle" grow="yes" width="fill"/><box name="foot" height="50"/></view>',
  });
  // The middle takes 1624 - 100 - 50 = 1474.
  expect(['top', 'middle', 'foot'].map(name => box(view.child(name)!).slice(1))).toEqual([
    [1524, 750, 100],
    [50, 750, 1474],
    [0, 750, 50],
  ]);
});

test('a list is as high as its rows, up to a limit, and moves what follows', () => {
  const view = open({
    a: '<column><list name="list" row="b" most="100" gap="10"/><box name="after" height="20" width="20"/></column>',
    b: '<row width="50" height="30"/>',
  });
  const list = view.child('list')!.getComponent(RowList)!;
  const rows = Array.from({ length: 5 }, () => new Node('row'));
  for (const row of rows) {
    row.setSize(50, 30);
    list.content.addChild(row);
  }
  const shown = (count: number) => {
    for (const [i, row] of rows.entries()) row.active = i < count;
    game.step(0);
    return [list.node.height, view.height];
  };
  // Rows of 30 with gaps of 10 make 30, 70 and, for five, 190, which is cut to 100. The column
  // adds its usual gap of 12 and the box of 20; an empty list still keeps that gap.
  expect([shown(1), shown(2), shown(5), shown(0)]).toEqual([
    [30, 62],
    [70, 102],
    [100, 132],
    [0, 32],
  ]);
});

test('a tab shows its page, the others take no room', () => {
  const view = open({
    a: `
      <column gap="none">
        <tabs><tab text="一"/><tab text="二" on="yes"/><tab text="三"/></tabs>
        <pages>
          <box name="low" height="30"/>
          <column name="high"><tabs><tab text="四" on="yes"/></tabs><pages height="100"><box/></pages></column>
        </pages>
      </column>`,
  });
  const tabs = view.child('tabs')!;
  // Only the outer tabs are searched, so the toggle inside the second page is not among these.
  const [first, , elsewhere] = tabs.getComponentsInChildren(Toggle);
  const shown = () => {
    game.step(0);
    const names = view.child('pages')!.children.flatMap(({ active, name }) => (active ? name : []));
    return [names, view.height - tabs.height];
  };
  // The page holds tabs of 72, a gap of 12 and pages of 100.
  expect(shown()).toEqual([['high'], 72 + 12 + 100]);
  first!.checked = true;
  expect(shown()).toEqual([['low'], 30]);
  elsewhere!.checked = true;
  // The third tab has no page of its own: choosing it hides both.
  expect(shown()).toEqual([[], 0]);
});

test('a row that fills is as wide as what it is put into', () => {
  const row = open({ a: '<row width="fill" height="30"/>' });
  const holder = new Node('holder');
  holder.setSize(300, 100);
  game.scene.addChild(holder);
  // Moved only after it was laid out in the scene, so its width has to follow the new parent.
  holder.addChild(row);
  game.step(0);
  expect([row.width, row.height]).toEqual([300, 30]);
});

test('hints can be read on panels and on dark grounds', () => {
  const hint = '<label text="…" style="hint"/>';
  const node = open({
    a: `<column>${hint}<column style="panel">${hint}<row style="pill">${hint}</row></column></column>`,
  });
  const [plain, onPanel, onPill] = node.getComponentsInChildren(Label).map(({ color }) => color);
  // The nearest ground decides: the pill lies on the panel, yet its hint has the plain colour
  // again.
  expect([onPill, onPanel]).toEqual([plain, textStyles.second.color]);
  expect(onPanel).not.toEqual(plain);
});

test('typing into an input reaches the method behind its click', () => {
  const view = open({
    a: '<row component="SellView"><label ref="title"/><use ref="rows" prefab="b"/><input click="onclickSell" data="typed"/></row>',
    b: row,
  });
  view.getComponentInChildren(EditBox)!.typed('3');
  // The handler gets the data of the markup, not the "3" that was typed.
  expect(heard).toEqual(['view typed']);
});

test('a scroll view that moves both ways leaves its content as large as it is', () => {
  const view = open({
    a: '<view><scroll sideways="both" width="300" height="200"><box width="900" height="800"/></scroll></view>',
  }).getComponentInChildren(ScrollView)!;
  // What can be scrolled is content less window: 900 - 300 and 800 - 200.
  expect([view.maxOffset, view.horizontal, view.vertical]).toEqual([{ x: 600, y: 600 }, true, true]);
});
