/*
 * Draws the box around one card and keeps its classes, data attributes and loading text in step
 * with the node's attributes. ProseMirror calls the constructor, then update for later nodes, and
 * destroy at the end; a timer redraws in between while an interaction's display changes with time.
 * Clicks and keys become transactions that fold the card or move the caret, while pointer and
 * focus write the hovered node into the storage that the cards share.
 */
import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { TextSelection } from "@tiptap/pm/state";
import type { NodeView } from "@tiptap/pm/view";
import type { ActionItem } from "@/api/types";
import {
  getInteractionError,
  getInteractionProgressText,
  getInteractionRefreshDelay,
  isInteractionRunning,
} from "@/client/action-items/activity/interaction-rules";
import { classWriter, setData } from "@/client/action-items/fields/field-view";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { foldTooltip } from "@/shared/action-items/cards/frame/header";
import { isOthersToUndo } from "@/shared/action-items/record/who-may-undo";
import { actionItem, actionItemAttrChangeMeta } from "@/shared/document/schema/action-items/action-item";
import { textField } from "@/shared/document/schema/action-items/field-nodes";
import { layoutBox } from "@/shared/document/schema/action-items/layout-nodes";
import { isActionItemNode } from "./find-action-item";
import { actionItemHoverMeta, type HoverStorage } from "./hover";

/** Keeps a card hovered while the pointer crosses the gap to a menu beside it. */
const LEAVE_MS = 100;
/** After an interaction's display is due to change by itself. */
const REFRESH_DELAY_MS = 100;

/**
 * Gives undefined once the card has no place in the document, so callers must check before using
 * it.
 */
type GetPosition = () => number | undefined;

/** The box around a card: shows how its item stands, and folds it. */
export class ActionItemCardView implements NodeView {
  readonly dom = document.createElement("div");
  /**
   * The same element as the box: ProseMirror draws the card's parts straight into it, so the view
   * must not add children of its own.
   */
  readonly contentDOM = this.dom;
  readonly #editor: Editor;
  readonly #getPosition: GetPosition;
  readonly #hover: HoverStorage;
  readonly #setClasses = classWriter(this.dom);
  /**
   * The node last drawn. Hover is compared with it by identity, so it has to follow each update.
   */
  #node: Node;
  #leaving: ReturnType<typeof setTimeout> | undefined;
  #refreshing: ReturnType<typeof setTimeout> | undefined;

