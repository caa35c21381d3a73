/** The code of all that comes after the start screen, which shows before that code is there. */
export let restOfGame: Promise<unknown> = Promise.resolve();

export function awaitRestOfGame(coming: Promise<unknown>): void {
  restOfGame = coming;
}
