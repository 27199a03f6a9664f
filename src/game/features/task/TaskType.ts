import type { TaskTitItemGui } from '#src/gen/gui/Task';
import type { MazeInfo, MeetClueInfo, TaskData } from '#src/gen/messages';
import type { UiList } from '#src/uikit';

/** A task that the table lacks has no type. */
export type TaskRecord = TaskData & { taskType: number | undefined };

/** What each section of the world page lists. */
export interface SectionEntries {
  meet: MeetClueInfo;
  worldMaze: MazeInfo;
}
export type SectionType = keyof SectionEntries;

export interface SectionData<Entry> {
  /** The title row. */
  readonly item: TaskTitItemGui;
  readonly list: UiList;
  data: { list: readonly Entry[] };
  /** The counts in the title; none is shown while `num` is 0. */
  cur: number;
  num: number;
}

export type SectionModels = { [T in SectionType]: SectionData<SectionEntries[T]> };
