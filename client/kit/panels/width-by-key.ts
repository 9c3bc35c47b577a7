const STEP_PX = 16;
const LARGE_STEP_PX = 40;

interface ResizedByKey {
  readonly width: number;
  readonly smallest: number;
  readonly largest: number;
  /** 1 where the panel grows to the right, -1 where it grows to the left. */
  readonly direction: 1 | -1;
}

/** The width that a key on a panel's edge asks for; none for keys that don't move it. */
export function widthByKey(
  { key, shiftKey }: { readonly key: string; readonly shiftKey: boolean },
  { width, smallest, largest, direction }: ResizedByKey,
): number | undefined {
  const step = direction * (shiftKey ? LARGE_STEP_PX : STEP_PX);
  const widths: Record<string, number> = {
    ArrowRight: width + step,
    ArrowLeft: width - step,
    Home: smallest,
    End: largest,
  };
  return widths[key];
}
