import { isDesktopApp } from "@/client/core/device/device";
import { getCodeChallenge } from "@/client/core/session/boot-auth";
import { env } from "@/shared/env/page-env";

export type ScreenHint = "sign-up" | "sign-in";

/**
 * The service's login page. From the desktop client it opens in the system browser and hands the sign-in back by a
 * link; on the web it returns to `redirectAddress`.
 */
export function buildLoginUrl(
  redirectAddress: string,
  screenHint?: ScreenHint | null,
  { addAccount = false, codeChallenge = getCodeChallenge() } = {},
): string {
  const query = new URLSearchParams(
    isDesktopApp()
      ? { flow: "app", code_challenge: codeChallenge, code_challenge_method: "S256" }
      : { flow: "web", redirect_uri: redirectAddress },
  );
  if (screenHint) query.set("screen_hint", screenHint);
  if (addAccount) query.set("add_account", "true");
  return `${env.KORVEL_SERVER_BASE_URL}/auth/login?${query}`;
}
