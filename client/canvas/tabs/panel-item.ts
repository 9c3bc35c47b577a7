import type { ReactElement } from "react";
import type { Canvas, FileRecord } from "@/api/types";
import type { SpaceKey } from "@/client/things/connection/space-keys";

/** The name of one tab of the panel beside the chat: "canvas", "library", "file:file_1" … */
export type PanelTabId = string;

export type PanelItemKind = "library" | "terminal" | "canvas" | "transcript" | "space" | "attachment";

/** What somebody made for the canvas ("output") or brought in as material ("source"). */
export type PanelItemProvenance = "output" | "source";

/** A thing beside the canvas's text as its tab and its entry in the library show it. */
export interface PanelItem {
  readonly id: PanelTabId;
  readonly label: string;
  readonly subtitle?: string;
  readonly icon: ReactElement;
  /** Attachments of the canvas and files that only a chat holds are both "attachment". */
  readonly kind: PanelItemKind;
  readonly hasUnviewedContent?: boolean;
  /** A tab with a description has a hover card. */
  readonly description?: string;
  readonly provenance?: PanelItemProvenance;
  readonly download?: PanelItemFile;
  /** Set only for a file that can still be attached to the canvas. */
  readonly attachToCanvas?: PanelItemFile & { readonly provenance: PanelItemProvenance };
  readonly externalUrl?: string;
  readonly library?: PanelItemLibraryMeta;
}

export interface PanelItemFile {
  readonly fileId: string;
  readonly filename: string;
}

export interface PanelItemLibraryMeta {
  readonly typeLabel: string;
  readonly updatedAt?: string;
  readonly content: { readonly type: "none" } | { readonly type: "file"; readonly file: FileRecord };
}

export type PanelFileStatus =
  | { readonly status: "ready"; readonly file: FileRecord }
  | { readonly status: "loading" | "failed" | "unavailable" };

/** The records from which tabs are described by their ids. */
export interface PanelTabSources {
  readonly canvas: Canvas;
  readonly hasUnviewedCanvasContent: boolean;
  readonly isTranscriptRecordingActive: boolean;
  readonly hasUnviewedTranscriptContent: boolean;
  readonly spaceNames: ReadonlyMap<SpaceKey, string>;
  readonly files: ReadonlyMap<string, PanelFileStatus>;
}
