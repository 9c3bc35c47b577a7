/** Whether it can be the number of a process or a window. */
export function isSystemId(value: unknown): value is number {
  return Number.isSafeInteger(value) && Number(value) > 0;
}
