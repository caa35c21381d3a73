import { Node } from './node';
import { screen } from './screen';

/**
 * The root of all that lives. Its children are the roots that cameras, touches and drawing start from. It covers the
 * visible screen, so that roots can be pinned to its edges.
 */
export class Scene extends Node {
  constructor(name: string) {
    super(name);
    this.childOrder = 'priority';
    this.setAnchor(0, 0);
    this.#fitScreen();
    screen.on('resized', this.#fitScreen);
    this.enterScene();
  }

  override end(): void {
    screen.off('resized', this.#fitScreen);
    super.end();
  }

  #fitScreen = (): void => this.setSize(screen.visibleWidth, screen.visibleHeight);
}
