import { TRUSTED_SOURCES } from "../network/trusted-sources";
import { operations } from "./operations";

/** From which the service calls out; these are set aside for documentation. */
const EGRESS_IPS = ["192.0.2.14", "192.0.2.15", "198.51.100.7"];

export const network = operations({
  getEgressIps: () => ({ data: { ips: EGRESS_IPS } }),

  listTrustedSources: () => ({ data: [...TRUSTED_SOURCES] }),
});
