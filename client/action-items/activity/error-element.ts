/*
 * Builds the status line of a failed interaction and runs its details panel from opening to
 * teardown. The panel waits hidden inside the status line and moves to the body while it is open,
 * where Floating UI keeps it beside the button. `stopPlacing` doubles as the open flag of one
 * element, while `openDetails` keeps the item's id across elements, so a rebuilt card can open its
 * panel again. Whoever drops the element has to call `destroy`, or its listeners stay on the
 * document.
 */
import "./activity.css";
import { autoUpdate, computePosition, flip, offset, shift, size } from "@floating-ui/dom";
import type { InteractionError } from "./interaction-rules";
import { splitErrorMessage } from "./split-error-message";

const GAP_PX = 4;
const EDGE_PX = 8;
const MOST_HEIGHT_REM = 15;

/** The items whose details are open. Their cards may be drawn anew meanwhile. */
const openDetails = new Set<string>();

interface ErrorElement {
  readonly element: HTMLElement;
  readonly destroy: () => void;
}

/** The line of a card that says what failed, with a button that opens the details. */
export function buildInteractionErrorElement(
  itemId: string,
  { headline, message }: InteractionError,
): ErrorElement {
  const status = createElement("div", "zr_action_item_interaction_error_status not-prose");
  status.role = "status";
  status.contentEditable = "false";
  const title = createElement("span", "zr_action_item_interaction_error_title", headline);
  const place = createElement("span", "zr_action_item_interaction_error_info_wrap");
  const button = createElement("button", "zr_action_item_interaction_error_info", "Details");
  button.type = "button";
  button.ariaLabel = "Error details";
  button.ariaExpanded = "false";
  const panel = createPanel(itemId, message);
  button.setAttribute("aria-controls", panel.id);
  place.append(button, panel);
  status.append(title, place);

  const end = new AbortController();
  const { signal } = end;
  let stopPlacing: (() => void) | undefined;

  // Leaves `openDetails` alone, so `destroy` can use it without forgetting that the details were
  // open. `close` is the way that forgets.
  const hide = () => {
    stopPlacing?.();
    stopPlacing = undefined;
    button.ariaExpanded = "false";
    panel.hidden = true;
    place.append(panel);
  };
  const close = () => {
    openDetails.delete(itemId);
    hide();
  };
  const open = () => {
    openDetails.add(itemId);
    button.ariaExpanded = "true";
    document.body.append(panel);
    panel.hidden = false;
    stopPlacing = keepBeside(button, panel);
  };

  button.addEventListener("click", (event) => {
    event.preventDefault();
    event.stopPropagation();
    if (stopPlacing) close();
    else open();
  });
  // The caret stays where it is, and the card doesn't fold.
  status.addEventListener("mousedown", (event) => {
    event.preventDefault();
    event.stopPropagation();
  });
  // While it is open the panel hangs on the body, out of reach of the status line's listeners, so
  // it needs its own. Its mousedown isn't prevented, which leaves its text selectable.
  for (const [element, type] of [
    [status, "click"],
    [panel, "mousedown"],
    [panel, "click"],
  ] as const) {
    element.addEventListener(type, (event) => event.stopPropagation());
  }
  const closeFromOutside = ({ target }: Event) => {
    const isInside = target instanceof Node && (status.contains(target) || panel.contains(target));
    if (stopPlacing && !isInside) close();
  };
  // Listens while the event is still on its way down, so an element that stops it doesn't keep the
  // panel open.
  document.addEventListener("pointerdown", closeFromOutside, { signal, capture: true });
  const closeByKey = (event: KeyboardEvent) => {
    if (event.key !== "Escape" || !stopPlacing) return;
    // A dialog around the card stays open.
    event.stopPropagation();
    close();
    button.focus();
  };
  document.addEventListener("keydown", closeByKey, { signal, capture: true });

  // The caller inserts the element after this function has returned, so reopening waits a frame
  // and then checks that the element is in the page.
  const reopening = requestAnimationFrame(() => {
    if (openDetails.has(itemId) && status.isConnected && !stopPlacing) open();
  });
  const destroy = () => {
    cancelAnimationFrame(reopening);
    end.abort();
    hide();
    panel.remove();
  };
  return { element: status, destroy };
}

function createPanel(itemId: string, message: string): HTMLElement {
  const { summary, dump } = splitErrorMessage(message);
  const panel = createElement("div", "zr_action_item_error_details");
  panel.id = `action-item-error-details-${itemId}`;
  panel.role = "dialog";
  panel.ariaLabel = "Error details";
  panel.hidden = true;
  panel.append(createElement("p", "", summary || "Nothing more is known."));
  if (dump) panel.append(createElement("pre", "", dump));
  return panel;
}

/** Places a panel below a button for as long as either moves. It shows once it has its place. */
function keepBeside(button: HTMLElement, panel: HTMLElement): () => void {
  // Numbers the runs: positions are computed asynchronously, and a result that a later run or the
  // stop has overtaken is dropped.
  let latest = 0;
  // Limits left from an earlier opening would distort the size that is measured now.
  Object.assign(panel.style, { visibility: "hidden", maxWidth: "", maxHeight: "" });
  const rem = Number.parseFloat(getComputedStyle(document.documentElement).fontSize);
  const limit = size({
    padding: EDGE_PX,
    apply({ availableWidth, availableHeight }) {
      panel.style.maxWidth = `${availableWidth}px`;
      // With a root font of 16px the cap is 240px; where just 180px are free, the panel gets
      // 180px.
      panel.style.maxHeight = `${Math.min(MOST_HEIGHT_REM * rem, availableHeight)}px`;
    },
  });
  // The order matters: the gap comes first so that the others reckon with it, and the size last,
  // for the side finally chosen.
  const middleware = [offset(GAP_PX), flip({ padding: EDGE_PX }), shift({ padding: EDGE_PX }), limit];
  const stop = autoUpdate(button, panel, async () => {
    const current = ++latest;
    const { x, y } = await computePosition(button, panel, {
      strategy: "fixed",
      placement: "bottom-start",
      middleware,
    });
    if (current !== latest) return;
    Object.assign(panel.style, { left: `${x}px`, top: `${y}px`, visibility: "visible" });
  });
  return () => {
    latest++;
    stop();
  };
}

function createElement<Name extends keyof HTMLElementTagNameMap>(
  name: Name,
  className: string,
  text = "",
): HTMLElementTagNameMap[Name] {
  const element = document.createElement(name);
  element.className = className;
  element.textContent = text;
  return element;
}
