interface PickedTime {
  hours: number;
  minutes: number;
}

const QUARTERS = 4;

/** On a long job the hours add up beyond 99: there is always room for another day's work. */
export function getMaxHours({ hours }: PickedTime): number {
  return Math.max(99, hours + 24);
}

export function addHours({ hours, minutes }: PickedTime, added: number, maxHours: number) {
  return { hours: Math.min(Math.max(hours + added, 0), maxHours), minutes };
}

/** Up or down to the next full quarter of an hour: from 2 h 20 m up to 2 h 30 m. */
export function moveToQuarter(time: PickedTime, direction: 1 | -1, maxHours: number): PickedTime {
  const now = time.hours * QUARTERS + time.minutes / 15;
  const next = direction > 0 ? Math.floor(now) + 1 : Math.ceil(now) - 1;
  const isAllowed = next >= 0 && next < (maxHours + 1) * QUARTERS;
  return isAllowed ? { hours: Math.floor(next / QUARTERS), minutes: (next % QUARTERS) * 15 } : time;
}
