import type { AuthSession, CurrentUser } from "@/api/types";
import type { ListedAccount } from "@/shared/bridge/payloads/accounts";

/** One of the accounts that are signed in to this client at once: a person in one organization. */
export interface SessionAccount {
  readonly userId: string;
  readonly email: string;
  readonly fullName: string;
  readonly organizationId: string;
  readonly organizationName: string;
  readonly organizationIconUrl: string | null;
  readonly active: boolean;
}

export function accountOfHost({ id, ...account }: ListedAccount): SessionAccount {
  return { ...account, userId: id };
}

export function accountOfService({ user, organization, active }: AuthSession): SessionAccount {
  return {
    userId: user.id,
    email: user.email ?? "",
    fullName: user.full_name ?? "",
    organizationId: organization.id,
    organizationName: organization.name,
    organizationIconUrl: organization.icon_url ?? null,
    active,
  };
}

/** The list may be older than what is known of the person at this window. */
export function withCurrentUser(account: SessionAccount, user: CurrentUser): SessionAccount {
  if (account.userId !== user.id) return account;
  return {
    ...account,
    email: user.email,
    fullName: user.full_name ?? "",
    organizationName: user.organization?.name ?? account.organizationName,
    organizationIconUrl: organizationIconUrl(user.organization),
  };
}

/** The small picture of an organization, or none. */
export function organizationIconUrl(organization: CurrentUser["organization"]): string | null {
  const file = organization?.icon_file;
  return file?.image_sizes?.small ?? file?.signed_url ?? null;
}
