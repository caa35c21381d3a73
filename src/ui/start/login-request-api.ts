import { GameRoute } from '#messages/game-route';
import { CCError, CCLog } from '#startup/cc-log';
import { askOnce, gameApi } from '#startup/game-api';
import { activityKind, secondsLeftIn } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';
import { FetchesAtHome, findFetch, type Key } from '#state/slots/at-home';

declare module '#startup/game-api' {
  interface GameApi {
    loginRequestApi: LoginRequestApi;
  }
}

export class LoginRequestApi {
  #fetches: FetchesAtHome | undefined;

  /**
   * What the buttons and red points of the home screen have to know, fetched in one go once that screen stands. It
   * reaches its end, whatever the server answers.
   */
  request(): Promise<void> {
    this.#fetches = new FetchesAtHome();
    return this.requestOpened();
  }

  /** The same for functions that have opened since then. */
  async requestOpened(): Promise<void> {
    const player = playerData;
    for (const fetch of this.#fetches?.ofOpened() ?? []) {
      // A restart has begun: the next home screen asks for itself.
      if (player !== playerData || player.isRestarting) return;
      await attempt(fetch);
    }
  }

  // Parts of the same, to be asked for again. Nothing that is closed or over is asked for, and a failure is only logged.

  requestInviteMsg = () => again('invitations');
  requestCardMsg = () => again('cards');
  requestPratice = () => again(Functions.PRACTICE);
  requestNotice = () => again('notices');
  requestDailyDealInfo = () => again(Functions.DAILY_DEAL, Functions.SECOND_DAILY_DEAL);
  requestThousandMsg = () => askKind(ACTIVITY_MODE_TYPE.THOUSANDLOTTERY);
  requestActivitySailMsg = () => askKind(ACTIVITY_MODE_TYPE.ROLE_SPRINT);
  requestRankPromteMsg = () => void askKind(ACTIVITY_MODE_TYPE.RANK);
  sendRankPromoteMsg = (actId: number) => askActivity(actId);

  // Payments on several days, for the features that reward them

  monthSignInfo() {
    return logged('monthSignInfo', gameApi.ask(GameRoute.connector_sevenSignHandler_monthSignInfo, {}));
  }

  /** Signs in for today. */
  monthSign = askOnce(GameRoute.connector_sevenSignHandler_monthSign);

  getContinuousPay() {
    return logged('continuousPay', gameApi.ask(GameRoute.connector_playerHandler_getRechargeInfo, {}));
  }

  /** Claims the reward of a day. */
  continuousPay = askOnce(GameRoute.connector_playerHandler_getRechargeReward, 'day');
}

async function attempt(fetch: (() => unknown) | undefined): Promise<void> {
  try {
    await fetch?.();
  } catch (error) {
    CCError('loginRequestApi:', error);
  }
}

const again = (...keys: Key[]): Promise<void> => attempt(findFetch(...keys));

/** What the server keeps of the player in an activity. */
function askActivity(actId: number): Promise<void> {
  const activity = playerData.activityData.activityMap.get(actId);
  return attempt(() => activity && activityKind(activity.actType)?.begin?.(activity));
}

/** The same for all of one kind that run. */
async function askKind(kind: ACTIVITY_MODE_TYPE): Promise<void> {
  const activities = [...playerData.activityData.activityMap.values()];
  const running = activities.filter(({ actId, actType }) => actType === kind && secondsLeftIn(actId) > 0);
  await Promise.all(running.map(({ actId }) => askActivity(actId)));
}

async function logged<Reply>(name: string, answer: Promise<Reply>): Promise<Reply> {
  const reply = await answer;
  if (reply) CCLog(name, reply);
  return reply;
}
