/*
 * Reads markup with a streaming XML parser and builds a tree of elements that keep the places of
 * their tags and attributes for later messages. The handlers share their state through local
 * variables: a start tag sets where the search for attributes begins, the attributes gather in a
 * map, and the finished tag takes that map and becomes the parent of what follows. Faults go to
 * the shared list of problems.
 */
import { SaxesParser } from 'saxes';
import type { Place, Problems } from './problems';

export interface SourceAttribute {
  value: string;
  at: Place;
}

/** An element as it is written. */
export interface SourceElement {
  tag: string;
  at: Place;
  attributes: Map<string, SourceAttribute>;
  parent: SourceElement | null;
  children: SourceElement[];
}

/** The root element; nothing when the file is no well-formed XML. */
export function parseMarkup(file: string, text: string, problems: Problems): SourceElement | null {
  const parser = new SaxesParser({ position: true });
  const placeOf = placer(file, text);
  let root: SourceElement | null = null;
  let open: SourceElement | null = null;
  let closed: SourceElement | null = null;
  let start = 0;
  let attributes = new Map<string, SourceAttribute>();
  let afterLast = 0;
  // After the first fault the parser only guesses, and what it guesses sounds like faults of the writer.
  let broken = false;

  parser.on('error', ({ message }) => {
    if (broken) return;
    broken = true;
    // The parser closes an inner element before it complains about the mismatch: in `<a><b></a>`,
    // `closed` is `b` by then, so the message names the tag that was left open.
    if (closed && message.endsWith('unexpected close tag.'))
      problems.add(closed.at, `<${closed.tag}> is not closed`);
    else problems.add(placeOf(parser.position - 1), message.replace(/^[\d:\s]+/, ''));
  });
  parser.on('opentagstart', ({ name }) => {
    start = text.lastIndexOf(`<${name}`, parser.position);
    afterLast = start + name.length + 1;
    attributes = new Map();
  });
  parser.on('attribute', ({ name, value }) => {
    // Searching from the end of the tag name or of the previous attribute keeps an equal word in
    // an earlier value from being found.
    attributes.set(name, { value, at: placeOf(text.indexOf(name, afterLast)) });
    afterLast = parser.position;
  });
  parser.on('opentag', ({ name }) => {
    const element: SourceElement = { tag: name, at: placeOf(start), attributes, parent: open, children: [] };
    if (open) open.children.push(element);
    else root = element;
    open = element;
  });
  parser.on('closetag', () => {
    closed = open;
    open = open?.parent ?? null;
  });
  parser.on('text', words => {
    const found = words.trim();
    // Stray words are reported without setting `broken`, so the tree is still returned.
    if (!found || broken) return;
    problems.add(placeOf(text.lastIndexOf(found, parser.position)), `"${found}" belongs in a text attribute`);
  });

  parser.write(text).close();
  return broken ? null : root;
}

function placer(file: string, text: string): (position: number) => Place {
  return position => {
    const before = text.slice(0, Math.max(0, position)).split('\n');
    return { file, line: before.length, column: before.at(-1)!.length + 1 };
  };
}
