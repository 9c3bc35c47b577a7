/** Whether somebody came back to the step that asks for the team's chat tool, which would otherwise send them on. */
let isSuppressed = false;

/** The search with which later steps lead back there. */
export const chatPlatformBackSearch = { skipAutoAdvance: true } as const;

/** Holds until the user goes on, also once the address says nothing of it any more. */
export function suppressChatPlatformAutoAdvance(): void {
  isSuppressed = true;
}

export function clearChatPlatformAutoAdvanceSuppression(): void {
  isSuppressed = false;
}

export function isChatPlatformAutoAdvanceSuppressed({
  skipAutoAdvance = false,
}: {
  readonly skipAutoAdvance?: boolean | undefined;
}): boolean {
  return skipAutoAdvance || isSuppressed;
}
