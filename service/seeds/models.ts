import type { ServiceContext } from "../context";
import { switchModel } from "../records/models";
import { NORTHWIND } from "./northwind";

/** Northwind does without one of the built-in models. */
export function seedModels({ store }: ServiceContext): void {
  switchModel(store, {
    organization_id: NORTHWIND,
    model: "fjord-scholar",
    enabled: false,
    user_id: "user_ingrid",
  });
}
