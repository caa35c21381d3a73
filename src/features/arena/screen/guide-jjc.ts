import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { guideMask, pointAt } from '#features/guide/guide-mask';
import { playerData } from '#state/player-data';
import { ViewObject } from '#ui/views/view-object';

/** Its key in the guide state. */
const ARENA = 2;

const isNew = () => !playerData.guideData[ARENA];

/** On the ladder: the way to the opponents. It counts as seen only once somebody is challenged. */
export class GuideJJC1 extends Component {
  nodeBtStart = ref(Node);

  override onEnable(): void {
    // What it points at gets its place first.
    this.scheduleOnce(this.init);
  }

  init = (): void => {
    if (isNew()) pointAt(this.nodeBtStart, { view: viewAround(this.node) });
  };
}

/** Among the opponents: the first challenge. */
export class GuideJJC extends Component {
  pointAtFirst(challenge: Node | null): void {
    this.scheduleOnce(() => {
      if (isNew()) pointAt(challenge, { view: viewAround(this.node), tapped: this.#end });
    });
  }

  /** Somebody is being challenged. */
  nextGuide(): void {
    guideMask()?.close();
    this.#end();
  }

  #end = (): void => {
    if (isNew()) playerData.setGuideData(ARENA, 1);
  };
}

function viewAround(node: Node): ViewObject | null {
  for (let above: Node | null = node; above; above = above.parent) {
    const view = above.getComponent(ViewObject);
    if (view) return view;
  }
  return null;
}
