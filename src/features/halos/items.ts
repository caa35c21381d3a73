/** Materials of halos: for levels, for refining, for the stars of advanced halos, and for the skill that those share. */
export const HALO_STONE = 186_001;
export const HALO_CHARM = 186_002;
export const HALO_DUST = 186_003;
export const HALO_SCROLL = 186_004;
