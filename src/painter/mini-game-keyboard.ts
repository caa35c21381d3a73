import type { EditBoxHost } from '#engine/ui/edit-box';
import type { Stage } from './stage';

/** The host shows what the player types over its own keyboard; the box follows, and has the last word on the text. */
export function miniGameKeyboard(stage: Pick<Stage, 'openKeyboard' | 'closeKeyboard'>): EditBoxHost {
  return {
    open(box) {
      const { text, maxLength } = box;
      stage.openKeyboard(
        { text, maxLength },
        typed => box.typed(typed),
        isEntered => (isEntered ? box.enter() : box.finish()),
      );
    },
    close: () => stage.closeKeyboard(),
  };
}
