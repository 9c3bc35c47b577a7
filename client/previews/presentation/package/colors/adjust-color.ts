/*
 * Takes a six-digit hex colour apart into channels, changes them one adjustment after another and
 * writes the result as hex, or as rgba when it is translucent. Shade and tint work on the channels
 * directly; the changes of lightness and saturation go through HSL and back.
 */
import { clamp } from "@/shared/plain-values";

export interface ColorAdjustment {
  readonly name: string;
  /** A fraction. */
  readonly value: number;
}

type Channels = readonly [number, number, number];

/** Applies what a file says of a colour, in its order. What isn't known here leaves the colour alone. */
export function adjustColor(color: string, adjustments: readonly ColorAdjustment[]): string {
  const hex = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i.exec(color);
  // An rgba colour comes back as it is too, so a result with alpha can't be adjusted a second
  // time.
  if (!hex || adjustments.length === 0) return color;
  let channels: Channels = [channelOf(hex[1]), channelOf(hex[2]), channelOf(hex[3])];
  let alpha = 1;
  for (const { name, value } of adjustments) {
    // Alpha replaces the earlier value instead of multiplying it, so the last one counts.
    if (name.toLowerCase() === "alpha") alpha = clamp(value, 0, 1);
    else channels = adjustChannels(channels, name.toLowerCase(), value);
  }
  // Rounding waits until here so that its errors don't add up over several adjustments.
  const rounded = channels.map((channel) => Math.round(clamp(channel, 0, 255)));
  if (alpha < 1) return `rgba(${[...rounded, alpha].join(", ")})`;
  return `#${rounded.map((channel) => channel.toString(16).padStart(2, "0")).join("")}`;
}

function channelOf(digits = "0"): number {
  return Number.parseInt(digits, 16);
}

function adjustChannels(channels: Channels, name: string, value: number): Channels {
  const [red, green, blue] = channels;
  switch (name) {
    case "shade":
      return [red * value, green * value, blue * value];
    case "tint": {
      // Mixes with white: a tint of 0.5 takes 68 to 34 + 127.5, which rounds to 162.
      const white = 255 * (1 - value);
      return [red * value + white, green * value + white, blue * value + white];
    }
    case "lummod":
      return withHsl(channels, ([hue, saturation, lightness]) => [hue, saturation, lightness * value]);
    case "lumoff":
      return withHsl(channels, ([hue, saturation, lightness]) => [hue, saturation, lightness + value]);
    case "satmod":
      return withHsl(channels, ([hue, saturation, lightness]) => [hue, saturation * value, lightness]);
    default:
      return channels;
  }
}

/** Hue in sixths of the circle, saturation and lightness from 0 to 1. */
function withHsl(channels: Channels, change: (hsl: Channels) => Channels): Channels {
  const [red, green, blue] = channels.map((channel) => clamp(channel, 0, 255) / 255) as [
    number,
    number,
    number,
  ];
  const highest = Math.max(red, green, blue);
  const lowest = Math.min(red, green, blue);
  const range = highest - lowest;
  const lightness = (highest + lowest) / 2;
  // Greys have no range. Black and white would otherwise divide zero by zero.
  const saturation = range === 0 ? 0 : range / (1 - Math.abs(2 * lightness - 1));
  let hue = 0;
  if (range > 0) {
    // With red highest and more blue than green the quotient is negative; adding 6 keeps the hue
    // from 0 up to 6.
    if (highest === red) hue = ((green - blue) / range + 6) % 6;
    else if (highest === green) hue = (blue - red) / range + 2;
    else hue = (red - green) / range + 4;
  }

  const [newHue, newSaturation, newLightness] = change([hue, saturation, lightness]);
  const light = clamp(newLightness, 0, 1);
  const spread = clamp(newSaturation, 0, 1) * Math.min(light, 1 - light);
  // Offsets count twelfths of the circle, hence the doubled hue. Pure red has hue 0, light 0.5 and
  // spread 0.5: offset 0 gives 255, offsets 8 and 4 give 0.
  const channelAt = (offset: number) => {
    const place = (offset + newHue * 2) % 12;
    return 255 * (light - spread * Math.max(-1, Math.min(place - 3, 9 - place, 1)));
  };
  return [channelAt(0), channelAt(8), channelAt(4)];
}
