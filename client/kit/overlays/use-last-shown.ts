import { useState } from "react";

/** What a dialog is about, and once that is gone what it was about last: it keeps its words while it fades out. */
export function useLastShown<Subject extends object>(
  subject: Subject | null | undefined,
): Subject | undefined {
  const [shown, setShown] = useState(subject ?? undefined);
  if (subject && subject !== shown) setShown(subject);
  return subject ?? shown;
}
