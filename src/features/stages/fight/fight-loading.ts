import { viewManage } from '#ui/views/view-manage';

/**
 * Loads what a fight needs. A wish of the player that comes too early is remembered and carried out when all is there;
 * when files could not be had, it has them fetched again.
 */
export class FightLoading {
  isReady = false;
  #isLoading = false;
  #wish: (() => void) | null = null;

  constructor(
    /** Says whether all has come. */
    readonly load: () => Promise<boolean>,
    /** After each attempt, and after the wish. */
    readonly ended: () => void = () => {},
  ) {}

  async start(): Promise<void> {
    if (this.#isLoading || this.isReady) return;
    this.#isLoading = true;
    try {
      this.isReady = await this.load();
    } finally {
      this.#isLoading = false;
      this.#carryOut();
    }
    this.ended();
  }

  /** What is there is out of date. */
  async renew(): Promise<void> {
    this.isReady = false;
    await this.start();
  }

  #carryOut(): void {
    const wish = this.#wish;
    if (!wish) return;
    this.#wish = null;
    viewManage.endShortLoad();
    if (this.isReady) wish();
  }

  /** Of several wishes the last one counts. Meanwhile the player sees that he is waited on. */
  whenReady(wish: () => void): void {
    if (this.isReady) {
      wish();
      return;
    }
    if (!this.#wish) viewManage.startShortLoad();
    this.#wish = wish;
    void this.start();
  }
}
