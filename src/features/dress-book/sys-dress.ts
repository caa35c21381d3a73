import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import { type SuitAttrRow, type SuitRow, SuitType } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysDress: SysDress;
  }
}

/** Some suits have no pieces yet. */
const withPieces = (row: SuitRow): SuitRow => (row.packageContent ? row : { ...row, packageContent: [] });

/** The suits of the dress book, and what they bring. */
export class SysDress {
  static readonly byPosition = ['fashionIllustratedRef'] as const;
  readonly dressConf: readonly SuitRow[];
  /** In the order in which equipment names them, from 1 on. */
  readonly #numbered: readonly SuitRow[];
  readonly dressAttr: readonly SuitAttrRow[];
  /** Words for pieces, by their ids. */
  readonly flagDic: ReadonlyMap<number, string>;
  readonly #tools: ReadonlySet<number>;
  readonly #byTab: ReadonlyMap<number, SuitRow[]>;
  readonly #attrBySuit: ReadonlyMap<number, SuitAttrRow[]>;

  constructor({ fashionIllustratedRef, IllustratedRef }: Configuration) {
    this.#numbered = fashionIllustratedRef.map(withPieces);
    // Without gaps.
    this.dressConf = this.#numbered.flat();
    this.dressAttr = IllustratedRef;
    this.#byTab = groupBy(this.dressConf, ({ tab }) => tab);
    this.#attrBySuit = groupBy(this.dressAttr, row => row.book_id);
    const labels = this.dressConf.flatMap(({ packageContent, label = [] }) =>
      packageContent.flatMap((id, i): [number, string][] => (label[i] ? [[id, label[i]]] : [])),
    );
    this.flagDic = new Map(labels);
    const tools = this.dressConf.filter(({ type }) => type === SuitType.items);
    this.#tools = new Set(tools.flatMap(({ packageContent }) => packageContent));
  }

  suitAt(number: number): SuitRow | undefined {
    return this.#numbered[number - 1];
  }

  getDressConfsByViewToggleId(toggle: number): SuitRow[] {
    return this.getDressConfsByType(toggle === 0 ? 1 : 2) ?? [];
  }

  getDressConfsByType(tab: number): SuitRow[] | undefined {
    return this.#byTab.get(tab);
  }

  getAttrInfoByBid(bookId: number): SuitAttrRow[] | undefined {
    return this.#attrBySuit.get(bookId);
  }

  getAttrInfoById(id: number): SuitAttrRow | undefined {
    return this.dressAttr.find(row => row.id === id);
  }

  /** Whether an item that turns into equipment counts as a piece. */
  checkCanSkinTool(itemId: number): boolean {
    return this.#tools.has(itemId);
  }
}
