import { useState } from "react";
import { entityLabels } from "@/client/core/format/nouns";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import type { AnalyticsProps } from "@/client/kit/use-analytics-click";
import { useCreateCanvasAndNavigate } from "./use-create-canvas-and-navigate";

interface NewCanvasButtonProps extends AnalyticsProps {
  /** Where the canvas lies; at the top level without it. */
  readonly folderId?: string;
}

/** Opens a new canvas, ready to ask the assistant for its first words. */
export function NewCanvasButton({ folderId, ...props }: NewCanvasButtonProps) {
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const [isCreating, setIsCreating] = useState(false);
  const create = () => {
    setIsCreating(true);
    // The user has been told of a failure.
    createCanvasAndNavigate({ folderId, focusChatInput: true }).catch(() => setIsCreating(false));
  };
  return (
    <Button {...props} size="xs" disabled={isCreating} onClick={create}>
      <Icon name="IconPlusSmall" />
      New {entityLabels.canvas}
    </Button>
  );
}
