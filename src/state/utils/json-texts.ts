import { CCError } from '#startup/cc-log';

/**
 * A JSON text of the login or of this device; an empty one stands for the fallback. So does a broken one, or a record in
 * place of a list: neither may keep the player out.
 */
export function decoded<T>(text: string | undefined, fallback: T): T {
  if (!text) return fallback;
  try {
    const value = JSON.parse(text);
    const fits = typeof value === typeof fallback && (Array.isArray(value) || !Array.isArray(fallback));
    return fits ? (value ?? fallback) : fallback;
  } catch (error) {
    CCError('damaged JSON:', error);
    return fallback;
  }
}
