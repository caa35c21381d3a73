import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { parse } from 'yaml';
import type { MaterialSource, SourceDocument, SourceFile } from './source';

/** Before each document of a file: its id, with more digits than a number holds. */
const HEAD = /^--- !u!\d+ &(-?\d+).*$/m;
const MATERIAL = /\.mat\.meta$/;

/** Numbers stay texts: ids have more digits than a number holds. */
export function readDocuments(text: string): SourceDocument[] {
  const [, ...parts] = text.split(HEAD);
  const documents: SourceDocument[] = [];
  for (let i = 0; i < parts.length; i += 2) {
    const [[sourceType, fields] = []] = Object.entries(parse(parts[i + 1]!, { schema: 'failsafe' }) ?? {});
    if (sourceType) documents.push({ ...(fields as object), sourceType, fileID: parts[i]! });
  }
  return documents;
}

/** All files of a project by their ids, which stand in a description beside each of them. */
export function readProject(folder: string): Map<string, SourceFile> {
  const files = new Map<string, SourceFile>();
  for (const name of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
    if (!name.endsWith('.meta')) continue;
    const fullpath = join(folder, name);
    const guid = /^guid: *(\w+)/m.exec(readFileSync(fullpath, 'utf8'))?.[1];
    if (guid) files.set(guid, { fullpath, Material: MATERIAL.test(name) ? materialAt(fullpath) : undefined });
  }
  return files;
}

function materialAt(meta: string): MaterialSource | undefined {
  const path = meta.slice(0, -'.meta'.length);
  if (!existsSync(path)) return undefined;
  const material = readDocuments(readFileSync(path, 'utf8')).find(
    ({ sourceType }) => sourceType === 'Material',
  );
  return material as (SourceDocument & MaterialSource) | undefined;
}
