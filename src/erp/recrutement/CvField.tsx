import Camera from "lucide-react-native/icons/camera";
import FileText from "lucide-react-native/icons/file-text";
import Trash2 from "lucide-react-native/icons/trash-2";
import Undo2 from "lucide-react-native/icons/undo-2";
import { useState } from "react";
import { View } from "react-native";
import { useTranslations } from "use-intl";
import type { WriteFile } from "@/core/api";
import { pickPhoto } from "@/core/device/pickPhoto";
import { useErrorText } from "@/core/errorText";
import { type Form, pickPdf, useSheet } from "@/erp/framework";
import { ChoiceSheet } from "@/ui/ChoiceSheet";
import { FieldFrame } from "@/ui/FieldFrame";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import type { ApplicantFormValues } from "./applicantValues";

const CLOSING = 300; // milliseconds: a picker that opens over a sheet on its way out may not show

type Pick = () => Promise<WriteFile | null>;
const takePhoto: Pick = () => pickPhoto({ source: "camera" });
const choosePdf: Pick = () => pickPdf("cv.pdf");
const afterClosing = (pick: Pick) => new Promise((done) => setTimeout(done, CLOSING)).then(pick);

/** A photo of a paper CV, or a PDF. `stored`: the name of the one that a new one replaces. */
export function CvField({ form, stored }: { form: Form<ApplicantFormValues>; stored?: string }) {
  const t = useTranslations("erp.recrutement.form");
  const errorText = useErrorText();
  const sheet = useSheet();
  const [failure, setFailure] = useState<string>();
  const { value, error, onChange } = form.field("cv");
  const name = value?.name ?? stored;
  const pick = (from: Pick) => {
    setFailure(undefined);
    const work = afterClosing(from).then(
      (file) => file && onChange(file),
      (thrown) => setFailure(errorText(thrown, { fallback: errorText("photo_failed") })),
    );
    form.wait(work);
  };
  const rows = [
    { key: "camera", title: t("cvPhoto"), icon: Camera, onPress: () => pick(takePhoto) },
    { key: "pdf", title: t("cvPdf"), icon: FileText, onPress: () => pick(choosePdf) },
  ];
  const undo = { key: "undo", title: t(stored ? "cvKeep" : "cvRemove"), icon: stored ? Undo2 : Trash2 };
  return (
    <View {...form.anchor("cv")}>
      <FieldFrame label={t("cv")} optional error={error ?? failure}>
        <ListGroup>
          <ListRow
            icon={FileText}
            iconTone={name ? "brand" : "neutral"}
            title={name ?? t("cvAdd")}
            titleLines={2}
            subtitle={t(value ? "cvNew" : stored ? "cvCurrent" : "cvHint")}
            accessibilityLabel={name ? t("cvA11y", { name }) : t("cvAdd")}
            accessibilityHint={t("cvHint")}
            disabled={form.submitting}
            onPress={() => sheet.open()}
          />
        </ListGroup>
      </FieldFrame>
      <ChoiceSheet
        visible={sheet.visible}
        onClose={sheet.onClose}
        title={t("cv")}
        rows={value ? [...rows, { ...undo, onPress: () => onChange(null) }] : rows}
      />
    </View>
  );
}
