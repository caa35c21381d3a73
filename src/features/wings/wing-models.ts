import type { Node } from '#engine/node';
import { beginLoad } from '#state/latest-load';
import { setModel } from '#state/utils';
import type { WingLookRow } from './rows';

const MODELS = 'model/wing/';
const SIZE = 130;

/** Wings without a hero, at the place that suits their look. Without a model the holder is empty. */
export function showWings(holder: Node, look: WingLookRow | undefined, model = look?.modle): void {
  if (look) holder.setPosition(...look.coordinate);
  if (model) {
    void setModel(MODELS + model, holder, true, SIZE);
    return;
  }
  beginLoad(holder);
  holder.destroyAllChildren();
}
