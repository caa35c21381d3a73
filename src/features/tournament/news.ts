/*
 * Greets the player with a small window when the tournament has reached a stage he hasn't been
 * told of, and notes that he has been told. offerNews queues the greeting, show opens the window
 * when its turn comes, and noteTold records the status locally and on the server. noteSeen records
 * the same without a window.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { Greeting, greetings } from '#ui/home/greetings';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { OccPVPViewStatus } from './kinds';

const { None, SignUp, Guess, Fight, Result } = OccPVPViewStatus;

/**
 * None has no entry, as nothing is shown for it.
 */
const texts: Readonly<Record<number, { title: string; text: string; go: string }>> = {
  [SignUp]: { title: '报名开始', text: '职业赛今晚7点开战，快来报名吧！', go: '去报名' },
  [Guess]: { title: '竞猜开始', text: '跨服职业赛今晚7点开战，猜猜谁是冠军？', go: '去竞猜' },
  [Fight]: { title: '比赛进行中', text: '冠军之争已经打响，快来观战！', go: '去观战' },
  [Result]: { title: '比赛结束', text: '本届冠军已经产生，快来看看是谁！', go: '去看看' },
};

/** Tells the player what has begun, once for each. The server keeps what he has been told. */
export function offerNews(): void {
  // The detector calls this at each check of an open entrance, so it must cost nothing when there
  // is no news.
  if (playerData.occupationPVPData.getCurViewStatus() !== None) greetings.add(Greeting.round, show);
}

function show(): void {
  const { occupationPVPData: data } = playerData;
  // It may have waited until something else is on.
  const status = data.getCurViewStatus();
  // The news may have been noted as seen while the greeting waited.
  if (status === None) return;
  viewManage.open('view/tournament/news', view => view.setData(status));
  noteTold(status);
}

/** Who has been there needs no telling. */
export function noteSeen(): void {
  const status = playerData.occupationPVPData.getCurViewStatus();
  if (status !== None) noteTold(status);
}

function noteTold(status: OccPVPViewStatus): void {
  const { occupationPVPData: data } = playerData;
  // Written before the server answers, so that checks in the meantime already find the new status.
  if (data.pvpInfo) data.pvpInfo.viewStatus = status;
  void gameApi.occupationPVPApi.reqAssistAreaOccPvPUpdateViewStatus(status).then(({ code }) => {
    // Otherwise he is told again at his next visit.
    if (code !== MsgCode.OK && code !== MsgCode.TIME_OUT) void data.getPVPInfo();
  });
}

export class TournamentNewsView extends ViewObject {
  title = ref(Label);
  txtTips = ref(Label);
  txtGo = ref(Label);

  setData(status: OccPVPViewStatus): void {
    // A status without texts leaves the labels empty instead of failing.
    const { title = '', text = '', go = '' } = texts[status] ?? {};
    this.title.text = title;
    this.txtTips.text = text;
    this.txtGo.text = go;
  }

  onclickGo(): void {
    this.close();
    // Asked at the click, not when the window opened, so the way leads to the contest that has its
    // turn now.
    const isCross = playerData.occupationPVPData.isCrossNow();
    sysData.sysFuncOpen.goHome(isCross ? Functions.CROSS_TOURNAMENT : Functions.TOURNAMENT);
  }
}
