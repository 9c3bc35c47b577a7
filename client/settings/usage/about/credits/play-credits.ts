import { contentCentre, creditsLayoutFor } from "./credits-layout";
import { creditsLines } from "./credits-lines";
import { type CreditsParticles, particlesFromPicture, scatteredParticles } from "./credits-particles";
import { type CreditsPointer, CreditsShow } from "./credits-show";
import { layOutText } from "./credits-text";
import { createFrameBuffer } from "./frame-buffer";
import { logoPoints, parseLogoSvg } from "./logo-points";

/** A picture of the window, as PNG. */
export type Screenshot = Uint8Array<ArrayBuffer>;

/**
 * Plays the credits on a canvas. They begin with the window's picture, or without one with what gathers on the logo.
 * Answers how to stop.
 */
export function playCredits(
  canvas: HTMLCanvasElement,
  logoSource: string,
  screenshot: Screenshot | null,
  pointer: CreditsPointer,
): () => void {
  const context = canvas.getContext("2d", { alpha: false });
  if (!context) return () => {};
  const layout = creditsLayoutFor(window.innerWidth, window.innerHeight);
  const { canvasWidth, canvasHeight, contentWidth, contentHeight } = layout;
  canvas.width = canvasWidth;
  canvas.height = canvasHeight;
  const frame = createFrameBuffer(canvasWidth, canvasHeight);
  context.imageSmoothingEnabled = false;
  const radius = Math.min(contentWidth, contentHeight) / 6;
  const scene = {
    layout,
    logoPoints: logoPoints(parseLogoSvg(logoSource), contentCentre(layout), radius),
    random: Math.random,
  };

  let isStopped = false;
  let request = 0;
  const start = (particles: CreditsParticles) => {
    const image = new ImageData(frame.bytes, canvasWidth, canvasHeight);
    const text = layOutText(creditsLines, layout);
    const show = new CreditsShow({ particles, layout, frame, text, pointer });
    const draw = (nowMs: number) => {
      show.drawFrame(nowMs);
      context.putImageData(image, 0, 0);
      request = requestAnimationFrame(draw);
    };
    request = requestAnimationFrame(draw);
  };
  const startFrom = (picture: ImageBitmap) => {
    context.drawImage(picture, 0, 0, canvasWidth, canvasHeight);
    picture.close();
    const { data } = context.getImageData(0, 0, canvasWidth, canvasHeight);
    canvas.style.visibility = "";
    // The picture is on screen while it is cut into squares, which takes longer than a frame.
    request = requestAnimationFrame(() => {
      request = requestAnimationFrame(() => start(particlesFromPicture(data, scene)));
    });
  };

  if (screenshot) {
    // The window stays in sight until its picture takes its place.
    canvas.style.visibility = "hidden";
    createImageBitmap(new Blob([screenshot])).then(
      (picture) => !isStopped && startFrom(picture),
      () => {
        // A picture that can't be read leaves the window black, until Escape.
        canvas.style.visibility = "";
      },
    );
  } else start(scatteredParticles(scene));

  return () => {
    isStopped = true;
    cancelAnimationFrame(request);
  };
}
