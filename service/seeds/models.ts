import type { ServiceContext } from "../context";
import { disabledModels } from "../records/models";
import { NORTHWIND } from "./northwind";

/** Northwind does without one of the built-in models. */
export function seedModels({ store }: ServiceContext): void {
  store.transaction(() => {
    disabledModels(store).put({
      id: `${NORTHWIND}/fjord-scholar`,
      organization_id: NORTHWIND,
      model: "fjord-scholar",
      user_id: "user_ingrid",
    });
  });
}
