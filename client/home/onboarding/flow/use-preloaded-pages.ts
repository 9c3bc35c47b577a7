import { useRouter } from "@tanstack/react-router";
import { useEffect } from "react";
import type { STEP_PATHS } from "./step-paths";

type OwnPath = (typeof STEP_PATHS)[number] | "/home";

/** Has other pages there before somebody goes on to them. The list stays the same for as long as the view lives. */
export function usePreloadedPages(paths: readonly OwnPath[]): void {
  const router = useRouter();
  useEffect(() => {
    // What fails here is loaded again when it is needed.
    for (const to of paths) router.preloadRoute({ to }).catch(() => {});
  }, [router, paths]);
}
