/** Quieter sound counts as silence. */
const NOISE_FLOOR = 0.01;
const LEVEL_GAIN = 10;
const LEVEL_EXPONENT = 0.8;

/** How far from silent (0) to loud (1) a measured volume looks. */
export function levelOf(volume: number): number {
  if (volume < NOISE_FLOOR) return 0;
  return Math.min(1, (((volume - NOISE_FLOOR) / (1 - NOISE_FLOOR)) * LEVEL_GAIN) ** LEVEL_EXPONENT);
}

/** Moves on by some seconds at a level, and answers how high each bar stands, from 0 to 1. */
export type LevelModel = (level: number, seconds: number) => readonly number[];

const SCROLL_SHARE = 0.3;

/** What was heard moves from right to left. */
export function scrollModel(barsCount: number): LevelModel {
  let values: readonly number[] = new Array(barsCount).fill(0);
  return (level) => {
    values = values.map((value, bar) => value + ((values[bar + 1] ?? level) - value) * SCROLL_SHARE);
    return values;
  };
}

const RISE_S = 0.035;
const FALL_S = 0.17;
/** How much later each bar hears what its neighbour nearer to the middle has heard. */
const BAR_DELAY_S = 0.04;
const HISTORY_S = 0.5;
/** What the outermost bars have of the level at least; the middle has the boost too. */
const EDGE_SHARE = 0.6;
const CENTRE_BOOST = 0.4;
const NARROWEST = 0.3;
const WIDENING = 0.7;
const WIDENING_EXPONENT = 0.7;

/** Swells from the middle, the louder the wider. */
export function bloomModel(barsCount: number): LevelModel {
  const centre = (barsCount - 1) / 2;
  const history = [{ time: 0, level: 0 }];
  let smoothed = 0;
  let clock = 0;
  const levelAt = (time: number) => history.findLast((entry) => entry.time <= time)?.level ?? 0;

  return (level, seconds) => {
    smoothed += (level - smoothed) * (1 - Math.exp(-seconds / (level > smoothed ? RISE_S : FALL_S)));
    clock += seconds;
    history.push({ time: clock, level: smoothed });
    while (history[1] && history[1].time < clock - HISTORY_S) history.shift();

    const values = Array.from({ length: barsCount }, (_, bar) => {
      const distance = Math.abs(bar - centre);
      const heard = levelAt(clock - distance * BAR_DELAY_S);
      const width = NARROWEST + WIDENING * heard ** WIDENING_EXPONENT;
      const share = (centre === 0 ? 0 : distance / centre) / width;
      return heard * (EDGE_SHARE + CENTRE_BOOST * Math.exp(-(share ** 2) / 2));
    });
    return slopeOutwards(values);
  };
}

/** No bar stands above its neighbour nearer to the middle, or far below it. */
function slopeOutwards(values: number[]): readonly number[] {
  const centre = (values.length - 1) / 2;
  const limit = (bar: number, inner: number) => {
    const top = values[inner] ?? 0;
    values[bar] = Math.max(top * EDGE_SHARE, Math.min(values[bar] ?? 0, top));
  };
  for (let bar = Math.floor(centre) + 1; bar < values.length; bar++) limit(bar, bar - 1);
  for (let bar = Math.ceil(centre) - 1; bar >= 0; bar--) limit(bar, bar + 1);
  return values;
}
