/*
 * Draws the page that a visitor without a session sees, with two ways to the login page that
 * differ in their screen hint. The notice comes from the session by way of the index route and
 * stands above everything else.
 */
import { LogoMark } from "@/client/core/ui/logo-mark";
import { CenteredPage } from "./centered-page";
import { SignInButton } from "./sign-in-button";

interface LandingProps {
  /** Why somebody who was signed in is here. */
  readonly notice: string | null;
}

/**
 * Without a notice no alert is drawn at all, so screen readers have nothing to announce.
 */
export function Landing({ notice }: LandingProps) {
  return (
    <CenteredPage>
      {notice && (
        <p role="alert" className="mb-10 rounded-lg bg-accent px-4 py-3 text-balance text-sm">
          {notice}
        </p>
      )}
      <LogoMark className="size-11 text-primary" />
      <h1 className="mt-8 text-balance font-semibold text-2xl tracking-tight">
        Your team and its agents, on one page
      </h1>
      <p className="mt-3 text-balance text-lg text-secondary-foreground">
        Write, plan and decide in documents that people and AI agents work on together.
      </p>
      <div className="mt-8 flex gap-3">
        <SignInButton
          label="Create account"
          variant="secondary"
          screenHint="sign-up"
          analyticsCategory="home"
        />
        <SignInButton label="Sign in" screenHint="sign-in" analyticsCategory="home" />
      </div>
    </CenteredPage>
  );
}
