import { Node } from '#engine/node';
import { Sprite } from '#engine/ui/sprite';
import { compare, makeStage } from './stage';

const FRAMES = 5000;

/** Microseconds of a frame in which nothing changes, for a small tree and one a hundred times as large. */
export async function stillTree(): Promise<{ small: number; large: number }> {
  const stage = await makeStage();
  const grow = (count: number) => {
    for (let i = 0; i < count; i++) {
      const node = new Node();
      node.setSize(32, 32);
      node.addComponent(Sprite).frame = stage.picture;
      stage.root.addChild(node);
    }
  };
  const measure = async () => {
    for (let i = 0; i < 10; i++) stage.frame();
    const run = () => {
      for (let i = 0; i < FRAMES; i++) stage.frame();
    };
    const [time] = await compare([run], 40);
    return (time! / FRAMES) * 1000;
  };
  grow(200);
  const small = await measure();
  grow(20_000 - 200);
  const large = await measure();
  stage.end();
  return { small, large };
}
