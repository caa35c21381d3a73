import { Container, Sprite as Picture, Text } from 'pixi.js';
import { Node } from '#engine/node';
import { Label } from '#engine/ui/label';
import { Layout } from '#engine/ui/layout';
import { Mask } from '#engine/ui/mask';
import { Sprite } from '#engine/ui/sprite';
import { compare, disc, HEIGHT, makeRenderer, makeStage } from './stage';

const ROWS = 200;
const STEPS = 20;
const ROUNDS = 5;
const WIDTH = 600;

interface Times {
  /** Milliseconds until the panel shows. */
  open: number;
  /** Milliseconds of a frame in which it scrolls. */
  scroll: number;
}

/** A panel of many rows, each with an icon and two labels. */
export async function rows(): Promise<{ ours: Times; layout: Times }> {
  const ours = await measureOurs();
  // Only now: it changes the classes of PixiJS for all.
  await import('@pixi/layout');
  const layout = await measureLayout();
  return { ours, layout };
}

interface Panel {
  open(): void;
  scroll(step: number): void;
  close(): void;
}

async function measure({ open, scroll, close }: Panel): Promise<Times> {
  const scrolls: number[] = [];
  const opens: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    // One round for one action, so compare gives back the time of this single opening.
    opens.push(...(await compare([open], 1)));
    // Starts anew in each round, so that the 20 measured frames scroll through steps 0 to 19.
    let step = 0;
    scrolls.push(...(await compare([() => scroll(step++)], STEPS)));
    close();
  }
  // The median: of five rounds sorted by time, the one at index 2. Each round adds one number to
  // either list, as compare sums up its scroll frames in one.
  const middle = (times: number[]) => times.sort((a, b) => a - b)[Math.floor(ROUNDS / 2)]!;
  return { open: middle(opens), scroll: middle(scrolls) };
}

const titleOf = (round: number, row: number) => `第${round}行 物品${row}`;
/**
 * Rounds run from 1 to 5, below the factor 7, so no amount comes twice: row 3 shows x22 in round 1
 * and x23 in round 2. Thus no opening finds its texts already drawn by an earlier one.
 */
const amountOf = (round: number, row: number) => `x${row * 7 + round}`;

async function measureOurs(): Promise<Times> {
  const stage = await makeStage();
  const panel = new Node();
  panel.setPosition(stage.renderer.width / 2, HEIGHT / 2);
  panel.setSize(WIDTH, 1000);
  panel.addComponent(Mask);
  stage.root.addChild(panel);
  let content = new Node();
  let round = 0;
  const times = await measure({
    open() {
      round++;
      content = new Node();
      content.setSize(WIDTH, 0);
      // Anchored at its top edge, the content keeps that edge in place while the layout lets its
      // height grow from 0 to fit the rows.
      content.setAnchor(0.5, 1);
      content.y = 500;
      content.addComponent(Layout, { spacingY: 8, resize: 'container' });
      for (let i = 0; i < ROWS; i++) {
        const row = new Node();
        row.setSize(WIDTH, 80);
        row.addComponent(Layout, { type: 'row', spacingX: 16, align: 'left' });
        const icon = new Node();
        icon.setSize(64, 64);
        icon.addComponent(Sprite).frame = stage.picture;
        row.addChild(icon);
        for (const text of [titleOf(round, i), amountOf(round, i)]) {
          const label = new Node();
          label.addComponent(Label, { text });
          row.addChild(label);
        }
        content.addChild(row);
      }
      panel.addChild(content);
      stage.frame();
    },
    scroll(step) {
      // Moves up by 20 a step, to 880 at step 19, which is little beside 200 rows of 80, so rows
      // still fill the panel.
      content.y = 500 + step * 20;
      stage.frame();
    },
    close() {
      content.destroy();
      stage.frame();
    },
  });
  stage.end();
  return times;
}

async function measureLayout(): Promise<Times> {
  const renderer = await makeRenderer();
  const texture = disc(renderer);
  const top = new Container();
  const style = { fontSize: 24, fill: '#ffffff' };
  let content = new Container();
  let panel = new Container();
  let round = 0;
  const times = await measure({
    open() {
      round++;
      panel = top.addChild(new Container());
      panel.layout = { width: WIDTH, height: 1000, overflow: 'hidden' };
      content = new Container();
      // Without flexShrink 0, flexbox could squeeze the content to fit the 1000 of the panel, and
      // there would be nothing to scroll.
      content.layout = { width: WIDTH, flexDirection: 'column', gap: 8, flexShrink: 0 };
      for (let i = 0; i < ROWS; i++) {
        const row = new Container();
        row.layout = { width: WIDTH, height: 80, gap: 16, alignItems: 'center' };
        const icon = new Picture(texture);
        icon.layout = { width: 64, height: 64 };
        const texts = [titleOf(round, i), amountOf(round, i)].map(text => {
          const label = new Text({ text, style });
          label.layout = true;
          return label;
        });
        row.addChild(icon, ...texts);
        content.addChild(row);
      }
      panel.addChild(content);
      renderer.render(top);
    },
    scroll(step) {
      // PixiJS counts y downwards, so the same upward movement has a minus sign here.
      content.position.y = -step * 20;
      renderer.render(top);
    },
    close() {
      panel.destroy({ children: true });
      renderer.render(top);
    },
  });
  renderer.destroy();
  return times;
}
