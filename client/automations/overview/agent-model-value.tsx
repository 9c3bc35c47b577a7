import type { Canvas, CurrentUser, LlmModelOptions } from "@/api/types";
import { resolveModelOption } from "@/client/core/queries/model-options";
import { useSession } from "@/client/core/session/session";
import { Badge } from "@/client/kit/basics/badge";
import { getAutomationDefaultModel } from "@/client/things/automation/automation-canvas";
import { ModelLogo } from "@/client/things/model/model-logo";
import { useLlmModelOptions } from "@/client/things/model/use-llm-model-options";

/** The model that an automation's runs work with, and whether somebody chose it for them. */
export function AgentModelValue({ canvas }: { readonly canvas: Canvas }) {
  const options = useLlmModelOptions();
  const { user } = useSession();
  const own = resolveModelOption(
    options.models,
    getAutomationDefaultModel(canvas),
    options.model_replacements,
  );
  const option = own ?? fallbackModel(options, canvas, user);
  if (!option) return "Default model";
  return (
    <>
      <ModelLogo option={option} />
      <span className="truncate">
        {option.label}
        {!own && " (default)"}
      </span>
      {option.enabled === false && (
        <Badge variant="ghost" size="sm">
          Disabled
        </Badge>
      )}
    </>
  );
}

/** Where an automation has no model of its own the wider settings decide, the nearest first. */
function fallbackModel(
  { models, model_replacements }: LlmModelOptions,
  { source_template_canvas_id }: Canvas,
  user: CurrentUser | null,
) {
  const resolve = (value: string | null | undefined) => resolveModelOption(models, value, model_replacements);
  // What was installed works alike for everybody.
  const usersOwn = source_template_canvas_id ? null : resolve(user?.default_model);
  return usersOwn ?? resolve(user?.organization?.default_model) ?? models.find((option) => option.default);
}
