/** What a phone's camera notes in a photo: that the picture lies on its side, and where it was taken. */
const NOTES = [
  'ffe1 0094 457869660000', // the segment's mark, its length, "Exif"
  '4d4d002a 00000008 0002', // two entries
  '0112 0003 00000001 00060000', // to be shown turned to the right by 90°
  '8825 0004 00000001 00000026', // the position stands at byte 38
  '00000000 0004', // four entries
  '0001 0002 00000002 4e000000', // north
  '0002 0005 00000003 0000005c',
  '0003 0002 00000002 45000000', // east
  '0004 0005 00000003 00000074',
  '00000000',
  '00000011 00000001 0000001b 00000001 00000000 00000001', // 17° 27′
  '0000004e 00000001 0000001e 00000001 00000000 00000001', // 78° 30′
].join('');

/** The JPEG with those notes. They follow the mark with which every JPEG starts. */
export function withCameraData(jpeg: Blob): Blob {
  const notes = Uint8Array.from(NOTES.match(/[\da-f]{2}/g) ?? [], (byte) => Number.parseInt(byte, 16));
  return new Blob([jpeg.slice(0, 2), notes, jpeg.slice(2)]);
}
