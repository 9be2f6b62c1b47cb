/** A distance in metres as kilometres, "1.4 km". What can't be read counts as no distance. */
export function PrepareDistanceValue(metres: number | string | null | undefined): string {
  const distance = Number.parseInt(String(metres), 10);
  return `${distance > 0 ? (distance / 1000).toFixed(1) : '0.0'} km`;
}

/** "14:05" as "2:05 PM", with its seconds if it has them. Any other text stays as it is. */
export function tConvert(time: string): string {
  const [, hours, rest] = /^([01]\d|2[0-3])((?::[0-5]\d){1,2})$/.exec(time) ?? [];
  if (!hours) return time;
  return `${Number(hours) % 12 || 12}${rest} ${Number(hours) < 12 ? 'AM' : 'PM'}`;
}

/** Sorts the records in place by one of their properties; texts by their character codes. */
export function cmn_ArrsortResults<Row>(records: Row[], property: keyof Row): Row[] {
  return records.sort((a, b) => Number(a[property] > b[property]) - Number(a[property] < b[property]));
}
