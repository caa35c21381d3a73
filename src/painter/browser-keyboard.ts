import { screen } from '#engine/screen';
import type { EditBox, EditBoxHost } from '#engine/ui/edit-box';
import { FONT_FAMILY } from './text-styles';

/**
 * Lays a real input over the box, so that every way to write works, Chinese ones too. The box has the last word on the
 * text.
 */
export function browserKeyboard(canvas: HTMLCanvasElement): EditBoxHost {
  let input: HTMLInputElement | null = null;
  return {
    open(box) {
      const field = document.createElement('input');
      if (box.isSecret) field.type = 'password';
      field.value = box.text;
      field.style.cssText = styleOf(box, canvas);
      const take = () => {
        box.typed(field.value);
        if (field.value !== box.text) field.value = box.text;
      };
      // What is still being composed is no text yet, and may be longer than the box allows.
      field.addEventListener('input', event => {
        if (!(event as InputEvent).isComposing) take();
      });
      field.addEventListener('compositionend', take);
      field.addEventListener('blur', () => box.finish());
      field.addEventListener('keydown', event => {
        const { key, isComposing } = event as KeyboardEvent;
        if (!isComposing && (key === 'Escape' || key === 'Enter')) field.blur();
      });
      document.body.append(field);
      field.focus();
      input = field;
    },
    close() {
      const field = input;
      input = null;
      field?.remove();
    },
  };
}

function styleOf(box: EditBox, canvas: HTMLCanvasElement): string {
  const { x, y, width, height } = box.node.worldBox;
  const pixels = canvas.clientWidth / screen.visibleWidth;
  const { size, color, bold, align } = box;
  const top = canvas.offsetTop + (screen.visibleHeight - y - height) * pixels;
  return [
    'position:absolute;box-sizing:border-box;margin:0;padding:0;border:0;outline:0;background:none',
    `left:${canvas.offsetLeft + x * pixels}px;top:${top}px;width:${width * pixels}px;height:${height * pixels}px`,
    `font:${bold ? 'bold ' : ''}${size * pixels}px ${FONT_FAMILY};color:${color}`,
    `text-align:${align}`,
  ].join(';');
}
