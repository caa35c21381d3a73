/*
 * Goes from SDK set-up through login and server list to the socket as a chain of callbacks, in
 * which login and list must each answer OK before the next step. If no area fits, the chain ends
 * without a connection. The button handlers each send one request through `tell`, which logs a
 * refusal and an exception alike.
 */
import { Component } from '#engine/component';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { HttpCode } from '#startup/web-server/enums';
import type { Area, AreaList } from '#state/player-data';
import { findAreaData, readAreaList, withPort } from '#ui/start/areas';
import { viewManage } from '#ui/views/view-manage';

/** Sends; a route without a message throws before anything is sent. */
async function tell(failure: string, send: () => Promise<{ code: number; msg?: string }>): Promise<void> {
  try {
    const { code, msg } = await send();
    if (code !== MsgCode.OK) CCError(failure, msg);
  } catch (error) {
    CCError(failure, error);
  }
}

/** Logs in and connects without the rest of the game; then its buttons send single requests. */
export class NetTest extends Component {
  viewManage = viewManage;

  override start(): void {
    cvSdk.init(this.viewManage);
    this.login();
  }

  login(): void {
    cvSdk.login(({ code }) => {
      // The component may be gone by the time the answer comes, so `valid` is asked here and again
      // after the server list.
      if (code === HttpCode.OK && this.valid) this.getServerList();
    });
  }

  getServerList(): void {
    cvSdk.getServerList(({ code, data }) => {
      if (code !== HttpCode.OK || !this.valid) return;
      const list = readAreaList(data ?? {});
      const area = this.findRecommend(list);
      if (area) this.initWebSocket(withPort(area, list));
    });
  }

  /** Where the player was last, or where new players go. */
  findRecommend({ roles, areas, recommend }: AreaList): Area | undefined {
    // `toSorted` makes a new array, so the list of the caller keeps its order. The latest time
    // comes first; without roles `last` is undefined and `recommend` decides.
    const [last] = roles.toSorted((a, b) => b.time - a.time);
    return this.findAreaData(last?.serverId ?? recommend, areas);
  }

  findAreaData(serverId: number | string, areas: readonly Area[]): Area | undefined {
    return findAreaData(Number(serverId), areas);
  }

  initWebSocket(area: Area): void {
    gameApi.viewManage = this.viewManage;
    gameApi.init(area, () => {});
  }

  onclickLogin(): Promise<void> {
    // `loginGame` answers through a callback, so a promise is put around it for `tell` to await.
    return tell('登陆失败:', () => new Promise(resolve => gameApi.loginGame(resolve)));
  }

  onclickOpenBox(): Promise<void> {
    return tell('onclickOpenBox失败:', () => gameApi.boxApi.openBox(1));
  }

  onclickDress(): Promise<void> {
    return tell('onclickDress:', () => gameApi.boxApi.dress(1));
  }

  onclickSell(): Promise<void> {
    return tell('onclickSell:', () => gameApi.boxApi.sell('[1]'));
  }

  onclickSetBox(): Promise<void> {
    return tell('onclickSetBox:', () => gameApi.boxApi.setBox(1, 10));
  }
}
