import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import type { OpenedView } from '#state/ports';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getNextSomeDay, getServerOpenDay } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { guildGreetings, guildMap } from '../state/guild-parts';
import { MAP_PREVIEW } from '../state/gvg-season';
import type { GuildContent2 } from './guild-content-2';

interface MapTips extends OpenedView {
  init(time: number, go: () => void, isPreview?: boolean): void;
}

/** What invites members to the wars of the guilds when they come home, and the way to the map. */
export class GvgWays {
  constructor(readonly grounds: GuildContent2) {}

  /** What other features invite to comes first, the map once that is answered. */
  async checkEnterInfo(): Promise<void> {
    for (const greet of guildGreetings) if (this.#isHere()) await greet(this.#isHere);
    if (this.#isHere()) await this.checkGvgPreview();
    if (this.#isHere()) await this.checkGvg();
  }

  /** The player still looks at the grounds: while the server was asked, he may have gone on. */
  #isHere = (): boolean => this.grounds.valid && viewManage.getTopView() === this.grounds.view;

  async checkGvg(): Promise<void> {
    const { guild } = playerData;
    if (await guild.checkGvgPopView(this.#isHere))
      this.#invite(guild.gvgInfo?.endDt ?? 0, () => this.enter());
  }

  /** When the first season begins, the next day if the server doesn't say: once ever, or with `force`. */
  async checkGvgPreview(force = false): Promise<void> {
    if (!sysData.sysFuncOpen.hasScreen(Functions.GUILD_MAP)) return;
    if (!(await playerData.guild.checkGvgPopPreview()) && !force) return;
    const season = await guildMap.fetchSeason?.(force);
    this.#invite(season?.startDt || getNextSomeDay(1), () => {}, true);
  }

  #invite(time: number, go: () => void, isPreview = false): void {
    if (!this.#isHere()) return;
    viewManage.open(DRD.viewObject.gvgGotoView, (view: MapTips) => view.init(time, go, isPreview));
  }

  /** The map takes the place of the grounds. */
  enter(): void {
    if (getServerOpenDay() === MAP_PREVIEW) {
      void this.checkGvgPreview(true);
      return;
    }
    guildMap.open?.(() => {
      if (this.grounds.valid && this.grounds.map.valid) this.grounds.view.close();
    });
  }
}
