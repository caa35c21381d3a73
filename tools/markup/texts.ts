import type { TextAlign } from '#engine/ui/label';
import { onPanels, qualities, type TextStyle, type TextStyleName, textStyles } from '#ui/theme';
import type { Flow, Part, Tone } from './part';

const usualStyle: Record<Tone, TextStyleName> = { panel: 'body', dark: 'caption' };

/** Gives what leaves its look and side open those of what it stands on. */
export function dress(part: Part, tone: Tone = 'dark', side: TextAlign = 'center'): void {
  const { flow, text } = part;
  if (text) {
    text.style ??= usualStyle[tone];
    if (tone === 'panel') text.style = onPanels[text.style] ?? text.style;
    text.align ??= side;
    const colors = qualities[(text.quality ?? 0) - 1];
    if (colors)
      text.component.props = { color: colors[tone === 'panel' ? 'text' : 'light'], ...text.component.props };
  }
  if (flow) flow.align ??= side;
  for (const child of part.children) dress(child, part.tone ?? tone, sideOf(child, flow, side));
}

function sideOf({ pin, text }: Part, flow: Flow | undefined, side: TextAlign): TextAlign {
  if (pin) return text ? pin.across : 'center';
  // Beside each other, texts begin where the one before ends.
  if (text && flow?.type === 'row') return 'left';
  return flow?.align ?? side;
}

export const styleOf = (part: Part): TextStyle => textStyles[part.text!.style!];
