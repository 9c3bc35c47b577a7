/*
 * Shows a diagram under a small header, with a button that opens the same picture in a dialog. The
 * code goes to a hook that answers with a picture or an error, and two derived values, `error` and
 * `svg`, decide what the rest shows. Button and dialog exist only while there is a picture.
 */
import { useState } from "react";
import { useTheme } from "@/client/core/theme/theme";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { DiagramDialog } from "@/client/kit/drawing/diagram-dialog";
import { MermaidPreview } from "@/client/kit/drawing/mermaid-preview";
import { useMermaidSvg } from "@/client/kit/drawing/use-mermaid-svg";
import { Icon } from "@/client/kit/icons/icon";

interface ChatMermaidDiagramProps {
  readonly code: string;
  readonly isStreaming: boolean;
}

/** The picture that a diagram's code describes, also in a window of its own. */
export function ChatMermaidDiagram({ code, isStreaming }: ChatMermaidDiagramProps) {
  const { value: theme } = useTheme();
  // The second argument asks for dark colours, so a change of theme asks for another picture.
  const drawing = useMermaidSvg(code, theme === "dark");
  // Kept here because the header's button opens the dialog and the dialog itself reports when it
  // closes.
  const [isFullscreen, setIsFullscreen] = useState(false);
  // Half a diagram is often wrong: until the rest is written, the last picture that worked stays.
  const error = isStreaming ? undefined : drawing.error;
  // Once the text has ended, an error wins over a picture left from earlier code, so the two never
  // show together.
  const svg = error ? undefined : drawing.svg;
  return (
    <div className="not-prose my-(--prose-gap) overflow-hidden rounded-lg border border-border first:mt-0 last:mb-0">
      <div className="flex h-9 items-center justify-between border-border border-b pr-1.5 pl-3 font-medium text-muted-foreground text-xs">
        Diagram
        {svg && (
          <IconButton
            label="Full screen"
            size="iconXs"
            analyticsId="chat-mermaid-fullscreen"
            analyticsCategory="canvas-chat"
            onClick={() => setIsFullscreen(true)}
          >
            <Icon name="IconExpand45" />
          </IconButton>
        )}
      </div>
      <MermaidPreview svg={svg} error={error} code={code} />
      {svg && (
        <DiagramDialog
          svg={svg}
          open={isFullscreen}
          onOpenChange={setIsFullscreen}
          analyticsPrefix="chat-mermaid"
          analyticsCategory="canvas-chat"
        />
      )}
    </div>
  );
}
