import { buttonField, iconButtonField, linkField, splitButton } from "./button-nodes";
import {
  channelSelectorField,
  channelsTriggersField,
  checkboxField,
  choiceField,
  dateTimeField,
  fileField,
  markdownField,
  multiSelectField,
  scheduleField,
  selectField,
  textField,
  valueSummaryField,
} from "./field-nodes";
import { readonlyFileList } from "./file-list-node";
import { cardIcon, cardText, layoutBox, section } from "./layout-nodes";

/** All that the card of an action item can be made of. */
export const cardNodes = [
  layoutBox,
  section,
  cardText,
  cardIcon,
  textField,
  markdownField,
  selectField,
  multiSelectField,
  checkboxField,
  choiceField,
  dateTimeField,
  scheduleField,
  channelsTriggersField,
  channelSelectorField,
  valueSummaryField,
  fileField,
  readonlyFileList,
  buttonField,
  linkField,
  iconButtonField,
  splitButton,
];
