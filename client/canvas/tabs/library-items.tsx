/*
 * Builds the items that a canvas's library lists, and those for single attachments and files.
 * buildLibraryItems puts the fixed items first and sorts the rest by date; withEntries merges the
 * service's listing with the canvas's own attachments under tab ids, so that nothing is listed
 * twice. Both sources end in attachmentLibraryItem, which adds the parts that depend on the kind.
 * fileLibraryItem is a route of its own, for a file known only by its record.
 */
import type { Canvas, CanvasAttachment, FileRecord, LibraryEntry } from "@/api/types";
import { formatShortDate } from "@/client/core/format/format-dates";
import { fileTypeLabel } from "@/client/kit/icons/file-type-label";
import type { SpaceKey } from "@/client/things/connection/space-keys";
import { checkAddress } from "@/shared/address/check-address";
import { AttachmentIcon } from "./attachment-icon";
import {
  attachmentName,
  fileProvenance,
  listedAttachments,
  type ShownAttachmentData,
  shownAttachmentData,
} from "./canvas-attachments";
import { canvasPanelItem, hasTranscriptTab, spacePanelItem, transcriptPanelItem } from "./fixed-panel-items";
import type { PanelItem, PanelItemFile, PanelItemLibraryMeta, PanelTabId } from "./panel-item";
import { attachmentTabId, fileTabId } from "./panel-tab-ids";

interface LibraryItemsOptions {
  readonly hasUnviewedCanvasContent?: boolean;
  /**
   * Asks for the transcript even where no recording is found; hasTranscriptTab can still refuse it
   * because of the canvas's type.
   */
  readonly includeTranscriptTab?: boolean;
  readonly isTranscriptRecordingActive?: boolean;
  readonly space?: { readonly key: SpaceKey; readonly name: string };
}

/**
 * What the library of a canvas lists: the canvas itself, then all that stands beside it, newest first.
 * @param entries The canvas's library listing; null while it isn't known.
 */
export function buildLibraryItems(
  canvas: Canvas,
  entries: readonly LibraryEntry[] | null = null,
  options: LibraryItemsOptions = {},
): readonly PanelItem[] {
  const { hasUnviewedCanvasContent = false, includeTranscriptTab = false, space } = options;
  const { isTranscriptRecordingActive = false } = options;
  const attachments = listedAttachments(canvas);
  const holdsRecording = ({ data }: Pick<CanvasAttachment, "data">) => data?.type === "recording";
  // A listing, once there, has the only say, even if it is empty. The canvas's attachments are
  // asked only while entries is null.
  const hasRecording = entries
    ? entries.some(holdsRecording)
    : (canvas.attachments?.some(holdsRecording) ?? false);
  const hasTranscript = hasTranscriptTab(canvas, {
    hasRecording: hasRecording || includeTranscriptTab,
    isTranscriptRecordingActive,
  });
  // An empty listing still goes through withEntries, which then adds the attachments.
  const listed = entries ? withEntries(attachments, entries) : attachments.map(attachmentItem);
  return [
    canvasPanelItem(canvas, hasUnviewedCanvasContent),
    ...(space ? [spacePanelItem(space.key, space.name)] : []),
    ...(hasTranscript ? [transcriptPanelItem(isTranscriptRecordingActive)] : []),
    ...listed.toSorted(newestFirst),
  ];
}

/** Something of the library with its own name, which the service's listing leaves out. */
type NamedEntry = LibraryEntry & { readonly name?: string | null };

/** The listing's entries, then what is attached without being listed yet. */
function withEntries(
  attachments: readonly CanvasAttachment[],
  entries: readonly LibraryEntry[],
): readonly PanelItem[] {
  // Gathers the data of attachments from both sides, since either may know of one that the other
  // lacks.
  const ownData = [
    ...attachments.map(({ data }) => data),
    ...entries.filter(isOfCanvas).map(({ data }) => data),
  ];
  // Data without a file adds undefined to the set, which does no harm, as only ids of files are
  // looked up.
  const attachedFiles = new Set(ownData.map((data) => data?.file?.id));
  // Names are kept by tab id, because the entries don't carry them.
  const names = new Map(attachments.map(({ id, name }) => [attachmentTabId(id), name]));
  const items = new Map<PanelTabId, PanelItem>();
  for (const entry of entries) {
    const id = tabOfEntry(entry, attachedFiles);
    // The first entry for an id wins; later ones are skipped, as are entries without a tab and
    // kinds that the panel doesn't show.
    if (!id || items.has(id) || !shownAttachmentData(entry.data)) continue;
    items.set(id, attachmentLibraryItem({ ...entry, name: names.get(id) }, id));
  }
  for (const attachment of attachments) {
    const id = attachmentTabId(attachment.id);
    // Fills gaps only, so an entry of the listing takes precedence over the attachment with the
    // same id.
    if (!items.has(id)) items.set(id, attachmentItem(attachment));
  }
  return [...items.values()];
}

function isOfCanvas({ source }: LibraryEntry): boolean {
  return source.type === "canvas_attachment";
}

