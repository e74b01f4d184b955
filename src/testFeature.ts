import type { Feature } from './feature';

/**
 * The feature of a device family, by its folder, for tests of what families have in common. Nothing outside a family
 * imports one: the app stands without any of them.
 */
export const familyFeature = (folder: string): Feature => {
  const [feature] = Object.values(require(`./${folder}/feature`));
  return feature as Feature;
};
