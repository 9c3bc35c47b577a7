import type { CSSProperties, ReactNode } from "react";

interface WikiChatLayoutProps {
  /** Fills the frame. A second element stands beside it as a column of its own width. */
  readonly children: ReactNode;
  readonly chatInput: ReactNode;
}

/**
 * Lays the chat input over the foot of the first column. What scrolls there keeps `--wiki-chat-height` free at its end,
 * so that its last lines can be read.
 */
export function WikiChatLayout({ children, chatInput }: WikiChatLayoutProps) {
  return (
    <div
      style={{ "--wiki-chat-height": "0px" } as CSSProperties}
      className="grid min-h-0 flex-1 grid-cols-[minmax(0,1fr)_auto] grid-rows-[minmax(0,1fr)]"
    >
      {children}
      <div
        ref={passHeightOn}
        className="pointer-events-none z-10 col-start-1 row-start-1 self-end bg-linear-to-t from-background via-background/80 to-transparent px-4.5 pt-8 pb-4"
      >
        {chatInput}
      </div>
    </div>
  );
}

function passHeightOn(overlay: HTMLDivElement | null) {
  const frame = overlay?.parentElement;
  if (!frame) return undefined;
  const observer = new ResizeObserver(([entry]) => {
    const height = entry?.borderBoxSize[0]?.blockSize ?? 0;
    frame.style.setProperty("--wiki-chat-height", `${height}px`);
  });
  observer.observe(overlay, { box: "border-box" });
  return () => observer.disconnect();
}
