import { cameraOf, rootOf } from '#engine/field/camera';
import { screen } from '#engine/screen';
import type { EditBox, EditBoxHost } from '#engine/ui/edit-box';
import type { Rect } from '#engine/vec3';
import { FONT_FAMILY } from './text-styles';

/**
 * Lays a real input over the box, so that every way to write works, Chinese ones too. The box has the last word on the
 * text.
 */
export function browserKeyboard(canvas: HTMLCanvasElement): EditBoxHost {
  const fields = new Map<EditBox, HTMLInputElement>();
  return {
    open(box) {
      const field = document.createElement('input');
      if (box.isSecret) field.type = 'password';
      if (box.isNumber) field.inputMode = 'numeric';
      field.value = box.text;
      const take = () => {
        box.typed(field.value);
        // Left empty for the next digit, even if the box already counts it as some number.
        if (field.value && field.value !== box.text) field.value = box.text;
      };
      // What is still being composed is no text yet, and may be longer than the box allows.
      field.addEventListener('input', event => {
        if (!(event as InputEvent).isComposing) take();
      });
      field.addEventListener('compositionend', take);
      field.addEventListener('blur', () => box.finish());
      field.addEventListener('keydown', event => {
        const { key, isComposing } = event as KeyboardEvent;
        if (isComposing) return;
        if (key === 'Escape') field.blur();
        if (key === 'Enter') box.enter();
      });
      document.body.append(field);
      fields.set(box, field);
      // A keyboard on the screen may change the window, and with it the place of the box.
      const follow = () => {
        if (!field.isConnected) return;
        field.style.cssText = styleOf(box, canvas);
        requestAnimationFrame(follow);
      };
      follow();
      field.focus();
    },
    close(box) {
      const field = fields.get(box);
      fields.delete(box);
      field?.remove();
    },
  };
}

/** Where a box lies on the screen, in design units; those of a fight are drawn by its camera. */
function placeOf({ node }: EditBox): Rect {
  const { x, y, width, height } = node.worldBox;
  const camera = cameraOf(rootOf(node));
  if (!camera) return { x, y, width, height };
  const { scale } = camera;
  return { ...camera.worldToScreen({ x, y, z: 0 }), width: width * scale, height: height * scale };
}

function styleOf(box: EditBox, canvas: HTMLCanvasElement): string {
  const { x, y, width, height } = placeOf(box);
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
