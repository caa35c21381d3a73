import type { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';

/** Tells what a tag stands for. */
export interface TagReader {
  showTag(name: string, description: string): void;
}

/** A buff that the place of the fight gives a monster, by its name. */
export class SpecialBuffTag extends Component {
  bg = ref(Sprite);
  label = ref(Label);
  myName = '';
  desc = '';
  view1: TagReader | null = null;

  init(name: string, description: string, ground: SpriteFrame | undefined, reader: TagReader): void {
    this.myName = name;
    this.desc = description;
    this.view1 = reader;
    this.label.text = name;
    if (ground) this.bg.frame = ground;
  }

  onclick(): void {
    this.view1?.showTag(this.myName, this.desc);
  }
}
