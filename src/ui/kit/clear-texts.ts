import type { Component } from '#engine/component';
import { refsOf } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';

/** Empties the texts of a view or row that is filled a second time, when there is nothing to show in their place. */
export function clearTexts(component: Component): void {
  const fields = component as unknown as Record<string, unknown>;
  for (const name of refsOf(component).keys())
    for (const element of [fields[name]].flat())
      if (element instanceof Label || element instanceof RichText) element.text = '';
}
