/**
 * The configuration tables by name. Whoever reads a table declares it here:
 *
 *     declare module '#state/tables/configuration' { interface Configuration { petRef: PetRow[] } }
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by its readers
export interface Configuration {}
