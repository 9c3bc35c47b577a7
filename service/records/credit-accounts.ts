import type { CreditBucket } from "@/api/types";
import { collection, type Store, type StoredRecord } from "../store/store";

/** Credits that an organisation was given, until they expire. */
interface CreditGrant {
  readonly type: CreditBucket["type"];
  readonly credits: number;
  readonly expires_at: string;
}

/** What an organisation may use and has used. Its id is the organisation's. */
export interface CreditAccount extends StoredRecord {
  readonly used: number;
  readonly grants: readonly CreditGrant[];
}

export const creditAccounts = collection<CreditAccount>("credit-accounts");

export function creditAccountOf(store: Store, organizationId: string): CreditAccount {
  return creditAccounts(store).get(organizationId) ?? { id: organizationId, used: 0, grants: [] };
}

/** The grants with what is left of each: those that expire first are used up first. */
export function creditBuckets({ used, grants }: CreditAccount): CreditBucket[] {
  let unpaid = used;
  const buckets = new Map<CreditGrant, CreditBucket>();
  for (const grant of [...grants].sort((a, b) => a.expires_at.localeCompare(b.expires_at))) {
    const taken = Math.min(unpaid, grant.credits);
    unpaid -= taken;
    buckets.set(grant, {
      type: grant.type,
      credits_granted: grant.credits,
      credits_remaining: grant.credits - taken,
      expires_at: grant.expires_at,
    });
  }
  return grants.flatMap((grant) => buckets.get(grant) ?? []);
}
