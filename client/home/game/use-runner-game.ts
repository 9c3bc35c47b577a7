/*
 * Connects the runner game, which lives outside React, to a drawing that React can render. Once
 * ready, an effect creates a game and hands it to the loop; its frames come back through `draw` as
 * new `RunnerDrawing` objects, and its end sets `isGameOver`. `act` reaches the same game through
 * a ref: it jumps while the game runs, and afterwards raises `round`, which makes the effect tear
 * down the old loop and start another.
 */
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from "react";
import { runnerGameLoop } from "./runner-game-loop";
import { drawnPlayerTop, jump, newRunnerGame, type RunnerObstacle } from "./runner-game-state";
import { useRunnerConnections } from "./use-runner-connections";

const UNMEASURED_WIDTH_PX = 700;
const BUMP_MS = 250;

export interface RunnerText {
  readonly id: number;
  readonly text: string;
  readonly x: number;
  readonly y: number;
}

/** What is seen of a game. */
export interface RunnerDrawing {
  readonly playerTop: number;
  readonly obstacles: readonly Readonly<RunnerObstacle>[];
  readonly groundOffset: number;
  readonly score: number;
  /** What floats up from where something was caught. */
  readonly texts: readonly RunnerText[];
  /** Something was caught a moment ago. */
  readonly isBumped: boolean;
  readonly isGameOver: boolean;
}

const FIRST_DRAWING: RunnerDrawing = {
  playerTop: newRunnerGame().playerTop,
  obstacles: [],
  groundOffset: 0,
  score: 0,
  texts: [],
  isBumped: false,
  isGameOver: false,
};

/** Runs a game in the area from the moment it is ready, and a new one whenever somebody acts after its end. */
export function useRunnerGame(area: RefObject<HTMLElement | null>, isReady: boolean) {
  const [drawing, setDrawing] = useState(FIRST_DRAWING);
  const [round, setRound] = useState(1);
  const game = useRef(newRunnerGame());
  const connections = useRunnerConnections();

  // An effect event sees the latest connections without being a dependency, so a change in them
  // doesn't restart the game. A missing area or a width of 0 counts as 700 pixels.
  const world = useEffectEvent(() => ({
    width: area.current?.clientWidth || UNMEASURED_WIDTH_PX,
    connections,
    random: Math.random,
  }));

  // biome-ignore lint/correctness/useExhaustiveDependencies: each round is a loop of its own.
  useEffect(() => {
    if (!isReady) return undefined;
    const current = newRunnerGame();
    game.current = current;
    let bumpEnd: ReturnType<typeof setTimeout> | undefined;
    // Score, texts and bump change only on a frame with a catch; other frames carry them over from
    // the last drawing. Obstacles are copied, so the drawing shares no objects with the running
    // game.
    const draw = (caught: readonly RunnerObstacle[]) => {
      setDrawing((last) => ({
        ...last,
        playerTop: drawnPlayerTop(current),
        obstacles: current.obstacles.map((obstacle) => ({ ...obstacle })),
        groundOffset: current.groundOffset,
        ...(caught.length > 0 && {
          score: current.score,
          texts: [...last.texts, ...caught.map(textOf)],
          isBumped: true,
        }),
      }));
      if (caught.length === 0) return;
      // Each catch restarts the bump: catches at 0 and 200 ms end it at 450 ms, not at 250.
      clearTimeout(bumpEnd);
      bumpEnd = setTimeout(() => setDrawing((last) => ({ ...last, isBumped: false })), BUMP_MS);
    };
    const stop = runnerGameLoop({
      game: current,
      world: () => world(),
      onFrame: draw,
      onGameOver: () => setDrawing((last) => ({ ...last, isGameOver: true })),
    });
    return () => {
      stop();
      clearTimeout(bumpEnd);
    };
  }, [isReady, round]);

  const act = () => {
    if (!game.current.gameOver) {
      jump(game.current);
      return;
    }
    // The drawing is cleared here because the new loop builds on the last one, which would bring
    // back old texts and the end of the game.
    setDrawing(FIRST_DRAWING);
    setRound(round + 1);
  };
  const removeText = (id: number) =>
    setDrawing((last) => ({ ...last, texts: last.texts.filter((text) => text.id !== id) }));
  return { drawing, act, removeText };
}

function textOf({ id, x, y, connection }: RunnerObstacle): RunnerText {
  // The obstacle's id becomes the text's id, by which `removeText` finds it. A catch at y 40 puts
  // the text at 28.
  return { id, text: `Grabbed context from ${connection.name}`, x, y: y - 12 };
}
