// Letters with rewards. On the screen: 信件.

import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { MailApi } from './mail-api';
import { SysMail } from './sys-mail';

declare module '#state/event-payloads' {
  interface EventPayloads {
    /** Mails with these ids have another status, and another place in the order. */
    ChangeMailState: [ids: readonly number[], status: number, sort: number];
    /** The mailbox may no longer be as the client knows it. */
    MailsReturned: [];
  }
}

export default feature({
  tables: { sysMail: SysMail },
  requests: { mailApi: MailApi },
  returned: () => overallEventTarget.emit('MailsReturned'),
});
