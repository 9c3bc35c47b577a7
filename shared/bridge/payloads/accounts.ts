export interface StoredAccount {
  readonly id: string;
  readonly email: string;
  readonly fullName: string;
  readonly organizationId: string;
  readonly organizationName: string;
  readonly organizationIconUrl: string | null;
}

export interface ListedAccount extends StoredAccount {
  /** The account whose token is in use. */
  readonly active: boolean;
}

export interface AccountSwitch {
  /** The address at which the window opens in that account; null for its usual start. */
  route: string | null;
  account: { userId: string; email: string; organizationName: string } | null;
}
