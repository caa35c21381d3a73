import { gunzipSync } from 'fflate';

/** As much as one package can carry uncompressed. */
const LARGEST = 2 ** 24;

/** Nothing for bytes that are no gzip data, or that claim to be far more than the server ever sends. */
export function inflate(bytes: Uint8Array): Uint8Array | undefined {
  if (bytes.length < 4) return undefined;
  const size = new DataView(bytes.buffer, bytes.byteOffset + bytes.length - 4).getUint32(0, true);
  if (size > LARGEST) return undefined;
  try {
    return gunzipSync(bytes);
  } catch {
    return undefined;
  }
}
