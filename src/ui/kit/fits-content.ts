import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';

/** Makes a scroll view no higher than what it shows. */
export class FitsContent extends Component {
  content = ref(Node);
  /** From here on the content scrolls. */
  most = 0;

  override onEnable(): void {
    this.content.on('size-changed', this.#fit);
    this.#fit();
  }

  override onDisable(): void {
    this.content.off('size-changed', this.#fit);
  }

  #fit = (): void => {
    this.node.height = Math.min(this.content.height, this.most);
  };
}
