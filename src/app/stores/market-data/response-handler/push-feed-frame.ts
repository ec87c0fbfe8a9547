import { PushFeedUpdate } from '../price-helper/push-feed-update';

/** An update of the push server as a frame of the price socket; undefined when no field has a value. */
export function pushFeedFrame({ updateObject, fields }: PushFeedUpdate): object | undefined {
  const ids: string[] = [];
  const values: string[] = [];
  for (const field of fields) {
    const value = updateObject.getValue(field);
    if (value === null) continue;
    ids.push(field.slice(1));
    values.push(value);
  }
  const [type] = updateObject.itemName.split('|');
  return ids.length ? { MT: Number(type), HED: ids.join('|'), DAT: values.join('|') } : undefined;
}
