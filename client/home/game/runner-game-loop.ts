import {
  advanceRunnerGame,
  type RunnerGameState,
  type RunnerObstacle,
  type RunnerWorld,
} from "./runner-game-state";

interface RunnerGameLoop {
  readonly game: RunnerGameState;
  /** As it is now: the window may be resized, and logos may come later. */
  readonly world: () => RunnerWorld;
  readonly onFrame: (caught: readonly RunnerObstacle[]) => void;
  readonly onGameOver: () => void;
}

/** Moves a game on with the display's frames until it is over. Gives back what stops it. */
export function runnerGameLoop({ game, world, onFrame, onGameOver }: RunnerGameLoop): () => void {
  const advance = (time: number) => {
    const caught = advanceRunnerGame(game, time, world());
    if (game.gameOver) {
      onGameOver();
      return;
    }
    onFrame(caught);
    frame = requestAnimationFrame(advance);
  };
  let frame = requestAnimationFrame(advance);
  return () => cancelAnimationFrame(frame);
}
