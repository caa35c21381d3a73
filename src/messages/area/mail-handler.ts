import { list, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '../records/item-change';
import { Mail } from '../records/mail';

export const mailHandler = handler('area.mailHandler', {
  // `rewards` have been granted already: of mails for which the box had no room left.
  getMailList: route({}, { list: list(1, Mail), rewards: list(2, ItemChange) }),
  readMail: route({ mailId: uint32(1) }),
  // `idList` is the JSON text of a list of mail ids.
  getMailReward: route({ idList: string(1) }, { rewards: list(1, ItemChange) }),
  delMail: route(),
  onKeyRead: route({}, { readIds: list(1, uint32) }),
});
