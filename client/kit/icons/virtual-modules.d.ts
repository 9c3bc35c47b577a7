/** Made from the registry while pages are built; shapes stand on a square of 256 units. */
declare module "virtual:*-icon-drawings" {
  const drawings: Record<string, [outlined: string, filled: string]>;
  export default drawings;
}
