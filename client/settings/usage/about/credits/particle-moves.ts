import type { CreditsParticles } from "./credits-particles";

/** How fast the pointer's glow fades, for each second. */
const GLOW_FADING = 1.8;

/** Pulls a particle to a place as a spring does that hardly swings over. A stronger pull gets there sooner. */
export function pullTo(
  { x, y, vx, vy }: CreditsParticles,
  index: number,
  goalX: number,
  goalY: number,
  pull: number,
  seconds: number,
): void {
  const friction = Math.exp(-2 * pull * seconds);
  const force = pull * pull * seconds;
  const speedX = ((vx[index] ?? 0) + (goalX - (x[index] ?? 0)) * force) * friction;
  const speedY = ((vy[index] ?? 0) + (goalY - (y[index] ?? 0)) * force) * friction;
  vx[index] = speedX;
  vy[index] = speedY;
  x[index] = (x[index] ?? 0) + speedX * seconds;
  y[index] = (y[index] ?? 0) + speedY * seconds;
}

/** Lets a particle fall from where it is, a little to one side. */
export function fall(particles: CreditsParticles, index: number, gravity: number, seconds: number): void {
  const { x, y, vx, vy, gravityMult, orbitSpeed } = particles;
  const speed = (vy[index] ?? 0) + gravity * (gravityMult[index] ?? 1) * seconds;
  vy[index] = speed;
  x[index] = (x[index] ?? 0) + ((vx[index] ?? 0) + (orbitSpeed[index] ?? 0) * speed * 4) * seconds;
  y[index] = (y[index] ?? 0) + speed * seconds;
}

/** Pushes a particle away from a place, the more the nearer it is. Answers how near it was, from 0 to 1. */
export function pushFrom(
  { x, y, vx, vy }: CreditsParticles,
  index: number,
  fromX: number,
  fromY: number,
  reach: number,
  push: number,
): number {
  const dx = (x[index] ?? 0) - fromX;
  const dy = (y[index] ?? 0) - fromY;
  const distance = Math.sqrt(dx * dx + dy * dy);
  if (distance >= reach) return 0;
  const nearness = 1 - distance / reach;
  const speed = (push * nearness) / Math.max(1, distance);
  vx[index] = (vx[index] ?? 0) + dx * speed;
  vy[index] = (vy[index] ?? 0) + dy * speed;
  return nearness;
}

/** The glow that the pointer leaves on a particle. */
export function glow(
  { mouseColorShift }: CreditsParticles,
  index: number,
  nearness: number,
  seconds: number,
) {
  const faded = (mouseColorShift[index] ?? 0) * Math.exp(-GLOW_FADING * seconds);
  mouseColorShift[index] = Math.max(nearness, faded);
}

/** Colours a particle on its way from the colour it began with to that on the logo. */
export function colorOnWay(particles: CreditsParticles, index: number, progress: number): void {
  if (particles.colorTransition[index] === progress) return;
  particles.colorTransition[index] = progress;
  const rest = 1 - progress;
  const { colorR, colorG, colorB, originalColorR, originalColorG, originalColorB } = particles;
  const { logoColorR, logoColorG, logoColorB } = particles;
  colorR[index] = (originalColorR[index] ?? 0) * rest + (logoColorR[index] ?? 0) * progress;
  colorG[index] = (originalColorG[index] ?? 0) * rest + (logoColorG[index] ?? 0) * progress;
  colorB[index] = (originalColorB[index] ?? 0) * rest + (logoColorB[index] ?? 0) * progress;
}
