/*
 * Draws the head of a diagram block and, when asked, its picture. The parent owns the choice
 * between picture and code and changes it through the toggle; this component keeps just the state
 * of the full-screen dialog. The drawing hook supplies both the small preview and the dialog, so
 * they show the same image.
 */
import { useState } from "react";
import { useTheme } from "@/client/core/theme/theme";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { DiagramDialog } from "@/client/kit/drawing/diagram-dialog";
import { MermaidPreview } from "@/client/kit/drawing/mermaid-preview";
import { useMermaidSvg } from "@/client/kit/drawing/use-mermaid-svg";
import { Icon } from "@/client/kit/icons/icon";

const ANALYTICS_CATEGORY = "canvas-editor";

interface DiagramPictureProps {
  readonly code: string;
  /**
   * Affects nothing but the wording of the button: "Edit code" or "Show code".
   */
  readonly canEdit: boolean;
  readonly showsPicture: boolean;
  readonly onToggle: () => void;
}

/** The head of a diagram's card, and under it the picture where that is wanted. */
export function DiagramPicture({ code, canEdit, showsPicture, onToggle }: DiagramPictureProps) {
  const { value: theme } = useTheme();
  // Runs even while the picture is hidden, and takes the theme along, since a dark page needs
  // another drawing.
  const { svg, error } = useMermaidSvg(code, theme === "dark");
  // The dialog is mounted only while there is an image, whatever this says.
  const [isFullscreen, setIsFullscreen] = useState(false);
  return (
    <div contentEditable={false} className="select-none">
      <div className="flex h-9 items-center gap-1 pr-1.5 pl-3 text-muted-foreground text-xs">
        <span className="grow font-medium">Diagram</span>
        <Button
          variant="ghost"
          size="xs"
          className="text-secondary-foreground"
          analyticsId="mermaid-toggle-preview"
          analyticsCategory={ANALYTICS_CATEGORY}
          onClick={onToggle}
        >
          {showsPicture ? (canEdit ? "Edit code" : "Show code") : "Preview"}
        </Button>
        {showsPicture && svg && (
          <IconButton
            label="Full screen"
            size="iconXs"
            analyticsId="mermaid-fullscreen"
            analyticsCategory={ANALYTICS_CATEGORY}
            onClick={() => setIsFullscreen(true)}
          >
            <Icon name="IconExpand45" />
          </IconButton>
        )}
      </div>
      {showsPicture && <MermaidPreview svg={svg} error={error} code={code} />}
      {svg && (
        <DiagramDialog
          svg={svg}
          open={isFullscreen}
          onOpenChange={setIsFullscreen}
          analyticsPrefix="mermaid"
          analyticsCategory={ANALYTICS_CATEGORY}
        />
      )}
    </div>
  );
}
