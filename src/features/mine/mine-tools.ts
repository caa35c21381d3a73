/*
 * Draws the tool buttons from the bag, the chosen tool and the day's video counters, and hands out
 * tools for watched videos. A position in `tools` is at once the ToolType and the index in
 * `btn_tools`, so the three must keep the same order. The choice itself lives in
 * `playerData.homeData`; after a change of it, `updateToolsInfo` has to run for the buttons to
 * follow.
 */
import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { refs } from '#engine/refs';
import { ParkVideo } from '#features/home-park/park-videos';
import { gameApi, replyOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { sysData } from '#state/sys-data';
import { dropItems, showPropSourceView } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { watchVideo } from '#ui/widgets/video';
import { BombId, DrillId, HammerId } from './items';
import { ToolType } from './rules';
import { ToolButton } from './tool-button';

/**
 * These are numbered like `kind`, not like the positions in `tools`: the drill stands first there,
 * yet has kind 2 and Day0_homeRes2.
 */
const { Day0_homeRes1, Day0_homeRes2, Day0_homeRes3 } = CycleOperType;

/** The tools, and the videos that bring them. */
const tools = [
  { item: DrillId, kind: 2, counter: Day0_homeRes2, ads: 'miningAdNunm2', award: 'miningAdNunm2award' },
  { item: HammerId, kind: 1, counter: Day0_homeRes1, ads: 'miningAdNunm1', award: 'miningAdNunm1award' },
  { item: BombId, kind: 3, counter: Day0_homeRes3, ads: 'miningAdNunm3', award: 'miningAdNunm3award' },
] as const;

/** What the player digs with. */
export class MineTools extends Component {
  btn_tools = refs(ToolButton);

  get toolType(): ToolType {
    return playerData.homeData?.getToolType() ?? ToolType.hammer;
  }

  /** Of the chosen one. */
  get item(): number {
    return tools[this.toolType]!.item;
  }

  override onLoad(): void {
    for (const [i, button] of this.btn_tools.entries()) button.watch = () => this.#watchVideo(i as ToolType);
  }

  /** With the pickaxe one can always go on. Time brings pickaxes, so videos are only for who has none. */
  updateToolsInfo(): void {
    // Comes before the loop, which reads `toolType` afresh: after the last bomb the pickaxe is
    // already drawn as chosen.
    if (playerData.bag.getAmount(this.item) === 0) playerData.homeData?.setToolType(ToolType.hammer);
    const { homeConfigRef } = sysData.sysHome;
    for (const [i, { item, counter, ads, award }] of tools.entries()) {
      const button = this.btn_tools[i]!;
      // With a limit of 5 and 2 videos watched, the label reads 3/5; a count above the limit gives
      // 0, not a negative number.
      const left = Math.max(0, homeConfigRef[ads] - playerData.cycle.getCysNum(counter));
      const video = { brings: homeConfigRef[award][1], left: `${left}/${homeConfigRef[ads]}` };
      const needsNone = item === HammerId && playerData.bag.getAmount(item) > 0;
      button.show(item, playerData.bag.getAmount(item), this.toolType === i, needsNone ? undefined : video);
    }
  }

  /** Crosses out the chosen tool while it can do nothing where the finger is. */
  refuse(isRefused: boolean): void {
    // Goes through all buttons, so that a cross left on another tool disappears too.
    for (const [i, button] of this.btn_tools.entries())
      button.refusal.active = isRefused && i === this.toolType;
  }

  /**
   * For an item that is no tool, findIndex gives -1 and the result is undefined.
   */
  buttonOf(itemId: number): Node | undefined {
    return this.btn_tools[tools.findIndex(({ item }) => item === itemId)]?.node;
  }

  onclickTool(_event: unknown, tool: string): void {
    const chosen = Number(tool) as ToolType;
    // A tool that has run out is not chosen; the tap leads to its video, and the choice stays as
    // it was.
    if (playerData.bag.getAmount(tools[chosen]!.item) === 0) {
      this.#watchVideo(chosen);
      return;
    }
    playerData.homeData?.setToolType(chosen);
    this.updateToolsInfo();
  }

  /** Brings some of a tool. */
  #watchVideo(tool: ToolType): void {
    const { item, kind, counter, ads } = tools[tool]!;
    if (playerData.cycle.getCysNum(counter) >= sysData.sysHome.homeConfigRef[ads]) {
      showPropSourceView(item, false);
      return;
    }
    watchVideo(ParkVideo.mine, async () => {
      viewManage.showTips('广告观看完成');
      const reply = replyOf(await gameApi.homeApi.onWatchAdsReward(kind));
      if (!reply) return;
      void playerData.bag.resultData(reply.reward);
      // Counted after the reply, so a request that fails uses up none of the day's videos here.
      playerData.cycle.countUp(counter);
      // The view may have closed while the server was asked. The reward is booked by then, and
      // just the animation is left out.
      if (this.valid) dropItems(reply.reward, this.btn_tools[tool]!.node);
    });
  }
}
