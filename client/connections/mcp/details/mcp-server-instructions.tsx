/*
 * Shows a server's instructions in a frame of limited height and offers a button when they don't
 * fit. The text is measured after it is drawn, because the height of rendered markdown can't be
 * told from the string. Short instructions get neither fade nor button.
 */
import { type ComponentProps, useEffect, useRef, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Markdown } from "@/client/kit/markdown/markdown";
import { DetailsSection } from "./details-section";

/** Heights of zoomed pages are fractions of a pixel. */
const TOLERANCE_PX = 1;

/** A picture would tell the server who looks at it. */
const ELEMENTS: ComponentProps<typeof Markdown>["components"] = { img: ({ alt }) => alt };

/** What a server tells models about itself: its beginning, and the rest on demand. */
export function McpServerInstructions({ instructions }: { readonly instructions: string }) {
  const [isExpanded, setIsExpanded] = useState(false);
  // Keeps its last value while the text is expanded, since nothing is measured then.
  const [isCut, setIsCut] = useState(false);
  const frame = useRef<HTMLDivElement>(null);
  const text = useRef<HTMLDivElement>(null);

  // Runs again on each toggle: expanding stops the observer, collapsing starts a new one, whose
  // first report measures afresh.
  useEffect(() => {
    const [outer, inner] = [frame.current, text.current];
    if (isExpanded || !outer || !inner) return undefined;
    // The text grows once more when its markdown is drawn.
    const observer = new ResizeObserver(() =>
      setIsCut(inner.offsetHeight - outer.clientHeight > TOLERANCE_PX),
    );
    // Watches the inner element, as the frame stops growing at its maximum height and would miss
    // later growth. Text of 300 px in a frame of 128 px leaves 172, so it is cut; text of 90 px
    // has a frame just as high, leaving 0.
    observer.observe(inner);
    return () => observer.disconnect();
  }, [isExpanded]);

  return (
    <DetailsSection title="Server Instructions">
      <div
        ref={frame}
        className={cn(
          !isExpanded && "max-h-32 overflow-hidden",
          isCut && !isExpanded && "mask-b-from-50% mask-b-to-100%",
        )}
      >
        <div
          ref={text}
          className="select-text wrap-anywhere [&_:is(h1,h2,h3,h4)]:font-medium [&_a]:text-link [&_a]:underline [&_code]:font-mono [&_code]:text-xs [&_li]:my-0.5 [&_ol]:list-decimal [&_ol]:pl-5 [&_p:not(:last-child)]:mb-1.5 [&_pre]:overflow-x-auto [&_ul]:list-disc [&_ul]:pl-5"
        >
          <Markdown components={ELEMENTS}>{instructions}</Markdown>
        </div>
      </div>
      {(isCut || isExpanded) && (
        <Button
          variant="link"
          size="fitContent"
          className="self-start text-sm"
          aria-expanded={isExpanded}
          onClick={() => setIsExpanded(!isExpanded)}
          analyticsId="mcp-instructions-toggle"
          analyticsCategory="settings"
        >
          {isExpanded ? "Show less" : "Show more"}
        </Button>
      )}
    </DetailsSection>
  );
}
