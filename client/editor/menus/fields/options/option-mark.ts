/*
 * Builds the small mark that stands before an option's name, and falls back step by step until
 * something can be drawn. A chat with faces is settled first and gets nothing else. Otherwise a
 * picture is tried, and an icon, an emoji, a dot or the icon of the list takes its place when
 * there is no picture or its loading fails. The addresses that failed are shared by the marks made
 * here, so a later mark for the same address goes straight to its fallback.
 */
import "./option-mark.css";
import { colorFromName, getInitials } from "@/client/core/format/people";
import { createIconElement } from "@/client/kit/icons/icon-element";
import { isIconName } from "@/client/kit/icons/registry";
import type { ActionItemOption } from "@/shared/document/schema/action-items/field-nodes";
import { type ChatParticipant, chatFaces, parseChatOptionData } from "./chat-option";
import { optionListIcon } from "./option-list-icon";

/** Addresses that gave no picture. They aren't asked for again while the page is open. */
const failedPictures = new Set<string>();

interface MarkOptions {
  readonly optionsEndpoint: string | null;
  readonly iconClassName: string;
}

/** Makes the element before an option's name: the faces of a chat, a picture, an icon or a dot. */
export function createOptionMark(
  option: ActionItemOption,
  { optionsEndpoint, iconClassName }: MarkOptions,
): HTMLElement {
  const mark = document.createElement("span");
  mark.className = "zr_option_mark";
  mark.ariaHidden = "true";
  const chat = parseChatOptionData(option);
  const faces = chat ? chatFaces(chat) : [];
  // A chat without faces falls through and is drawn like an ordinary option.
  if (faces.length > 0) {
    mark.append(...faces.map(createFace));
    return mark;
  }

  const { iconUrl, icon, color } = option;
  mark.className += ` ${iconClassName} ${option.iconClassName ?? ""}`;
  if (color) mark.style.color = color;
  // Runs at once when there is no picture, or later from the picture's error event. That is why it
  // replaces the children: the broken picture has to go.
  const drawWithoutPicture = () => {
    const listIcon = optionListIcon(optionsEndpoint);
    if (icon && isIconName(icon)) mark.replaceChildren(createIconElement(icon));
    else if (icon && /\p{Extended_Pictographic}/u.test(icon)) mark.replaceChildren(icon);
    else if (color) mark.replaceChildren(createDot());
    else mark.replaceChildren(...(listIcon ? [createIconElement(listIcon)] : []));
  };
  const picture = createPicture(iconUrl, drawWithoutPicture);
  picture?.classList.toggle("zr_option_person", optionListIcon(optionsEndpoint) === "IconPeopleCircle");
  if (picture) mark.append(picture);
  else drawWithoutPicture();
  return mark;
}

function createFace({ name, imageUrl }: ChatParticipant): HTMLElement {
  const initials = document.createElement("span");
  initials.className = "zr_option_face";
  initials.textContent = getInitials(name, true).toUpperCase();
  initials.style.backgroundColor = colorFromName(name);
  // The callback names the constant that is being assigned here. This works because the error
  // event comes later, when the assignment is done.
  const picture = createPicture(imageUrl, () => picture?.replaceWith(initials));
  picture?.classList.add("zr_option_face");
  return picture ?? initials;
}

function createPicture(address: string | null | undefined, onFail: () => void): HTMLImageElement | undefined {
  if (!address || failedPictures.has(address)) return undefined;
  const picture = document.createElement("img");
  picture.alt = "";
  picture.draggable = false;
  // The listener is in place before the address is set, so no failure can be missed.
  picture.addEventListener("error", () => {
    failedPictures.add(address);
    onFail();
  });
  picture.src = address;
  return picture;
}

function createDot(): HTMLElement {
  const dot = document.createElement("span");
  dot.className = "zr_option_dot";
  return dot;
}
