import { type CreditsLayout, contentCentre } from "./credits-layout";
import type { CreditsParticles } from "./credits-particles";
import { type CreditsText, drawText, textLight } from "./credits-text";
import { blendPixel, clearFrame, type FrameBuffer, fillSquare } from "./frame-buffer";
import { colorOnWay, fall, glow, pullTo, pushFrom } from "./particle-moves";

/** In pixels of the drawing; far outside while the pointer isn't over it. */
export interface CreditsPointer {
  x: number;
  y: number;
  /** Set by a click, taken back by the frame that has shown it. */
  clicked: boolean;
}

interface Stage {
  readonly particles: CreditsParticles;
  readonly layout: CreditsLayout;
  readonly frame: FrameBuffer;
  readonly text: CreditsText;
  readonly pointer: CreditsPointer;
}

type Phase = "melt" | "logo" | "credits" | "return";

/** The delays until particles come loose are counted in these. */
const TICK_S = 0.05;
const MELT_S = 6.5;
const LOGO_S = 2.5;
const RETURN_S = 6;
/** What fell last returns first, in this share of the time that it took to fall. */
const REWIND = 0.35;
/** From leaving for the logo until a particle rests there. */
const SETTLING_S = 2.5;
const FLIGHT_S = 1.3;
/** After a pause, as when the window was hidden, the show goes on where it was. */
const LONGEST_STEP_S = 1 / 30;

/** In heights of the drawing: what falls gains one a second each second, and so far pointer and clicks reach. */
const GRAVITY = 0.9;
const POINTER_REACH = 0.1;
const CLICK_REACH = 0.3;
const POINTER_PUSH = 6;
const CLICK_PUSH = 1.8;

const SLOW_PULL = 4;
const PULL = 6;
const FIRM_PULL = 14;
/** How fast stars go round, against what orbits the logo. */
const STAR_SPEED = 0.25;
/** Nearer to its dot of the text than this, a particle is that dot. */
const ARRIVED_PX = 1.5;

/**
 * The picture melts while its orbiters gather on the logo. Then they write the credits, and in the end the picture puts
 * itself together again, to melt anew. A frame makes no new objects.
 */
export class CreditsShow {
  readonly #stage: Stage;
  readonly #centreX: number;
  readonly #centreY: number;
  readonly #orbiters: number;

  #phase: Phase = "melt";
  #phaseSince = 0;
  /** When the picture began to melt. */
  #roundSince = 0;
  #seconds = 0;
  #step = 0;
  #lastFrameMs: number | undefined;

  /** How far the text has rolled, and by how much in this frame. */
  #scroll = 0;
  #rolled = 0;
  #nextLine = 0;
  #nextWriter = 0;

  constructor(stage: Stage) {
    this.#stage = stage;
    const centre = contentCentre(stage.layout);
    this.#centreX = centre.x;
    this.#centreY = centre.y;
    this.#orbiters = stage.particles.willOrbit.reduce((count, willOrbit) => count + willOrbit, 0);
  }

