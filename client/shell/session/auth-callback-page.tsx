/*
 * Turns the payload in the address into a link with the desktop client's own scheme and sends the
 * browser there. The payload is decoded while the page renders, so a bad one throws before
 * anything is opened. ClientLaunch then opens the link in an effect and, once the delay has
 * passed, also offers the same link as a button.
 */
import { useParams } from "@tanstack/react-router";
import { useEffect, useState } from "react";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";
import { env } from "@/shared/env/page-env";
import { CenteredPage } from "./centered-page";

/** By then a client that opens at all has opened. */
const FALLBACK_DELAY_MS = 2_000;

/** Hands a sign-in from the browser to the desktop client. */
export function AuthCallbackPage() {
  const { authPayload } = useParams({ from: "/auth_callback/$authPayload" });
  return <ClientLaunch address={handOffAddress(authPayload)} />;
}

/** The client's own link for a sign-in's exchange token, which comes in standard base64. */
export function handOffAddress(authPayload: string): string {
  const scheme = env.PROD ? "korvel" : "korvel-dev";
  return `${scheme}://auth/callback?exchange_token=${decodePayload(authPayload)}`;
}

/**
 * For example, "dG9rZW4tMQ==" gives "token-1". atob throws on text that isn't base64; the new
 * error says that the payload is at fault and keeps the first error as its cause.
 */
function decodePayload(authPayload: string): string {
  try {
    return atob(authPayload);
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error);
    throw new Error(`Invalid auth payload: ${reason}`, { cause: error });
  }
}

interface ClientLaunchProps {
  readonly address: string;
  /**
   * Must stay the same function from render to render. The effect depends on it, so one made anew
   * each time would open the address again when isSlow changes.
   */
  readonly open?: (address: string) => void;
}

export function ClientLaunch({ address, open = openClient }: ClientLaunchProps) {
  const [isSlow, setIsSlow] = useState(false);

  useEffect(() => {
    open(address);
    const timer = setTimeout(() => setIsSlow(true), FALLBACK_DELAY_MS);
    // Leaving the page early, or getting another address, stops the timer that was still running.
    return () => clearTimeout(timer);
  }, [address, open]);

  return (
    <CenteredPage>
      <Icon name="IconLoader" size={28} className="animate-spin text-icon-stroke" />
      <h1 className="mt-6 font-semibold text-xl">{isSlow ? "Launching Korvel..." : "Launching Korvel"}</h1>
      {isSlow && (
        <>
          <p className="mt-2 text-secondary-foreground">
            If the app does not open automatically, click the button below.
          </p>
          <ExternalLink
            variant="primary"
            size="md"
            className="mt-6"
            href={address}
            target="_self"
            analyticsId="auth-callback-redirect"
            analyticsCategory="auth-callback"
          >
            Open Korvel now
          </ExternalLink>
        </>
      )}
    </CenteredPage>
  );
}

function openClient(address: string): void {
  window.location.href = address;
}
