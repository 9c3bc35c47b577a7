/*
 * Puts a header with score and close button around the play area and listens on the whole window.
 * The play area reports when the logo has arrived, and isReady passes that on to useRunnerGame,
 * which supplies the drawing and `act`. Space, the up arrow and a press on the area all lead to
 * `act`; Escape, the close button and a press outside the panel lead to onClose.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { TEXT_FIELDS } from "@/client/core/ui/text-fields";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { RunnerPlayArea } from "./runner-play-area";
import { useRunnerGame } from "./use-runner-game";

interface RunnerGameProps {
  /** Where the page's logo stood, which becomes the player. */
  readonly from: DOMRect;
  readonly onClose: () => void;
}

/** Things that a key belongs to, wherever else it makes the player jump. */
const TAKES_KEYS = `${TEXT_FIELDS}, [role=dialog], [role=menu]`;

/** The logo runs and catches what there is to know. */
export function RunnerGame({ from, onClose }: RunnerGameProps) {
  const panel = useRef<HTMLElement>(null);
  const area = useRef<HTMLDivElement>(null);
  const [isReady, setIsReady] = useState(false);
  const { drawing, act, removeText } = useRunnerGame(area, isReady);

  // As an effect event it sees the latest drawing and onClose, though the listeners are registered
  // only once.
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    // Leaves alone what another handler has already dealt with. The target may be the window or
    // document, which have no `closest`, hence the optional call.
    if (event.defaultPrevented || (event.target as Element | null)?.closest?.(TAKES_KEYS)) return;
    if (event.key === "Escape") onClose();
    else if (event.key !== " " && event.key !== "ArrowUp") return;
    // A key that is still held down from the last jump doesn't begin a new game.
    else if (!(event.repeat && drawing.isGameOver)) act();
    // Reached only for Escape, Space and the up arrow, even when a held key was ignored, so that
    // the page doesn't scroll under the game.
    event.preventDefault();
  });
  const handlePress = useEffectEvent(({ target }: PointerEvent) => {
    if (!panel.current?.contains(target as Node)) onClose();
  });
  useEffect(() => {
    // One signal takes both listeners away on unmount.
    const listening = new AbortController();
    const { signal } = listening;
    window.addEventListener("keydown", (event) => handleKey(event), { signal });
    window.addEventListener("pointerdown", (event) => handlePress(event), { signal });
    return () => listening.abort();
  }, []);

  return (
    <section ref={panel} aria-label="Game" className="w-full select-none text-sm">
      <header className="flex h-8 items-center justify-between opacity-100 transition-opacity duration-350 ease-out starting:opacity-0">
        <span className="font-medium">
          Context gathered: <span className="tabular-nums">{drawing.score}</span>
        </span>
        <IconButton
          label="Close"
          size="iconXs"
          analyticsId="close-easter-egg"
          analyticsCategory="home"
          onClick={onClose}
        >
          <Icon name="IconCircleX" className="text-icon-stroke" />
        </IconButton>
      </header>
      <RunnerPlayArea
        ref={area}
        drawing={drawing}
        from={from}
        onReady={() => setIsReady(true)}
        onPress={act}
        onTextGone={removeText}
      />
    </section>
  );
}
