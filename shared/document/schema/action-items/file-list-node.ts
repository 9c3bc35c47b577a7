import { Node } from "@tiptap/core";
import { isRecord } from "@/shared/plain-values";
import { isListOf, isNothingOr, unwritten } from "./unwritten";

/** A file that a card shows: a stored one, or a text that the change itself carries. */
export interface ListedFile {
  /** The file's path. */
  readonly label: string;
  /** Either the id of a stored file or its text: exactly one of the two is there. */
  readonly fileId: string | null;
  readonly inlineContent: string | null;
  readonly contentType: string | null;
  /** In bytes. */
  readonly size: number | null;
}

export interface ReadonlyFileListAttributes {
  readonly className: string;
  readonly files: readonly ListedFile[];
}

const FILE_LIST: ReadonlyFileListAttributes = { className: "", files: [] };

const isMissingOr = (kind: "string" | "number") => (value: unknown) =>
  value === undefined || isNothingOr((given) => typeof given === kind)(value);

const isListedFile = (value: unknown) =>
  isRecord(value) &&
  typeof value.label === "string" &&
  [value.fileId, value.inlineContent, value.contentType].every(isMissingOr("string")) &&
  isMissingOr("number")(value.size);

/** Files that people look at in a card and can't change there. */
export const readonlyFileList = Node.create({
  name: "zr_readonly_file_list",
  group: "layout block",
  atom: true,
  selectable: false,
  allowGapCursor: false,
  addAttributes: () => unwritten(FILE_LIST, { files: isListOf(isListedFile) }),
  renderHTML: () => ["div"],
});
