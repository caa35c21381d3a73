import type { Node } from '#engine/node';
import { ModelObject } from '#state/model-object';
import type { ModelLook } from '#state/player/looks';
import { loadUIRole } from '#state/utils';
import type { Look } from './looks';

const putOn = {
  mount: (model: ModelObject, look: string) => model.setZF(look),
  wing: (model: ModelObject, look: string) => model.setWing(look),
};

/** For looks that are shown on a hero: he comes once, then he only changes. */
export const drawWorn =
  (place: keyof typeof putOn) =>
  (holder: Node, { modle }: Look, wearer: ModelLook): void => {
    const model = holder.children[0]?.getComponent(ModelObject);
    if (model) putOn[place](model, modle);
    else void loadUIRole({ ...wearer, [place]: modle }, holder);
  };
