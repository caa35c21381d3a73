import { application } from '#engine/application';
import { Component } from '#engine/component';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { instantiate } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { viewManage } from '../views/view-manage';

/** Over all other roots of the scene. */
const PRIORITY = 100;

let shown: SysTips | null = null;

/** A box that nothing in the game gets past. A button without an action leaves the game. */
export class SysTips extends Component {
  msg = ref(RichText);
  button1 = ref(Node);
  button2 = ref(Node);
  cbOk: (() => void) | undefined;
  cbCancel: (() => void) | undefined;

  /** There is one box at a time. */
  static get isShow(): boolean {
    return shown !== null;
  }
  /** False makes way for another box; `remove` takes this one off the screen as well. */
  static set isShow(isShown: boolean) {
    if (!isShown) shown = null;
  }

  /** Null while another box is up. A button without a text is hidden. */
  static show(text: string, ok?: string, cancel?: string): SysTips | null {
    if (shown) return null;
    const node = instantiate(viewManage.sysTips);
    const box = node.getComponent(SysTips)!;
    shown = box;
    box.msg.text = text;
    setButton(box.button1, ok);
    setButton(box.button2, cancel);
    node.name = 'sys_tips';
    node.priority = PRIORITY;
    game.scene.addChild(node);
    return box;
  }

  onclickOk(): void {
    if (this.cbOk) this.cbOk();
    else this.exitGame();
  }

  onclickCancel(): void {
    if (this.cbCancel) this.cbCancel();
    else this.exitGame();
  }

  exitGame(): void {
    audioManage.onDestroy();
    gameApi.gameSocket?.exit();
    application.exit();
  }

  /** For actions after which the game goes on: first the box goes, so that the next one can show. */
  remove(): void {
    if (shown === this) SysTips.isShow = false;
    this.node.destroy();
  }

  /** The scene may end under the box. */
  override onDestroy(): void {
    if (shown === this) shown = null;
  }
}

function setButton(button: Node, text = ''): void {
  button.active = text !== '';
  const label = button.getComponentInChildren(Label);
  if (label) label.text = text;
}
