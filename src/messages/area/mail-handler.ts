import { string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const mailHandler = handler('area.mailHandler', {
  getMailList: route(),
  readMail: route({ mailId: uint32(1) }),
  // `idList` is the JSON text of a list of mail ids.
  getMailReward: route({ idList: string(1) }),
  delMail: route(),
  onKeyRead: route(),
});
