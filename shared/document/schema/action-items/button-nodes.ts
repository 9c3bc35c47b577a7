import { Node } from "@tiptap/core";
import { hasTexts, isAnything, isListOf, isNothingOr, unwritten } from "./unwritten";

export interface ButtonFieldAttributes {
  /** The request of a press to the page: accept, reject, undo, draft or view-diff. */
  readonly action: string | null;
  readonly label: string;
  readonly variant: string;
  readonly size: "xs" | "sm" | "lg";
  /** The button's picture, given as `icon` of a card's descriptor is. */
  readonly iconSrc: string | null;
  readonly className: string;
  readonly tooltip: string | null;
}

const BUTTON: ButtonFieldAttributes = {
  action: null,
  label: "",
  variant: "outline",
  size: "sm",
  iconSrc: null,
  className: "",
  tooltip: null,
};

/** Asks the page for something, such as to accept the change. */
export const buttonField = Node.create({
  name: "zr_button",
  group: "layout",
  atom: true,
  selectable: false,
  addAttributes: () => unwritten(BUTTON),
  renderHTML: () => ["span"],
});

export interface LinkFieldAttributes {
  readonly href: string | null;
  readonly text: string;
  /** The window in which the link opens; decided by the address when not given. */
  readonly target: string | null;
  readonly variant: "base" | "link" | "outline";
  readonly iconSrc: string | null;
  readonly className: string;
  readonly tooltip: string | null;
}

const LINK: LinkFieldAttributes = {
  href: null,
  text: "",
  target: null,
  variant: "base",
  iconSrc: null,
  className: "",
  tooltip: null,
};

export const linkField = Node.create({
  name: "zr_link",
  group: "layout",
  atom: true,
  selectable: false,
  addAttributes: () => unwritten(LINK),
  renderHTML: () => ["span"],
});

export interface IconButtonFieldAttributes {
  readonly iconSrc: string | null;
  readonly size: "sm" | "md";
  readonly className: string;
  /** The button's tooltip and its name for screen readers. */
  readonly tooltip: string | null;
  /** Which of a review's comments the button removes. */
  readonly commentIndex: number | null;
}

const ICON_BUTTON: IconButtonFieldAttributes = {
  iconSrc: null,
  size: "md",
  className: "",
  tooltip: null,
  commentIndex: null,
};

export const iconButtonField = Node.create({
  name: "zr_icon_button",
  group: "layout",
  atom: true,
  selectable: false,
  addAttributes: () => unwritten(ICON_BUTTON, { commentIndex: isNothingOr(Number.isInteger) }),
  renderHTML: () => ["span"],
});

export interface SplitButtonOption {
  readonly label: string;
  readonly value: string;
  readonly description?: string | null | undefined;
  /** The request of a press to the page; "accept" when not given. */
  readonly action?: string | null | undefined;
}

export interface SplitButtonAttributes {
  readonly options: readonly SplitButtonOption[];
  readonly currentValue: string | null;
  /** The value that counts as long as the action says nothing of it. The action gets values of the same kind. */
  readonly impliedValue: unknown;
  readonly mappedAttr: string | null;
  readonly variant: string;
  readonly className: string;
}

const SPLIT_BUTTON: SplitButtonAttributes = {
  options: [],
  currentValue: null,
  impliedValue: null,
  mappedAttr: null,
  variant: "primary",
  className: "",
};

/** A button with a menu of what else it can do. */
export const splitButton = Node.create({
  name: "zr_split_button",
  group: "block layout",
  atom: true,
  selectable: false,
  allowGapCursor: false,
  addAttributes: () =>
    unwritten(SPLIT_BUTTON, {
      options: isListOf(hasTexts("label", "value")),
      impliedValue: isAnything,
    }),
  renderHTML: () => ["span"],
});
