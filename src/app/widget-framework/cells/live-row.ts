import { LiveEntity } from '@app/core/live/live-entity';

/** The row; what a template reads of it is drawn again when it changes. */
export function liveRow<Row>(row: Row): Row {
  return row instanceof LiveEntity ? row.live() : row;
}
