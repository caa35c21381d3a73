/*
 * Shows one page of the hero at a time behind a row of toggles and keeps the dot on each toggle
 * current. Tab clicks and outside callers both arrive at showPagebyIndex, which asks hero-pages
 * whether the page is open. The page shown is remembered, so a refusal can fall back to it.
 */
import { SpriteFrame } from '#engine/asset';
import { refs } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import { watchDots } from '#state/dots';
import { showDot } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { isLedToTalents } from '../talent/talent';
import { HeroPage, isPageOpen, pageDot } from './hero-pages';
import { RoleModuleView } from './role-module-view';

/** The hero's own growth, page by page. */
export class HeroView extends FullScreenView {
  tabs = refs(Toggle);
  /** Behind the trees, and behind the altar. */
  scenery = refs(SpriteFrame);
  #shown: HeroPage = HeroPage.career;

  override onLoad(): void {
    for (const page of this.node.getComponentsInChildren(RoleModuleView)) page.petView = this;
    watchDots(this, this.#updateDots);
  }

  override onEnable(): void {
    this.#updateDots();
  }

  override start(): void {
    // Talents take over only from the default page; another page chosen before this runs is kept.
    const isLed = this.#shown === HeroPage.career && isLedToTalents();
    this.#show(isLed && isPageOpen(HeroPage.talent) ? HeroPage.talent : this.#shown);
  }

  /** Whether the player can go there; otherwise he is told why not. */
  showPagebyIndex(page: HeroPage): boolean {
    const canGo = isPageOpen(page, true);
    // A refusal shows the old page again, which puts the check back on its tab.
    this.#show(canGo ? page : this.#shown);
    return canGo;
  }

  onClickTab(_event: unknown, page: string): void {
    this.showPagebyIndex(Number(page) as HeroPage);
  }

  #show(page: HeroPage): void {
    this.#shown = page;
    this.tabs[page]!.checked = true;
    // Awaken takes scenery 1, the pages 0 to 2 take scenery 0.
    const frame = this.scenery[page === HeroPage.awaken ? 1 : 0] ?? null;
    for (const sprite of this.node.find('scenery')?.getComponentsInChildren(Sprite) ?? [])
      sprite.frame = frame;
  }

  #updateDots = (): void => {
    for (const page of Object.values(HeroPage)) showDot(this.tabs[page]!.node, pageDot(page));
  };

  override canBeRefilled(): boolean {
    return true;
  }

  override getViewName(): string {
    return 'HeroView';
  }
}
