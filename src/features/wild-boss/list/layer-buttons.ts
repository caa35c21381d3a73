import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { delayOneFrame, generateChineseNumber, showRedPoint } from '#state/utils';
import { showRows } from '#ui/kit/row-list';

/** From this share of the way on the last layers show. */
const NEAR_END = 0.7;
const PAGE = 0.2;

/** Looks of a layer's button. */
const looks = { closed: 0, open: 1, chosen: 2 };

export class LayerButton extends Component {
  /** One for each look, with the same text. */
  states = refs(Node);
  labels = refs(Label);
  clicked: (() => void) | null = null;

  show(layer: number, look: number): void {
    for (const label of this.labels) label.text = `第${generateChineseNumber(layer)}层`;
    for (const [i, node] of this.states.entries()) node.active = i === look;
  }

  onclick(): void {
    this.clicked?.();
  }
}

/** The layers side by side, with arrows where there are more. */
export class LayerButtons extends Component {
  layerBtnSV = ref(ScrollView);
  layerBtnTemp = ref(Prefab);
  leftPageBtnNode = ref(Node);
  rightPageBtnNode = ref(Node);
  chosen: ((layer: number) => void) | null = null;
  #selected = 0;

  override onLoad(): void {
    for (const event of ['scrolling', 'scroll-to-left', 'scroll-to-right'] as const)
      this.layerBtnSV.node.on(event, this.#showArrows, this);
  }

  /** Draws all of them, and brings a newly selected one into sight. */
  updateLayerBtnState(selected: number): void {
    const layers = [...sysData.sysWildBoss.wildBossLayerConfigMap.keys()];
    showRows(this.layerBtnSV.content, this.layerBtnTemp, layers, LayerButton, (button, layer) => {
      const isOpen = playerData.wildBossData.isLayerOpen(layer);
      button.show(layer, layer === selected ? looks.chosen : isOpen ? looks.open : looks.closed);
      button.clicked = () => this.chosen?.(layer);
    });
    this.showDots();
    if (selected === this.#selected) return;
    this.#selected = selected;
    const share = Math.max(selected - 1, 0) / layers.length;
    void this.#scrollTo(share >= NEAR_END ? 1 : share);
  }

  async #scrollTo(share: number): Promise<void> {
    // The buttons have their places by then.
    await delayOneFrame();
    if (!this.valid) return;
    this.layerBtnSV.scrollToPercentHorizontal(share);
    this.#showArrows();
  }

  #showArrows = (): void => {
    const { x } = this.layerBtnSV.offset;
    const { x: most } = this.layerBtnSV.maxOffset;
    this.leftPageBtnNode.active = x > 1;
    this.rightPageBtnNode.active = x < most - 1;
  };

  onclickPage(_event: unknown, side: string): void {
    const { x } = this.layerBtnSV.offset;
    const { x: most } = this.layerBtnSV.maxOffset;
    const share = most > 0 ? x / most : 0;
    const goal = Math.min(1, Math.max(0, share + PAGE * 2 * Number(side)));
    this.layerBtnSV.scrollToPercentHorizontal(goal, 0.2);
  }

  /** A layer is red where a boss that the player follows waits. */
  showDots(): void {
    const { sysWildBoss } = sysData;
    const layers = [...sysWildBoss.wildBossLayerConfigMap.values()];
    for (const [i, node] of this.layerBtnSV.content.children.entries())
      showRedPoint(node, layers[i]?.some(({ id }) => playerData.wildBossData.isWaiting(id)) ?? false);
  }
}
