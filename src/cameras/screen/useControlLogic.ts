import { useRef, useState } from 'react';
import { confirm } from '../../app/alert';
import {
  flashMessageShowError,
  flashMessageShowSuccess,
  flashMessageShowWarning,
} from '../../app/flash';
import { convertTimeToSecondByText } from '../../app/helpers/dates';
import { requestMicPermission } from '../../app/permissions';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { cameraSdk } from '../../platform/cameraSdk';
import type { CameraRecordingEntry } from '../../platform/cameraSdk/types';
import { failureText } from '../failures';
import { keyOfDevice } from '../info';

/** The recording that is played, from a second of it on, and all of its day. */
export interface RunningRecord {
  entry: CameraRecordingEntry;
  from: number;
  list: readonly CameraRecordingEntry[];
}

/** All that the screen of a camera of the maker's cloud can do. */
export function useControlLogic(device: DeviceRecord) {
  const camera = keyOfDevice(device);
  const [isHD, setHD] = useState(false);
  const [isMute, setMute] = useState(true);
  const [isTalk, setTalk] = useState(false);
  const wantsTalk = useRef(false);
  const [isExpandLayout, setExpandLayout] = useState(false);
  /** The picture is there; after a step in a recording it has to come anew. */
  const [isLoadDone, setLoadDone] = useState(false);

  /** the day whose recordings are shown; none while nobody wants to see any */
  const [day, setDay] = useState<Date>();
  const [recordRunning, setRecordRunning] = useState<RunningRecord>();
  /** by the number of the recording */
  const [downloads, setDownloads] = useState<Record<number, 'running' | 'done'>>({});

  const playRecordVideoByFile = (running: RunningRecord) => {
    setLoadDone(false);
    setRecordRunning(running);
  };
  const playRealMedia = () => setRecordRunning(undefined);
  const leaveRecords = () => {
    setDay(undefined);
    playRealMedia();
  };

  return {
    ...{ device, camera, isHD, setHD, isMute, isTalk, isExpandLayout, setExpandLayout },
    ...{ isLoadDone, setLoadDone, day, setDay, recordRunning, downloads },
    playRecordVideoByFile,

    toggleSound() {
      setTalk(false);
      setMute(!isMute);
    },
    startTalk() {
      wantsTalk.current = true;
      requestMicPermission(() => {
        // He may have let go of the button to answer the phone's question.
        if (!wantsTalk.current) return;
        setTalk(true);
        setMute(false);
      });
    },
    stopTalk() {
      wantsTalk.current = false;
      setTalk(false);
    },

    /** The folder button. */
    onPressGetListRecord: () => (day ? leaveRecords() : setDay(new Date())),
    leaveRecords,
    seekRecordVideoByFile(from: number) {
      if (recordRunning) playRecordVideoByFile({ ...recordRunning, from });
    },
    /** One recording has ended: on to the one after it, or back to what the camera sees now. */
    playNext() {
      if (!recordRunning) return;
      const { entry, list } = recordRunning;
      const next = list.find(({ recData }) => recData === entry.recData + 1);
      if (next) playRecordVideoByFile({ entry: next, from: 0, list });
      else playRealMedia();
    },

    async captureImage() {
      try {
        await cameraSdk.ask('savePicture', camera);
        flashMessageShowSuccess(translate('camera.captureOk'));
      } catch {
        flashMessageShowError(translate('camera.captureFail'));
      }
    },
    async downloadRecordVideoByFile({ recData }: CameraRecordingEntry) {
      if (Object.values(downloads).includes('running'))
        return flashMessageShowWarning(translate('camera.doingDownload'));
      const isWanted = await confirm({
        title: translate('camera.qsDownloadRecord'),
        ok: translate('save'),
        cancel: translate('cancel'),
      });
      if (!isWanted) return;
      setDownloads((known) => ({ ...known, [recData]: 'running' }));
      try {
        await cameraSdk.ask('saveRecording', { camera, recData, name: device.name });
        setDownloads((known) => ({ ...known, [recData]: 'done' }));
      } catch (error) {
        setDownloads(({ [recData]: _, ...known }) => known);
        flashMessageShowError(failureText(error));
      }
    },
  };
}
export type CameraScreenState = ReturnType<typeof useControlLogic>;

export const secondsOf = ({ mFileBeginTime, mFileEndTime }: CameraRecordingEntry) => ({
  begin: convertTimeToSecondByText(mFileBeginTime),
  end: convertTimeToSecondByText(mFileEndTime),
});
