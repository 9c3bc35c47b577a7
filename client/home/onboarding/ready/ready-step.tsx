/*
 * Lets somebody end onboarding by a guided chat or by the home page. Both cards go through
 * `leave`, which first completes onboarding and then opens the chosen place. `isBusy` is shared by
 * the cards, so that starting one way blocks the other until opening fails. The row of cards is
 * also the part that the confetti spares.
 */
import { useNavigate } from "@tanstack/react-router";
import { type ReactNode, useRef, useState } from "react";
import { LogoMark } from "@/client/core/ui/logo-mark";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { Button } from "@/client/kit/buttons/button";
import { Icon, type IconProps } from "@/client/kit/icons/icon";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import { useCompleteOnboarding } from "../flow/use-complete-onboarding";
import { usePreloadedPages } from "../flow/use-preloaded-pages";
import { guidedFirstChatPrompt } from "./guided-first-chat-prompt";
import { usePointerConfetti } from "./use-pointer-confetti";

/**
 * Kept outside the component so that each render passes the same array to the hook.
 */
const NEXT_PAGES = ["/home"] as const;

/** The end of onboarding: two ways into the workspace. */
export function ReadyStep() {
  usePageTitle("You're all set up!");
  const navigate = useNavigate();
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const { completeOnboarding } = useCompleteOnboarding();
  const [isBusy, setIsBusy] = useState(false);
  // The confetti hook reads this ref at each pointer move, so it may still be null during the
  // first render.
  const cards = useRef<HTMLDivElement>(null);
  usePointerConfetti(cards);
  usePreloadedPages(NEXT_PAGES);

  // `open` is passed as a function so that nothing is created or opened before the completion has
  // settled. After a success `isBusy` stays true, which keeps the cards blocked while the page is
  // being left. Only a failed `open` frees them again.
  const leave = async (open: () => Promise<void>) => {
    if (isBusy) return;
    setIsBusy(true);
    // What the service didn't take keeps nobody here: this window lets them go on.
    await completeOnboarding().catch(() => {});
    // Who can't open a chat has been told so. They may try again, or go the other way.
    await open().catch(() => setIsBusy(false));
  };
  // The promise is returned, not dropped, because `leave` needs its rejection to enable the cards
  // again.
  const startGuidedChat = () =>
    createCanvasAndNavigate({
      canvasType: "chat",
      initialChatMessage: [{ type: "text", text: guidedFirstChatPrompt }],
    });

  return (
    <div className="flex min-h-0 flex-1 flex-col items-center overflow-y-auto px-6 py-12">
      <LogoMark className="size-8 shrink-0 text-primary" />
      <div className="my-auto w-full max-w-2xl py-10 text-center">
        <p className="text-secondary-foreground">You're all set up!</p>
        <h1 className="mt-2 text-balance font-semibold text-2xl tracking-tight">
          What would you like to do next?
        </h1>
        <div ref={cards} className="mt-10 grid gap-4 sm:grid-cols-2">
          <WayCard
            icon="IconCuteRobot"
            title="Show me what you can do"
            analyticsId="onboarding-ready-ask-korvel"
            isDisabled={isBusy}
            onClick={() => void leave(startGuidedChat)}
          >
            Get personalized suggestions based on tools you have connected and your activity
          </WayCard>
          <WayCard
            icon="IconBubbleText"
            title="Start on my own"
            analyticsId="onboarding-ready-explore"
            isDisabled={isBusy}
            onClick={() => void leave(() => navigate({ to: "/home" }))}
          >
            Jump straight into Korvel and explore at your own pace
          </WayCard>
        </div>
      </div>
    </div>
  );
}

interface WayCardProps {
  readonly icon: IconProps["name"];
  readonly title: string;
  readonly analyticsId: string;
  /**
   * True for both cards at once, whichever was pressed.
   */
  readonly isDisabled: boolean;
  readonly onClick: () => void;
  readonly children: ReactNode;
}

/**
 * The card that was pressed is disabled while the work runs. `focusableWhenDisabled` lets it keep
 * the keyboard focus meanwhile, so that somebody can press it again after a failure without
 * looking for it.
 */
function WayCard({ icon, title, analyticsId, isDisabled, onClick, children }: WayCardProps) {
  return (
    <Button
      variant="outline"
      size="fitContent"
      disabled={isDisabled}
      focusableWhenDisabled
      onClick={onClick}
      analyticsId={analyticsId}
      analyticsCategory="onboarding"
      className="flex-col items-start gap-0 whitespace-normal rounded-xl p-6 text-left"
    >
      <span className="flex size-10 items-center justify-center rounded-lg bg-accent text-icon-stroke">
        <Icon name={icon} size={20} />
      </span>
      <span className="mt-5 font-semibold text-lg">{title}</span>
      <span className="mt-1 text-balance font-normal text-secondary-foreground text-sm">{children}</span>
    </Button>
  );
}
