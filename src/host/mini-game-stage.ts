/*
 * Gives the painter its canvases, images, fingers, sounds and keyboard on a mini-game host. Calls
 * go straight to the host's api, and only the keyboard keeps state. Its listeners serve the whole
 * program and are added once, at the first opening; `user` holds whoever opened it last, and input
 * goes there until it is confirmed, closed or replaced.
 */
import type { FingerPhase, Stage } from '#painter/stage';
import { ask } from './answer';
import type { HostTouches, MiniGameApi } from './mini-game-api';

/** Characters; the hosts want a number. */
const ANY_LENGTH = 1000;

export function stage(api: MiniGameApi): Stage {
  let user: { typed(text: string): void; done(isEntered: boolean): void } | undefined;
  let isListening = false;

  const listen = () => {
    if (isListening) return;
    isListening = true;
    api.onKeyboardInput(({ value }) => user?.typed(value));
    const end =
      (isEntered: boolean) =>
      ({ value }: { value: string }) => {
        // `user` is cleared before the callbacks run. So `done` may open the keyboard anew without
        // losing the new user, and the closing that follows a confirm finds nobody: `done(true)`
        // is not followed by `done(false)`.
        const last = user;
        user = undefined;
        last?.typed(value);
        last?.done(isEntered);
      };
    // After its key "done" the keyboard also tells that it closes.
    api.onKeyboardConfirm(end(true));
    api.onKeyboardComplete(end(false));
  };

  return {
    canvas: () => api.createCanvas(),
    image: () => api.createImage(),
    onFingers(handler) {
      const tell =
        (phase: FingerPhase) =>
        ({ changedTouches }: HostTouches) =>
          handler(
            phase,
            changedTouches.map(({ identifier, clientX, clientY }) => ({
              id: identifier,
              x: clientX,
              y: clientY,
            })),
          );
      api.onTouchStart(tell('start'));
      api.onTouchMove(tell('move'));
      api.onTouchEnd(tell('end'));
      api.onTouchCancel(tell('cancel'));
    },
    onResize: handler => api.onWindowResize?.(handler),
    buttonEnd() {
      try {
        return (api.getMenuButtonBoundingClientRect?.() ?? api.getMenuButtonLayout?.())?.bottom ?? 0;
      } catch {
        return 0;
      }
    },
    openKeyboard({ text, maxLength }, typed, done) {
      listen();
      user?.done(false);
      const next = { typed, done };
      user = next;
      const options = {
        defaultValue: text,
        maxLength: maxLength || ANY_LENGTH,
        multiple: false,
        confirmHold: false,
        confirmType: 'done' as const,
      };
      void ask(outcome => api.showKeyboard({ ...options, ...outcome })).then(({ ok }) => {
        // The failure may come late: it must not end the keyboard of a newer user, hence the
        // comparison with `next`.
        if (ok || user !== next) return;
        user = undefined;
        done(false);
      });
    },
    closeKeyboard() {
      // Forgotten first, so the closing that follows calls neither `typed` nor `done`.
      user = undefined;
      void ask(outcome => api.hideKeyboard(outcome));
    },
    sound(source, loop, ended) {
      const sound = api.createInnerAudioContext();
      sound.src = source;
      sound.loop = loop;
      sound.onEnded(ended);
      sound.onError(ended);
      return sound;
    },
    onSilenceEnd: handler => api.onAudioInterruptionEnd?.(handler),
  };
}
