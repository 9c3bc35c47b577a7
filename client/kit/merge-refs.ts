import type { Ref } from "react";

/** One reference that fills both, for an element that a part and its caller want to reach. */
export function mergeRefs<Element>(
  own: Ref<Element> | undefined,
  theirs: Ref<Element> | undefined,
): Ref<Element> | undefined {
  if (!own || !theirs) return own ?? theirs;
  return (element) => {
    const detachers = [own, theirs].map((ref) => attachRef(ref, element));
    return () => {
      for (const detach of detachers) detach();
    };
  };
}

function attachRef<Element>(ref: Ref<Element>, element: Element | null): () => void {
  if (typeof ref === "function") {
    const detach = ref(element);
    return typeof detach === "function" ? detach : () => ref(null);
  }
  if (ref) ref.current = element;
  return () => {
    if (ref) ref.current = null;
  };
}
