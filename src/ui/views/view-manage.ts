import { type Bundle, bundleOf, resources } from '#engine/bundles';
import { Component } from '#engine/component';
import { guarded } from '#engine/errors';
import { Camera } from '#engine/field/camera';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { optional, ref } from '#engine/refs';
import { componentName } from '#engine/registry';
import type { ItemChange } from '#messages/records/item-change';
import { CCError } from '#startup/cc-log';
import { overallEventTarget } from '#state/overall-event-target';
import type { RaisedAttr, ViewAt, ViewPath } from '#state/ports';
import { instanceOf } from '#state/prefab-manage';
import type { ItemPair } from '#state/public-def/items';
import { isLeading } from '#state/tables/function-screens';
import { isMarkedForToday } from '#state/utils';
import { floatItem, floatText, showPopup } from '../tips/floating-tips';
import { ShortLoadView } from '../tips/short-load-view';
import { Waiting } from '../tips/waiting';
import { ZdlTips } from '../tips/zdl-tips';
import { Arrivals } from './arrivals';
import { CatScene } from './cat-scene';
import { Errands } from './errands';
import { GuideOverlay, type HomeTimer, ItemsGotTips } from './slots';
import { refreshOpacityOf } from './stack-opacity';
import { ViewLoader } from './view-loader';
import { ViewObject } from './view-object';

type Progress = (done: number, total: number) => void;

/** The view manager of the running scene. */
export let viewManage: ViewManage;

/** Opens views, lays them over each other and finds them again; shows what lies over all of them. */
export class ViewManage extends Component {
  camera = ref(Camera);
  /** The home view, then all that lies over it, the last on top. */
  layer0 = ref(Node);
  /** Over `layer0`: views shown there, and rewards on their flight. */
  layer1 = ref(Node);
  /** Over all views: the standby screen, the dialogue with new players. */
  sysNode = ref(Node);
  /** Over all that plays: what only tells something. */
  tipsNode = ref(Node);
  shortLoadView = ref(ShortLoadView);
  /** The start screen. */
  loadLongView = optional(Component);
  catScene = optional(CatScene);
  guidePrefab = optional(Prefab);
  guideLayer = optional(Node);
  guideMask: GuideOverlay | null = null;
  /** Hides the scene until the home view has set it up and destroys this. */
  maskNode = optional(Node);
  mTips = ref(Prefab);
  itemMTips = ref(Prefab);
  sysTips = ref(Prefab);
  /** The home screen enters its own. */
  homeTime: HomeTimer | null = null;
  /** How many texts have floated over the game. */
  tipsShown = 0;

  readonly #loader = new ViewLoader(this);
  readonly #arrivals = new Arrivals(this);
  readonly errands = new Errands(this);
  #waiting!: Waiting;

  override onLoad(): void {
    viewManage = this;
    this.#waiting = new Waiting(this.shortLoadView);
  }

  override onDestroy(): void {
    this.#loader.freeAll();
  }

  /** Once the code of the features is there: the start screen shows before it. */
  addGuideMask(): void {
    if (!this.guidePrefab || !this.guideLayer) return;
    const node = instanceOf(this.guidePrefab);
    node.active = false;
    this.guideLayer.addChild(node);
    this.guideMask = node.getComponent(GuideOverlay);
  }

  // Opening and closing

  /**
   * Loads a view, lets it be filled and shows it. One that is open already comes to the front. Nothing opens, here and
   * below, when an answer leads there for which the player no longer waits.
   */
  open<Path extends string, View extends ViewAt<Path> = ViewAt<Path>>(
    path: ViewPath<Path>,
    fill?: (view: View) => unknown,
  ): Promise<View | undefined> {
    // What he looks at already may be filled anew: rewards join others.
    const top = this.getTopView();
    const isAtHand = top !== null && this.#loader.isFrom(top, resources, path);
    if (!isAtHand && !this.errands.mayOpen()) return Promise.resolve(undefined);
    const open = this.bringToFront(path, view => !fill || view.canBeRefilled()) as object as View | null;
    if (open) {
      void fill?.(open);
      return Promise.resolve(open);
    }
    return this.shortLoad<Path, View>(path, view => {
      void fill?.(view);
      view.show();
    });
  }

