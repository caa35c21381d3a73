/*
 * Writes a picture as a PNG: encodePng puts the header first, then a palette if the picture has
 * one, then the pixels, which `rows` prepares and zlib compresses. `chunk` wraps each part.
 */
import { promisify } from 'node:util';
import { crc32, deflate } from 'node:zlib';
import type { Indexed } from './palette';

/** Pixels as red, green, blue, alpha; colours not multiplied by the alpha. */
export interface Bitmap {
  width: number;
  height: number;
  pixels: Uint8Array;
}

const compress = promisify(deflate) as (data: Uint8Array, options: { level: number }) => Promise<Buffer>;

function chunk(type: string, data: Uint8Array): Buffer {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  // Eight bytes more than type and data: four for the length, which counts the data alone, and
  // four for the checksum, which covers the type too.
  const out = Buffer.alloc(body.length + 8);
  out.writeUInt32BE(data.length, 0);
  body.copy(out, 4);
  out.writeUInt32BE(crc32(body), body.length + 4);
  return out;
}

/**
 * Each row is written as it is or as its difference to the row above, whichever changes less: flat colours compress
 * best as they are, gradients as differences.
 */
function rows({ width, height, pixels }: Bitmap, bytes: number): Uint8Array {
  const stride = width * bytes;
  const out = new Uint8Array((stride + 1) * height);
  const up = new Uint8Array(stride);
  for (let y = 0; y < height; y++) {
    const row = pixels.subarray(y * stride, (y + 1) * stride);
    const above = y > 0 ? pixels.subarray((y - 1) * stride, y * stride) : undefined;
    let steps = 0;
    let upSteps = 0;
    for (let i = 0; i < stride; i++) {
      // A negative difference wraps around: 3 under 5 is stored as 254, and adding 5 modulo 256
      // gives 3 again.
      up[i] = row[i]! - (above?.[i] ?? 0);
      if (i < bytes) continue;
      if (row[i] !== row[i - bytes]) steps++;
      if (up[i] !== up[i - bytes]) upSteps++;
    }
    // Single bytes are palette numbers, and differences between those say nothing about colours.
    const useUp = bytes > 1 && upSteps < steps;
    const start = y * (stride + 1);
    out[start] = useUp ? 2 : 0;
    out.set(useUp ? up : row, start + 1);
  }
  return out;
}

export async function encodePng(image: Bitmap | Indexed): Promise<Buffer> {
  const palette = 'palette' in image ? image.palette : undefined;
  const header = Buffer.alloc(13);
  header.writeUInt32BE(image.width, 0);
  header.writeUInt32BE(image.height, 4);
  // Eight bits a channel; 3 stands for palette colours, 6 for red, green, blue and alpha.
  header.set([8, palette ? 3 : 6, 0, 0, 0], 8);
  const chunks = [chunk('IHDR', header)];
  if (palette) {
    chunks.push(
      chunk(
        'PLTE',
        palette.filter((_, i) => i % 4 < 3),
      ),
    );
    // Must follow the palette and come before the pixels.
    chunks.push(
      chunk(
        'tRNS',
        palette.filter((_, i) => i % 4 === 3),
      ),
    );
  }
  const data = await compress(rows(image, palette ? 1 : 4), { level: 9 });
  chunks.push(chunk('IDAT', data), chunk('IEND', new Uint8Array()));
  return Buffer.concat([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'), ...chunks]);
}
