/*
 * Shows either the logo or the game, whose code is loaded at the first press. The parent holds
 * isPlaying, while the loaded component and the logo's rectangle are kept here. Closing only tells
 * the parent, so `game` stays set, and by that the returning button knows to take the focus.
 */
import { useState } from "react";
import { LogoMark } from "@/client/core/ui/logo-mark";
import { useIsMobile } from "@/client/core/ui/use-is-mobile";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

interface Game {
  /**
   * A type only, so it doesn't pull the game's code in ahead of the import in `play`.
   */
  readonly RunnerGame: typeof import("./runner-game").RunnerGame;
  /** Where the logo stood. */
  readonly from: DOMRect;
}

interface HomeLogoProps {
  readonly isPlaying: boolean;
  readonly onPlayingChange: (isPlaying: boolean) => void;
}

/** The home page's logo, and the game that it becomes when it is pressed. */
export function HomeLogo({ isPlaying, onPlayingChange }: HomeLogoProps) {
  const isMobile = useIsMobile();
  const [game, setGame] = useState<Game>();
  // Comes before the mobile check, so a window that gets narrow doesn't end a running game.
  if (isPlaying && game) return <game.RunnerGame from={game.from} onClose={() => onPlayingChange(false)} />;
  if (isMobile) return <LogoMark className="size-10 text-primary" />;

  const play = (logo: Element) =>
    import("./runner-game").then(({ RunnerGame }) => {
      // The logo is measured while it still stands on the page; onPlayingChange then replaces it
      // with the game.
      setGame({ RunnerGame, from: logo.getBoundingClientRect() });
      onPlayingChange(true);
    }, showErrorToast);
  return (
    <IconButton
      // Who closes the game is where it began.
      autoFocus={game !== undefined}
      label="Click me for a surprise"
      side="right"
      variant="base"
      size="fitContent"
      analyticsId="home-logo"
      analyticsCategory="home"
      onClick={({ currentTarget }) => void play(currentTarget)}
      className="rounded-full transition-transform duration-160 hover:-translate-x-1 hover:-rotate-6"
    >
      <LogoMark className="size-10 text-primary" />
    </IconButton>
  );
}
