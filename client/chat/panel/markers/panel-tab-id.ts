import { isSpaceKey, type SpaceKey } from "@/client/things/connection/space-keys";

/** The thing that a tab of the panel beside the chat shows. A tab's id is this as a text. */
type PanelTabReference =
  | { readonly kind: SingleTab }
  | { readonly kind: "space"; readonly spaceKey: SpaceKey }
  | { readonly kind: "attachment"; readonly attachmentId: string }
  | { readonly kind: "file"; readonly fileId: string };

const SINGLE_TABS = ["library", "canvas", "transcript", "terminal"] as const;
type SingleTab = (typeof SINGLE_TABS)[number];

/** Reads ids such as "library", "space:pull_requests" or "file:file_1"; nothing for any other text. */
export function parsePanelTabId(id: string): PanelTabReference | undefined {
  const single = SINGLE_TABS.find((tab) => tab === id);
  if (single) return { kind: single };

  const colon = id.indexOf(":");
  const key = id.slice(colon + 1);
  if (colon === -1 || key === "") return undefined;
  switch (id.slice(0, colon)) {
    case "space":
      return isSpaceKey(key) ? { kind: "space", spaceKey: key } : undefined;
    case "attachment":
      return { kind: "attachment", attachmentId: key };
    case "file":
      return { kind: "file", fileId: key };
    default:
      return undefined;
  }
}
