import { Component } from '#engine/component';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { LevelProgress } from '#features/stages/main-line/strip/level-progress';
import { settings } from '#settings';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { EquipButton } from '#state/public-def/functions';
import { viewManage } from '#ui/views/view-manage';
import { dailyCounters } from '../counters';

/** The level that a tester gets. */
const LEVEL = 120;

const { viewObject } = DRD;

const views: Readonly<Record<number, string>> = {
  [EquipButton.Pop]: viewObject.gmMainView,
  [EquipButton.Mail]: viewObject.gmMailview,
  [EquipButton.redPacket]: 'view/GMRedParket',
  [EquipButton.recharge]: viewObject.GMRecharge,
  [EquipButton.testHandlerDesc]: viewObject.gmview1,
  [EquipButton.addWarOrderExp]: viewObject.GMAddWarOrderExp,
};

/** The panel of game masters on the home screen. Players never see it. */
export class GMTools extends Component {
  gmNode = ref(Node);
  /** The topmost view is to be seen. */
  isHide = true;
  #hidden: Node[] = [];

  override start(): void {
    this.gmNode.active = false;
    // A server that obeys nobody would refuse each of the buttons.
    if (cvSdk.isCorvane || !settings.hasGameMasters) this.node.destroy();
  }

  openGM(): void {
    this.gmNode.active = !this.gmNode.active;
  }

  /** For pictures of the game without what lies over it. The panel stays, or nobody could bring the rest back. */
  hide(): void {
    this.isHide = !this.isHide;
    if (!this.isHide) this.#hidden = this.#shownAround(viewManage.getTopView()?.node ?? null);
    for (const node of this.#hidden) if (node.valid) node.active = this.isHide;
    const progress = game.scene.child('ff')?.getComponentInChildren(LevelProgress);
    if (progress) progress.node.active = false;
  }

  #shownAround(top: Node | null): Node[] {
    const shown: Node[] = [];
    for (let node: Node | null = this.node; node; node = node.parent) {
      if (node === top) return shown;
      shown.push(...(node.parent?.children.filter(other => other !== node && other.active) ?? []));
    }
    return top ? [top] : [];
  }

  /** `code` is an `EquipButton`. */
  async onclickButton(_event: unknown, code: string): Promise<void> {
    const button = Number(code);
    if (button === EquipButton.EXP) await this.#raiseLevel();
    else if (button === EquipButton.update) await this.#resetCounters();
    else if (views[button]) viewManage.open(views[button]);
  }

  async #raiseLevel(): Promise<void> {
    if (await isDone('changeLevel', { level: LEVEL })) playerData.role.setLv(LEVEL);
  }

  async #resetCounters(): Promise<void> {
    if (!(await isDone('resetCycle', {}))) return;
    for (const counter of dailyCounters) playerData.cycle.updateData(counter, 0);
  }
}

async function isDone(method: string, params: object): Promise<boolean> {
  const { code, msg } = await gameApi.boxApi.setGm(method, JSON.stringify(params));
  if (code !== MsgCode.OK) CCError('onclickBoxShop:', msg);
  return code === MsgCode.OK;
}
