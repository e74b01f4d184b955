import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill';
import { CameraView } from 'expo-camera';
import { useState } from 'react';
import { View } from 'react-native';
import readerFile from 'zxing-wasm/reader/zxing_reader.wasm';
import type { CodeScannerComponent, CodeScannerProps } from './types';

prepareZXingModule({ overrides: { locateFile: () => readerFile } });

export const canZoom = false;

/** Scans QR codes with the browser's camera. If there is none, the user selects an image with the code. */
export const CodeScanner = (({ onCode, pictureLabel, style }: CodeScannerProps) => {
  const [hasCamera, setHasCamera] = useState(true);
  if (hasCamera)
    return (
      <CameraView
        barcodeScannerSettings={{ barcodeTypes: ['qr'] }}
        onBarcodeScanned={({ data }) => onCode(data)}
        onMountError={() => setHasCamera(false)}
        style={style}
      />
    );
  const read = async (picture: File | undefined) => {
    if (!picture) return;
    const codes = await new BarcodeDetector({ formats: ['qr_code'] }).detect(picture);
    for (const { rawValue } of codes) onCode(rawValue);
  };
  return (
    <View style={[{ alignItems: 'center', justifyContent: 'center' }, style]}>
      <label style={{ cursor: 'pointer' }}>
        {pictureLabel}
        <input
          type="file"
          accept="image/*"
          onChange={({ target }) => read(target.files?.[0])}
          style={{ position: 'absolute', opacity: 0, width: 1 }}
        />
      </label>
    </View>
  );
}) satisfies CodeScannerComponent;
