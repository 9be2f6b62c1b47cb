/** A distance in metres as kilometres, "1.4 km". What can't be read counts as no distance. */
export function PrepareDistanceValue(metres: number | string | null | undefined): string {
  const distance = Number.parseInt(String(metres), 10);
  return `${distance > 0 ? (distance / 1000).toFixed(1) : '0.0'} km`;
}

/** Sorts the records in place by one of their properties; texts by their character codes. */
export function cmn_ArrsortResults<Row>(records: Row[], property: keyof Row): Row[] {
  return records.sort((a, b) => Number(a[property] > b[property]) - Number(a[property] < b[property]));
}
