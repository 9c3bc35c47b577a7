import { useState } from "react";
import { entityLabels } from "@/client/core/format/nouns";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import type { AnalyticsProps } from "@/client/kit/use-analytics-click";
import { useCreateCanvasAndNavigate } from "./use-create-canvas-and-navigate";

/** Opens a new canvas, ready to ask the assistant for its first words. */
export function NewCanvasButton(props: AnalyticsProps) {
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const [isCreating, setIsCreating] = useState(false);
  const create = () => {
    setIsCreating(true);
    // The user has been told of a failure.
    createCanvasAndNavigate({ focusChatInput: true }).catch(() => setIsCreating(false));
  };
  return (
    <Button {...props} size="xs" disabled={isCreating} onClick={create}>
      <Icon name="IconPlusSmall" />
      New {entityLabels.canvas}
    </Button>
  );
}
