/*
 * Gathers the editor extensions that draw the parts of a card, together with the menus of its
 * fields. It passes the two settings of the caller on to the views that need them: the clock
 * format goes to dates and schedules, the action handler to buttons and split buttons. The other
 * views are listed as they are, apart from the icon button, whose press is bound here to removing
 * an inline comment.
 */
import "./fields.css";
import type { Extensions } from "@tiptap/core";
import { fieldMenus } from "@/client/editor/menus/fields/field-menus";
import {
  buttonFieldView,
  type HandleAction,
  iconButtonFieldView,
  linkFieldView,
} from "./buttons/button-views";
import { removeInlineComment } from "./buttons/remove-inline-comment";
import { splitButtonView } from "./buttons/split-button-view";
import { multiSelectFieldView, selectFieldView } from "./chips/select-views";
import {
  channelSelectorFieldView,
  channelsTriggersFieldView,
  dateTimeFieldView,
  scheduleFieldView,
  valueSummaryFieldView,
} from "./chips/summary-views";
import { fileFieldView } from "./files/file-field-view";
import { readonlyFileListView } from "./files/readonly-file-list-view";
import { checkboxFieldView, choiceFieldView } from "./parts/choice-views";
import { cardIconView, cardTextView, layoutBoxView, sectionView } from "./parts/layout-views";
import { markdownFieldView } from "./written/markdown-field";
import { tabFromMarkdown } from "./written/tab-from-markdown";
import { textFieldView } from "./written/text-field";

interface FieldExtensionsOptions {
  /** Does what the buttons of a card ask for. */
  readonly handleAction: HandleAction;
  /**
   * True when left out, which is also the default of the date and schedule views.
   */
  readonly use24h?: boolean;
}

/** All parts of cards with their views, and the menus that change them. */
export function createFieldExtensions({ handleAction, use24h = true }: FieldExtensionsOptions): Extensions {
  // `configure` returns a configured copy and leaves the imported view as it was, so two editors
  // can be given different handlers or clocks. A new view that shows times needs `use24h` passed
  // here, or it stays with its own default.
  return [
    layoutBoxView,
    sectionView,
    cardTextView,
    cardIconView,
    textFieldView,
    markdownFieldView,
    tabFromMarkdown,
    selectFieldView,
    multiSelectFieldView,
    checkboxFieldView,
    choiceFieldView,
    dateTimeFieldView.configure({ use24h }),
    scheduleFieldView.configure({ use24h }),
    channelsTriggersFieldView,
    channelSelectorFieldView,
    valueSummaryFieldView,
    fileFieldView,
    readonlyFileListView,
    buttonFieldView.configure({ handleAction }),
    linkFieldView,
    iconButtonFieldView.configure({ onClick: removeInlineComment }),
    splitButtonView.configure({ handleAction }),
    ...fieldMenus,
  ];
}
