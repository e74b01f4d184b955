import { CameraView } from 'expo-camera';
import type { CodeScannerComponent, CodeScannerProps } from './types';

export const CodeScanner = (({ onCode, style }: CodeScannerProps) => (
  <CameraView
    barcodeScannerSettings={{ barcodeTypes: ['qr'] }}
    onBarcodeScanned={({ data }) => onCode(data)}
    style={style}
  />
)) satisfies CodeScannerComponent;
