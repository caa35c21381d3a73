import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';

/** Colours of the light by the names of its animations, which rise with the quality. */
const lights: Record<string, string> = {
  '01': '#d7a8ff',
  '02': '#ffc670',
  '03': '#ff9d8a',
  '04': '#ffe17a',
  '05': '#8ff3ff',
  '06': '#ffffff',
  // Of holy equipment: by quality and refining, then by rarity.
  huang: '#ffe17a',
  cheng: '#ffb35c',
  hong: '#ff8d76',
  feng: '#ffa6e0',
  xuancai1: '#8ff0e2',
  xuancai2: '#a9b6ff',
  xuancai3: '#dda6ff',
  xuancai4: '#ffffff',
  liangzi: '#ffe17a',
  jizi: '#ffa6e0',
  // Of wings, by quality.
  fense: '#8ff0e2',
  xuancai: '#b9c4ff',
  liujin: '#ffec7a',
};

/** The light that turns behind precious items. */
export class QualityFrame extends Component {
  rays = ref(Sprite);

  play(animation: string): void {
    this.rays.color = lights[animation] ?? this.rays.color;
  }
}
