import { Node } from "@tiptap/core";
import { unwritten } from "./unwritten";

export interface LayoutAttributes {
  readonly className: string;
  /** False for boxes in which nobody writes, such as a card's header. */
  readonly contentEditable: boolean;
  readonly tooltip: string | null;
  readonly tooltipSide: "top" | "right" | "bottom" | "left" | null;
  readonly tooltipAlign: "start" | "center" | "end" | null;
}

const LAYOUT: LayoutAttributes = {
  className: "",
  contentEditable: true,
  tooltip: null,
  tooltipSide: null,
  tooltipAlign: null,
};

/** A box of a card: a row or column of other parts. */
export const layoutBox = Node.create({
  name: "zr_layout",
  group: "layout layout_box",
  content: "layout*",
  selectable: false,
  addAttributes: () => unwritten(LAYOUT),
  renderHTML: () => ["div", 0],
});

export interface SectionAttributes {
  readonly className: string;
  readonly isOpen: boolean;
}

const SECTION: SectionAttributes = { className: "", isOpen: true };

/** A box that folds. Its first part stays in sight and opens and closes it. */
export const section = Node.create({
  name: "zr_section",
  group: "layout layout_box",
  content: "layout*",
  selectable: false,
  addAttributes: () => unwritten(SECTION),
  renderHTML: () => ["div", 0],
});

export interface CardTextAttributes {
  readonly className: string;
  readonly tooltip: string | null;
}

const CARD_TEXT: CardTextAttributes = { className: "", tooltip: null };

/** A text of a card that people read and can't change. */
export const cardText = Node.create({
  name: "zr_card_text",
  group: "layout",
  content: "text*",
  marks: "",
  selectable: false,
  isolating: true,
  whitespace: "pre",
  addAttributes: () => unwritten(CARD_TEXT),
  renderHTML: () => ["div", 0],
});

export interface CardIconAttributes {
  readonly className: string;
  /** The picture, given as `icon` of a card's descriptor is. */
  readonly src: string;
  /** In rem. */
  readonly size: number;
}

const CARD_ICON: CardIconAttributes = { className: "", src: "", size: 1 };

export const cardIcon = Node.create({
  name: "zr_icon",
  group: "layout",
  atom: true,
  selectable: false,
  addAttributes: () => unwritten(CARD_ICON),
  renderHTML: () => ["span"],
});
