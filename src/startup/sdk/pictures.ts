/*
 * Draws QR codes and lays them over background pictures on the host's canvas, giving temporary
 * image paths. A code is encoded and painted module by module; a card then loads it back as a
 * picture, places it on the background, adds an optional line of text and saves again. Failures
 * travel as answers that are not ok, so a code whose card cannot be made is still shown by itself.
 */
import { encode } from 'uqr';
import { type Answer, refused, within } from '#host/answer';
import { host } from '#host/current';
import type { Drawing, Picture } from '#host/host';
import { CCWarn } from '#startup/cc-log';
import { PATIENCE } from './backend';

/** Hosts report a picture loaded before they can draw it. */
const DECODING = 500;
const QR_MARGIN = 20;

export interface Place {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Gives the path of the temporary image to the callback; a failure is only logged. */
export async function toQrCode({ text }: { text: string }, callback: (path: string) => void): Promise<void> {
  const answer = await qrPicture(text).catch(refused);
  if (answer.ok) callback(answer.value);
  else CCWarn('SDK QR code:', answer.error);
}

async function qrPicture(text: string): Promise<Answer<string>> {
  if (!host.pictures) return refused('no canvas');
  const { data, size } = encode(text, { ecc: 'L', border: 0 });
  const side = 200 * host.device.info().pixelRatio;
  const { drawing, save } = host.pictures.canvas(side, side);
  drawing.fillStyle = '#ffffff';
  drawing.fillRect(0, 0, side, side);

  // With a pixel ratio of 2 the side is 400, and 21 modules take 360 / 21, about 17.14 pixels
  // each. The first starts at 20 and is 18 long, the second starts at 37: rounding up makes
  // neighbours overlap, which leaves no seams between dark squares.
  const module = (side - 2 * QR_MARGIN) / size;
  const start = (index: number) => Math.round(index * module) + QR_MARGIN;
  const length = (index: number) => Math.ceil((index + 1) * module) - Math.floor(index * module);
  data.forEach((row, y) => {
    row.forEach((dark, x) => {
      drawing.fillStyle = dark ? '#000000' : '#ffffff';
      drawing.fillRect(start(x), start(y), length(x), length(y));
    });
  });
  return save();
}

interface QrCard {
  text: string;
  bg_img?: string;
  img_w?: number;
  img_h?: number;
  show_tips?: string;
}

/** Shows the player a QR code on its background, to be scanned with another device or saved. */
export function showQRCode({ text, bg_img, img_w, img_h, show_tips }: QrCard): Promise<void> {
  // By default the code is 240 wide and high with its top 570 above the lower edge of the
  // background. A given img_h keeps the code's bottom 270 above that edge instead.
  return toQrCode({ text }, async code => {
    const card = await compose(
      bg_img,
      code,
      (width, height) => ({
        x: (width - (img_w ?? 240)) / 2,
        y: img_h === undefined ? height - 570 : height - (270 + img_h),
        width: img_w ?? 240,
        height: img_h ?? 240,
      }),
      (drawing, background) => {
        if (!show_tips) return;
        drawing.fillStyle = 'red';
        drawing.font = '30px Arial';
        drawing.textAlign = 'center';
        drawing.fillText(show_tips, background.width / 2, background.height - 595);
      },
    );
    // The code pays as well without its frame.
    void host.pictures?.preview(card.ok ? card.value : code);
  });
}

/** Lays a picture over a background and gives the path of the temporary image. */
export function compose(...layers: Parameters<typeof paint>): Promise<Answer<string>> {
  // Thrown errors and rejected promises become an answer that is not ok, so callers need only look
  // at that.
  return paint(...layers).catch(refused);
}

async function paint(
  background: string | undefined,
  picture: string,
  place: (width: number, height: number) => Place,
  finish?: (drawing: Drawing, background: Picture) => void,
): Promise<Answer<string>> {
  if (!host.pictures || !background) return refused('no background');
  // Both loads start together; the time limit applies to the background alone.
  const [below, above] = await Promise.all([
    within(PATIENCE, host.pictures.load(background)),
    host.pictures.load(picture),
  ]);
  if (!below.ok) return below;
  if (!above.ok) return above;

  const { width, height } = below.value;
  const { drawing, save } = host.pictures.canvas(width, height);
  drawing.drawImage(below.value, 0, 0, width, height);
  await new Promise(resolve => setTimeout(resolve, DECODING));
  const { x, y, ...size } = place(width, height);
  drawing.drawImage(above.value, x, y, size.width, size.height);
  finish?.(drawing, below.value);
  return save();
}
