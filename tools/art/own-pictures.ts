import { readFileSync } from 'node:fs';
import { assetFiles } from '../asset-files.mjs';
import type { Picture } from './picture';

const ENDING = '.png';

/** Where a PNG tells how large it is. */
const [WIDTH, HEIGHT] = [16, 20];

const nameOf = ({ path }: { path: string }) => path.slice(0, -ENDING.length);

export const ownNames = (): string[] => assetFiles(ENDING).map(nameOf);

/** A PNG that lies beside markup, by its path there: `view/test/spark`. A pixel of it is a design unit. */
export function ownPicture(name: string): Picture | undefined {
  const found = assetFiles(ENDING).find(file => nameOf(file) === name);
  if (!found) return undefined;
  const content = readFileSync(found.file);
  const [width, height] = [content.readUInt32BE(WIDTH), content.readUInt32BE(HEIGHT)];
  const source = `data:image/png;base64,${content.toString('base64')}`;
  return { width, height, density: 1, body: `<image width="${width}" height="${height}" href="${source}"/>` };
}
