import type { ReactNode } from "react";
import type { PanelItem, PanelTabId } from "@/client/canvas/tabs/panel-item";
import type { LibraryItemMenu } from "./library-item-menu";
import type { LibrarySectionLabel } from "./library-sections";
import type { LibraryUpload } from "./library-upload";

/** The properties of both forms of the library: the whole one, and the compact one beside the text. */
export interface LibraryContentProps {
  readonly items: readonly PanelItem[];
  readonly onSelect: (id: PanelTabId) => void;
  readonly menu?: LibraryItemMenu | undefined;
  readonly activeItemId?: PanelTabId | undefined;
  readonly showAllCompactItems?: boolean;
  readonly upload: LibraryUpload | undefined;
  /** The controls at the end of each section's header. */
  readonly headerActions: Readonly<Record<LibrarySectionLabel, ReactNode>>;
}
