import { Component } from '#engine/component';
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

/** Seconds: seasons that begin sooner are awaited, and asked for with some delay. */
const SOON = 36_000;
const DELAY = 10;
/** From one question to the next for a season that should have begun. */
const LATE = 3600;

/** Knows while the home screen stands whether a season runs, and shows its ranking when it ends. */
export class GvgEntance extends Component {
  /** The server has told of a season. */
  isCheck = false;
  #askedAt = 0;

  override start(): void {
    overallEventTarget.on('BackHome', this.backHome, this);
    void this.init();
  }

  backHome = (): void => {
    if (!this.isCheck) void this.init();
  };

  async init(): Promise<void> {
    this.unschedule(this.#askAgain);
    this.unschedule(this.#end);
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD_MAP)) return;
    this.#askedAt = getSecond();
    const info = await gameApi.gvgApi.getGvgInfo(false);
    if (!info || !this.valid) return;
    this.isCheck = true;
    playerData.guild.gvgInfo = info;
    overallEventTarget.emit('HomeEnterUpdate');
    const { isOpen, startDt = 0, endDt = 0 } = info;
    const left = (isOpen ? endDt : startDt) - this.#askedAt;
    if (isOpen) this.scheduleOnce(this.#end, Math.max(1, left));
    else if (left < SOON) this.scheduleOnce(this.#askAgain, (left > 0 ? left : LATE) + DELAY);
  }

  #askAgain = (): void => void this.init();

  #end = (): void => {
    const { gvgInfo } = playerData.guild;
    // The device may have slept.
    if ((gvgInfo?.endDt ?? 0) > getSecond() || !gvgInfo?.isJoin) {
      void this.init();
      return;
    }
    const data = new GvgData();
    data.gvgInfoData = gvgInfo;
    greetings.add(Greeting.offer, () => void showFinalRanking(data));
    void this.init();
  };
}

async function showFinalRanking(data: GvgData): Promise<void> {
  data.gvgViewData = (await gameApi.gvgApi.openGvgView()) ?? undefined;
  void gameApi.gvgApi.closeGvgView();
  viewManage.open(DRD.viewObject.gvgRankView, view =>
    view.init({ gvgData: data, showGvgServerList: () => void showMapServers() }),
  );
}
