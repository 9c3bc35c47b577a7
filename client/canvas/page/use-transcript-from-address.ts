import { useSearch } from "@tanstack/react-router";
import { useState } from "react";

/** Opens the transcript, once for each stretch of it that an address points out. */
export function useTranscriptFromAddress(open: () => void): void {
  const range = useSearch({
    strict: false,
    select: ({ focusTranscriptsFrom: from, focusTranscriptsTo: to }) =>
      from && to ? `${from} ${to}` : undefined,
  });
  const [opened, setOpened] = useState<string>();
  if (!range || range === opened) return;
  setOpened(range);
  open();
}
