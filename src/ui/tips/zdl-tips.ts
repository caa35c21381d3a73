import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { RaisedAttr } from '#state/ports';
import { changeNumToK, revealNum } from '#state/utils';
import { qualities } from '../theme';
import { tables } from '../widgets/neighbours';

const COUNTING = 0.5;
const REST = 1.2;
const FADING = 0.3;
/** Above the middle, where other tips rise. */
const PLACE = 260;

/** The fight score on its way from the old value to the new one. */
export class ZdlTips extends Component {
  score = ref(Label);
  change = ref(Label);
  /** What the player's attributes have gained, a line each. */
  attrs = ref(Label);

  showMsg(
    oldScore: number,
    newScore: number,
    change: string,
    isRising: boolean,
    raised: readonly RaisedAttr[],
  ): void {
    const { node } = this;
    node.y = PLACE;
    this.change.text = change;
    this.change.color = isRising ? qualities[1].light : qualities[5].light;
    this.attrs.text = raised.map(lineOf).join('\n');
    this.attrs.node.active = raised.length > 0;
    tween(node)
      .during(COUNTING, share => {
        this.score.text = changeNumToK(oldScore + (newScore - oldScore) * share, 2);
      })
      .delay(REST)
      .to(FADING, { opacity: 0 })
      .call(() => node.destroy())
      .start();
  }
}

function lineOf({ attrId, newVal, oldVal }: RaisedAttr): string {
  const name = tables().sysEquip?.attr.find(({ id }) => id === attrId)?.name ?? '';
  return `${name} ${revealNum(attrId, oldVal, true)} → ${revealNum(attrId, newVal, true)}`;
}
