/*
 * Draws one shell command as a row that folds out to show the command line and its output. The
 * output comes from two sources: the segments handed in and a live stream, which is followed only
 * when the row needs it. Open state, `done` and `keepLive` decide together whether the stream
 * runs, and the stream's answer in turn decides whether the row looks busy and what it shows. The
 * text itself sits in a scroll area that is given each new output.
 */
import { useState } from "react";
import type { ChatToolUseBlock } from "@/api/types";
import { useStickyScroll } from "@/client/core/ui/use-sticky-scroll";
import { Accordion, AccordionContent, AccordionItem, AccordionTrigger } from "@/client/kit/basics/accordion";
import { cn } from "@/client/kit/cn";
import { TextShimmer } from "@/client/kit/feedback/text-shimmer";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { useAnalyticsClick } from "@/client/kit/use-analytics-click";
import type { OutputSegment } from "./shell-output";
import { useShellOutputStream } from "./use-shell-output-stream";

interface ShellCommandRowProps {
  readonly block: Pick<ChatToolUseBlock, "input">;
  /** The output as the transcript has it. */
  readonly segments?: readonly OutputSegment[] | undefined;
  readonly command?: string | undefined;
  readonly executionId?: string | undefined;
  readonly chatId?: string | undefined;
  readonly done: boolean;
  /** The command goes on in the background after its call. */
  readonly keepLive?: boolean | undefined;
  readonly icon: IconName;
  readonly hideIcon?: boolean | undefined;
  readonly muted?: boolean | undefined;
}

const CAPTION = "Running command";
const SECTION = "output";

/** A command of the assistant: its caption, and below it what it prints, live while it runs. */
export function ShellCommandRow({
  block,
  segments,
  command,
  executionId,
  chatId,
  done,
  keepLive = false,
  icon,
  hideIcon = false,
  muted = false,
}: ShellCommandRowProps) {
  const [isOpen, setIsOpen] = useState(false);
  const hasStream = Boolean(executionId && chatId);
  // A command kept live is followed even while the row is closed, because its end decides whether
  // the row looks busy. Any other is followed only while it runs and the row is open, so closed
  // rows hold no connection.
  const enabled = hasStream && (keepLive || (!done && isOpen));
  const live = useShellOutputStream({ chatId, executionId, enabled });

  const countClick = useAnalyticsClick({
    analyticsId: "toggle-shell-command",
    analyticsCategory: "canvas-chat",
  });

  // With `keepLive`, a finished call stays busy until the stream reports its end. Without both ids
  // there is no stream to wait for, so `done` alone settles it.
  const isBusy = !done || (keepLive && hasStream && !live.ended);
  const caption = textOr(block.input.tool_caption, CAPTION);
  // `||` rather than `??`, so that a blank command falls through to the next source: first the
  // prop, then what the stream told, then the call's input.
  const shownCommand = command?.trim() || live.command || textOr(block.input.command, "");
  // Live output wins only once it has a segment. Until then, and again after following stops, the
  // segments handed in are shown.
  const output = live.segments?.length ? live.segments : (segments ?? []);
  // A busy row with a stream can be opened before anything is known of it. This matters because
  // opening is what starts the stream for a command that isn't kept live.
  const hasContent = shownCommand !== "" || output.length > 0 || (isBusy && hasStream);

  // The accordion speaks in lists of open sections; with a single section, a list that isn't empty
  // means open.
  return (
    <Accordion value={isOpen ? [SECTION] : []} onValueChange={(open) => setIsOpen(open.length > 0)}>
      <AccordionItem value={SECTION} className="border-none">
        <AccordionTrigger
          size="fitContent"
          disabled={!hasContent}
          showChevron={hasContent}
          className={cn(
            "min-w-0 gap-2 text-left text-sm aria-disabled:opacity-100 disabled:opacity-100",
            muted ? "gap-1 font-normal text-muted-foreground hover:text-foreground" : "font-medium",
          )}
          onClick={countClick}
        >
          {!hideIcon && <Icon name={icon} className="shrink-0 text-icon-stroke" />}
          {isBusy ? (
            <TextShimmer as="span" duration={1} className="truncate">
              {caption}
            </TextShimmer>
          ) : (
            <span className="truncate">{caption}</span>
          )}
        </AccordionTrigger>
        <AccordionContent className="pt-1.5 pb-1">
          <ShellText command={shownCommand} output={output} />
        </AccordionContent>
      </AccordionItem>
    </Accordion>
  );
}

interface ShellTextProps {
  readonly command: string;
  readonly output: readonly OutputSegment[];
}

function ShellText({ command, output }: ShellTextProps) {
  // `output` is the dependency because a chunk may lengthen the last segment without adding one,
  // so the count of segments would miss it.
  const { scrollContainerRef, handleStickyScroll } = useStickyScroll<HTMLElement>({
    scrollDependencies: [output],
    initScrollAtBottom: true,
  });
  return (
    <section
      ref={scrollContainerRef}
      onScroll={handleStickyScroll}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it.
      tabIndex={0}
      aria-label="Command output"
      className="max-h-60 overflow-auto rounded-md bg-muted px-3 py-2"
    >
      <pre className="wrap-anywhere whitespace-pre-wrap font-mono text-xs leading-relaxed">
        {command && <span className="text-secondary-foreground">{`$ ${command}\n`}</span>}
        {output.map(({ text, stream }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: segments only ever grow at their end.
          <span key={index} className={stream === "stderr" ? "text-destructive" : undefined}>
            {text}
          </span>
        ))}
      </pre>
    </section>
  );
}

/**
 * The input of a call is untyped, so a caption of 5, null or "" gives the fallback.
 */
function textOr(value: unknown, fallback: string): string {
  return typeof value === "string" && value !== "" ? value : fallback;
}
