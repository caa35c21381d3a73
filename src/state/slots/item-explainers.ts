import { Slot } from './slot';

/** An item as a cell shows it. */
export interface ExplainedItem {
  itemId: number;
  /** The one piece that the cell stands for, where such items differ from each other. */
  holyData?: unknown;
}

type Explainer = (item: ExplainedItem) => void;

/** Features open windows of their own for items about which there is more to say than a text, by their `ItemType`. */
export const explainers = new Slot<Explainer>();

export const explainerOf = (type: number | undefined): Explainer | undefined => explainers.get(type ?? 0);
