import { useRouter } from "@tanstack/react-router";
import { useEffect } from "react";
import { STEP_PATHS } from "./step-paths";

/** Has the code of the other steps there before somebody goes on. */
export function usePreloadedSteps(): void {
  const router = useRouter();
  useEffect(() => {
    // What fails here is loaded again when it is needed.
    for (const to of STEP_PATHS) router.preloadRoute({ to }).catch(() => {});
  }, [router]);
}
