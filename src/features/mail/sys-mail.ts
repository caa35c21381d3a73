import type { Configuration } from '#state/tables/configuration';
import type { MailRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysMail: SysMail;
  }
}

/** The texts of mails and of notices in the chat. */
export class SysMail {
  readonly mailRef: readonly MailRow[];

  constructor({ mailRef }: Configuration) {
    this.mailRef = mailRef;
  }

  getMailCfgById(refId: number): MailRow | undefined {
    return this.mailRef.find(row => row.refId === refId);
  }
}
