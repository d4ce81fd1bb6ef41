export type EntryValues = {
  date: string | null;
  projectId: number | null;
  taskId: number | null;
  hours: number;
  description: string;
};

/** All fields travel, also for a correction. */
export const entryBody = ({ description, ...values }: EntryValues) => ({ ...values, description: description.trim() });
