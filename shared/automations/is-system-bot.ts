interface Account {
  readonly type?: string | undefined;
  readonly email?: string | null | undefined;
}

/** How the addresses of an organisation's own bots begin. */
export const OWN_BOT_PREFIX = "bot-";

/** Whether a bot comes with Korvel. An organisation can describe it, but neither delete nor disable it. */
export function isSystemBot({ type, email }: Account): boolean {
  return type === "bot" && !email?.startsWith(OWN_BOT_PREFIX);
}
