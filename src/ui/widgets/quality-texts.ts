import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';

/** Gives the label of its node the font of a quality. */
export class QualityFnt extends Component {
  /** Names of fonts, with blanks between them. */
  qualityFntList = '';
  defalutFnt = '';

  setQuality(quality: number): void {
    const label = this.getComponent(Label);
    if (!label) return;
    const key = sysData.sysEquip?.fingColorId(quality)?.equip[0] || '0';
    if (key === '0') label.font = this.defalutFnt;
    else if (this.qualityFntList.split(' ').includes(key)) label.font = key;
  }
}

export interface ColorStyle {
  /** One to three colours. */
  rgba?: readonly string[];
}

/** Colours a label from top to bottom. */
export class LabelColor extends Component {
  label = ref(Label);
  #style: ColorStyle | null = null;

  setColor(style: ColorStyle): void {
    this.label.color = '#ffffff';
    this.#style = style;
    const [first, second = first, third = second] = style.rgba ?? [];
    this.#show(first, second, third);
  }

  /** Of two colours given before the first frame, the upper one reaches to the middle. */
  override start(): void {
    const [first, second, third] = this.#style?.rgba ?? [];
    if (second && !third) this.#show(first, first, second);
  }

  #show(top?: string, middle?: string, foot?: string): void {
    const isKnown = (this.#style?.rgba?.length ?? 0) <= 3;
    if (top && middle && foot && isKnown) this.label.gradient = [top, middle, foot];
  }
}
