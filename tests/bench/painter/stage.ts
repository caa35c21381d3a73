import { Container, Graphics, type Texture, WebGLRenderer } from 'pixi.js';
import { SpriteFrame } from '#engine/asset';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { PaintedTree } from '#painter/painted-tree';
import { Textures } from '#painter/textures';

export const WIDTH = 750;
export const HEIGHT = 1334;

export async function makeRenderer(): Promise<WebGLRenderer> {
  const renderer = new WebGLRenderer();
  await renderer.init({ width: WIDTH, height: HEIGHT });
  return renderer;
}

/** A small picture that needs no file. */
export function disc(renderer: WebGLRenderer): Texture {
  return renderer.generateTexture(new Graphics().circle(16, 16, 16).fill('#ffcc00'));
}

/** The engine's tree with our painter, and no game. */
export async function makeStage() {
  const renderer = await makeRenderer();
  const texture = disc(renderer);
  const textures = new Textures({
    canvas: renderer.canvas,
    loadImage: () => Promise.reject(new Error('no files here')),
  });
  const picture = new SpriteFrame('disc', '', texture.width, texture.height);
  textures.set(picture, texture);
  const tree = new PaintedTree(textures);
  const top = new Container({ y: HEIGHT, children: [tree.top] });
  const root = new Node('root');
  game.loadScene('bench').addChild(root);
  return {
    renderer,
    texture,
    picture,
    root,
    /** One frame of the game and its drawing, as the running program does them. */
    frame(): void {
      game.step(1 / 60);
      if (tree.update(game.scene, 1 / 60)) renderer.render(top);
    },
    end(): void {
      game.loadScene('none');
      tree.restart();
      renderer.destroy();
    },
  };
}

/**
 * Milliseconds that each takes, by turns, so that both meet the same machine. The quarter of the
 * rounds that went best counts: other programs only slow it down.
 */
export async function compare(
  actions: readonly (() => void | Promise<void>)[],
  rounds: number,
): Promise<number[]> {
  const times = actions.map((): number[] => []);
  for (let round = 0; round < rounds; round++) {
    for (const [i, action] of actions.entries()) {
      await new Promise(requestAnimationFrame);
      const start = performance.now();
      await action();
      times[i]!.push(performance.now() - start);
    }
  }
  return times.map(each => each.sort((a, b) => a - b)[Math.floor(rounds / 4)]!);
}
