const GAP = '/ ... /';

/**
 * Shortens a path of component names to at most `maxChars` by leaving out names before the last one.
 * The first and the last name always stay; a path that cannot be short enough stays whole.
 */
export function shortenComponentStructure(path: string, maxChars = 80): string {
  const names = path.split('/');
  const last = names[names.length - 1];
  const shortened = names
    .slice(1, -1)
    .map((_, left) => names.slice(0, names.length - 2 - left).join('/') + GAP + last);
  return [path, ...shortened].find((candidate) => candidate.length <= maxChars) ?? path;
}
