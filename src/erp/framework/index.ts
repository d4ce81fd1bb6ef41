// What business screens are made of. ARCHITECTURE.md shows how the pieces go together.

export { BackorderSheet } from "./BackorderSheet";
export { pickPdf } from "./chatter/pickPdf";
export { apiImage, useApiToken, useFileOpener, useSharePdf } from "./files";
export { changed, filled, option, options, textsOf } from "./form/bodies";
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
export {
  type EditorLine,
  estimateLines,
  type LineInput,
  type LineProduct,
  storedLine,
  toLineInputs,
} from "./lines/lineValues";
export type { ProductSource } from "./lines/products";
export { purchaseProducts } from "./lines/purchaseProducts";
export { useSalesCatalog } from "./lines/useSalesCatalog";
export type { BoardColumn } from "./list/Board";
export { BoardScreen } from "./list/BoardScreen";
export { ListScreen } from "./list/ListScreen";
export { joined, type ListSource, type ListState, ONE_READ, useDebounced, useList, useRubricParam } from "./list/lists";
export { ListCaption, RowList } from "./list/RowList";
export { useLookupAll } from "./lookups/lookups";
export { Many2oneField } from "./lookups/Many2oneField";
export { useInitialOption } from "./lookups/useInitialOption";
export { leaveScreen, openRecord, openScreen } from "./open";
export { openOutside, openPage } from "./openOutside";
export { FormPeople } from "./people/FormPeople";
export { PeoplePicker } from "./people/PeoplePicker";
export { ActionBar } from "./record/ActionBar";
export { DocumentSlip } from "./record/DocumentSlip";
export { type Fact, Facts, RowGroup } from "./record/Facts";
export { RecordLinks } from "./record/RecordLinks";
export { RecordScreen } from "./record/RecordScreen";
export type { RecordAction } from "./record/recordActions";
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
} from "./record/records";
export { StatusBar } from "./record/StatusBar";
export { type Status, type StatusTable, useStatus } from "./record/useStatus";
export { type SheetState, useCompanyName, useErpContext, useQuantity, useRights, useSheet } from "./space";
export { type Empty, ListFallback, NotFound, QueryState, StateScreen } from "./states";
export { useGroupTexts } from "./texts";
export { useAsOpened } from "./useAsOpened";
export { useErpImage } from "./useErpImage";
export { useTeamFormat } from "./useTeamFormat";
export { type CachePatch, patch } from "./writes/cachePatch";
export { PendingWriteNote } from "./writes/PendingWriteNote";
export { useVerbs, type Verb, type Verbs } from "./writes/useVerbs";
export { usePendingWrites, useUntilRead, useWaiting } from "./writes/useWaiting";
