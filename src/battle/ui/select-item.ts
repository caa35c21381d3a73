import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { playerData } from '#state/player-data';
import { LabelColor } from '#ui/widgets/quality-texts';

/** A row of a list that drops down. */
export class SelectItem extends Component {
  label = ref(LabelColor);
  mask = ref(Node);
  /** Marks the choice in force. */
  used = ref(Node);
  callback: (() => void) | null = null;
  maskcallback: (() => void) | null = null;

  /** Level 0 is white, any other the colour of that quality. */
  init(
    isUsed: boolean,
    text: string,
    colorLevel: number,
    callback: () => void,
    isMasked = false,
    maskCallback: (() => void) | null = null,
  ): void {
    this.label.label.text = text;
    const color = colorLevel === 0 ? undefined : playerData.equip?.getDropColor(colorLevel);
    this.label.setColor(color ?? { rgba: ['#ffffff'] });
    this.used.active = isUsed;
    this.mask.active = isMasked;
    this.callback = callback;
    this.maskcallback = maskCallback;
  }

  onclickButton(): void {
    this.callback?.();
  }

  onclickMask(): void {
    this.maskcallback?.();
  }
}
