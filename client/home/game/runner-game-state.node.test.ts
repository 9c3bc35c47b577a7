/*
 * Plays the game's rules without a browser or a real clock. `play` sets up a game in a world whose
 * random value is fixed, and its `run` steps frame by frame until a condition holds or the frame
 * limit is reached, collecting what was caught. The tests then compare catches, score and frame
 * counts.
 */
import { expect, test } from "vitest";
import { MINUTE_MS } from "@/shared/durations";
import { advanceRunnerGame, jump, newRunnerGame, type RunnerWorld } from "./runner-game-state";

const FRAME_MS = 1_000 / 60;
const LOGO = { name: "Linear", logoUrl: "/linear.svg" };

/** `height` is how low logos fly: 0 above everybody, close to 1 at the player on the ground. */
function play(height: number, world: Partial<RunnerWorld> = {}) {
  const game = newRunnerGame();
  // The same value also sets the gap between logos: 0 gives y = 30 and a gap of 35 frames, 0.99
  // gives y ≈ 126 and a gap of about 99.
  const surroundings: RunnerWorld = { width: 500, connections: [LOGO], random: () => height, ...world };
  let frames = 0;
  const run = (until: () => boolean, most = 2_000) => {
    const caught = [];
    for (const last = frames + most; !until() && frames < last; frames++) {
      // Time starts at 1,000 because a lastTime of 0 means that no frame has come yet. The first
      // frame moves nothing.
      caught.push(...advanceRunnerGame(game, 1_000 + frames * FRAME_MS, surroundings));
    }
    return caught;
  };
  return { game, run, frames: () => frames };
}

test("a logo that the player touches is caught, one that gets past ends the game", () => {
  const low = play(0.99);
  expect(low.run(() => low.game.score === 2)).toEqual([
    expect.objectContaining({ id: 1, connection: LOGO }),
    expect.objectContaining({ id: 2 }),
  ]);
  // These logos end at y = 30 + 32 = 62, well above the running player's top of 132.
  const high = play(0);
  expect(high.run(() => high.game.gameOver)).toEqual([]);
  expect(high.game).toMatchObject({ gameOver: true, score: 0 });
});

test("a jump reaches the highest logos, and there is none in the air", () => {
  const { game, run } = play(0);
  // 999 stands for no logo yet, so this waits until the first one is less than 100 px right of the
  // player's left edge.
  run(() => (game.obstacles[0]?.x ?? 999) < 180);
  jump(game);
  const { velocityY } = game;
  // Gravity takes about ten frames to bring -11 to -5.5, so the second jump is tried while still
  // rising.
  run(() => game.velocityY > velocityY / 2);
  const before = game.velocityY;
  jump(game);
  expect(game.velocityY).toBe(before);
  run(() => game.isOnGround);
  expect(game).toMatchObject({ score: 1, playerTop: 132 });
});

test("logos cross every width in the same time, and without any the game goes on", () => {
  const [narrow, wide] = [500, 1_500].map((width) => {
    const { game, run, frames } = play(0, { width });
    run(() => game.gameOver);
    return frames();
  });
  // Not quite equal, as logos start 10 px outside. They travel 542 px on the narrow area and 1,542
  // px at triple speed on the wide one, like 514: some six frames less.
  expect(Math.abs((narrow ?? 0) - (wide ?? 0))).toBeLessThan(15);
  const empty = play(0, { connections: [] });
  empty.run(() => empty.game.gameOver);
  expect(empty.game.gameOver).toBe(false);
});

test("after a pause nothing has leapt across the area", () => {
  const game = newRunnerGame();
  const world = { width: 500, connections: [], random: () => 0 };
  advanceRunnerGame(game, 1_000, world);
  advanceRunnerGame(game, MINUTE_MS, world);
  // The pause is worth 3,540 frames and is cut to 3; the first call added 0.
  expect(game.frameCount).toBe(3);
});
