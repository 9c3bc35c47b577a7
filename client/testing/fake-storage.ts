import { vi } from "vitest";

/** Takes uploaded bytes, which travel by an older kind of request than `fakeService` hears. */
export function fakeStorage() {
  vi.stubGlobal("XMLHttpRequest", StorageRequest);
  return {
    "POST /files/upload/start": { data: { session_url: "/raw", file: { id: "file_1" } } },
    "POST /files/upload/complete": { data: { signed_url: "/stored" } },
  };
}

class StorageRequest extends EventTarget {
  readonly upload = new EventTarget();
  readonly status = 200;
  open() {}
  setRequestHeader() {}
  send() {
    queueMicrotask(() => this.dispatchEvent(new Event("load")));
  }
}
