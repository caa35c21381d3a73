/*
 * Cuts a tagged text into spans in reading order, each with the complete style it is drawn in.
 * Tags are found from left to right, and what lies between them takes the style of the innermost
 * open tag. Each open tag keeps its style merged with the one around it, so closing it brings the
 * outer style back. Entities are decoded only after the cutting, so an escaped "<" never starts a
 * tag.
 */
import type { TextStyle } from './text-style';

export type RichSpan = { text: string; style: Readonly<TextStyle> } | { image: string; click: string };

/**
 * A letter must follow "<" or "</" directly, so "1 < 2" and "<3" stay text.
 */
const TAG = /<(\/?)([a-z]+)\b([^<>]*)>/gi;
/**
 * The name may be empty: `<color=#f00>` stores its value under "".
 */
const ATTRIBUTE = /(\w*)\s*=\s*(?:'([^']*)'|"([^"]*)"|([^\s'"]+))/g;
const ENTITIES: Record<string, string> = { lt: '<', gt: '>', amp: '&', quot: '"', apos: "'" };

/**
 * Knows `<b>`, `<color=#f00>`, `<outline color=#000 width=2>`, `<br/>` and `<img src='name' click='method'/>`. Other
 * tags are left out, their contents stay.
 */
export function parseRichText(source: string, plain: Readonly<TextStyle>): RichSpan[] {
  const spans: RichSpan[] = [];
  const open: { tag: string; style: Readonly<TextStyle> }[] = [];
  const style = () => open.at(-1)?.style ?? plain;
  const write = (text: string) => {
    if (text) spans.push({ text: decode(text), style: style() });
  };
  let end = 0;
  for (const match of source.matchAll(TAG)) {
    write(source.slice(end, match.index));
    end = match.index + match[0].length;
    const tag = match[2]!.toLowerCase();
    if (match[1]) {
      const index = open.findLastIndex(entry => entry.tag === tag);
      // Also drops tags opened later and left open: in `<b><color=#f00>x</b>y` the y is plain
      // again. A closing tag without a partner does nothing.
      if (index >= 0) open.splice(index);
      continue;
    }
    const attributes = attributesOf(match[3]!);
    if (tag === 'br') spans.push({ text: '\n', style: style() });
    else if (tag === 'img') spans.push({ image: attributes.src ?? '', click: attributes.click ?? '' });
    else if (tag === 'b') open.push({ tag, style: { ...style(), bold: true } });
    else if (tag === 'color') {
      open.push({ tag, style: { ...style(), color: attributes[''] ?? style().color, gradient: null } });
    } else if (tag === 'outline') {
      const outlineColor = attributes.color ?? '#000000';
      // Without a width it is 1; one that is no number becomes 0.
      open.push({
        tag,
        style: { ...style(), outlineColor, outlineWidth: Number(attributes.width ?? 1) || 0 },
      });
    }
  }
  write(source.slice(end));
  return spans;
}

/** For names and messages of players within a rich text, which must not bring tags of their own. */
export function escapeRichText(text: string): string {
  // "&" goes first, or the "&" of a fresh "&lt;" would be escaped again.
  return text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');
}

/**
 * One pass only, so "&amp;lt;" gives "&lt;" and not "<".
 */
const decode = (text: string) =>
  text.replace(/&(lt|gt|amp|quot|apos);/g, (_, name: string) => ENTITIES[name]!);

function attributesOf(source: string): Record<string, string> {
  const attributes: Record<string, string> = {};
  // Without its closing slash cut off, `<img src=a/>` would ask for "a/".
  for (const [, name, single, double, bare] of source.replace(/\/\s*$/, '').matchAll(ATTRIBUTE)) {
    attributes[name!] = single ?? double ?? bare ?? '';
  }
  return attributes;
}
