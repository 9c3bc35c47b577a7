export interface FrameAction<Values extends readonly unknown[]> {
  (...values: Values): void;
  /** Drops the call that waits. */
  cancel(): void;
}

/** Runs an action in the next animation frame, once for all calls until then, with the latest values. */
export function oncePerFrame<Values extends readonly unknown[]>(
  action: (...values: Values) => void,
): FrameAction<Values> {
  let frame: number | undefined;
  let latest: Values;
  const call = (...values: Values) => {
    latest = values;
    frame ??= requestAnimationFrame(() => {
      frame = undefined;
      action(...latest);
    });
  };
  const cancel = () => {
    if (frame !== undefined) cancelAnimationFrame(frame);
    frame = undefined;
  };
  return Object.assign(call, { cancel });
}
