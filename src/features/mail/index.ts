// Letters with rewards. On the screen: 信件.

import { feature } from '#state/feature';
import { MailApi } from './mail-api';
import { SysMail } from './sys-mail';

declare module '#state/event-payloads' {
  interface EventPayloads {
    /** Mails with these ids have another status, and another place in the order. */
    ChangeMailState: [ids: readonly number[], status: number, sort: number];
  }
}

export default feature({
  tables: { sysMail: SysMail },
  requests: { mailApi: MailApi },
});
