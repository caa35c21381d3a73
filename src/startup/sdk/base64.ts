import { util } from 'protobufjs/minimal.js';

/** The Base64 text of the UTF-8 JSON text; mini-game hosts have neither `btoa` nor `TextEncoder`. */
export function base64Json(value: unknown): string {
  const json = JSON.stringify(value);
  const bytes = new Uint8Array(util.utf8.length(json));
  util.utf8.write(json, bytes, 0);
  return util.base64.encode(bytes, 0, bytes.length);
}
