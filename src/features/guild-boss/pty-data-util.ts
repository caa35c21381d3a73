import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { CCError, CCLog } from '#startup/cc-log';
import { gameApi, replyOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { ClashSimulation, type ClashState } from './simulation';

const ENTER = GameRoute.area_guildChallengeHandler_onEnter;

/** One fight of the guild against its boss: the server tells how it began, and all else is worked out here. */
export class PtyDataUtil {
  data: ReplyOf<'area.guildChallengeHandler.onEnter'> | undefined;
  /** The player's own hero has fallen. */
  _isDie = false;
  #simulation: ClashSimulation | undefined;

  /** False when the server does not tell; the next call asks again. */
  async getData(): Promise<boolean> {
    if (this.data) return true;
    this.data = replyOf(await gameApi.request(ENTER, {}));
    if (this.data) CCLog('获取战场数据成功:', JSON.stringify(this.data));
    else CCError(`获取战场数据失败:${ENTER}`);
    return this.data !== undefined;
  }

  /** As the fight stands now. Needs the data. */
  calculate(): ClashState {
    const { fightStart = 0, list = [] } = this.data!;
    this.#simulation ??= new ClashSimulation(list, sysData.sysGuild.guildConquersRefs);
    const state = this.#simulation.runTo(getSecond() - fightStart);
    const own = state.sims.find(({ player }) => player.uid === playerData.getPlayerId());
    if (own && own.hp <= 0) this._isDie = true;
    return { ...state, sims: [...state.sims] };
  }

  async isDie(): Promise<boolean> {
    if (!this._isDie && (await this.getData())) this.calculate();
    return this._isDie;
  }
}
