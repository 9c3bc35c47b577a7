import { useNavigate, useSearch } from "@tanstack/react-router";

/** In a canvas's address this opens its share dialog, so that links lead there too. */
const SHARE_SETTINGS = "shareSettings";

/** Whether the page of a canvas shows its share dialog. Opening and closing leave no steps to go back through. */
export function useShareSettings() {
  const navigate = useNavigate();
  const isOpen = useSearch({ strict: false, select: ({ open }) => open === SHARE_SETTINGS });
  const setIsOpen = (next: boolean) =>
    void navigate({
      to: ".",
      search: (search: object) => ({ ...search, open: next ? SHARE_SETTINGS : undefined }),
      hash: true,
      state: true,
      replace: true,
    });
  return { isOpen, setIsOpen };
}
