import { CCLog } from '#startup/cc-log';
import { lend } from '#state/parts';
import type { Configuration } from '#state/tables/configuration';

/** Numbers of the park that stand in no table of their own. Each of its features adds some. */
// biome-ignore lint/suspicious/noEmptyInterface: declared by the features
export interface ParkParameters {}

/** What the player was last told of things that red points rest on, so that these need no requests. */
// biome-ignore lint/suspicious/noEmptyInterface: declared by the features
export interface HomeReadPointData {}

/** A popup that reminds the player of something in the park. */
export interface HomeRemindRow {
  id: number;
  title: string;
  button: string;
  icon: string;
  /** The function that the button leads to. */
  jumpId: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    homeConfigRef: ParkParameters;
    homeRemindRef: HomeRemindRow[];
  }
}

declare module '#state/sys-data' {
  interface SysData {
    sysHome: SysHome;
  }
}

type Part = new (configuration: Configuration) => object;

const parts: Part[] = [];

/**
 * Tables of one of the park's features, for which `sysHome` answers. Their types are declared beside them:
 *
 *     declare module '#features/home-park/sys-home' { interface SysHome extends Lent<ManorTables> {} }
 */
export const addToSysHome = (...added: Part[]): void => void parts.push(...added);

export class SysHome {
  readonly homeConfigRef: ParkParameters;
  readonly homeRemindRefDic: Readonly<Record<number, HomeRemindRow>>;
  readonly homeReadPointData: HomeReadPointData = {};

  constructor(configuration: Configuration) {
    const { homeConfigRef, homeRemindRef = [] } = configuration;
    this.homeConfigRef = homeConfigRef;
    this.homeRemindRefDic = Object.fromEntries(homeRemindRef.map(row => [row.id, row]));
    lend(this, ...parts.map(Part => new Part(configuration)));
    CCLog('家园参数配置：', homeConfigRef);
  }
}
