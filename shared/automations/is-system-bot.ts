interface Account {
  readonly type?: string | undefined;
  readonly email?: string | null | undefined;
}

/** The e-mail addresses of an organisation's own bots begin with this. */
export const OWN_BOT_PREFIX = "bot-";

/** Whether a bot comes with Korvel. An organisation can describe it, but neither delete nor disable it. */
export function isSystemBot({ type, email }: Account): boolean {
  return type === "bot" && !email?.startsWith(OWN_BOT_PREFIX);
}
