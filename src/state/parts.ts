/** What can be read and called of a part from outside. */
export type Lent<Part> = Pick<Part, keyof Part>;

/**
 * Lets an object answer for its parts, so that `role.getTaskStatus(7)` asks `role.tasks`. The types learn of it by an
 * interface of the same name as the class:
 *
 *     export interface RoleData extends Lent<RoleTasks>, Lent<RoleLooks> {}
 */
export function lend(whole: object, ...parts: object[]): void {
  for (const part of parts as Record<string, unknown>[]) {
    const methods = Object.getOwnPropertyDescriptors(Object.getPrototypeOf(part));
    const members = { ...methods, ...Object.getOwnPropertyDescriptors(part) };
    for (const [name, { value }] of Object.entries(members)) {
      if (name === 'constructor') continue;
      if (name in whole) throw new Error(`several parts have a ${name}`);
      const answer: PropertyDescriptor =
        typeof value === 'function'
          ? { value: value.bind(part), writable: true }
          : {
              get: () => part[name],
              set(next) {
                part[name] = next;
              },
            };
      Object.defineProperty(whole, name, { ...answer, configurable: true });
    }
  }
}
