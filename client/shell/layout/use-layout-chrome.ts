import { useMatches } from "@tanstack/react-router";
import type { CurrentUser } from "@/api/types";
import { useSession } from "@/client/core/session/session";
import type { ChromeChoice, RouterContext } from "@/client/shell/routes/router-context";

export interface LayoutChrome {
  readonly sideBarEnabled: boolean;
  /** In the desktop client. */
  readonly topbarEnabled: boolean;
  readonly user: CurrentUser | null;
}

/** Which parts of the frame stand around the page of this address. Visitors see the page alone. */
export function useLayoutChrome(): LayoutChrome {
  const { user } = useSession();
  // Answered as plain flags: a navigation between pages of one kind draws the frame anew for nothing otherwise.
  const hidesSidebar = useMatches({
    select: (matches) => matches.some((match) => isHidden(match, "shouldHideSidebar", user)),
  });
  const hidesTopbar = useMatches({
    select: (matches) => matches.some((match) => isHidden(match, "shouldHideTopbar", user)),
  });
  return {
    sideBarEnabled: user !== null && !hidesSidebar,
    topbarEnabled: user !== null && !hidesTopbar,
    user,
  };
}

interface ShownMatch {
  readonly staticData: {
    readonly shouldHideSidebar?: ChromeChoice;
    readonly shouldHideTopbar?: ChromeChoice;
  };
  readonly context: RouterContext;
}

function isHidden(
  { staticData, context }: ShownMatch,
  part: keyof ShownMatch["staticData"],
  user: CurrentUser | null,
): boolean {
  const choice = staticData[part] ?? false;
  return typeof choice === "function" ? choice({ ...context, user }) : choice;
}
