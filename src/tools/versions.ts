/** Compares part by part as numbers: 5.15.9 is older than 5.15.27. An unknown version is older than any. */
export function isVersionAtLeast(version: string | null | undefined, minimum: string): boolean {
  if (!version) return false;
  const parts = toNumbers(version);
  const minimumParts = toNumbers(minimum);
  for (let i = 0; i < Math.max(parts.length, minimumParts.length); i++) {
    const difference = (parts[i] ?? 0) - (minimumParts[i] ?? 0);
    if (difference !== 0) return difference > 0;
  }
  return true;
}

function toNumbers(version: string): number[] {
  return version.split('.').map((part) => Number.parseInt(part, 10) || 0);
}
