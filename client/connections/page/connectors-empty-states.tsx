/*
 * Provides what stands in place of the connectors when a view has none. Each state pairs a message
 * with a link onwards, and the caller tells, where it matters, whether that link fits the place or
 * the user.
 */
import { AppLink } from "@/client/kit/basics/app-link";
import { EmptyState } from "@/client/kit/feedback/empty-state";

/**
 * Spread into the links below. The const assertion keeps the values as literal types; without it
 * they would widen to string.
 */
const LINK = { variant: "secondary", size: "sm", analyticsCategory: "connections" } as const;
const LAYOUT = { className: "min-h-72 w-full" };

/**
 * The link passes an empty search, so no filter stays in the address and the page falls back to
 * all connectors.
 */
export function NoConnectedConnectorsState() {
  return (
    <EmptyState
      {...LAYOUT}
      icon="IconPuzzlePiece"
      title="No connected connectors yet."
      description="Connect the apps you use so Korvel can access and act on your data."
    >
      <AppLink
        {...LINK}
        to="/settings/account/connections"
        search={{}}
        analyticsId="connected-connectors-empty-browse"
      >
        Browse all connectors
      </AppLink>
    </EmptyState>
  );
}

/** @param props.linkToConnected Whether this place has a view of what is connected. */
export function NoReconnectNeededState({ linkToConnected }: { readonly linkToConnected: boolean }) {
  // The link leads to the account settings with the connected filter. Where the caller has no such
  // view, only the text is left.
  return (
    <EmptyState
      {...LAYOUT}
      icon="IconArrowRotateRightLeft"
      title="No connections are currently flagged for reconnection."
      description="Review your connected apps to manage their access."
    >
      {linkToConnected && (
        <AppLink
          {...LINK}
          to="/settings/account/connections"
          search={{ filter: "connected" }}
          analyticsId="reauth-connectors-empty-connected"
        >
          View connected apps
        </AppLink>
      )}
    </EmptyState>
  );
}

export function NoRecommendedConnectorsState({ isAdmin }: { readonly isAdmin: boolean }) {
  const title = "No recommended connectors yet.";
  // Only an admin gets the link to the page where connectors are managed; everybody else is sent
  // to the full list instead.
  if (isAdmin) {
    return (
      <EmptyState
        {...LAYOUT}
        icon="IconStar"
        title={title}
        description="Help your team get started by curating a list of recommended connectors."
      >
        <AppLink {...LINK} to="/settings/admin/connections" analyticsId="recommended-connectors-empty-manage">
          Manage connectors
        </AppLink>
      </EmptyState>
    );
  }
  return (
    <EmptyState
      {...LAYOUT}
      icon="IconStar"
      title={title}
      description="Your organization hasn’t recommended any connectors yet. Explore the available connectors to find the apps you use."
    >
      <AppLink
        {...LINK}
        to="/settings/account/connections"
        search={{}}
        analyticsId="recommended-connectors-empty-browse"
      >
        Browse all connectors
      </AppLink>
    </EmptyState>
  );
}
