import { useRouter } from "@tanstack/react-router";
import { useEffect } from "react";

/** Opens the page behind a screen that says it is closed, as soon as others have let the reader in. */
export function useEnterOnceAllowed(isAllowed: boolean): void {
  const router = useRouter();
  useEffect(() => {
    if (isAllowed) void router.invalidate();
  }, [isAllowed, router]);
}
