// The types allow what JavaScript had in 2022 (tsconfig.json), since the phone's engine lacks much of what came later, such
// as `toSorted`. These it has:
interface ReadonlyArray<T> {
  findLast(fits: (value: T, index: number, array: readonly T[]) => unknown): T | undefined;
}
interface Array<T> {
  findLast(fits: (value: T, index: number, array: T[]) => unknown): T | undefined;
}
