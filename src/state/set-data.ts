/** A wrapper of the role's own information. */
class SetData {
  sRoleInfo: { name?: string } | undefined;

  getNormalLv(): string {
    return this.sRoleInfo?.name ?? '';
  }
}

export const setData = new SetData();
