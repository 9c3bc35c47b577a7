/*
 * Offers to start a recording, with the language menu joined to the button. Pressing it calls
 * onStart and shows a spinner until that promise settles, so the caller has to keep it pending for
 * as long as the start is under way. Whether a question or an error follows is the caller's
 * concern.
 */
import { type ReactNode, useState } from "react";
import type { Canvas } from "@/api/types";
import { ButtonGroup } from "@/client/kit/basics/button-group";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface StartRecordingControlProps {
  readonly canvas: Canvas;
  readonly languageMenu: ReactNode;
  /** Settles once the host was told, or nothing is to come. */
  readonly onStart: () => Promise<unknown>;
}

/** "Take notes", or "Resume" where a meeting was recorded before. */
export function StartRecordingControl({ canvas, languageMenu, onStart }: StartRecordingControlProps) {
  // A canvas without attachments counts as never recorded, and an attachment without data is
  // passed over.
  const hasRecordings = canvas.attachments?.some(({ data }) => data?.type === "recording") ?? false;
  const [isStarting, setIsStarting] = useState(false);
  const start = () => {
    setIsStarting(true);
    // Runs whether the start succeeded or failed, so the spinner can't stay behind after a
    // refusal.
    void onStart().finally(() => setIsStarting(false));
  };
  // Also serves as the accessible name, because the visible text is hidden where the container is
  // narrow.
  const label = hasRecordings ? "Resume" : "Take notes";
  return (
    <ButtonGroup>
      <Tooltip content="Transcribe meetings" delay={0}>
        <Button
          variant="ghost"
          size="xs"
          aria-label={label}
          analyticsId={hasRecordings ? "resume-recording" : "start-recording"}
          analyticsCategory="canvas-recording-controls"
          aria-busy={isStarting}
          onClick={start}
        >
          <Icon
            name={isStarting ? "IconLoader" : "IconMicrophoneSparkle"}
            size={16}
            className={cn("text-icon-stroke", isStarting && "animate-spin")}
          />
          <span className="@max-2xl:hidden">{label}</span>
        </Button>
      </Tooltip>
      {languageMenu}
    </ButtonGroup>
  );
}
