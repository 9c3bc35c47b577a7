import { type Extensions, getSchema } from "@tiptap/core";
import { CodeBlock } from "@tiptap/extension-code-block";
import { Details, DetailsContent, DetailsSummary } from "@tiptap/extension-details";
import { Highlight } from "@tiptap/extension-highlight";
import { TaskItem, TaskList } from "@tiptap/extension-list";
import { Subscript } from "@tiptap/extension-subscript";
import { Superscript } from "@tiptap/extension-superscript";
import { TextAlign } from "@tiptap/extension-text-align";
import { Color, FontFamily, FontSize, TextStyle } from "@tiptap/extension-text-style";
import { StarterKit } from "@tiptap/starter-kit";
import { actionItem, actionItemsDocument } from "@/shared/document/schema/action-items/action-item";
import { cardNodes } from "@/shared/document/schema/action-items/card-nodes";
import { deprecatedActionItem, oldCardNodes } from "@/shared/document/schema/action-items/old-cards";
import { customCssClassMark } from "./card-text-style";
import { blockquoteFigure, figcaption, quote, quoteCaption } from "./figure-quote";
import { frontmatter, frontmatterField } from "./frontmatter";
import { headingAnchors } from "./headings";
import { image, imageUploadPlaceholder } from "./images";
import { link } from "./links";
import { audienceMention, userMention } from "./mentions";
import { resourcePill } from "./resource-pill";
import { code, starterKitOptions } from "./starter-kit";
import { tableOfContentsNode } from "./table-of-contents";
import { table, tableCell, tableHeader, tableRow } from "./tables";

export const taskItem = TaskItem.configure({ nested: true });

export const details = Details.configure({ persist: true, HTMLAttributes: { class: "details" } });

export const highlight = Highlight.configure({ multicolor: true });

/** No control sets an alignment: it comes with loaded and pasted text. */
export const textAlign = TextAlign.extend({ addKeyboardShortcuts: () => ({}) }).configure({
  types: ["heading", "paragraph"],
});

/** Looks that no control sets and loaded or pasted text keeps. */
export const keptTextStyles: Extensions = [TextStyle, Color, FontFamily, FontSize, Subscript, Superscript];

const common: Extensions = [
  TaskList,
  taskItem,
  CodeBlock,
  code,
  details,
  DetailsContent,
  DetailsSummary,
  highlight,
  headingAnchors,
  tableOfContentsNode,
  textAlign,
  ...keptTextStyles,
  table,
  tableCell,
  tableHeader,
  tableRow,
  figcaption,
  blockquoteFigure,
  quote,
  quoteCaption,
  link,
];

/**
 * All that the text of a canvas can hold, in every window and in the service: whoever lacked a type would delete it
 * for everybody.
 */
export const canvasSchema = getSchema([
  StarterKit.configure(starterKitOptions),
  ...common,
  frontmatter,
  frontmatterField,
  image,
  imageUploadPlaceholder,
  resourcePill,
  userMention,
  audienceMention,
]);

/** All that the action items document of a canvas can hold. */
export const actionItemsSchema = getSchema([
  StarterKit.configure({ ...starterKitOptions, document: false }),
  ...common,
  actionItemsDocument,
  customCssClassMark,
  ...oldCardNodes,
  deprecatedActionItem,
  actionItem,
  ...cardNodes,
  image,
  imageUploadPlaceholder,
]);
