import { createHash } from "node:crypto";
import type { ServiceContext } from "../context";
import { type AppRecord, bindingOf } from "../records/apps";
import { dataStores } from "../records/data-stores";

/** Stands for an app's page and everything that decides what people may do with its data: another one after each change. */
export function runtimeToken(service: ServiceContext, app: AppRecord): string {
  const binding = bindingOf(service, app);
  const store = binding && dataStores(service.store).get(binding.store_id);
  const changes = [
    ...[app.id, app.current_revision, binding?.id, binding?.revision],
    ...[store?.permissions_revision, store?.rules_revision],
  ];
  return createHash("sha256").update(JSON.stringify(changes)).digest("base64url").slice(0, 22);
}
