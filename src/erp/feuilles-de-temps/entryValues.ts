export type EntryValues = {
  date: string | null;
  projectId: number | null;
  taskId: number | null;
  hours: number | null;
  description: string;
};

/** All fields travel, also for a correction: hours that were erased are refused, not left as they were. */
export const entryBody = ({ description, hours, ...values }: EntryValues) => ({
  ...values,
  hours: hours ?? Number.NaN,
  description: description.trim(),
});