  /** The open view of that path, now over all others; null when none is open that shows the same. */
  bringToFront<View extends ViewObject>(path: string, isSame: (view: View) => boolean): View | null {
    const view = this.#views.findLast(
      (view): view is View => this.#loader.isFrom(view, resources, path) && isSame(view as View),
    );
    if (!view) return null;
    this.pushView(view, view.showLayer);
    this.refreshOpacity();
    overallEventTarget.emit('ViewObjectShow', view.node.name);
    return view;
  }

  /** For callers that show the view themselves. Gives nothing when it can't be loaded, and calls nothing back. */
  shortLoad<Path extends string, View extends ViewAt<Path> = ViewAt<Path>>(
    path: ViewPath<Path>,
    ready: (view: View) => void,
    overlay = true,
  ): Promise<View | undefined> {
    return this.#open(resources, path, ready, overlay);
  }

  /** The same for a view of a game within the game, behind a change of scenes. */
  loadBundle<View extends object = ViewObject>(
    bundle: string,
    path: string,
    ready: (view: View) => void,
  ): void {
    if (!this.errands.mayOpen()) return;
    const covered = new Promise<void>(resolve => {
      if (this.catScene) this.catScene.actionOut(this.layer0, this.camera, resolve);
      else resolve();
    });
    const opened = this.#open(bundleOf(bundle), path, ready, true, covered);
    void opened.then(() => this.valid && this.catScene?.actionIn());
  }

  /** A view that opens within such a game. With `overlay` nothing else can be tapped until it is there. */
  loadWithin<View extends object>(
    bundle: string,
    path: string,
    ready: (view: View) => void,
    overlay = true,
  ): void {
    void this.#open(bundleOf(bundle), path, ready, overlay);
  }

  async #open<View extends object>(
    bundle: Bundle,
    path: string,
    ready: (view: View) => void,
    overlay: boolean,
    covered?: Promise<void>,
  ): Promise<View | undefined> {
    if (!this.errands.mayOpen()) return undefined;
    const isTapped = game.lastTap >= game.frame;
    const isLed = isLeading;
    const arrived = this.#arrivals.begin();
    if (overlay) this.viewComing();
    const [loaded] = await Promise.all([this.#loader.load(bundle, path), covered]);
    if (!this.valid) return undefined;
    // A player who is led from a screen to the same screen finds it once. The old view ends first: both may be in the
    // same room.
    if (loaded && isLed) {
      for (const view of this.#views) {
        if (view !== loaded && this.#loader.isFrom(view, bundle, path)) view.close();
      }
    }
    const end = () => {
      arrived();
      if (overlay) this.viewCame();
    };
    if (!loaded) {
      end();
      if (overlay) this.showTips('载入失败,请重试!');
      return undefined;
    }
    // What it asks for now, and when it starts in the next frame, is what the player has tapped for.
    if (isTapped) game.lastTap = game.frame + 1;
    const view = loaded as object as View;
    const fill = () => guarded(`opening of ${path}`, ready, view);
    // Without an overlay, taps would reach what the player can't see. The home screen comes under the start screen.
    const isAtOnce = !overlay || loaded.node.parent || this.#views.length === 0;
    const seen = Promise.resolve(isAtOnce ? fill() : this.#arrivals.bringOut(loaded, fill)).then(end);
    // Scenes change back once there is something to be seen.
    if (covered) await seen;
    return view;
  }

  /** What lies under a view that fills the screen isn't drawn. */
  refreshOpacity(): void {
    refreshOpacityOf([...this.layer0.children, ...this.sysNode.children]);
  }

  /** For views that place themselves. False when there is no place for this one. */
  pushView(view: ViewObject, layer: number): boolean {
    const parent = [this.layer0, this.layer1][layer];
    if (!parent || parent.ending || view.node.ending) return false;
    parent.addChild(view.node);
    return true;
  }

  /** All but the home view. */
  closeAllView(): void {
    const [home] = this.#views;
    if (home) this.closeAbove(home);
  }

  /** All that lies over a view. */
  closeAbove(lowest: ViewObject): void {
    const place = this.#views.indexOf(lowest);
    if (place < 0) return;
    // Closing one brings back what it covered.
    const done = new Set(this.#views.slice(0, place + 1));
    const next = () => this.#views.findLast(view => !done.has(view));
    for (let view = next(); view; view = next()) {
      done.add(view);
      view.close();
    }
  }

  /** Frees what is kept for another opening. */
  removeAllViewObjects(): void {
    this.#loader.freeKept();
  }

  /** The state has come anew: no view may go on showing what is no longer so. */
  refreshViews(open: readonly ViewObject[] = this.#views): void {
    const views = new Set<ViewObject>();
    for (const shown of open) {
      // Also those that come back when this one closes, and the pages in each.
      for (let view: ViewObject | null = shown; view?.valid && !views.has(view); view = view.prev) {
        for (const part of view.node.getComponentsInChildren(ViewObject)) views.add(part);
      }
    }
    for (const view of views) {
      if (view.valid && view.life.loaded) guarded(`refresh of ${view.node.name}`, () => view.refresh?.());
    }
  }

  /** The open views, with their names. */
  get names(): ReadonlyMap<ViewObject, string> {
    return new Map(this.#views.map(view => [view, view.node.name]));
  }

  /** A view that has been closed and opened anew since then still shows how things were before an answer. */
  refreshReopened(before: ReadonlyMap<ViewObject, string>): void {
    const open = this.#views;
    const closed = new Set([...before].filter(([view]) => !open.includes(view)).map(([, name]) => name));
    this.refreshViews(open.filter(view => !before.has(view) && closed.has(view.node.name)));
  }

  // Finding

  /** By what its `getViewName` answers, or by its class. */
  getViewByName<View extends object = ViewObject>(name: string): View | null {
    const isWanted = (view: ViewObject) => view.getViewName() === name || componentName(view) === name;
    const view: object | undefined = this.#views.findLast(isWanted);
    return (view as View | undefined) ?? null;
  }

  getTopView(): ViewObject | null {
    return this.#views.at(-1) ?? null;
  }

  /** Nothing covers the view, or the one of which it is a page. */
  isOnTop({ node }: Pick<ViewObject, 'node'>): boolean {
    const top = this.getTopView()?.node;
    for (let around: Node | null = node; around; around = around.parent) if (around === top) return true;
    return false;
  }

  getViewCount(): number {
    return viewsOn(this.layer0).length;
  }

  getHomeTime(): HomeTimer | null {
    return this.homeTime;
  }

  get #views(): ViewObject[] {
    return [...viewsOn(this.layer0), ...viewsOn(this.layer1)];
  }

  /** For a view that leads to another screen and then closes: it stays until that screen can be seen. */
  whenAllSeen(then: () => void): void {
    void this.#arrivals.whenSeen(then);
  }

  // Waiting

  /** A view is on its way, and keeps taps from what lies underneath. */
  get isViewComing(): boolean {
    return this.#waiting.isViewComing;
  }

  /** Keeps taps from what lies underneath until as many views have come. */
  viewComing(): void {
    this.#waiting.viewComing();
  }

  viewCame(): void {
    this.#waiting.viewCame();
  }

  startShortLoad(caption = ''): void {
    this.#waiting.start(caption);
  }

  netLoad(): void {
    this.#waiting.startRequest();
  }

  endShortLoad(): void {
    this.#waiting.end();
  }

  startLongLoad(): void {
    if (this.loadLongView) this.loadLongView.node.active = true;
  }

  endLongLoad(): void {
    if (this.loadLongView) this.loadLongView.node.active = false;
  }

  async longLoad(
    paths: readonly string[],
    progress: Progress,
    done: (prefabs: Prefab[]) => void,
  ): Promise<void> {
    const assets = await resources.loadAll('prefab', paths, progress);
    if (assets instanceof Error) CCError('resources:', assets);
    else done(assets);
  }

  /** Ends in one of the two callbacks. */
  async bundleLoadProgress(
    bundle: string,
    path: string,
    progress: Progress,
    done: (prefab: Prefab) => void,
    fail: (error: Error) => void,
  ): Promise<void> {
    const prefab = await bundleOf(bundle).load('prefab', path, progress);
    if (prefab instanceof Error) fail(prefab);
    else done(prefab);
  }

  // System layer

  setSysNodeParent(node: Node): void {
    this.sysNode.addChild(node);
  }

  removeSysNode(): void {
    this.sysNode.destroyAllChildren();
  }

  // Tips

  /** `about` is what the player shall look for: the text leaves it in sight. */
  showTips(text: string, about?: Node): void {
    this.tipsShown++;
    floatText(this.tipsNode, this.mTips, text, about);
  }

  showItemTweenTips(item: ItemPair): void {
    floatItem(this.tipsNode, this.itemMTips, item);
  }

  /**
   * The player may have asked for none of these until tomorrow. Most come from the home screen, also while he reads
   * something else.
   */
  showItemTips(entries: readonly ItemChange[], view: ViewObject | null = this.#views[0] ?? null): void {
    if (isMarkedForToday('items_tips')) return;
    void showPopup(this.tipsNode, 'view/sys/sys_clayjar_gettips', ItemsGotTips, popup => {
      popup.view = view;
      popup.showMsg(entries);
    });
  }

  showTips1(
    oldScore: number,
    newScore: number,
    change: string,
    isRising: boolean,
    raised: readonly RaisedAttr[],
  ): void {
    void showPopup(this.tipsNode, 'view/sys/zdlChange', ZdlTips, tip => {
      tip.isOverView = this.getViewCount() > 1;
      tip.isAtFoot = !!this.getTopView()?.hasFreeFoot;
      tip.guide = this.guideMask;
      tip.showMsg(oldScore, newScore, change, isRising, raised);
    });
  }

  // Advertisements of views

  closeAllAd(): void {
    for (const view of this.#views) view.hideAd();
  }

  /** Only those of the view on top show. */
  flushAd(): void {
    const views = this.#views;
    for (const view of views) {
      if (view === views.at(-1)) view.showAd();
      else view.hideAd();
    }
  }
}

function viewsOn(layer: Node): ViewObject[] {
  return layer.children.flatMap(node => node.getComponent(ViewObject) ?? []);
}
