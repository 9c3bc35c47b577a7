import { mergeProps } from "@base-ui/react/merge-props";
import {
  type ComponentPropsWithRef,
  cloneElement,
  createElement,
  type ElementType,
  isValidElement,
  type JSX,
  type ReactElement,
  type Ref,
} from "react";
import { cn } from "./cn";
import { mergeRefs } from "./merge-refs";

type ElementProps = Record<string, unknown> & { className?: string; ref?: Ref<unknown> };
type ElementState = Record<string, string | number | boolean | null | undefined>;

/** The element a part renders in place of its own, or a function that makes it. */
export type RenderProp<State = ElementState> =
  ReactElement | ((props: Record<string, unknown>, state: State) => ReactElement);

/** The properties of a part that draws a `Tag` unless it is given another element. */
export type RenderableProps<Tag extends ElementType> = Omit<ComponentPropsWithRef<Tag>, "className"> & {
  className?: string | undefined;
  render?: RenderProp | undefined;
};

interface RenderElementOptions {
  defaultTagName?: keyof JSX.IntrinsicElements;
  render?: RenderProp | undefined;
  props?: object;
  /** Each entry is written on the element as a data attribute of its name. */
  state?: ElementState;
  enabled?: boolean;
}

/** Draws a part as the element its caller gave, with the part's properties merged in, or as a plain tag. */
export function renderElement({
  defaultTagName = "div",
  render,
  props = {},
  state = {},
  enabled = true,
}: RenderElementOptions): ReactElement | null {
  if (!enabled) return null;
  const ownProps: ElementProps = { ...stateAttributes(state), ...props };
  if (typeof render === "function") return render(ownProps, state);
  if (!isValidElement<ElementProps>(render)) return createElement(defaultTagName, ownProps);
  return cloneElement(render, {
    ...mergeProps(ownProps, render.props),
    className: cn(ownProps.className, render.props.className) || undefined,
    ref: mergeRefs(ownProps.ref, render.props.ref),
  });
}

function stateAttributes(state: ElementState): Record<string, string> {
  const attributes: Record<string, string> = {};
  for (const [name, value] of Object.entries(state)) {
    if (value === true) attributes[`data-${name}`] = "";
    else if (value !== false && value != null) attributes[`data-${name}`] = String(value);
  }
  return attributes;
}
