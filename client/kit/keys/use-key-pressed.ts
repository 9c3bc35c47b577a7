import { useEffect, useState } from "react";
import { keyCodesByLabel } from "./key-labels";

/** Whether the key with this label or name is held down; never without one. */
export function useKeyPressed(key: string | undefined): boolean {
  const [isPressed, setIsPressed] = useState(false);

  useEffect(() => {
    if (!key) return;
    const name = key.toLowerCase();
    const watched = (Object.hasOwn(keyCodesByLabel, name) && keyCodesByLabel[name]) || [name];
    // Filling in a form reports key events without a key.
    const isWatched = ({ code, key: value }: KeyboardEvent) =>
      watched.includes(code) || watched.includes(value?.toLowerCase());

    const press = (event: KeyboardEvent) => {
      if (isWatched(event)) setIsPressed(true);
    };
    // macOS never reports the release of a key that was let go while Cmd was held.
    const release = (event: KeyboardEvent) => {
      if (isWatched(event) || event.key === "Meta") setIsPressed(false);
    };
    // Nor does any system report what is released in another window.
    const releaseAll = () => setIsPressed(false);

    document.addEventListener("keydown", press);
    document.addEventListener("keyup", release);
    window.addEventListener("blur", releaseAll);
    return () => {
      document.removeEventListener("keydown", press);
      document.removeEventListener("keyup", release);
      window.removeEventListener("blur", releaseAll);
      releaseAll();
    };
  }, [key]);

  return isPressed;
}
