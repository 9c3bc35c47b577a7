import { ServiceError } from "../contract/service-error";
import { llmModelReplacements, llmModels } from "../records/configuration";

/** The model that answers instead of the one asked for: a retired one has a successor. */
export function usableModel(model: string | null): string | null {
  const used = model && (llmModelReplacements[model] ?? model);
  if (used && !llmModels.some(({ value }) => value === used)) {
    throw new ServiceError(400, "This model has been disabled. Choose another one.", {
      code: "model_disabled",
    });
  }
  return used;
}
