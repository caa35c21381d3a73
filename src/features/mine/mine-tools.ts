import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { refs } from '#engine/refs';
import { ParkVideo, watchVideo } from '#features/home-park/watch-video';
import { gameApi, replyOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { sysData } from '#state/sys-data';
import { showPropSourceView } from '#state/utils';
import { dropItems } from '#state/utils/rewards';
import { viewManage } from '#ui/views/view-manage';
import { BombId, DrillId, HammerId } from './items';
import { ToolButton } from './tool-button';

/** In the order of the buttons. */
export const ToolType = { drill: 0, hammer: 1, bomb: 2 } as const;
export type ToolType = (typeof ToolType)[keyof typeof ToolType];

const { Day0_homeRes1, Day0_homeRes2, Day0_homeRes3 } = CycleOperType;

/** The tools, and the videos that bring them. */
const tools = [
  { item: DrillId, kind: 2, counter: Day0_homeRes2, ads: 'miningAdNunm2' },
  { item: HammerId, kind: 1, counter: Day0_homeRes1, ads: 'miningAdNunm1' },
  { item: BombId, kind: 3, counter: Day0_homeRes3, ads: 'miningAdNunm3' },
] as const;

const held = (item: number): number => playerData.bag.getAmount(item);

/** What the player digs with. */
export class MineTools extends Component {
  toolButtons = refs(ToolButton);
  chosen: ToolType = ToolType.hammer;

  /** Of the chosen one. */
  get item(): number {
    return tools[this.chosen]!.item;
  }

  /** With the pickaxe one can always go on. */
  show(): void {
    if (held(this.item) === 0) this.chosen = ToolType.hammer;
    for (const [i, { item, counter, ads }] of tools.entries()) {
      const most = sysData.sysHome.homeConfigRef[ads];
      const left = Math.max(0, most - playerData.cycle.getCysNum(counter));
      this.toolButtons[i]!.show(item, held(item), this.chosen === i, `${left}/${most}`);
    }
  }

  buttonOf(itemId: number): Node | undefined {
    return this.toolButtons[tools.findIndex(({ item }) => item === itemId)]?.node;
  }

  async onclickTool(_event: unknown, tool: string): Promise<void> {
    const chosen = Number(tool) as ToolType;
    if (held(tools[chosen]!.item) === 0) {
      await this.#watchVideo(chosen);
      return;
    }
    this.chosen = chosen;
    this.show();
  }

  /** Brings some of a tool that the player has used up. */
  async #watchVideo(tool: ToolType): Promise<void> {
    const { item, kind, counter, ads } = tools[tool]!;
    if (playerData.cycle.getCysNum(counter) >= sysData.sysHome.homeConfigRef[ads]) {
      showPropSourceView(item, false);
      return;
    }
    const hasSeen = await watchVideo(ParkVideo.mine);
    viewManage.showTips(hasSeen ? '广告观看完成' : '广告播放失败！');
    if (!hasSeen) return;
    const reply = replyOf(await gameApi.homeApi.onWatchAdsReward(kind));
    if (!reply) return;
    void playerData.bag.resultData(reply.reward);
    playerData.cycle.updateData(counter, playerData.cycle.getCysNum(counter) + 1);
    if (this.valid) dropItems(reply.reward, this.toolButtons[tool]!.node);
  }
}
