import { GameRoute } from '#messages/game-route';
import { requestOnce, requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    mailApi: MailApi;
  }
}

export class MailApi {
  getMailList = requestTo(GameRoute.area_mailHandler_getMailList);
  readMail = requestTo(GameRoute.area_mailHandler_readMail, 'mailId');
  /** `idList` is the JSON text of a list of mail ids. */
  getMailReward = requestOnce(GameRoute.area_mailHandler_getMailReward, 'idList');
  /** Deletes what has been read; the server keeps mails with rewards in them. */
  delReadMail = requestTo(GameRoute.area_mailHandler_delMail);
}
