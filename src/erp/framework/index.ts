// What business screens are made of. ARCHITECTURE.md shows how the pieces go together.
export { ActionBar } from "./ActionBar";
export { BackorderSheet } from "./BackorderSheet";
export type { BoardColumn } from "./Board";
export { BoardScreen } from "./BoardScreen";
export { changed, filled, option, options, textsOf } from "./bodies";
export { type CachePatch, patch } from "./cachePatch";
export { pickPdf } from "./chatter/pickPdf";
export { DocumentSlip } from "./DocumentSlip";
export { type Fact, Facts, RowGroup } from "./Facts";
export { apiImage, useApiToken, useFileOpener, useSharePdf } from "./files";
export type { Form } from "./form/bound";
export { FormLines } from "./form/FormLines";
export { FormPhoto } from "./form/FormPhoto";
export { FormPicture, PICTURE_SIZE } from "./form/FormPicture";
export { type FormOptions, FormScreen } from "./form/FormScreen";
export { FormSheet } from "./form/FormSheet";
export { FormSwitch } from "./form/FormSwitch";
export {
  FormChoice,
  FormDate,
  FormField,
  FormMoney,
  FormNumber,
  FormRelation,
  FormSection,
  FormText,
} from "./form/fields";
export { useForm } from "./form/useForm";
export { ListScreen } from "./ListScreen";
export {
  type EditorLine,
  estimateLines,
  type LineInput,
  type LineProduct,
  storedLine,
  toLineInputs,
} from "./lines/lineValues";
export type { ProductSource } from "./lines/products";
export { joined, type ListSource, type ListState, ONE_READ, useDebounced, useList, useRubricParam } from "./lists";
export { useLookupAll } from "./lookups/lookups";
export { Many2oneField } from "./lookups/Many2oneField";
export { useInitialOption } from "./lookups/useInitialOption";
export { leaveScreen, openRecord, openScreen } from "./open";
export { openOutside, openPage } from "./openOutside";
export { PendingWriteNote } from "./PendingWriteNote";
export { FormPeople } from "./people/FormPeople";
export { PeoplePicker } from "./people/PeoplePicker";
export { purchaseProducts } from "./purchaseProducts";
export { RecordLinks } from "./RecordLinks";
export { RecordScreen } from "./RecordScreen";
export { ListCaption, RowList } from "./RowList";
export type { RecordAction } from "./recordActions";
export {
  chatterKey,
  type ErpRecord,
  type Place,
  placeOf,
  readNow,
  useRecord,
  useRecordAt,
  useRouteId,
  useSpace,
} from "./records";
export { StatusBar } from "./StatusBar";
export { type SheetState, useCompanyName, useErpContext, useQuantity, useRights, useSheet } from "./space";
export { type Empty, ListFallback, NotFound, QueryState, StateScreen } from "./states";
export { useGroupTexts } from "./texts";
export { useAsOpened } from "./useAsOpened";
export { useErpImage } from "./useErpImage";
export { useSalesCatalog } from "./useSalesCatalog";
export { type Status, type StatusTable, useStatus } from "./useStatus";
export { useTeamFormat } from "./useTeamFormat";
export { usePendingWrites, useUntilRead, useWaiting } from "./useWaiting";
export { useVerbs, type Verb, type Verbs } from "./writes/useVerbs";
