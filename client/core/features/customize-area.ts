import { useUserFeatures } from "./features-store";

/** Whether channels, connectors and skills have an area of their own. Null until the user's switches are known. */
export function useCustomizeAreaFlag(): boolean | null {
  const features = useUserFeatures();
  return features && features.customize_area === true;
}
