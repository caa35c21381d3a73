import { Component } from '#engine/component';
import type { SeasonInfo } from '#features/guild/state/gvg-season';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { Greeting, greetings } from '#ui/home/greetings';
import { viewManage } from '#ui/views/view-manage';
import { GvgData } from '../gvg-data';
import { showMapServers } from '../map-servers';

/** Seconds after its beginning at which a season is asked for. */
const DELAY = 10;
/** From one question to the next for a season that should have begun. */
const LATE = 3600;

/** Knows while the home screen stands whether a season runs, and shows its ranking when it ends. */
export class GvgEntance extends Component {
  /** The server has told of a season; otherwise it is asked again when the player comes home. */
  isCheck = false;
  #season: SeasonInfo = {};
  /** Its ranking is still to be shown: once, though the server may call the season open for a moment longer. */
  #isRunning = false;
  /** When it ends, or the server is asked for the next one; in server seconds. */
  #due = Infinity;

  override start(): void {
    overallEventTarget.on('BackHome', this.backHome, this);
    this.schedule(this.#look, 1);
    void this.init();
  }

  backHome = (): void => {
    if (!this.isCheck) void this.init();
  };

  async init(): Promise<void> {
    this.#due = Infinity;
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD_MAP)) return;
    const info = await gameApi.gvgApi.getGvgInfo(false);
    if (!this.valid) return;
    this.isCheck = !!info;
    if (!info) return;
    this.#season = info;
    playerData.guild.gvgInfo = info;
    overallEventTarget.emit('HomeEnterUpdate');
    const { isOpen, startDt = 0, endDt = 0 } = info;
    const now = getSecond();
    this.#isRunning = !!isOpen && endDt > now;
    if (isOpen) this.#due = Math.max(endDt, now + 1);
    else this.#due = (startDt > now ? startDt : now + LATE) + DELAY;
  }

  #look = (): void => {
    if (getSecond() < this.#due) return;
    if (this.#isRunning) {
      const data = new GvgData();
      data.gvgInfoData = this.#season;
      greetings.add(Greeting.offer, () => void showFinalRanking(data));
    }
    void this.init();
  };
}

async function showFinalRanking(data: GvgData): Promise<void> {
  // Guilds that have not taken part are refused the map, but not its ranking.
  if (data.gvgInfoData?.isJoin) {
    data.gvgViewData = (await gameApi.gvgApi.openGvgView()) ?? undefined;
    void gameApi.gvgApi.closeGvgView();
  }
  viewManage.open(DRD.viewObject.gvgRankView, view =>
    view.init({ gvgData: data, showGvgServerList: () => void showMapServers() }),
  );
}
