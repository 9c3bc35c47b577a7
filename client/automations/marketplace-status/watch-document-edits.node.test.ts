/*
 * Drives watchDocumentEdits with a real Yjs document inside a bare event emitter, going through
 * first load, live edits, a lost connection and the stop.
 */
import { EventEmitter } from "node:events";
import { expect, test, vi } from "vitest";
import { Doc } from "yjs";
import { watchDocumentEdits } from "./watch-document-edits";

test("edits count, but not the loading of a text, and those without a connection once it is back", () => {
  const provider = Object.assign(new EventEmitter(), { document: new Doc(), synced: false });
  const edit = () => provider.document.getText().insert(0, "a");
  // The flag is set before the event, so listeners already see a synced provider.
  const sync = () => {
    provider.synced = true;
    provider.emit("synced");
  };
  const onChange = vi.fn();
  const stop = watchDocumentEdits(provider as never, onChange);
  edit();
  sync();
  expect(onChange).not.toHaveBeenCalled();
  edit();
  expect(onChange).toHaveBeenCalledTimes(1);

  provider.synced = false;
  edit();
  expect(onChange).toHaveBeenCalledTimes(1);
  sync();
  expect(onChange).toHaveBeenCalledTimes(2);
  // Nothing is waiting now, so this sync must not count, nor the edit after stop.
  sync();
  stop();
  edit();
  expect(onChange).toHaveBeenCalledTimes(2);
});
