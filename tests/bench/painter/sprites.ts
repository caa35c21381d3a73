import { Container, Sprite as Picture } from 'pixi.js';
import { Node } from '#engine/node';
import { Sprite } from '#engine/ui/sprite';
import { compare, disc, HEIGHT, makeRenderer, makeStage, WIDTH } from './stage';

const COUNT = 10_000;

/** Small, so that the time goes into moving them and not into their pixels. */
const SIZE = 4;

/** Each of many on a way of its own. */
const xOf = (i: number, time: number) => ((i * 37 + time) % WIDTH) + 0.5;
const yOf = (i: number, time: number) => ((i * 91 + time) % HEIGHT) + 0.5;

/** Milliseconds of a frame in which all sprites move. */
export async function sprites(): Promise<{ ours: number; pixi: number }> {
  const stage = await makeStage();
  const nodes = Array.from({ length: COUNT }, () => {
    const node = new Node();
    node.setSize(SIZE, SIZE);
    node.addComponent(Sprite).frame = stage.picture;
    stage.root.addChild(node);
    return node;
  });

  const renderer = await makeRenderer();
  const texture = disc(renderer);
  const top = new Container();
  const pictures = Array.from({ length: COUNT }, () =>
    top.addChild(new Picture({ texture, anchor: 0.5, width: SIZE, height: SIZE })),
  );

  let time = 0;
  const [ours, pixi] = await compare(
    [
      () => {
        time++;
        for (let i = 0; i < COUNT; i++) nodes[i]!.setPosition(xOf(i, time), yOf(i, time));
        stage.frame();
      },
      () => {
        for (let i = 0; i < COUNT; i++) pictures[i]!.position.set(xOf(i, time), yOf(i, time));
        renderer.render(top);
      },
    ],
    100,
  );
  stage.end();
  renderer.destroy();
  return { ours: ours!, pixi: pixi! };
}
