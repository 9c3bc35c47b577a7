/*
 * Shows the closing message of the onboarding checklist as a section with one button. It keeps no
 * state: pressing the button calls `onHide`, and whoever renders the card decides what hiding
 * means and whether it is remembered. The heading's id names the section, which makes it a region
 * that can be found by that text.
 */
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";

export function OnboardingCompleteCard({ onHide }: { readonly onHide: () => void }) {
  return (
    <section
      aria-labelledby="onboarding-complete"
      className="flex w-full items-center gap-3 rounded-lg border border-border bg-elevation-1 p-3 text-sm max-sm:flex-wrap"
    >
      <Icon name="IconCircleCheck" filled size={24} className="shrink-0 text-primary" />
      <div className="min-w-0 flex-1">
        <h2 id="onboarding-complete" className="font-medium">
          You're all set up
        </h2>
        <p className="text-secondary-foreground">
          You completed the onboarding checklist. We hope you and your team will love Korvel!
        </p>
      </div>
      <Button
        variant="outline"
        size="compact"
        analyticsId="home-onboarding-hide-complete-card"
        analyticsCategory="home-onboarding"
        onClick={onHide}
      >
        Done, let's go!
      </Button>
    </section>
  );
}
