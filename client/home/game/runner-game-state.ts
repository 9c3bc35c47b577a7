/** Distances are in pixels of the play area, times in frames of 1/60 s. */
export const PLAY_HEIGHT = 220;
export const PLAYER_LEFT = 80;
export const PLAYER_SIZE = 44;
export const GROUND_TOP = 186;
export const OBSTACLE_SIZE = 32;
const PLAYER_ON_GROUND_TOP = 132;
const OBSTACLE_TOP = { least: 30, spread: 97 };
const JUMP_SPEED = -11;
const GRAVITY = 0.55;
const SPEED = { start: 4, most: 15, gain: 0.003 };
const SPAWN_GAP = { least: 35, spread: 65 };
const FIRST_SPAWN = 60;
/** On a wider area everything is faster: a logo crosses every area in the same time. */
const REFERENCE_WIDTH = 500;
const FRAME_MS = 1_000 / 60;
/** After a pause of the page nothing leaps across the area. */
const LONGEST_STEP = 3;

const BOBBING = { speed: 0.25, height: 2 };

export interface RunnerConnection {
  readonly name: string;
  readonly logoUrl: string;
}

export interface RunnerObstacle {
  readonly id: number;
  x: number;
  readonly y: number;
  readonly connection: RunnerConnection;
}

/** Of one open game. It changes with every frame, without a drawing of its own. */
export interface RunnerGameState {
  playerTop: number;
  /** Negative is up. */
  velocityY: number;
  isOnGround: boolean;
  obstacles: RunnerObstacle[];
  speed: number;
  score: number;
  frameCount: number;
  nextSpawnFrame: number;
  nextId: number;
  gameOver: boolean;
  groundOffset: number;
  /** The time stamp of the last frame, 0 before the first. */
  lastTime: number;
}

export interface RunnerWorld {
  readonly width: number;
  readonly connections: readonly RunnerConnection[];
  /** From 0 up to 1. */
  readonly random: () => number;
}

export function newRunnerGame(): RunnerGameState {
  return {
    playerTop: PLAYER_ON_GROUND_TOP,
    velocityY: 0,
    isOnGround: true,
    obstacles: [],
    speed: SPEED.start,
    score: 0,
    frameCount: 0,
    nextSpawnFrame: FIRST_SPAWN,
    nextId: 0,
    gameOver: false,
    groundOffset: 0,
    lastTime: 0,
  };
}

export function jump(game: RunnerGameState): void {
  if (!game.isOnGround) return;
  game.velocityY = JUMP_SPEED;
  game.isOnGround = false;
}

/** Moves everything on to a frame's time stamp and answers what was caught on the way. */
export function advanceRunnerGame(game: RunnerGameState, time: number, world: RunnerWorld): RunnerObstacle[] {
  const frames = Math.min((time - (game.lastTime || time)) / FRAME_MS, LONGEST_STEP);
  game.lastTime = time;
  game.frameCount += frames;
  if (!game.isOnGround) fall(game, frames);
  if (game.speed < SPEED.most) game.speed += SPEED.gain * frames;
  if (game.frameCount >= game.nextSpawnFrame) spawn(game, world);

  const distance = game.speed * (world.width / REFERENCE_WIDTH) * frames;
  game.groundOffset += distance;
  for (const obstacle of game.obstacles) obstacle.x -= distance;
  const caught = game.obstacles.filter((obstacle) => touchesPlayer(game, obstacle));
  game.score += caught.length;
  game.obstacles = game.obstacles.filter((obstacle) => !caught.includes(obstacle));
  game.gameOver = game.obstacles.some(({ x }) => x <= -OBSTACLE_SIZE);
  return caught;
}

function fall(game: RunnerGameState, frames: number): void {
  game.velocityY += GRAVITY * frames;
  game.playerTop += game.velocityY * frames;
  if (game.playerTop < PLAYER_ON_GROUND_TOP) return;
  game.playerTop = PLAYER_ON_GROUND_TOP;
  game.velocityY = 0;
  game.isOnGround = true;
}

function spawn(game: RunnerGameState, { connections, width, random }: RunnerWorld): void {
  const connection = connections[Math.floor(random() * connections.length)];
  game.nextSpawnFrame = game.frameCount + SPAWN_GAP.least;
  if (!connection) return;
  game.nextSpawnFrame += random() * SPAWN_GAP.spread;
  game.nextId += 1;
  const y = OBSTACLE_TOP.least + random() * OBSTACLE_TOP.spread;
  game.obstacles.push({ id: game.nextId, x: width + 10, y, connection });
}

function touchesPlayer({ playerTop }: RunnerGameState, { x, y }: RunnerObstacle): boolean {
  return (
    PLAYER_LEFT < x + OBSTACLE_SIZE &&
    x < PLAYER_LEFT + PLAYER_SIZE &&
    playerTop < y + OBSTACLE_SIZE &&
    playerTop + PLAYER_SIZE > y
  );
}

/** Who runs on the ground goes up and down a little. */
export function drawnPlayerTop({ playerTop, isOnGround, frameCount }: RunnerGameState): number {
  return playerTop + (isOnGround ? Math.sin(frameCount * BOBBING.speed) * BOBBING.height : 0);
}
