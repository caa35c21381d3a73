import type { Outcome } from '#host/answer';

/**
 * How a stand-in host treats a call. "lost" and "broken" do what was asked and then say nothing, or that it failed;
 * "twice" answers again and contradicts itself.
 */
export type Manner = 'answer' | 'refuse' | 'silent' | 'lost' | 'broken' | 'twice';

export interface Call {
  name: string;
  options: Record<string, unknown>;
}

/** Answers as hosts do: later, through one of the handlers given with the call. */
export class Manners {
  readonly calls: Call[] = [];
  readonly #manners = new Map<string, Manner>();

  set(name: string, manner: Manner): void {
    this.#manners.set(name, manner);
  }

  of(name: string): Manner {
    return this.#manners.get(name) ?? 'answer';
  }

  /** `perform` does what the player or the host does and gives the result; what it throws is the refusal. */
  respond<T>(name: string, options: Outcome<T>, perform: () => T | Promise<T>): void {
    const { success, fail, ...rest } = options;
    this.calls.push({ name, options: rest });
    void this.#respond(this.of(name), options, perform);
  }

  optionsOf(name: string): Record<string, unknown>[] {
    return this.calls.filter(call => call.name === name).map(({ options }) => options);
  }

  async #respond<T>(
    manner: Manner,
    { success, fail }: Outcome<T>,
    perform: () => T | Promise<T>,
  ): Promise<void> {
    await Promise.resolve();
    if (manner === 'silent') return;
    const refusal = { errCode: -2, errMsg: 'fail cancel' };
    if (manner === 'refuse') return fail?.(refusal);
    try {
      const result = await perform();
      if (manner === 'lost') return;
      if (manner === 'broken') return fail?.(refusal);
      success?.(result);
      if (manner !== 'twice') return;
      success?.(result);
      fail?.(refusal);
    } catch (error) {
      fail?.({ errMsg: String(error) });
    }
  }
}

/** The handlers that the program has left with the host for one kind of event. */
export class HostEvent<T = void> {
  readonly #handlers: ((value: T) => void)[] = [];
  readonly on = (handler: (value: T) => void): void => void this.#handlers.push(handler);
  readonly emit = (value: T): void => {
    for (const handler of this.#handlers) handler(value);
  };
}
