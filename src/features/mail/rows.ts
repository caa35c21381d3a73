import type { ItemPair } from '#state/public-def/items';

/** `content` has numbered places such as `#{1}`. Notices in the chat use these texts too. */
export interface MailRow {
  refId: number;
  title: string;
  content: string;
  /** What every mail with this text brings. */
  rewards?: readonly ItemPair[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    mailRef: MailRow[];
  }
}
