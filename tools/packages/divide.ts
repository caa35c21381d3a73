import { INSTALLED } from '#host/program-files';

/** In kilobytes. */
export interface Limits {
  /** What is there from the start. */
  main: number;
  part: number;
  total: number;
}

const KILOBYTE = 1024;

/** A part comes as a whole, so players wait for all of it. Only a larger file makes a larger part. */
const HANDY = 3072;

/**
 * Puts the files of the bundles into parts that the host takes, beside the code that some hold. A bundle is a part; a
 * large one goes on in further parts of its own, which hold its largest files. Players wait for the files that come
 * `first`, so the first part of their bundle holds nothing else. Fails when the host would refuse the package.
 */
export function divide(
  sizes: Readonly<Record<string, number>>,
  codeSizes: Readonly<Record<string, number>>,
  limits: Limits,
  first: readonly string[] = [],
): Map<string, string[]> {
  const limitOf = (part: string) => KILOBYTE * (part === INSTALLED ? limits.main : limits.part);
  const bundleOf = (file: string) => file.slice(0, file.indexOf('/'));
  const begun = new Set(first.map(bundleOf));
  const parts = new Map<string, { files: string[]; size: number }>(
    Object.entries(codeSizes).map(([part, size]) => [part, { files: [], size }]),
  );
  for (const [file, size] of Object.entries(sizes).sort(([, a], [, b]) => a - b)) {
    const bundle = bundleOf(file);
    const limit = limitOf(bundle);
    if (size > limit) throw new Error(`${file} alone has ${kilobytes(size)} of ${kilobytes(limit)}`);
    const room = Math.min(limit, KILOBYTE * HANDY);
    const comesLater = begun.has(bundle) && !first.includes(file);
    const isClosed = (name: string) =>
      (name === bundle && comesLater) || (parts.has(name) && parts.get(name)!.size + size > room);
    let name = bundle;
    // The program and its own bundle cannot be divided.
    for (let number = 2; bundle !== INSTALLED && isClosed(name); number++) name = `${bundle}_${number}`;
    const part = parts.get(name) ?? { files: [], size: 0 };
    parts.set(name, part);
    part.files.push(file);
    part.size += size;
  }

  for (const [part, { size }] of parts) {
    const limit = limitOf(part);
    if (size > limit) throw new Error(`the ${part} package has ${kilobytes(size)} of ${kilobytes(limit)}`);
  }
  const total = [...parts.values()].reduce((sum, { size }) => sum + size, 0);
  if (total > KILOBYTE * limits.total) {
    throw new Error(`the package has ${kilobytes(total)} of ${kilobytes(KILOBYTE * limits.total)}`);
  }
  return new Map(Array.from(parts, ([name, { files }]) => [name, files]));
}

const kilobytes = (bytes: number) => `${Math.ceil(bytes / KILOBYTE)} KB`;
