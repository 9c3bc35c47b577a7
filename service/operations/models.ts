import { organizationModels } from "../records/models";
import { operations } from "./operations";

export const models = operations({
  listLlmModels: ({ user, service }) => ({ data: organizationModels(service, user.organization_id) }),
});
