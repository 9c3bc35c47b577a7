import { LogoMark } from "@/client/core/ui/logo-mark";
import { CenteredPage } from "./centered-page";

/** Fills the window while it finds out what to show. Quick starts end before the mark appears. */
export function FullPageLoader() {
  return (
    <CenteredPage>
      <div
        role="status"
        aria-label="Loading"
        className="opacity-100 transition-opacity delay-300 starting:opacity-0"
      >
        <LogoMark className="size-8 animate-pulse text-placeholder" />
      </div>
    </CenteredPage>
  );
}
