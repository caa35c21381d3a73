/** A prefab as the build writes it. Nodes are numbered in tree order, parents first, from 0. */
export interface PrefabData {
  name: string;
  root: NodeData;
}

/** Left out is what has its usual value. */
export interface NodeData {
  name: string;
  active?: false;
  /** x, y and, where it is not 0, z. */
  at?: number[];
  /** One factor for both directions, or two. */
  scale?: number | [number, number];
  angle?: number;
  turn?: number;
  flat?: true;
  size?: [number, number];
  anchor?: [number, number];
  opacity?: number;
  layer?: number;
  priority?: number;
  childOrder?: 'priority' | 'depth';
  components?: ComponentData[];
  children?: NodeData[];
}

export interface ComponentData {
  type: string;
  /** Set on the component as they are. */
  props?: Record<string, unknown>;
  /** What its text may look like once code has filled it in; see `showExamples`. */
  example?: string;
  refs?: Record<string, RefData | RefData[]>;
  assets?: Record<string, AssetRef | AssetRef[]>;
  clicks?: Record<string, ClickData[]>;
}

/** The number of a node, and that of the component in its list when one is meant. */
export type RefData = [node: number] | [node: number, component: number];

export interface AssetRef {
  kind: AssetKind;
  path: string;
  /** Absent: the bundle of the prefab itself. */
  bundle?: string;
}

export type AssetKind = 'frame' | 'prefab' | 'audio' | 'json' | 'spine' | 'model' | 'map';

/** Calls `method` of the component registered as `component` on the node, with `data`. */
export interface ClickData {
  node: number;
  component: string;
  method: string;
  data?: string;
}