  /** Moves everything on to a time of the window's clock and draws it. */
  drawFrame(nowMs: number): void {
    const { particles, layout, frame, text, pointer } = this.#stage;
    this.#step = Math.min(LONGEST_STEP_S, (nowMs - (this.#lastFrameMs ?? nowMs)) / 1000);
    this.#lastFrameMs = nowMs;
    this.#seconds += this.#step;
    this.#enterNextPhase();

    clearFrame(frame);
    if (this.#phase === "credits") {
      this.#rollText();
      drawText(text, layout, frame, this.#scroll, this.#seconds);
    }
    // Orbiters come first, and are drawn over the others.
    for (let index = particles.count - 1; index >= 0; index--) {
      if (particles.active[index] === 0 && !this.#comesBack(index)) continue;
      if (pointer.clicked) this.#pushByClick(index);
      if (index < this.#orbiters) this.#showOrbiter(index);
      else this.#showCell(index);
    }
    pointer.clicked = false;
  }

  #enterNextPhase(): void {
    const since = this.#seconds - this.#phaseSince;
    if (this.#phase === "melt" && since >= MELT_S) this.#enter("logo");
    else if (this.#phase === "logo" && since >= LOGO_S) {
      this.#scroll = 0;
      this.#nextLine = 0;
      this.#enter("credits");
    } else if (this.#phase === "credits" && this.#scroll >= this.#stage.text.end) this.#enter("return");
    else if (this.#phase === "return" && since >= RETURN_S) {
      this.#putInPlace();
      this.#roundSince = this.#seconds;
      this.#enter("melt");
    }
  }

  #enter(phase: Phase): void {
    this.#phase = phase;
    this.#phaseSince = this.#seconds;
  }

  #putInPlace(): void {
    const { particles } = this.#stage;
    particles.x.set(particles.startX);
    particles.y.set(particles.startY);
    particles.vx.fill(0);
    particles.vy.fill(0);
  }

  /** A cell of the picture that melts. */
  #showCell(index: number): void {
    const { particles, layout } = this.#stage;
    if (this.#phase === "return") this.#pullToStart(index);
    else if (this.#isLoose(index)) {
      fall(particles, index, GRAVITY * layout.canvasHeight, this.#step);
      if ((particles.y[index] ?? 0) > layout.canvasHeight) {
        particles.active[index] = 0;
        particles.inactiveSince[index] = this.#seconds;
        return;
      }
    }
    this.#paint(index, 1);
  }

  /** Seconds since the particle's delay was over; negative before. */
  #looseFor(index: number): number {
    return this.#seconds - this.#roundSince - (this.#stage.particles.startDelay[index] ?? 0) * TICK_S;
  }

  /** A click may have pushed it out of place before its time. */
  #isLoose(index: number): boolean {
    const { vx, vy } = this.#stage.particles;
    return vx[index] !== 0 || vy[index] !== 0 || this.#looseFor(index) >= 0;
  }

  #comesBack(index: number): boolean {
    if (this.#phase !== "return") return false;
    const { active, inactiveSince, vx, vy } = this.#stage.particles;
    const fellAfter = (inactiveSince[index] ?? 0) - this.#roundSince;
    if (this.#seconds - this.#phaseSince < (MELT_S - fellAfter) * REWIND) return false;
    active[index] = 1;
    vx[index] = 0;
    vy[index] = 0;
    return true;
  }

  #pullToStart(index: number): void {
    const { particles } = this.#stage;
    const { startX, startY } = particles;
    pullTo(particles, index, startX[index] ?? 0, startY[index] ?? 0, SLOW_PULL, this.#step);
  }

  #pushByClick(index: number): void {
    const { particles, layout, pointer } = this.#stage;
    const { canvasHeight } = layout;
    pushFrom(particles, index, pointer.x, pointer.y, CLICK_REACH * canvasHeight, CLICK_PUSH * canvasHeight);
  }

  #showOrbiter(index: number): void {
    const { particles, layout, pointer } = this.#stage;
    const { canvasHeight } = layout;
    const push = POINTER_PUSH * canvasHeight * this.#step;
    glow(
      particles,
      index,
      pushFrom(particles, index, pointer.x, pointer.y, POINTER_REACH * canvasHeight, push),
      this.#step,
    );
    if (this.#phase === "return") {
      particles.creditsLineIndex[index] = -1;
      particles.size[index] = layout.chunkSize + 1;
      this.#pullToStart(index);
      colorOnWay(particles, index, Math.max(0, 1 - (this.#seconds - this.#phaseSince) / SETTLING_S));
      this.#paint(index, 1);
    } else if (this.#phase !== "credits") {
      this.#gatherOnLogo(index);
      this.#paint(index, 1);
    } else if (particles.creditsLineIndex[index] === -1) this.#showStar(index);
    else this.#showWriter(index);
  }

  /** An orbiter floats where it was for a moment, then circles its point on the logo ever more closely. */
  #gatherOnLogo(index: number): void {
    const { particles } = this.#stage;
    if (!this.#isLoose(index)) return;
    const radius = particles.orbitRadius[index] ?? 0;
    const onWayFor = this.#looseFor(index) - (particles.logoTransitionDelay[index] ?? 0);
    const isFloating = onWayFor < 0;
    particles.isFloating[index] = Number(isFloating);
    if (isFloating) {
      const angle = (particles.floatPhase[index] ?? 0) + this.#seconds * 2;
      const x = (particles.startX[index] ?? 0) + Math.cos(angle) * radius;
      const y = (particles.startY[index] ?? 0) + Math.sin(angle) * radius;
      pullTo(particles, index, x, y, SLOW_PULL, this.#step);
      return;
    }
    const settled = Math.min(1, onWayFor / SETTLING_S);
    const from = particles.orbitAngle[index] ?? 0;
    const turns = (particles.orbitSpeed[index] ?? 0) * 60 * onWayFor * 3;
    const angle = from + ((particles.targetOrbitAngle[index] ?? 0) - from) * settled + turns;
    const distance = 1.5 + radius * 2 * (1 - settled);
    const corner = (particles.size[index] ?? 0) / 2;
    const x = (particles.targetX[index] ?? 0) - corner + Math.cos(angle) * distance;
    const y = (particles.targetY[index] ?? 0) - corner + Math.sin(angle) * distance;
    pullTo(particles, index, x, y, PULL, this.#step);
    colorOnWay(particles, index, settled);
  }

  /** What has nothing to write goes round behind the text. */
  #showStar(index: number): void {
    const { particles, layout } = this.#stage;
    const angle =
      (particles.orbitAngle[index] ?? 0) + (particles.orbitSpeed[index] ?? 0) * 60 * STAR_SPEED * this.#step;
    particles.orbitAngle[index] = angle;
    particles.isFloating[index] = 1;
    const reach = (particles.orbitRadius[index] ?? 0) / 70;
    const x = this.#centreX + Math.cos(angle) * reach * layout.canvasWidth;
    const y = this.#centreY + Math.sin(angle) * reach * layout.canvasHeight;
    pullTo(particles, index, x, y, SLOW_PULL / 2, this.#step);
    this.#paintStar(index);
  }

  #paintStar(index: number): void {
    const { particles, frame, text } = this.#stage;
    const phase = particles.floatPhase[index] ?? 0;
    const shade = this.#shadeOf(index);
    const alpha = 150 + 105 * Math.sin(phase + this.#seconds * 2);
    const red = text.shades[shade] ?? 0;
    const green = text.shades[shade + 1] ?? 0;
    const blue = text.shades[shade + 2] ?? 0;
    const x = particles.x[index] ?? 0;
    const y = particles.y[index] ?? 0;
    blendPixel(frame, x, y, red, green, blue, alpha);
    blendPixel(frame, x + 1, y, red, green, blue, alpha / 2);
    blendPixel(frame, x, y + 1, red, green, blue, alpha / 2);
  }

  /** Each particle has a light colour of its own, for the pointer to bring out. */
  #shadeOf(index: number): number {
    return Math.floor((this.#stage.particles.floatPhase[index] ?? 0) * 40) * 3;
  }

  #rollText(): void {
    const { text } = this.#stage;
    this.#rolled = text.speed * this.#step;
    this.#scroll += this.#rolled;
    while (this.#nextLine < text.lineCount && this.#nextLine * text.lineHeight < this.#scroll) {
      this.#callWriters(this.#nextLine++);
    }
  }

  /** Sends a free particle to each dot of a line. Dots for which there is none shine all the same. */
  #callWriters(line: number): void {
    const { particles, text } = this.#stage;
    const end = text.lineStarts[line + 1] ?? 0;
    let dot = text.lineStarts[line] ?? 0;
    for (let asked = 0; asked < this.#orbiters && dot < end; asked++) {
      const index = this.#nextWriter;
      this.#nextWriter = (index + 1) % this.#orbiters;
      if (particles.creditsLineIndex[index] === -1) this.#sendToDot(index, line, dot++);
    }
  }

  #sendToDot(index: number, line: number, dot: number): void {
    const { particles, text } = this.#stage;
    const x = particles.x[index] ?? 0;
    const y = particles.y[index] ?? 0;
    const corner = text.dotSize / 2;
    const targetX = (text.dotX[dot] ?? 0) - corner;
    const targetY = (text.dotY[dot] ?? 0) - corner;
    const side = Math.sign(particles.orbitSpeed[index] ?? 0) * 0.35;
    const endY = this.#onScreen(targetY);
    particles.creditsLineIndex[index] = line;
    particles.creditsTargetX[index] = targetX;
    particles.creditsTargetY[index] = targetY;
    particles.creditsBezierStartX[index] = x;
    particles.creditsBezierStartY[index] = y;
    particles.creditsBezierControlX[index] = (x + targetX) / 2 - (endY - y) * side;
    particles.creditsBezierControlY[index] = (y + endY) / 2 + (targetX - x) * side;
    particles.creditsBezierProgress[index] = 0;
    particles.isFloating[index] = 0;
    particles.size[index] = text.dotSize;
  }

  /** The height at which a place of the text's page stands now. */
  #onScreen(y: number): number {
    const { contentY, contentHeight } = this.#stage.layout;
    return y + contentY + contentHeight - this.#scroll;
  }

  /** A particle flies to its dot of the text and stays there until its line is gone. */
  #showWriter(index: number): void {
    const { particles, layout } = this.#stage;
    const targetX = particles.creditsTargetX[index] ?? 0;
    const targetY = this.#onScreen(particles.creditsTargetY[index] ?? 0);
    if (targetY < layout.contentY) {
      particles.creditsLineIndex[index] = -1;
      return;
    }
    const progress = Math.min(1, (particles.creditsBezierProgress[index] ?? 0) + this.#step / FLIGHT_S);
    particles.creditsBezierProgress[index] = progress;
    const t = progress * progress * (3 - 2 * progress);
    const start = (1 - t) * (1 - t);
    const control = 2 * t * (1 - t);
    const end = t * t;
    const x =
      start * (particles.creditsBezierStartX[index] ?? 0) +
      control * (particles.creditsBezierControlX[index] ?? 0) +
      end * targetX;
    const y =
      start * (particles.creditsBezierStartY[index] ?? 0) +
      control * (particles.creditsBezierControlY[index] ?? 0) +
      end * targetY;
    // It moves with the page, or it would hang behind.
    particles.y[index] = (particles.y[index] ?? 0) - this.#rolled * end;
    pullTo(particles, index, x, y, FIRM_PULL, this.#step);
    const isThere =
      progress === 1 &&
      Math.abs((particles.x[index] ?? 0) - targetX) < ARRIVED_PX &&
      Math.abs((particles.y[index] ?? 0) - targetY) < ARRIVED_PX;
    if (!isThere) this.#paint(index, progress < 1 ? 1 : textLight(particles.y[index] ?? 0, layout));
  }

  #paint(index: number, light: number): void {
    const { particles, frame, text } = this.#stage;
    let red = particles.colorR[index] ?? 0;
    let green = particles.colorG[index] ?? 0;
    let blue = particles.colorB[index] ?? 0;
    const shift = particles.mouseColorShift[index] ?? 0;
    if (shift > 0) {
      const shade = this.#shadeOf(index);
      red += ((text.shades[shade] ?? 0) - red) * shift;
      green += ((text.shades[shade + 1] ?? 0) - green) * shift;
      blue += ((text.shades[shade + 2] ?? 0) - blue) * shift;
    }
    fillSquare(
      frame,
      // To the nearest pixel: what is almost home is drawn there.
      (particles.x[index] ?? 0) + 0.5,
      (particles.y[index] ?? 0) + 0.5,
      particles.size[index] ?? 0,
      red * light,
      green * light,
      blue * light,
    );
  }
}
