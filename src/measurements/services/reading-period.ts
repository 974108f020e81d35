import { isNullOrUndefined } from '@/tools/values';

const GROUPS: Record<string, number> = {
  HourConsumption: 4,
  DailyConsumption: 3,
  AnnualConsumption: 1,
};

/** Numbers joined by hyphens; how many there are depends on the format. Without a format anything goes. */
export function getMeasurementTypeFormatExpression(format?: string | null): string | undefined {
  if (isNullOrUndefined(format)) return undefined;
  const group = '[0-9]{1,}';
  return `^${Array<string>(GROUPS[format] ?? 2)
    .fill(group)
    .join('-')}$`;
}

export function validateReadingPeriod(
  format: string | null | undefined,
  period: string | null | undefined,
): boolean {
  const expression = getMeasurementTypeFormatExpression(format);
  return expression === undefined || new RegExp(expression).test(period ?? '');
}
