/*
 * Puts an SVG drawing into a page of headless Chromium and gives back a screenshot of it as PNG
 * bytes.
 */
import { chromium } from "@playwright/test";
import { findChromium } from "../find-chromium.mjs";

const QUAYS = ["North quay", "Fish market", "Old hall", "Ferry"];

/**
 * The quays stand 180 apart, at 90, 270, 450 and 630, and every second one 18 lower. The colours
 * are picked by index, so a fifth name needs a fifth colour.
 */
const PAGE = `<body style="margin:0"><svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 800 500" width="800" height="500" font-family="sans-serif" font-size="18">
<rect width="800" height="500" fill="#dfeaf0"/>
<path d="M0 300 Q200 240 330 300 T620 290 T800 330 V500 H0Z" fill="#efe9dc"/>
<path d="M40 420 H760" stroke="#c8bfa8" stroke-width="14"/>
${QUAYS.map((name, index) => {
  const x = 90 + index * 180;
  return `<rect x="${x}" y="${320 + (index % 2) * 18}" width="110" height="60" rx="4" fill="${["#2c8a57", "#4b5bd6", "#e09a2d", "#b4485b"][index]}"/><text x="${x}" y="${308 + (index % 2) * 18}" fill="#2b2b2b">${name}</text>`;
}).join("\n")}
<circle cx="400" cy="120" r="46" fill="#ffffff"/><path d="M400 84 L412 122 L400 156 L388 122Z" fill="#b4485b"/>
</svg>`;

/** A drawn map as a picture of points. */
export async function drawMap() {
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    // The window is as large as the drawing; the scale of 2 makes the picture 1600 by 1000 pixels.
    const page = await browser.newPage({ viewport: { width: 800, height: 500 }, deviceScaleFactor: 2 });
    await page.setContent(PAGE);
    // The `await` matters: without it, `finally` would begin to close the browser before the
    // screenshot is taken.
    return await page.screenshot();
  } finally {
    await browser.close();
  }
}
