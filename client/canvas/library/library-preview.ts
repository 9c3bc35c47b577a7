import { useQuery } from "@tanstack/react-query";
import type { FileRecord } from "@/api/types";
import type { PanelItem } from "@/client/canvas/tabs/panel-item";
import { fileKind } from "@/client/previews/files/file-kind";
import { fileTextQueryOptions } from "@/client/previews/files/file-text";

/** The picture or text in the thumbnail of a library item. */
export type LibraryPreview =
  | { readonly kind: "icon" }
  | { readonly kind: "image"; readonly src: string }
  | { readonly kind: "document"; readonly excerpt: string };

/** More than a thumbnail has room for. */
const EXCERPT_BYTES = 1500;
const ICON: LibraryPreview = { kind: "icon" };

/** The thumbnail of an item. The beginning of a text is loaded once somebody could see it. */
export function useLibraryPreview({ library }: PanelItem, isNearViewport: boolean): LibraryPreview {
  const file = library?.content.type === "file" ? library.content.file : undefined;
  const kind = file && fileKind(file);
  const { data: excerpt } = useQuery({
    ...fileTextQueryOptions(file ?? { id: "" }, EXCERPT_BYTES),
    enabled: isNearViewport && kind === "markdown",
  });
  if (kind === "image") return pictureOf(file);
  return excerpt?.trim() ? { kind: "document", excerpt } : ICON;
}

function pictureOf(file: FileRecord | undefined): LibraryPreview {
  const src = file?.image_sizes?.medium ?? file?.signed_url;
  return src ? { kind: "image", src } : ICON;
}
