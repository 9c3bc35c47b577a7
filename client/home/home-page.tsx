/*
 * Draws the home page around one draft, in which the composer, the suggestions and a link's prompt
 * meet. A suggestion is written into the draft and the composer is then focused through its ref; a
 * prompt from the address goes the same way, but only if the draft is empty. HomeComposer reads
 * the draft by the same key and joins it with the function that starts a chat. Dropped files reach
 * the composer through the ref, and all that stands below the logo is inert while the game is
 * played.
 */
import { useNavigate, useSearch } from "@tanstack/react-router";
import { type SetStateAction, useEffect, useEffectEvent, useRef, useState } from "react";
import {
  NewCanvasComposer,
  type NewCanvasComposerHandle,
} from "@/client/chat/new-canvas/new-canvas-composer";
import { useNewCanvasDraft } from "@/client/chat/new-canvas/use-new-canvas-draft";
import type { LlmConfig } from "@/client/core/chat/llm-config";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useSession } from "@/client/core/session/session";
import { getDraft, keepDraft } from "@/client/core/storage/drafts";
import { useIsMobile } from "@/client/core/ui/use-is-mobile";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { cn } from "@/client/kit/cn";
import { FilesDropArea } from "@/client/kit/files/files-drop-area";
import { PageSidebarTrigger } from "@/client/kit/sidebar/sidebar-trigger";
import { useStartChat } from "@/client/library/creation/use-start-chat";
import { HomeFeed } from "./feed/home-feed";
import { HomeLogo } from "./game/home-logo";
import { ConnectAppsBar } from "./tiles/connect-apps-bar";
import { OnboardingChecklist } from "./tiles/onboarding/onboarding-checklist";
import { HomeSuggestions } from "./tiles/suggestions/home-suggestions";
import { DemoCallBanner } from "./tiles/test-call/demo-call-banner";

/**
 * The page writes under this key and HomeComposer reads under it. If the two differed, suggestions
 * and prompts would never show up in the composer.
 */
const DRAFT_KEY = "home-chat-draft";
/**
 * Used while no choice is stored, also as the starting value for an updater, which therefore never
 * gets an empty one.
 */
const NO_CHOICE: LlmConfig = { model: null, mode: null };

/** Where the day begins: a message starts a new chat. */
export function HomePage() {
  const { user } = useSession();
  const isMobile = useIsMobile();
  const [isDraggingFile, setIsDraggingFile] = useState(false);
  const [isPlaying, setIsPlaying] = useState(false);
  const composer = useRef<NewCanvasComposerHandle>(null);
  const { features } = useFeaturesConfig();
  usePageTitle("Home");
  const write = (text: string) => {
    keepDraft(DRAFT_KEY, text);
    // The caret goes behind the text, which stands there with the next drawing.
    setTimeout(() => composer.current?.focus());
  };
  // Any page and any message can hold such a link: it takes nothing that somebody has written.
  usePrompt((text) => getDraft(DRAFT_KEY) || write(text));
  // This has to stay below the hooks, which React needs in the same order at each drawing. A
  // link's prompt is therefore taken even while there is no user yet.
  if (!user) return null;
  return (
    <FilesDropArea
      isDraggingFile={isDraggingFile}
      setIsDraggingFile={setIsDraggingFile}
      onFileUpload={(files) => composer.current?.uploadFiles(files)}
      className="min-h-0 flex-1"
    >
      <PageSidebarTrigger
        className="absolute top-3 left-3 z-10"
        analyticsId="home-toggle-sidebar"
        analyticsCategory="home"
      />
      <div className="flex h-full flex-col overflow-y-auto px-6 py-12">
        <div className="m-auto flex w-full max-w-2xl flex-col items-center gap-5">
          <h1 className="sr-only">Home</h1>
          <HomeLogo isPlaying={isPlaying} onPlayingChange={setIsPlaying} />
          <div
            inert={isPlaying}
            className={cn(
              "flex w-full flex-col items-center gap-5 transition-opacity",
              isPlaying && "opacity-30",
            )}
          >
            <div className="w-full">
              <HomeComposer ref={composer} autoFocus={!isMobile} />
              <ConnectAppsBar />
            </div>
            {features.onboarding_home_card && <OnboardingChecklist />}
            <DemoCallBanner />
            {features.home_feed ? (
              <HomeFeed
                className="mt-4"
                above={(hasItems) => (
                  <HomeSuggestions onSuggestionClick={write} prompts={hasItems === false} />
                )}
              />
            ) : (
              <HomeSuggestions onSuggestionClick={write} />
            )}
          </div>
        </div>
      </div>
    </FilesDropArea>
  );
}

interface HomeComposerProps {
  /**
   * The page owns the ref, because suggestions and dropped files reach the composer from outside
   * this component.
   */
  readonly ref: React.RefObject<NewCanvasComposerHandle | null>;
  readonly autoFocus: boolean;
}

/** All of the page that is drawn again with every key. */
function HomeComposer({ ref, autoFocus }: HomeComposerProps) {
  const draft = useNewCanvasDraft(DRAFT_KEY, useStartChat().start);
  // The choice of model and mode has a key of its own, so changing or emptying the draft leaves it
  // alone. The composer may hand over either a new choice or a function of the current one, and
  // both end up here.
  const [stored, setStored] = useStorageState<LlmConfig>({ key: "home-chat-llm-config" });
  return (
    <NewCanvasComposer
      ref={ref}
      {...draft}
      llmConfig={stored ?? NO_CHOICE}
      onLLMConfigChange={(change: SetStateAction<LlmConfig>) =>
        setStored((current) => (typeof change === "function" ? change(current ?? NO_CHOICE) : change))
      }
      analyticsCategory="home"
      submitAnalyticsId="chat-from-home"
      inputAnalyticsId="home-composer"
      autoFocus={autoFocus}
    />
  );
}

/** Takes over the text with which a link leads here. It is used once: what is made of it counts after a reload. */
function usePrompt(use: (prompt: string) => unknown): void {
  const navigate = useNavigate();
  // Without `strict` the search isn't tied to one route's type, so the shape is asserted here.
  const { prompt } = useSearch({ strict: false }) as { readonly prompt?: string };
  // An effect event sees the latest `use` without being a dependency. The page passes a new
  // function at each drawing, which would otherwise run the effect again each time. Replacing the
  // entry also keeps the prompt out of the history, so going back doesn't bring it again.
  const take = useEffectEvent((text: string) => {
    use(text);
    void navigate({ to: "/home", search: {}, replace: true });
  });
  useEffect(() => {
    // For /home?prompt=Hi this passes on "Hi", and the address becomes /home. The prompt is then
    // undefined and the effect rests, so the same link works again later. An empty prompt is taken
    // too, which clears it from the address.
    if (prompt !== undefined) take(prompt);
  }, [prompt]);
}
