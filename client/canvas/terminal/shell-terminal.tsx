/*
 * Shows a chat's shell, and a status text while it connects or after it couldn't be loaded. The
 * outer component only counts attempts; the inner one gives its empty element to openTerminal and
 * turns the callbacks into the state that decides which text is drawn. Chat and attempt together
 * form the key, so another chat or a retry starts with a new element and a new state.
 */
import { useEffect, useRef, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { openTerminal } from "./open-terminal";
import { TERMINAL_FONT, TERMINAL_FONT_SIZE_PX, TERMINAL_LINE_HEIGHT } from "./terminal-look";

interface ShellTerminalProps {
  /** The chat whose shell the terminal shows. */
  readonly chatId: string;
}

/** A terminal with the shell of a chat's sandbox. */
export function ShellTerminal({ chatId }: ShellTerminalProps) {
  // A retry after the first failure turns the key "chat_1 0" into "chat_1 1", and React mounts a
  // new screen that begins at "connecting".
  const [attempt, setAttempt] = useState(0);
  return (
    <TerminalScreen key={`${chatId} ${attempt}`} chatId={chatId} onRetry={() => setAttempt(attempt + 1)} />
  );
}

interface TerminalScreenProps extends ShellTerminalProps {
  readonly onRetry: () => void;
}

function TerminalScreen({ chatId, onRetry }: TerminalScreenProps) {
  const screen = useRef<HTMLDivElement>(null);
  const [state, setState] = useState<"connecting" | "ready" | "failed">("connecting");
  useEffect(() => {
    if (!screen.current) return undefined;
    // What openTerminal returns becomes the effect's cleanup, which React runs before the element
    // goes away or another chat is opened.
    return openTerminal(screen.current, chatId, {
      onReady: () => setState("ready"),
      onFailure: () => setState("failed"),
    });
  }, [chatId]);

  const font = {
    fontFamily: TERMINAL_FONT,
    fontSize: TERMINAL_FONT_SIZE_PX,
    lineHeight: TERMINAL_LINE_HEIGHT,
  };
  return (
    <div
      data-theme="dark"
      className="posthog-sensitive relative min-h-0 flex-1 bg-terminal tracking-normal text-terminal-foreground"
    >
      <div ref={screen} className="absolute inset-3" />
      <div role="status" className="absolute start-3 top-3" style={font}>
        {state === "connecting" && "Connecting..."}
        {state === "failed" && (
          <>
            <p>The terminal couldn't be loaded.</p>
            <Button
              variant="secondary"
              size="xs"
              className="mt-3"
              analyticsId="retry-terminal"
              analyticsCategory="canvas-panel-tabs"
              onClick={onRetry}
            >
              Try again
            </Button>
          </>
        )}
      </div>
    </div>
  );
}
