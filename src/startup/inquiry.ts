/** Requests that belong together. It is over once all have been answered. */
export class Inquiry {
  /** Resolves then. */
  readonly over: Promise<void>;
  #end!: () => void;
  #left = 0;

  constructor() {
    this.over = new Promise(resolve => {
      this.#end = resolve;
    });
  }

  begin(): void {
    this.#left++;
  }

  end(): void {
    if (--this.#left === 0) this.#end();
  }
}
