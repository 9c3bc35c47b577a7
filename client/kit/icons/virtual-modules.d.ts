/** Made from the registry while pages are built; shapes stand on a square of 256 units. */
declare module "virtual:*-icon-drawings" {
  const drawings: Record<string, [outlined?: string, filled?: string]>;
  export default drawings;
}

declare module "virtual:feed-icons" {
  /** The markup of each picture, loaded when it is asked for. */
  const pictures: Record<string, () => Promise<{ readonly default: string }>>;
  export default pictures;
}
