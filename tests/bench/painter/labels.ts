/*
 * Compares the memory that closed views of labels leave behind, in the engine's tree and in bare
 * PixiJS. Both sides hand growth a function that builds a view, draws it, destroys it and draws
 * once more. The engine's stage is ended before the PixiJS part begins.
 */
import { Container, Text } from 'pixi.js';
import { Node } from '#engine/node';
import { Label } from '#engine/ui/label';
import { makeRenderer, makeStage } from './stage';

const LABELS = 200;
const TIMES = 100;

/** Kilobytes that a view of many labels leaves behind after opening and closing it often, beyond the first times. */
export async function labels(): Promise<{ ours: number; pixi: number }> {
  const stage = await makeStage();
  const ours = await growth(() => {
    const view = new Node();
    stage.root.addChild(view);
    for (let i = 0; i < LABELS; i++) {
      const node = new Node();
      view.addChild(node);
      node.setPosition((i % 10) * 70 + 30, Math.floor(i / 10) * 60 + 30);
      node.addComponent(Label, { text: `文字 ${i}` });
    }
    stage.frame();
    view.destroy();
    // Another frame after destroying, so that the painter meets the tree without the view before
    // memory is read.
    stage.frame();
  });
  stage.end();

  const renderer = await makeRenderer();
  const top = new Container();
  const pixi = await growth(() => {
    const view = top.addChild(new Container());
    for (let i = 0; i < LABELS; i++) {
      const text = new Text({ text: `文字 ${i}`, style: { fontSize: 24, fill: '#ffffff' } });
      text.position.set((i % 10) * 70, Math.floor(i / 10) * 60);
      view.addChild(text);
    }
    renderer.render(top);
    view.destroy({ children: true });
    renderer.render(top);
  });
  renderer.destroy();
  return { ours, pixi };
}

async function growth(open: () => void): Promise<number> {
  const run = async (times: number) => {
    for (let i = 0; i < times; i++) {
      open();
      await new Promise(requestAnimationFrame);
    }
    return usedMemory();
  };
  // 50 openings fill caches before the first reading, so that only the growth over the next 100
  // counts: 204,800 bytes more give 200. The result can be negative if the heap shrinks.
  const before = await run(TIMES / 2);
  return ((await run(TIMES)) - before) / 1024;
}

/** Bytes. The browser has to be started so that pages may collect garbage. */
async function usedMemory(): Promise<number> {
  const { gc, performance } = globalThis as unknown as {
    gc(): void;
    performance: { memory: { usedJSHeapSize: number } };
  };
  // Repeated with pauses, as some objects become free only after an earlier collection and the
  // tasks that follow it.
  for (let i = 0; i < 3; i++) {
    gc();
    await new Promise(resolve => setTimeout(resolve, 50));
  }
  return performance.memory.usedJSHeapSize;
}
