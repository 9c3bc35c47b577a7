/*
 * Lays out key caps and shortcut hints for comparison. Keys draws single caps from literal labels,
 * then passes bindings from the shared shortcut table to the two components that render whole
 * shortcuts, so a changed binding changes the samples too.
 */
import { KEYBOARD_SHORTCUTS } from "@/client/core/shortcuts/bindings";
import { Specimen } from "@/client/gallery/specimen";
import { Kbd } from "@/client/kit/keys/kbd";
import { KeyboardShortcut } from "@/client/kit/keys/keyboard-shortcut";
import { KeyboardShortcutKeys } from "@/client/kit/keys/keyboard-shortcut-keys";

/**
 * Read once as the module loads. toggleTheme and previousTab each appear in two specimens, cmdk in
 * one.
 */
const { toggleTheme, cmdk, previousTab } = KEYBOARD_SHORTCUTS;

function Keys() {
  return (
    <>
      <Specimen title="Key caps" note="Hold a key: its cap lights up.">
        {["Shift", "Ctrl", "K", "↩", "⎋", "/"].map((label) => (
          <Kbd key={label}>{label}</Kbd>
        ))}
        <Kbd variant="pressed">K</Kbd>
        <Kbd variant="subtle">K</Kbd>
      </Specimen>
      <Specimen title="Shortcuts">
        <KeyboardShortcut binding={cmdk} />
        <KeyboardShortcut binding={toggleTheme} singleItem />
        <KeyboardShortcut binding={previousTab} variant="subtle" />
      </Specimen>
      <Specimen title="With the names of their keys" note="Hover a cap.">
        <KeyboardShortcutKeys binding={toggleTheme} />
        <KeyboardShortcutKeys binding={previousTab} />
      </Specimen>
    </>
  );
}

export default { title: "Keys", view: Keys };
