/*
 * Draws one descriptor of each colour mode in a browser and checks what they share: their width
 * and their silence for screen readers. For the image it also checks dragging and the caller's
 * class.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { renderIconDescriptor } from "./icon-descriptor";

test("an icon told by data is silent, small and can't be dragged out of the page", async () => {
  const { container } = await render(
    <div className="flex w-1">
      {renderIconDescriptor({ colorMode: "systemIcon", iconName: "IconFolder2" })}
      {renderIconDescriptor({ colorMode: "fullColor", url: "data:image/svg+xml,%3Csvg/%3E" }, "rounded-sm")}
      {renderIconDescriptor({ colorMode: "currentColor", component: (props) => <svg {...props} /> })}
    </div>,
  );
  const icons = [...(container.firstElementChild?.children ?? [])];
  // The row is 4 px wide, so the icons must keep their 16 px even without room.
  expect(icons.map((icon) => icon.getBoundingClientRect().width)).toEqual([16, 16, 16]);
  expect(icons.map((icon) => icon.getAttribute("aria-hidden") ?? icon.getAttribute("alt"))).toEqual([
    "true",
    "",
    "true",
  ]);
  expect((icons[1] as HTMLImageElement).draggable).toBe(false);
  expect(icons[1]?.className).toContain("rounded-sm");
});
