import type { IdentitySetupRequest } from "@/api/types";
import { MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { isSignedToken, signedToken } from "../files/signatures";
import { type Person, people } from "../records/people";

export type IdentityPurpose = IdentitySetupRequest["purpose"];

const VALID_MS = 15 * MINUTE_MS;
const PURPOSES: readonly IdentityPurpose[] = ["domains", "sso", "directory"];

/** The address of the page on which this admin sets up one part of their organisation's identity service. */
export function identitySetupAddress(
  service: ServiceContext,
  admin: Person,
  purpose: IdentityPurpose,
): string {
  const token = signedToken(service, "identity-setup", `${purpose}/${admin.id}`, VALID_MS);
  return `${service.address}/auth/identity-setup?token=${encodeURIComponent(token)}`;
}

interface IdentitySetup {
  readonly purpose: IdentityPurpose;
  readonly admin: Person;
}

/** Undefined once the link has ended, or whoever got it is no admin any more. */
export function readIdentitySetup(service: ServiceContext, token: string): IdentitySetup | undefined {
  if (!isSignedToken(service, "identity-setup", token)) return undefined;
  const [name, userId = ""] = (token.split(".")[0] ?? "").split("/");
  const purpose = PURPOSES.find((each) => each === name);
  const admin = people(service.store).get(userId);
  if (!purpose || admin?.role !== "admin" || admin.status !== "active") return undefined;
  return { purpose, admin };
}
