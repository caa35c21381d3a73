/*
 * Checks how labels, rich text and edit boxes lay out their text and answer touches. The scene is
 * loaded anew before each test, and `text` builds a component on a node of its own in it. Layout
 * then happens when something asks for it, or in `game.step(0)`. Small functions take the place of
 * the finder of pictures and the host of edit boxes, so that a test decides when a picture arrives
 * and sees which boxes are open.
 */
import { beforeEach, expect, test } from 'vitest';
import { SpriteFrame } from '../asset';
import { Component } from '../component';
import { game } from '../game';
import { Node } from '../node';
import { copyNode } from '../prefab';
import { touches } from '../touch';
import { EditBox, setEditBoxHost } from './edit-box';
import { Label } from './label';
import { RichText } from './rich-text';
import { escapeRichText } from './rich-text-parse';
import { setTextImages } from './text-images';

// Without a screen a Chinese character is as wide as high, a Latin one 0.55 of that.

beforeEach(() => {
  game.loadScene('test');
});

function text<T extends Label | RichText>(type: new () => T, fields: Partial<T>, width = 0, height = 0): T {
  const node = new Node();
  node.setSize(width, height);
  const component = node.addComponent(type);
  Object.assign(component, { size: 10, lineHeight: 12, ...fields });
  game.scene.addChild(node);
  return component;
}

test('a label fits its text to the node, or the node to its text', () => {
  const long = '这是一段文字，很长。';
  // `long` is 100 wide. Wrapped at 60, 字， would bring the first line from 50 to 70, so it moves
  // down whole. Of the two spaces before the long word, the break swallows one. That word is 77
  // wide and is split by characters: ten make 55, an eleventh 60.5. Shrinking gives 60 / 100 =
  // 0.6. Clipping keeps two lines of 12 in a height of 30, and … replaces a 这 that would have
  // fitted.
  const cases: [Partial<Label>, size: number[], lines: string[], scale: number][] = [
    [{ text: long }, [100, 12], [long], 1],
    [{ text: '一\n二三' }, [20, 24], ['一', '二三'], 1],
    [{ text: long, overflow: 'wrap' }, [60, 24], ['这是一段文', '字，很长。'], 1],
    [
      { text: 'ab abcde  abcdefghijklmn', overflow: 'wrap' },
      [60, 36],
      ['ab abcde ', 'abcdefghij', 'klmn'],
      1,
    ],
    [{ text: long, overflow: 'shrink' }, [60, 30], [long], 0.6],
    [{ text: '短', overflow: 'shrink' }, [60, 30], ['短'], 1],
    [{ text: long + long, overflow: 'clip' }, [60, 30], ['这是一段文', '字，很长。…'], 1],
  ];
  for (const [fields, size, lines, scale] of cases) {
    const label = text(Label, fields, 60, 30);
    game.step(0);
    expect([label.node.width, label.node.height], fields.text).toEqual(size);
    expect(label.lines).toEqual(lines);
    expect(label.fitted.scale).toBe(scale);
  }
});

test('a label is measured when asked, else by the end of the frame, also in a copy', () => {
  const label = text(Label, { text: '一二三' });
  label.layoutNow();
  expect(label.node.width).toBe(30);
  label.text = '一';
  game.step(0);
  expect(label.node.width).toBe(10);
  const copy = copyNode(label.node).getComponent(Label)!;
  copy.size = 20;
  copy.layoutNow();
  expect([copy.text, copy.node.width, label.size]).toEqual(['一', 20, 10]);
});

test('lines break between words and characters, not before or after punctuation nor within numbers', () => {
  // 12.5%， is one piece, 27.5 + 10 wide, and does not fit after 40. 《 stays with 宝 and 》 with 剑,
  // while 剑》一 fills exactly 30. （二） is 30 wide by itself, so it cannot stand beside the a.
  const cases: [text: string, width: number, lines: string[]][] = [
    ['攻击提升12.5%，持续', 60, ['攻击提升', '12.5%，持续']],
    ['获得《宝剑》一把', 30, ['获得', '《宝', '剑》一', '把']],
    ['a（二）', 30, ['a', '（二）']],
  ];
  for (const [source, width, lines] of cases) {
    expect(text(Label, { text: source, overflow: 'wrap' }, width).lines, source).toEqual(lines);
  }
});

/**
 * A picture shows its `click` where a text shows its colour. y is 0 on the last line and grows
 * upward, so the first of two lines is at 12.
 */
const written = (rich: RichText) =>
  rich.runs.map(run =>
    'text' in run ? [run.text, run.style.color, run.x, run.y] : ['img', run.click, run.x, run.y],
  );