  constructor(node: Node, editor: Editor, getPosition: GetPosition, hover: HoverStorage) {
    this.#node = node;
    this.#editor = editor;
    this.#getPosition = getPosition;
    this.#hover = hover;
    this.dom.addEventListener("click", this.#onClick);
    this.dom.addEventListener("keydown", this.#onKeyDown);
    this.dom.addEventListener("mouseenter", this.#onEnter);
    this.dom.addEventListener("mouseleave", this.#onLeave);
    this.dom.addEventListener("focusin", this.#onFocus);
    this.dom.addEventListener("focusout", this.#onLeave);
    this.#draw();
  }

  /**
   * Returning false makes ProseMirror build another view. The hover check comes before the node is
   * replaced, as an edited card is a new object and would no longer match; the storage is then
   * moved along without a transaction, because the editor is still drawing.
   */
  update(node: Node): boolean {
    if (node.type !== this.#node.type) return false;
    const isHovered = this.#hover.currentHoveredActionItemNode === this.#node;
    this.#node = node;
    if (isHovered) this.#hover.currentHoveredActionItemNode = node;
    this.#draw();
    return true;
  }

  /**
   * Classes and attributes that the view sets on its own box are not edits. Changes further inside
   * are still reported, since typing is read from them.
   */
  ignoreMutation(mutation: Parameters<NonNullable<NodeView["ignoreMutation"]>>[0]): boolean {
    return mutation.type === "attributes" && mutation.target === this.dom;
  }

  /**
   * Both timers are stopped, so neither redraws nor dispatches for a card that is gone.
   */
  destroy(): void {
    clearTimeout(this.#leaving);
    clearTimeout(this.#refreshing);
    // The editor is drawing: a transaction of its own in the middle of it would leave other cards out or double them.
    if (this.#hover.currentHoveredActionItemNode === this.#node)
      this.#hover.currentHoveredActionItemNode = null;
  }

  #draw(): void {
    const { actionItemId, loadingText } = this.#node.attrs;
    const item: ActionItem | null = this.#node.attrs.actionItem;
    const interaction = item?.interaction;
    const userId = getEditorCanvasApi(this.#editor)?.config.userId;
    const isRunning = interaction && isInteractionRunning(interaction);
    // The node's own loading text goes before the progress of a running interaction. An empty one
    // counts as none, and null means that nothing is loading.
    const loading: string | null =
      loadingText || (isRunning ? getInteractionProgressText(interaction) : null);
    const error = getInteractionError(interaction, loadingText);
    const isInChat =
      item?.display_location === "chat" && this.#editor.storage.features?.inline_chat_change_proposals;
    this.#setClasses(
      actionItem.name,
      item?.is_collapsed === true && "zr_action_item_collapsed",
      Boolean(item?.result) && "zr_action_item_completed",
      isInChat === true && "zr_action_item_display_chat",
      item !== null && isOthersToUndo(item, userId) && "zr_action_item_others_to_undo",
      loading !== null && "zr_action_item_loading",
      error !== null && "zr_action_item_interaction_error",
    );
    this.dom.id = actionItemId ? `action-item-${actionItemId}` : "";
    setData(this.dom, "actionType", item?.action?.type);
    setData(this.dom, "loadingText", loading);
    setData(this.dom, "failedOperation", error?.operation);
    this.dom.ariaBusy = loading === null ? null : "true";
    // Grows with the text, two pixels a character: 12 characters give 24px. Null takes the
    // property away again.
    this.dom.style.setProperty("--spread", loading === null ? null : `${loading.length * 2}px`);
    // A CSS string needs quotes around it and escapes for those inside, which JSON.stringify adds.
    this.dom.style.setProperty(
      "--action-item-loading-text",
      loading === null ? null : JSON.stringify(loading),
    );
    // Clearing first leaves at most one redraw waiting per card. Each redraw plans the next, until
    // the delay comes back as null.
    clearTimeout(this.#refreshing);
    const refreshMs = getInteractionRefreshDelay(interaction);
    if (refreshMs !== null) this.#refreshing = setTimeout(() => this.#draw(), refreshMs + REFRESH_DELAY_MS);
  }

  readonly #onClick = (event: MouseEvent): void => {
    const { target } = event;
    if (!(target instanceof Element)) return;
    // Links and the error status keep their clicks to themselves.
    if (target.closest("a, .zr_action_item_interaction_error_status")) return;
    // A label is tried first, so one that stands in a foldable header leads to its text and does
    // not fold the card too.
    if (this.#focusNextText(target)) event.preventDefault();
    else if (this.#isFolding(target)) this.#fold();
  };

  readonly #onKeyDown = (event: KeyboardEvent): void => {
    const isHandle = event.target instanceof Element && event.target.matches(".collapse-trigger");
    if (!isHandle || (event.key !== "Enter" && event.key !== " ")) return;
    // Otherwise the browser would answer as well, for example by scrolling on Space.
    event.preventDefault();
    // The editor would write into the card.
    event.stopPropagation();
    this.#fold();
  };

  /** A label leads into the text that it names. */
  #focusNextText(target: Element): boolean {
    const field = target.closest(".zr_focus_next_text_node")?.nextElementSibling;
    if (!field || !this.dom.contains(field)) return false;
    if (!field.classList.contains(textField.name) || field.classList.contains("readonly")) return false;
    const { view } = this.#editor;
    // Counting all child nodes gives the place after the last one, so the caret lands behind what
    // is already written.
    const end = view.posAtDOM(field, field.childNodes.length);
    view.dispatch(view.state.tr.setSelection(TextSelection.create(view.state.doc, end)));
    view.focus();
    return true;
  }

  /** Only the icon folds a card that has one; else the whole header does, and all of a folded card unfolds it. */
  #isFolding(target: Element): boolean {
    const handle = this.dom.querySelector(".collapse-trigger")
      ? ".collapse-trigger"
      : ".zr_action_item_header, .zr_action_item_collapsed";
    // The search upwards may leave this card, hence the check that the match lies inside. The box
    // counts as inside itself, which lets a folded card without an icon unfold from anywhere.
    const pressed = target.closest(handle);
    return pressed !== null && this.dom.contains(pressed);
  }

  /**
   * Reads the node afresh from the state at the current position, and gives up if no card stands
   * there.
   */
  #fold(): void {
    const position = this.#getPosition();
    const { state, view } = this.#editor;
    const node = position === undefined ? null : state.doc.nodeAt(position);
    if (position === undefined || !node || !isActionItemNode(node)) return;
    const item: ActionItem = node.attrs.actionItem;
    const { tr } = state;
    if (!view.editable) {
      // Who may only read folds for themselves.
      this.dom.classList.toggle("zr_action_item_collapsed");
      return;
    }
    const isCollapsed = !item.is_collapsed;
    tr.setNodeAttribute(position, "actionItem", { ...item, is_collapsed: isCollapsed });
    // Changing attributes moves nothing, so offsets taken from the old node stay right. They count
    // from the card's content, one past its beginning: a part at offset 3 in a card at 40 stands
    // at 44.
    node.descendants((part, offset) => {
      if (part.type.name !== layoutBox.name || !part.attrs.className.includes("collapse-trigger")) return;
      tr.setNodeAttribute(position + 1 + offset, "tooltip", foldTooltip(isCollapsed));
    });
    // Fold and tooltips go in one transaction. The mark gets it past the selection guard, which
    // would refuse it while the card is busy or the selection spans several parts.
    view.dispatch(tr.setMeta(actionItemAttrChangeMeta, true));
  }

  readonly #onEnter = (): void => {
    clearTimeout(this.#leaving);
    this.#setHovered(this.#node);
  };

  /** Whoever comes by the keys gets the card's menu too, behind its controls. */
  readonly #onFocus = ({ target }: FocusEvent): void => {
    if (target instanceof Element && target.matches(":focus-visible")) this.#onEnter();
  };

  readonly #onLeave = (): void => {
    clearTimeout(this.#leaving);
    this.#leaving = setTimeout(() => {
      // One of pointer and keys may have left, and the other not.
      if (this.dom.matches(":hover, :has(:focus-visible)")) return;
      // Another card may have been entered during the wait; its hover must stay.
      if (this.#hover.currentHoveredActionItemNode === this.#node) this.#setHovered(null);
    }, LEAVE_MS);
  };

  /**
   * The storage is written before the dispatch, so whoever hears the transaction reads the new
   * card there. An unchanged hover sends nothing.
   */
  #setHovered(node: Node | null): void {
    if (this.#hover.currentHoveredActionItemNode === node) return;
    this.#hover.currentHoveredActionItemNode = node;
    if (this.#editor.isDestroyed) return;
    this.#editor.view.dispatch(this.#editor.state.tr.setMeta(actionItemHoverMeta, node));
  }
}