function tabOfEntry(
  { source, data }: LibraryEntry,
  attachedFiles: ReadonlySet<string | undefined>,
): PanelTabId | undefined {
  if (source.type === "canvas_attachment") {
    // A missing attachment id is passed on as it is, and the caller skips the entry.
    return source.canvas_attachment_id && attachmentTabId(source.canvas_attachment_id);
  }
  // A chat's entry is listed only for a file, and only if that file isn't attached: its attachment
  // stands for it then.
  return data.file && !attachedFiles.has(data.file.id) ? fileTabId(data.file.id) : undefined;
}

function newestFirst(one: PanelItem, other: PanelItem): number {
  // Dates are compared as text, which works for ISO dates of one format: "2027-01-03" comes before
  // "2027-01-02" in the list. Items without a date go last.
  const [first, second] = [one.library?.updatedAt ?? "", other.library?.updatedAt ?? ""];
  // The sort is stable, so a tie keeps the order in which the items were gathered.
  if (first === second) return 0;
  return first > second ? -1 : 1;
}

/** An attachment of the canvas, which must be of a kind that the panel shows. */
export function attachmentItem({ id, name, data, updated_at = "" }: CanvasAttachment): PanelItem {
  const source = { type: "canvas_attachment", canvas_attachment_id: id };
  // Callers pass attachments from listedAttachments, which have data; this guards the rule for new
  // callers.
  if (!data) throw new Error("An attachment without data has no library item");
  return attachmentLibraryItem({ name, data, source, updated_at }, attachmentTabId(id));
}

function attachmentLibraryItem(entry: NamedEntry, id: PanelTabId): PanelItem {
  const data = shownAttachmentData(entry.data);
  // Recordings and entries without their record end here, so callers have to filter with
  // shownAttachmentData first.
  if (!data) throw new Error(`The library can't show "${entry.data.type}"`);
  return {
    id,
    kind: "attachment",
    label: attachmentName(data, entry.name),
    icon: <AttachmentIcon attachment={data} />,
    library: attachmentTypeMeta(data, entry.updated_at),
    ...partsByKind(data, entry.source.type === "chat"),
  };
}

function partsByKind(data: ShownAttachmentData, isOfChat: boolean): Partial<PanelItem> {
  switch (data.type) {
    case "app":
      return { provenance: "output" };
    case "file": {
      const provenance = fileProvenance(data.file);
      const download = downloadOf(data.file);
      // Only a file from a chat can be put on the canvas; one that comes from an attachment is
      // there already.
      return { provenance, download, ...(isOfChat && { attachToCanvas: { ...download, provenance } }) };
    }
    case "external_reference": {
      const { origin_url, display_subtitle } = data.external_reference;
      const subtitle = display_subtitle ? { subtitle: display_subtitle } : {};
      return { provenance: "source", ...subtitle, ...outsideAddress(origin_url) };
    }
    case "context_resource":
      return { provenance: "source", ...outsideAddress(data.context_resource.url) };
  }
}

function downloadOf({ id, filename }: FileRecord): PanelItemFile {
  return { fileId: id, filename };
}

/** Only an address that may be followed becomes a link. */
function outsideAddress(address: string | null | undefined): Pick<PanelItem, "externalUrl"> {
  const checked = address ? checkAddress(address) : undefined;
  // Anything but a web address gives an empty object, so "javascript:x" leaves the item without
  // the externalUrl key.
  return checked?.kind === "web" ? { externalUrl: checked.href } : {};
}

/**
 * Gives the type's label, the date that newestFirst sorts by, and the content, which only files
 * have.
 */
function attachmentTypeMeta(data: ShownAttachmentData, updatedAt?: string): PanelItemLibraryMeta {
  switch (data.type) {
    case "app":
      return { typeLabel: "App", updatedAt, content: { type: "none" } };
    case "file": {
      const { file } = data;
      const typeLabel = fileTypeLabel(file.content_type, file.filename) || "File";
      return { typeLabel, updatedAt, content: { type: "file", file } };
    }
    case "external_reference": {
      const typeLabel = data.external_reference.origin_label || "External reference";
      return { typeLabel, updatedAt, content: { type: "none" } };
    }
    case "context_resource": {
      const typeLabel = data.context_resource.source || "Context resource";
      return { typeLabel, updatedAt, content: { type: "none" } };
    }
  }
}

/** A stored file that a chat holds, or that is attached as well. */
export function fileLibraryItem(file: FileRecord, isAttached: boolean): PanelItem {
  const provenance = fileProvenance(file);
  const download = downloadOf(file);
  const data = { type: "file", file } as const;
  // Uses the same id as a chat's entry in the list, so both lead to the same tab.
  return {
    id: fileTabId(file.id),
    kind: "attachment",
    label: file.filename,
    subtitle: fileSubtitle(file),
    icon: <AttachmentIcon attachment={data} />,
    provenance,
    download,
    ...(!isAttached && { attachToCanvas: { ...download, provenance } }),
  };
}

function fileSubtitle({ content_type, filename, created_at }: FileRecord): string {
  // Leaves out the date where created_at is missing, and the dot with it.
  return [fileTypeLabel(content_type, filename) || "File", created_at && formatShortDate(created_at)]
    .filter(Boolean)
    .join(" · ");
}
