/** How a canvas's page is divided: its chat alone, chat and panel side by side, or the panel alone. */
export type LayoutMode = "chat-only" | "split" | "canvas-expanded";
