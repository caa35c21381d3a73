import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { qualities } from '../theme';

const [, , , violet, yellow, orange, red, pink, cyan, gold] = qualities.map(({ light }) => light);

/** Colours of the light by the names of its animations, which rise with the quality. */
const lights: Record<string, string | undefined> = {
  '01': violet,
  '02': yellow,
  '03': orange,
  '04': red,
  '05': pink,
  '06': '#ffffff',
  // Of holy equipment: by quality and refining, then by rarity.
  huang: yellow,
  cheng: orange,
  hong: red,
  feng: pink,
  xuancai1: cyan,
  xuancai2: '#a9b6ff',
  xuancai3: '#dda6ff',
  xuancai4: '#ffffff',
  liangzi: '#ffe17a',
  jizi: '#ffa6e0',
  // Of wings, by quality.
  fense: pink,
  xuancai: cyan,
  liujin: gold,
};

/** The light that turns behind precious items. */
export class QualityFrame extends Component {
  rays = ref(Sprite);

  play(animation: string): void {
    this.rays.color = lights[animation] ?? this.rays.color;
  }
}
