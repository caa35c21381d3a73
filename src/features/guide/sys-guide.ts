/*
 * Holds the guide tables and looks up their rows by id. The constructor turns descriptions and
 * highlights into maps, while the chat lines stay a list that is searched on each call. An unknown
 * id gives undefined in all three lookups, and so does a missing table.
 */
import type { Configuration } from '#state/tables/configuration';

interface DescriptionRow {
  id: number;
  text: string;
}

interface HighlightRow {
  id: number;
  /** Picture of the frame around the place. */
  frame: string;
}

/** A line of the dialogue with new players. */
interface ChatRow {
  id: number;
  text: string;
  /** 0 ends the dialogue. */
  nextId?: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    guideDescRef: DescriptionRow[];
    guideHighLightRef: HighlightRow[];
    guideChatRef: ChatRow[];
  }
}

/**
 * Merges a type into SysData and creates nothing at run time.
 */
declare module '#state/sys-data' {
  interface SysData {
    sysGuide: SysGuide;
  }
}

/**
 * Empty entries are dropped and a missing table gives an empty map. Of two rows with the same id
 * the later one stays, whereas getGuideChatCfg finds the earlier one.
 */
const byId = <Row extends { id: number }>(rows: readonly Row[] = []): ReadonlyMap<number, Row> =>
  new Map(rows.filter(Boolean).map(row => [row.id, row]));

export class SysGuide {
  readonly guideDesDic: ReadonlyMap<number, DescriptionRow>;
  readonly guideShowRectDic: ReadonlyMap<number, HighlightRow>;
  readonly guideChatRef: readonly ChatRow[] | undefined;

  constructor({ guideDescRef, guideHighLightRef, guideChatRef }: Configuration) {
    this.guideDesDic = byId(guideDescRef);
    this.guideShowRectDic = byId(guideHighLightRef);
    this.guideChatRef = guideChatRef;
  }

  getDesInfo(id: number): DescriptionRow | undefined {
    return this.guideDesDic.get(id);
  }

  getRectInfo(id: number): HighlightRow | undefined {
    return this.guideShowRectDic.get(id);
  }

  getGuideChatCfg(id: number): ChatRow | undefined {
    return this.guideChatRef?.find(row => row.id === id);
  }
}
