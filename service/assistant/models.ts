import { ServiceError } from "../contract/service-error";
import { isModelEnabled, llmModelReplacements } from "../records/models";
import type { Person } from "../records/people";
import type { Store } from "../store/store";

/** The model that answers instead of the one asked for: a retired one has a successor. */
export function usableModel(store: Store, user: Person, model: string | null): string | null {
  const used = model && (llmModelReplacements[model] ?? model);
  if (used && !isModelEnabled(store, user.organization_id, used)) {
    throw new ServiceError(400, "This model has been disabled. Choose another one.", {
      code: "model_disabled",
    });
  }
  return used;
}
