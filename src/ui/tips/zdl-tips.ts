import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { ref } from '#engine/refs';
import { DESIGN_HEIGHT, screen } from '#engine/screen';
import { Label } from '#engine/ui/label';
import type { RaisedAttr } from '#state/ports';
import { sysData } from '#state/sys-data';
import { changeNumToK, revealNum } from '#state/utils';
import { colors } from '../theme';
import type { GuideOverlay } from '../views/slots';

const COUNTING = 0.5;
const REST = 1.2;
const FADING = 0.3;
/**
 * From the upper edge of the screen: in the sky of the home screen below the title of the stage, or below the list of new
 * items that takes the same place. Other views have their own titles there.
 */
const PLACE = 285;
const BELOW_ITEMS = 465;
const OVER_VIEWS = 200;
/** Attributes for which the plate is wide enough. */
const IN_A_LINE = 3;
/** From the lower edge, where a view has nothing to show there. */
const AT_FOOT = 70;

/**
 * What the list of new items moves up on low screens: there the hero stands right below the title of the stage, which he
 * can do without for a while.
 */
export const liftOfItems = (): number => Math.max(0, 85 - (screen.visibleHeight - DESIGN_HEIGHT));

/** The fight score on its way from the old value to the new one. */
export class ZdlTips extends Component {
  score = ref(Label);
  change = ref(Label);
  /** What the player's attributes have gained. */
  attrs = ref(Label);
  /** Something lies over the home screen. */
  isOverView = false;
  /** That leaves room at its lower edge. */
  isAtFoot = false;
  guide: GuideOverlay | null = null;

  showMsg(
    oldScore: number,
    newScore: number,
    change: string,
    isRising: boolean,
    raised: readonly RaisedAttr[],
  ): void {
    const { node } = this;
    node.y = screen.visibleHeight / 2 - this.#place;
    this.change.text = change;
    this.change.color = isRising ? colors.gainLight : colors.lossLight;
    this.attrs.text = linesOf(raised.map(textOf));
    this.attrs.node.active = raised.length > 0;
    node.setScale(0.8);
    tween(node).to(0.2, { scale: 1 }, 'cubicOut').start();
    tween(node)
      .during(COUNTING, share => {
        this.score.text = changeNumToK(oldScore + (newScore - oldScore) * share, 2);
      })
      .delay(REST)
      .to(FADING, { opacity: 0 })
      .call(() => node.destroy())
      .start();
  }

  /** What a guide says matters more: the score stands on the home screen, too. */
  override update(): void {
    if (this.guide?.speaksAt(this.node)) this.node.active = false;
  }

  get #place(): number {
    if (this.isAtFoot) return screen.visibleHeight - AT_FOOT;
    if (this.isOverView) return OVER_VIEWS;
    return this.node.parent?.child('sys_clayjar_gettips')?.active ? BELOW_ITEMS - liftOfItems() : PLACE;
  }
}

/** So that none breaks between its name and its value. */
function linesOf(texts: readonly string[]): string {
  const lines = Math.ceil(texts.length / IN_A_LINE);
  const each = Math.ceil(texts.length / lines);
  return Array.from({ length: lines }, (_, i) => texts.slice(i * each, (i + 1) * each).join('   ')).join(
    '\n',
  );
}

function textOf({ attrId, newVal, oldVal }: RaisedAttr): string {
  const name = sysData.sysEquip?.attr.find(({ id }) => id === attrId)?.name ?? '';
  return `${name} +${revealNum(attrId, newVal - oldVal, true)}`;
}
