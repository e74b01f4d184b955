import { climateSensor } from '../../../simulator/gateways/models';
import { Air } from '../../../simulator/peripherals/air';
import { sorts } from '../../../simulator/peripherals/sorts';
import { UpdateMode } from '../../../simulator/peripherals/updateMode';
import { bluetoothRadio } from '../../../simulator/phoneRadio/bluetooth';
import { imageFile } from '../../../simulator/server/images';
import { bluetooth } from '../../platform/bluetooth';
import { plugRadio } from '../../platform/bluetooth/fake';
import { crc16, endOf, packetOf, sendImage } from './transfer';

const hex = (bytes: Uint8Array) => Buffer.from(bytes).toString('hex').toUpperCase();
const counting = (length: number) => Uint8Array.from({ length }, (_, at) => at);

test('packets are numbered, filled up and sealed with a checksum', () => {
  expect(crc16(new TextEncoder().encode('123456789'))).toBe(0x4b37);
  expect(crc16(new Uint8Array())).toBe(0xffff);
  const image = counting(20);
  expect([packetOf(image, 0), packetOf(image, 1), endOf(image)].map(hex)).toEqual([
    '0000000102030405060708090A0B0C0D0E0F7BF3',
    '010010111213FFFFFFFFFFFFFFFFFFFFFFFF8018',
    '02FF0100FEFF',
  ]);
  expect(hex(endOf(counting(1)))).toBe('02FF0000FFFF');
  expect(hex(endOf(new Uint8Array(300 * 16)))).toBe('02FF2B01D4FE');
  expect(hex(endOf(new Uint8Array(0x100000)))).toBe('02FFFFFF0000');
});

describe('a chip that checks what it gets', () => {
  const air = new Air();
  const chip = air.place(climateSensor, sorts.named, 'C0FFEE000001');
  const image = Uint8Array.from(imageFile({ kind: 'vornths', version: 131 }));
  const write = bluetooth.writeWithoutResponse;
  let written = 0;
  /** Lets the phone refuse the packet with this number so many times. */
  const refusing = (at: number, times: number) => {
    let left = times;
    bluetooth.writeWithoutResponse = (...given) => {
      const frame = given[3];
      const number = new DataView(frame.buffer, frame.byteOffset).getUint16(0, true);
      written++;
      if (frame.length !== 20 || number !== at || left-- <= 0) return write(...given);
      return Promise.reject('busy');
    };
  };

  beforeAll(() => {
    plugRadio(bluetoothRadio(() => air));
  });
  beforeEach(async () => {
    written = 0;
    chip.update = new UpdateMode('any');
    await bluetooth.connect(chip.address);
  });
  afterEach(() => {
    bluetooth.writeWithoutResponse = write;
    chip.leave();
  });
  const send = (onPercent = (_: number) => {}) => sendImage(chip.address, image, 2, onPercent);

  test('has the image when all of it was sent', async () => {
    const percents: number[] = [];
    await send((percent) => percents.push(percent));
    expect(chip.update?.image).toEqual({ kind: 'vornths', version: 131 });
    expect(percents.at(-1)).toBe(100);
    expect(percents).toEqual([...percents].sort((a, b) => a - b));
  });

  test('gets a packet again that the phone did not take', async () => {
    refusing(20, 1);
    await send();
    expect(chip.update).toMatchObject({ fault: '', image: { version: 131 } });
  });

  test('is never told that an image with a hole is complete', async () => {
    refusing(20, 2);
    await expect(send()).rejects.toBe('busy');
    expect(written).toBeLessThan(30);
    expect(chip.update?.image).toBeUndefined();
  });

  test('is left alone when it has gone away', async () => {
    const sending = send((percent) => {
      if (percent === 50) chip.leave();
    });
    await expect(sending).rejects.toMatch('not connected');
    expect(chip.update?.image).toBeUndefined();
  });
});
