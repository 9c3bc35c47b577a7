/*
 * Builds the login link anew in each render from three things: the page the person is on, the
 * screen hint and the current code challenge. The challenge can change while the button is on
 * screen, so it is held in state and follows the bridge's event.
 */
import { useLocation } from "@tanstack/react-router";
import { useState } from "react";
import { buildLoginUrl, type ScreenHint } from "@/client/core/accounts/login-url";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { isDesktopApp } from "@/client/core/device/device";
import { getCodeChallenge } from "@/client/core/session/boot-auth";
import { type ButtonVariantProps, buttonVariants } from "@/client/kit/buttons/button-variants";
import { useAnalyticsClick } from "@/client/kit/use-analytics-click";

interface SignInButtonProps extends ButtonVariantProps {
  readonly label?: string;
  readonly screenHint?: ScreenHint;
  readonly analyticsCategory: string;
}

/** A link to the service's login page, which comes back to this page. */
export function SignInButton({
  label = "Sign in",
  variant = "primary",
  size = "md",
  screenHint,
  analyticsCategory,
}: SignInButtonProps) {
  // The whole href, with search and hash, so that the way back leads to the same place and not
  // just the same path.
  const page = useLocation({ select: ({ href }) => href });
  // Passed as a function, so React calls it for the first render only; later values come through
  // the event below.
  const [codeChallenge, setCodeChallenge] = useState(getCodeChallenge);
  useBridgeEvent("code-challenge-updated", setCodeChallenge);
  const handleClick = useAnalyticsClick({ analyticsId: "sign-in", analyticsCategory });
  return (
    <a
      href={buildLoginUrl(new URL(page, window.location.origin).href, screenHint, { codeChallenge })}
      // The desktop client's window stays: the sign-in happens in the system browser.
      target={isDesktopApp() ? "_blank" : undefined}
      rel="noreferrer"
      className={buttonVariants({ variant, size })}
      onClick={handleClick}
    >
      {label}
    </a>
  );
}
