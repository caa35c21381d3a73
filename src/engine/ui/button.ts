/*
 * Hands a click to each binding in list order and returns what they give.
 */
import type { ClickBinding } from '../click-binding';
import { type ClickEvent, Pressable } from './pressable';

export class Button extends Pressable {
  clicks: ClickBinding[] = [];

  protected override clicked(event: ClickEvent): unknown[] {
    return this.clicks.map(click => click.run(event));
  }
}
