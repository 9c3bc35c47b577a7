interface ThrottleOptions {
  /** Whether the first call of a burst runs at once. */
  readonly leading?: boolean;
  /** Whether the last call of a burst runs when the wait is over. */
  readonly trailing?: boolean;
}

export interface Throttled<Values extends readonly unknown[]> {
  (...values: Values): void;
  /** Drops the call that waits. */
  cancel(): void;
  /** Runs the call that waits at once. */
  flush(): void;
}

/** Runs an action at most once per wait, in the end with the latest values. */
export function throttle<Values extends readonly unknown[]>(
  action: (...values: Values) => void,
  waitMs: number,
  { leading = true, trailing = true }: ThrottleOptions = {},
): Throttled<Values> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let waiting: Values | undefined;

  const run = (values: Values) => {
    timer = setTimeout(finishWait, waitMs);
    action(...values);
  };
  const finishWait = () => {
    timer = undefined;
    const values = waiting;
    waiting = undefined;
    if (values) run(values);
  };
  const throttled = (...values: Values) => {
    if (timer !== undefined) {
      if (trailing) waiting = values;
    } else if (leading) {
      run(values);
    } else {
      waiting = values;
      timer = setTimeout(finishWait, waitMs);
    }
  };
  const cancel = () => {
    clearTimeout(timer);
    timer = undefined;
    waiting = undefined;
  };
  const flush = () => {
    const values = waiting;
    cancel();
    if (values) run(values);
  };
  return Object.assign(throttled, { cancel, flush });
}
