import type { Connection } from "@/api/types";

/** They stand among the recommended connectors as channels of the whole organisation instead. */
const CHANNEL_LISTINGS: readonly string[] = ["github", "linear"];

interface ListingView {
  readonly hasChannelTiles: boolean;
}

/** Slack was offered a step before, as the whole team's chat tool: it comes back only where an admin recommends it. */
export function listedConnectors(
  connections: readonly Connection[],
  { hasChannelTiles }: ListingView,
): Connection[] {
  return connections.filter(
    ({ is_recommended, known_listing_id }) =>
      (is_recommended || known_listing_id !== "slack") &&
      !(hasChannelTiles && CHANNEL_LISTINGS.includes(known_listing_id ?? "")),
  );
}

/** What people connect first, by who makes it. */
export const suggestedConnectionGroups = [
  { label: "Google", listings: ["gmail", "google_calendar", "google_drive", "google_tasks"] },
  { label: "Microsoft", listings: ["outlook_mail", "outlook_calendar", "onedrive"] },
] as const;

interface SuggestedConnections {
  readonly label: string;
  readonly connections: readonly Connection[];
}

/** Those of the suggested connectors that the organisation has, group by group. */
export function suggestedConnections(connections: readonly Connection[]): SuggestedConnections[] {
  const groups = suggestedConnectionGroups.map(({ label, listings }) => ({
    label,
    connections: listings.flatMap(
      (listing) => connections.find(({ known_listing_id }) => known_listing_id === listing) ?? [],
    ),
  }));
  const notion = connections.find(isNotionServer);
  return [
    ...groups.filter((group) => group.connections.length > 0),
    ...(notion ? [{ label: "Other popular connections", connections: [notion] }] : []),
  ];
}

function isNotionServer({ data, known_listing_id }: Connection): boolean {
  return data?.type === "mcp" && known_listing_id === "notion";
}
