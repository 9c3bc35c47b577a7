/*
 * Draws the line saying that a replacement model answered, with the failed model named in a
 * tooltip. Both ids are turned into labels through the same model options.
 */
import { resolveModelOption } from "@/client/core/queries/model-options";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useLlmModelOptions } from "@/client/things/model/use-llm-model-options";
import { MarkerLine } from "./marker-line";

interface ModelFallbackMarkerProps {
  /**
   * A model id, as is the replacement; neither is shown directly if a label can be found.
   */
  readonly failedModel: string;
  readonly replacementModel: string;
}

/** Another model than the chosen one answered. */
export function ModelFallbackMarker({ failedModel, replacementModel }: ModelFallbackMarkerProps) {
  const { models, model_replacements: replacements } = useLlmModelOptions();
  // The replacements are passed along with the models for the lookup. An id that resolves to
  // nothing is shown as it is, so the line is never without a name.
  const labelOf = (id: string) => resolveModelOption(models, id, replacements)?.label ?? id;
  return (
    <MarkerLine>
      <Tooltip side="top" content={`${labelOf(failedModel)} was temporarily unavailable.`}>
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the reason stands in its tooltip alone. */}
        <span tabIndex={0} className="flex min-w-0 cursor-help items-center gap-1.5 rounded-sm">
          <Icon name="IconArrowCornerDownRight" size={12} className="shrink-0" />
          <span className="truncate">Routed to {labelOf(replacementModel)}</span>
        </span>
      </Tooltip>
    </MarkerLine>
  );
}
