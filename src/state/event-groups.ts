/** After these the hero looks different. */
export const LOOK_CHANGES = ['CareerChangeSuccessCallBack', 'EquipChange', 'SkinSetChange'] as const;

/** After these another pet may be at his side. */
export const PET_CHANGES = [
  'PetUpAll',
  'PetUsed',
  'PetReduce',
  'PetChangeName',
  'PetChangeiCurScheme',
] as const;
