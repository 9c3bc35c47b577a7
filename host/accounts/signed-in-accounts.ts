import type { CurrentUser } from "@/api/types";
import type { SettingsStore } from "@/host/settings/settings-store";
import type { ListedAccount, StoredAccount } from "@/shared/bridge/payloads/accounts";

/** Who is signed in to this client, and with which token. */
export class SignedInAccounts {
  readonly #settings: SettingsStore;

  constructor(settings: SettingsStore) {
    this.#settings = settings;
  }

  list(): ListedAccount[] {
    const activeId = this.activeId();
    return this.#accounts().map((account) => ({ ...account, active: account.id === activeId }));
  }

  find(userId: string | undefined): StoredAccount | undefined {
    return this.#accounts().find(({ id }) => id === userId);
  }

  activeToken(): string | null {
    return this.#settings.getEncryptedStoreValue("accessToken");
  }

  /** The user whose token is in use. */
  activeId(): string | undefined {
    const token = this.activeToken();
    return token === null ? undefined : this.#ownerOf(token);
  }

  /** The tokens of all accounts, the active one's included. */
  tokens(): string[] {
    const active = this.activeToken();
    return [...new Set([...Object.values(this.#tokens()), ...(active === null ? [] : [active])])];
  }

  /** Makes the token's user the active one. */
  signIn(userId: string, token: string): void {
    this.#settings.setEncryptedStoreValue("accountTokens", { ...this.#tokens(), [userId]: token });
    this.#settings.setEncryptedStoreValue("accessToken", token);
  }

  /** False when nobody of that id is signed in. */
  activate(userId: string): boolean {
    const token = this.#tokens()[userId];
    if (token === undefined || !this.find(userId)) return false;
    this.#settings.setEncryptedStoreValue("accessToken", token);
    return true;
  }

  /** Keeps what a page loaded about its user, the latest at the end of the list. */
  upsertStoredAccount(user: CurrentUser): void {
    if (this.#tokens()[user.id] === undefined) {
      const token = this.activeToken();
      // A window can still tell of a user who has just signed out; the token in use is another's then.
      if (token === null || this.#ownerOf(token) !== undefined) return;
      this.#settings.setEncryptedStoreValue("accountTokens", { ...this.#tokens(), [user.id]: token });
    }
    const others = this.#accounts().filter(({ id }) => id !== user.id);
    this.#settings.setSetting("accounts", [...others, accountOf(user, this.find(user.id))]);
  }

  removeStoredAccount(token: string): void {
    const userId = this.#ownerOf(token);
    if (userId === undefined) return;
    const { [userId]: _, ...tokens } = this.#tokens();
    this.#settings.setEncryptedStoreValue("accountTokens", tokens);
    this.#settings.setSetting(
      "accounts",
      this.#accounts().filter(({ id }) => id !== userId),
    );
  }

  deactivate(): void {
    this.#settings.deleteEncryptedStoreValue("accessToken");
  }

  clear(): void {
    this.deactivate();
    this.#settings.deleteEncryptedStoreValue("accountTokens");
    this.#settings.deleteSetting("accounts");
  }

  #accounts(): readonly StoredAccount[] {
    return this.#settings.getSetting("accounts");
  }

  #tokens(): Readonly<Record<string, string>> {
    return this.#settings.getEncryptedStoreValue("accountTokens") ?? {};
  }

  #ownerOf(token: string): string | undefined {
    return Object.entries(this.#tokens()).find(([, other]) => other === token)?.[0];
  }
}

function accountOf(user: CurrentUser, previous: StoredAccount | undefined): StoredAccount {
  return {
    id: user.id,
    email: user.email,
    fullName: user.full_name ?? "",
    organizationId: user.organization_id,
    organizationName: user.organization?.name ?? "",
    organizationIconUrl: iconUrlOf(user, previous),
  };
}

/** An icon that is merely missing from this record keeps its address; null says that there is none. */
function iconUrlOf({ organization }: CurrentUser, previous: StoredAccount | undefined): string | null {
  const icon = organization?.icon_file;
  if (icon === null) return null;
  return icon?.image_sizes?.small ?? icon?.signed_url ?? previous?.organizationIconUrl ?? null;
}
