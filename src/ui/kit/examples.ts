import type { Component } from '#engine/component';
import { refsOf } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';

/**
 * Empties the texts of a view or cell whose row or entry is missing. Those in its markup are examples, which a player
 * would take for the truth.
 */
export function clearExamples(component: Component): void {
  const fields = component as unknown as Record<string, unknown>;
  for (const name of refsOf(component).keys())
    for (const element of [fields[name]].flat())
      if (element instanceof Label || element instanceof RichText) element.text = '';
}
