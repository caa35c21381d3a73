/*
 * Indexes the rows of `openCopyChat` by id once, so that a lookup needs no search; an unknown id
 * gives undefined.
 */
import type { Configuration } from '#state/tables/configuration';

declare module '#state/sys-data' {
  interface SysData {
    sysOpenCopy: SysOpenCopy;
  }
}

declare module '#state/tables/configuration' {
  interface Configuration {
    openCopyChat?: readonly CopyChatRow[];
  }
}

interface CopyChatRow {
  id: number;
}

/** What is said in the chat of copies that have opened. */
export class SysOpenCopy {
  readonly #rows: ReadonlyMap<number, CopyChatRow>;

  /**
   * Without the table the map is empty. Of rows with the same id, the last one counts.
   */
  constructor({ openCopyChat = [] }: Partial<Configuration>) {
    this.#rows = new Map(openCopyChat.map(row => [row.id, row]));
  }

  getCopyChatById(id: number): CopyChatRow | undefined {
    return this.#rows.get(id);
  }
}
