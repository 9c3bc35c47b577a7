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
    select: (matches) => isHidden(matches.at(-1), "shouldHideSidebar", user),
  });
  const hidesTopbar = useMatches({
    select: (matches) => isHidden(matches.at(-1), "shouldHideTopbar", user),
  });
  return {
    sideBarEnabled: user !== null && !hidesSidebar,
    topbarEnabled: user !== null && !hidesTopbar,
    user,
  };
}

interface DeepestMatch {
  readonly staticData: {
    readonly shouldHideSidebar?: ChromeChoice;
    readonly shouldHideTopbar?: ChromeChoice;
  };
  readonly context: RouterContext;
}

function isHidden(
  match: DeepestMatch | undefined,
  part: keyof DeepestMatch["staticData"],
  user: CurrentUser | null,
): boolean {
  const choice = match?.staticData[part] ?? false;
  return match !== undefined && typeof choice === "function"
    ? choice({ ...match.context, user })
    : choice === true;
}
