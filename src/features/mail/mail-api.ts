import { GameRoute } from '#messages/game-route';
import { gameApi, type ResultOf } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    mailApi: MailApi;
  }
}

export class MailApi {
  getMailList(callback: (result: ResultOf<'area.mailHandler.getMailList'>) => void): void {
    gameApi.request(GameRoute.area_mailHandler_getMailList, {}, callback);
  }

  readMail(mailId: number, callback: (result: ResultOf<'area.mailHandler.readMail'>) => void): void {
    gameApi.request(GameRoute.area_mailHandler_readMail, { mailId }, callback);
  }

  /** `idList` is the JSON text of a list of mail ids. */
  getMailReward(
    idList: string,
    callback: (result: ResultOf<'area.mailHandler.getMailReward'>) => void,
  ): void {
    gameApi.request(GameRoute.area_mailHandler_getMailReward, { idList }, callback);
  }

  /** Deletes what has been read; the server keeps mails with rewards in them. */
  delReadMail(callback: (result: ResultOf<'area.mailHandler.delMail'>) => void): void {
    gameApi.request(GameRoute.area_mailHandler_delMail, {}, callback);
  }
}
