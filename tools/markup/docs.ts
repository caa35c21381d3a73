/*
 * Writes the tables of the page about markup from the definitions of the elements. `withTables`
 * keeps what stands before the marker and replaces the rest.
 */
import { textStyles } from '#ui/theme';
import { type Attributes, common } from './element';
import { elements } from './elements';

const START = '<!-- From here on written by the test of tools/markup; `npx vitest run tools/markup -u` -->';

/** The page with its tables made anew from the code. */
export function withTables(page: string): string {
  // Without the marker the whole page is kept and the tables follow it.
  const [before = ''] = page.split(START);
  return `${before}${START}\n\n${tables()}\n`;
}

function tables(): string {
  const known = new Map<string, string>();
  const rows = Object.entries(elements)
    .toSorted(([a], [b]) => a.localeCompare(b))
    .flatMap(([tag, type]) => {
      if (!type) return [];
      const attributes = list(type.attributes);
      const same = known.get(attributes);
      // The first tag in the order of the alphabet keeps its list; later ones with the same list
      // point to it if that is over 100 characters long.
      known.set(attributes, same ?? tag);
      return `| \`${tag}\` | ${type.about} | ${same && attributes.length > 100 ? `as \`${same}\`` : attributes} |`;
    });
  return [
    '| Element | | Attributes; the first of several words is the usual one |',
    '|---|---|---|',
    ...rows,
    `| all | | ${list(common)} |`,
    '',
    `Text styles: ${Object.keys(textStyles).join(', ')}.`,
  ].join('\n');
}

const list = (attributes: Attributes) =>
  Object.entries(attributes)
    .map(([name, { takes }]) => `\`${name}\` (${takes})`)
    .join(', ');
