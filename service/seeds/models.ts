import type { ServiceContext } from "../context";
import { disabledModels, orgModels } from "../records/models";
import { NORTHWIND } from "./northwind";

/** Northwind has a model of its own and does without a built-in one. */
export function seedModels({ store }: ServiceContext): void {
  store.transaction(() => {
    disabledModels(store).put({
      id: `${NORTHWIND}/fjord-scholar`,
      organization_id: NORTHWIND,
      model: "fjord-scholar",
      user_id: "user_ingrid",
    });
    orgModels(store).put({
      id: "org_model_northwind_deep",
      organization_id: NORTHWIND,
      label: "Northwind Deep",
      kind: "builtin_key",
      base_alias: "Deep",
      enabled: true,
      context_window: 400_000,
    });
  });
}
