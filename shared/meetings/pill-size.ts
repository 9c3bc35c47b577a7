import type { PillState } from "@/shared/bridge/payloads/meetings";

type PillVariant = PillState["pillVariant"];

interface Size {
  readonly width: number;
  readonly height: number;
}

/** The host places the window by these sizes, and its page draws the content as large. */
export const PILL_SIZES: Readonly<Record<PillVariant, Size>> = {
  horizontal: { width: 52, height: 32 },
  vertical: { width: 38, height: 164 },
};

const PROMPT_SIZE_PX = 128;

/** The size of the question whether to take notes: at least as high as the pill that follows it. */
export function promptSize(variant: PillVariant): Size {
  return { width: PROMPT_SIZE_PX, height: Math.max(PROMPT_SIZE_PX, PILL_SIZES[variant].height) };
}
