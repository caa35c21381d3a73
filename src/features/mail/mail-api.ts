import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    mailApi: MailApi;
  }
}

export class MailApi {
  getMailList(callback?: Callback<'area.mailHandler.getMailList'>) {
    return gameApi.request(GameRoute.area_mailHandler_getMailList, {}, callback);
  }

  readMail(mailId: number, callback?: Callback<'area.mailHandler.readMail'>) {
    return gameApi.request(GameRoute.area_mailHandler_readMail, { mailId }, callback);
  }

  /** `idList` is the JSON text of a list of mail ids. */
  getMailReward(idList: string, callback?: Callback<'area.mailHandler.getMailReward'>) {
    return gameApi.request(GameRoute.area_mailHandler_getMailReward, { idList }, callback);
  }

  /** Deletes what has been read; the server keeps mails with rewards in them. */
  delReadMail(callback?: Callback<'area.mailHandler.delMail'>) {
    return gameApi.request(GameRoute.area_mailHandler_delMail, {}, callback);
  }
}
