import type { TDWaveRow } from '../rows';

interface BossTrait {
  text: string;
  defence?: number;
  /** Factors. */
  speed?: number;
  health?: number;
}

const traits: readonly BossTrait[] = [
  { text: '身披重甲，受到的伤害降低', defence: 40 },
  { text: '步伐如风，移动更快', speed: 1.4 },
  { text: '血气旺盛，生命更多', health: 1.2 },
];

/** What is special about the boss of a wave. The tables say only whether anything is: the waves take turns. */
export const traitOf = ({ bossbuff, type, level }: TDWaveRow): BossTrait | undefined =>
  bossbuff ? traits[(type + level) % traits.length] : undefined;
