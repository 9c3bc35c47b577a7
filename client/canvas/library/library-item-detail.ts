import type { PanelItem, PanelItemKind } from "@/client/canvas/tabs/panel-item";

/** The names of items that are no attachments: those have a type of their own. */
const KIND_NAMES: Partial<Record<PanelItemKind, string>> = {
  canvas: "Canvas",
  transcript: "Recording",
  space: "Space",
};

/** The kind of an item in words. Where that would only repeat its name, its subtitle instead. */
export function itemKindText({ kind, label, subtitle, library }: PanelItem): string {
  const typeLabel = library?.typeLabel ?? KIND_NAMES[kind] ?? "";
  return typeLabel === label ? (subtitle ?? "") : typeLabel;
}
