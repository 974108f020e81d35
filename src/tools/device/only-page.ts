/** A page that is being loaded anew still holds on for a moment. */
const PATIENCE = 2000;

/** Whether no other page of this browser has the name. It is this page's until it is left. */
export function becomeOnlyPage(name: string): Promise<boolean> {
  // Addresses without encryption have no locks.
  const locks = navigator.locks as LockManager | undefined;
  if (!locks) return Promise.resolve(true);
  return new Promise((resolve) => {
    const keepForGood = () => {
      resolve(true);
      return new Promise<never>(() => undefined);
    };
    locks
      .request(name, { signal: AbortSignal.timeout(PATIENCE) }, keepForGood)
      .catch(() => resolve(false));
  });
}
