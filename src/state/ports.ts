import type { Node } from '#engine/node';
import type { Overlays } from '#startup/connection/ports';
import type { ListedView } from './drd';

/** As much of a view as its openers need; each adds what it calls. */
export interface OpenedView {
  readonly node: Node;
  show(): void;
  close(): void;
}

/** By their paths in the resource bundle, the classes of all views. The build writes it: `view-classes.d.ts`. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the build
export interface ViewClasses {}

/** Refuses what names no view, and says why. Paths that come from tables are only known while the game runs. */
export type ViewPath<Path extends string> = string extends Path
  ? Path
  : Path extends keyof ViewClasses | ListedView
    ? Path
    : `No view lies at ${Path}. Is it new? Then run: node tools/view-classes.mjs`;

/** The class of the view there. For a path that is only known while the game runs, openers say what they expect. */
export type ViewAt<Path> = Path extends keyof ViewClasses ? ViewClasses[Path] : OpenedView;

export interface RaisedAttr {
  attrId: number;
  newVal: number;
  oldVal: number;
}

/** The view manager, as far as this folder calls it. */
export interface ViewManage extends Overlays {
  /** Loads a view, lets it be filled and shows it. */
  open<Path extends string, View extends ViewAt<Path> = ViewAt<Path>>(
    path: ViewPath<Path>,
    fill?: (view: View) => unknown,
  ): void;
  /** For callers that show the view themselves. Never calls back when it cannot be loaded. */
  shortLoad<Path extends string, View extends ViewAt<Path> = ViewAt<Path>>(
    path: ViewPath<Path>,
    loaded: (view: View) => void,
    overlay?: boolean,
  ): void;
  /** The same for a view of another bundle than the main one. */
  loadBundle<View extends OpenedView>(bundle: string, path: string, loaded: (view: View) => void): void;
  /** What opens because of answers for which the player no longer waits. */
  readonly errands: {
    /** False for what would now open over something else. */
    mayOpen(): boolean;
    /** For what he has to see wherever he is. */
    insist(show: () => void): void;
  };
  /** Runs once the player sees all views that are on their way. */
  whenAllSeen(then: () => void): void;
  getViewByName(name: string): OpenedView | null;
  getViewCount(): number;
  closeAllView(): void;
  showTips(text: string): void;
  /** The tip of a changed fight score. */
  showTips1(
    oldScore: number,
    newScore: number,
    change: string,
    isRising: boolean,
    raised: RaisedAttr[],
  ): void;
}

/** What this folder asks of the platform and of the floors above; `client.ts` hands it in before the start-up. */
export interface Ports {
  /** Of the client; names the configuration that goes with it. */
  readonly gameVersion: string;
  /** The view manager of the running scene. */
  readonly viewManage: ViewManage;
  /** Ends the running scene and builds the main scene anew. Resolves before its first frame, false when it failed. */
  loadMainScene(): Promise<boolean>;
}

export let ports: Ports;

export function usePorts(next: Ports): void {
  ports = next;
}
