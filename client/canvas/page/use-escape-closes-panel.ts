import { type RefObject, useEffect, useEffectEvent } from "react";
import type { PanelTabId } from "@/client/canvas/tabs/panel-item";
import { TEXT_FIELDS } from "@/client/core/ui/text-fields";

/** Menus, dialogs, popovers and lists of suggestions: Escape closes these before the panel under them. */
const ESCAPE_LAYERS = [
  ...["dialog", "alertdialog", "menu", "listbox", "tooltip"].map(
    (role) => `[role=${role}]:not([data-closed], [hidden], [inert] *, [hidden] *)`,
  ),
  // With the panel would go what is half written on its file.
  "[data-comment-box]",
].join();

/** Fields in which Escape belongs to what somebody is writing. */
const FIELDS = `${TEXT_FIELDS}, select`;

interface EscapeOptions {
  readonly activePanelTab: PanelTabId;
  readonly enabled: boolean;
  readonly onClose: () => void;
  readonly panel: RefObject<HTMLElement | null>;
}

/** Escape closes the panel, unless it shows the document: there the key belongs to the text. */
export function useEscapeClosesPanel({ activePanelTab, enabled, onClose, panel }: EscapeOptions): void {
  const isListening = enabled && activePanelTab !== "canvas";
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (!isListening) return undefined;
    /** The layer is gone by the time the key has come up to the window. */
    let usedByLayer: KeyboardEvent | undefined;
    const remember = (event: KeyboardEvent) => {
      if (event.key === "Escape" && hasEscapeLayer(document)) usedByLayer = event;
    };
    const decide = (event: KeyboardEvent) => {
      if (event === usedByLayer || !closesPanel(event, panel.current)) return;
      event.preventDefault();
      close();
    };
    window.addEventListener("keydown", remember, { capture: true });
    window.addEventListener("keydown", decide);
    return () => {
      window.removeEventListener("keydown", remember, { capture: true });
      window.removeEventListener("keydown", decide);
    };
  }, [isListening, panel]);
}

function hasEscapeLayer(page: Document): boolean {
  return [...page.querySelectorAll(ESCAPE_LAYERS)].some((layer) => layer.checkVisibility());
}

/** The key counts where the panel has the focus, or nothing has it. */
function closesPanel(event: KeyboardEvent, panel: HTMLElement | null): boolean {
  const isPlain = !(event.ctrlKey || event.metaKey || event.altKey || event.shiftKey || event.isComposing);
  if (event.key !== "Escape" || !isPlain || event.defaultPrevented) return false;
  const target = event.target instanceof Element ? event.target : document.body;
  if (target.closest(FIELDS)) return false;
  return target === document.body || Boolean(panel?.contains(target));
}
