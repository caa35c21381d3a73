/*
 * Keeps the gift rows of the configuration for the rest of the feature; a configuration without
 * that table gives an empty list.
 */
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import type { Configuration } from '#state/tables/configuration';
import type { SailTaskRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysSail: SysSail;
  }
}

export class SysSail {
  readonly modelId = ACTIVITY_MODE_TYPE.ROLE_SPRINT;
  readonly taskConf: readonly SailTaskRow[];

  constructor({ rolesSprintTaskRef = [] }: Configuration) {
    this.taskConf = rolesSprintTaskRef;
  }
}
