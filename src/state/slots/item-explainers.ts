import { slot } from './slot';

/** An item as a cell shows it. */
export interface ExplainedItem {
  itemId: number;
  /** The one piece that the cell stands for, where such items differ from each other. */
  holyData?: unknown;
}

type Explainer = (item: ExplainedItem) => void;

const explainers = slot<Explainer>();

/** Features open windows of their own for items about which there is more to say than a text, by their `ItemType`. */
export function addExplainers(added: Readonly<Record<number, Explainer>>): void {
  for (const [type, explain] of Object.entries(added)) explainers.set(Number(type), explain);
}

export const explainerOf = (type: number | undefined): Explainer | undefined => explainers.get(type ?? 0);
