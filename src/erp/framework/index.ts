// What business screens are made of. ARCHITECTURE.md shows how the pieces go together.

export { BackorderSheet } from "./BackorderSheet";
export { pickPdf } from "./chatter/pickPdf";
export { apiImage, shareFile, useApiToken, useFileOpener, useSharePdf } from "./files";
export { changed, filled, idOf, option, options, textsOf } from "./form/bodies";
export type { Form } from "./form/bound";
export { FormLines } from "./form/FormLines";
export { FormPhoto } from "./form/FormPhoto";
export { FormPicture, PICTURE_SIZE } from "./form/FormPicture";
export { FormScreen } from "./form/FormScreen";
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
export { KeepTyped } from "./form/KeepTyped";
export { type EditorLine, estimateLines, type LineProduct, storedLine, toLineInputs } from "./lines/lineValues";
export type { ProductSource } from "./lines/products";
export { linesIn, priceIn, purchaseProducts } from "./lines/purchaseProducts";
export { useSalesCatalog } from "./lines/useSalesCatalog";
export { useVendorPrices } from "./lines/useVendorPrices";
export { BoardScreen } from "./list/BoardScreen";
export { ListScreen } from "./list/ListScreen";
export { joined, type ListSource, ONE_READ, useList } from "./list/lists";
export { loadPage } from "./list/loadPage";
export { RowList } from "./list/RowList";
export { UnreadRows } from "./list/UnreadRows";
export { useDebounced } from "./list/useDebounced";
export { useRubricParam } from "./list/useRubricParam";
export { useLookupAll } from "./lookups/lookups";
export { Many2oneField } from "./lookups/Many2oneField";
export { useInitialOption } from "./lookups/useInitialOption";
export { offlineReviewKey, offlineReviewRead } from "./offlineReview";
export { leaveScreen, openRecord, openScreen, paramText } from "./open";
export { openOutside, openPage } from "./openOutside";
export { FormPeople } from "./people/FormPeople";
export { PeoplePicker } from "./people/PeoplePicker";
export { ActionBar } from "./record/ActionBar";
export { DocumentSlip } from "./record/DocumentSlip";
export { Facts, RowGroup } from "./record/Facts";
export { RecordLinks } from "./record/RecordLinks";
export { RecordScreen } from "./record/RecordScreen";
export { readNow } from "./record/readNow";
export type { RecordAction } from "./record/recordActions";
export {
  chatterKey,
  type ErpRecord,
  type Place,
  placeOf,
  useRecord,
  useRouteId,
  useSpace,
} from "./record/records";
export { StatusBar } from "./record/StatusBar";
export { unchanged } from "./record/unchanged";
export { type Status, type StatusTable, useStatus } from "./record/useStatus";
export { useCompanyName, useErpContext, useRights } from "./space";
export { ListFallback, NotFound, QueryState, StateScreen } from "./states";
export { useGroupTexts } from "./texts";
export { useAsOpened } from "./useAsOpened";
export { useErpImage } from "./useErpImage";
export { useQuantity } from "./useQuantity";
export { type SheetState, useSheet } from "./useSheet";
export { useTeamFormat } from "./useTeamFormat";
export { type CachePatch, patch } from "./writes/cachePatch";
export { subjectOf } from "./writes/decisions";
export { PendingWriteNote } from "./writes/PendingWriteNote";
export { useIsWriting } from "./writes/turns";
export { useVerbs, type Verbs } from "./writes/useVerbs";
export { isAllSent, type Phase, type Unread, usePendingWrites, useWaiting } from "./writes/useWaiting";