test('rich text knows its tags, leaves out others and keeps what is no tag', () => {
  const cases: [source: string, runs: unknown[]][] = [
    [
      '退出<color=#f74343>清空</color>吗',
      [
        ['退出', '#ffffff', 0, 0],
        ['清空', '#f74343', 20, 0],
        ['吗', '#ffffff', 40, 0],
      ],
    ],
    [
      '一<br/>二',
      [
        ['一', '#ffffff', 0, 12],
        ['二', '#ffffff', 0, 0],
      ],
    ],
    ['<size=3><i>一</i></size></b>', [['一', '#ffffff', 0, 0]]],
    ['<img src="none"/>一', [['一', '#ffffff', 0, 0]]],
    ['a < b > 3', [['a < b > 3', '#ffffff', 0, 0]]],
    [escapeRichText('<b>&一'), [['<b>&一', '#ffffff', 0, 0]]],
    [
      '<color=#111111>一<color=#222222>二</color>三',
      [
        ['一', '#111111', 0, 0],
        ['二', '#222222', 10, 0],
        ['三', '#111111', 20, 0],
      ],
    ],
  ];
  for (const [source, runs] of cases) expect(written(text(RichText, { text: source })), source).toEqual(runs);
  const [run] = text(RichText, { text: '<outline color=#1b1512  width=2><b>一</b></outline>' }).runs;
  expect(run).toMatchObject({ style: { bold: true, outlineColor: '#1b1512', outlineWidth: 2 } });
});

test('rich text breaks lines across styles and sizes its node', () => {
  const rich = text(RichText, {
    text: '一二三<color=#111111>四五，六</color>',
    maxWidth: 45,
    align: 'right',
  });
  game.step(0);
  expect([rich.node.width, rich.node.height]).toEqual([45, 24]);
  // 五， is one piece of 20 and would bring the first line from 40 to 60, past 45. Aligned right,
  // the lines of 40 and 30 begin at 5 and 15.
  expect(written(rich)).toEqual([
    ['一二三', '#ffffff', 5, 12],
    ['四', '#111111', 35, 12],
    ['五，六', '#111111', 15, 0],
  ]);
  // Its container may give it another width.
  rich.node.width = 60;
  game.step(0);
  expect([rich.node.width, rich.node.height]).toEqual([60, 24]);
  expect(written(rich)[0]).toEqual(['一二三', '#ffffff', 0, 12]);
});

test('a picture in a text arrives later, is counted, and calls its method when tapped', () => {
  const frame = new SpriteFrame('sand', 'page', 24, 12);
  let arrive = () => {};
  setTextImages((name, found) => {
    arrive = () => found(name === 'icon_sand' ? frame : null);
  });
  const taps: string[] = [];
  class Title extends Component {
    help() {
      taps.push('help');
    }
  }
  const rich = text(RichText, { text: "一<img src='icon_sand' click='help' />二" });
  rich.node.addComponent(Title);
  game.step(0);
  // Until the picture arrives, 12 is kept free for it: 10 + 12 + 10. With its real width of 24 the
  // node grows to 44, and the frame is counted once.
  expect([rich.node.width, frame.refCount]).toEqual([32, 0]);
  arrive();
  game.step(0);
  expect([rich.node.width, frame.refCount]).toEqual([44, 1]);
  // The node reaches from -22 to 22 and the picture from -12 to 12, so only the middle tap meets
  // it.
  for (const x of [-20, 0, 20]) {
    touches.start(1, x, 0);
    touches.end(1, x, 0);
  }
  expect(taps).toEqual(['help']);
  rich.node.destroy();
  game.step(0);
  expect(frame.refCount).toBe(0);
});

test('an edit box takes what the player types, cut to its length, and handlers may correct it', () => {
  const open: EditBox[] = [];
  setEditBoxHost({ open: box => open.push(box), close: box => open.splice(open.indexOf(box), 1) });
  const box = text(EditBox, { placeholder: '请输入', maxLength: 4 }, 100, 20);
  expect([box.text, box.lines]).toEqual(['', ['请输入']]);
  touches.start(1, 0, 0);
  touches.end(1, 0, 0);
  expect([open, box.editing]).toEqual([[box], true]);
  const heard: string[] = [];
  box.node.on('text-changed', typed => {
    heard.push(typed);
    if (typed === '999') box.text = '50';
  });
  // Length counts UTF-16 units, of which 😀 has two. 12😀4 is cut to 12😀, and typing that again is
  // no change, so nothing is heard. 123😀 has 5 units; a cut at 4 would halve the emoji, so it goes
  // whole. The 50 set by the handler is not heard either.
  for (const typed of ['12😀4', '12😀', '999', 'a\nb', '123😀']) box.typed(typed);
  expect(heard).toEqual(['12😀', '999', 'a b', '123']);
  box.node.active = false;
  expect([open, box.editing]).toEqual([[], false]);
});
