import { useRef, useState } from 'react';
import { confirm } from '../../app/alert';
import {
  flashMessageShowError,
  flashMessageShowSuccess,
  flashMessageShowWarning,
} from '../../app/flash';
import { convertDateToStr, convertTimeToSecondByText } from '../../app/helpers/dates';
import { requestMicPermission } from '../../app/permissions';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { cameraSdk } from '../../platform/cameraSdk';
import type { CameraRecordingEntry } from '../../platform/cameraSdk/types';
import { failureText } from '../failures';
import { getCameraByDevice, keyOf } from '../info';

/** The recording that is played, from a second of it on. */
export interface RunningRecord {
  entry: CameraRecordingEntry;
  from: number;
}

/** All that the screen of a camera of the maker's cloud can do. */
export function useControlLogic(device: DeviceRecord) {
  const camera = keyOf(getCameraByDevice(device) ?? {});
  const [isHD, setHD] = useState(false);
  const [isMute, setMute] = useState(true);
  const [isTalk, setTalk] = useState(false);
  const wantsTalk = useRef(false);
  const [isExpandLayout, setExpandLayout] = useState(false);
  /** The picture is there; after a step in a recording it has to come anew. */
  const [isLoadDone, setLoadDone] = useState(false);

  const [day, setDay] = useState(() => new Date());
  /** none while nobody wants to see recordings */
  const [listRecord, setListRecord] = useState<CameraRecordingEntry[] | null>(null);
  const [isLoadingFileRecord, setLoadingFileRecord] = useState(false);
  const [recordRunning, setRecordRunning] = useState<RunningRecord>();
  /** by the number of the recording */
  const [downloads, setDownloads] = useState<Record<number, 'running' | 'done'>>({});

  const requestRecordVideoByFile = async (wanted = day) => {
    setDay(wanted);
    setListRecord([]);
    setLoadingFileRecord(true);
    try {
      const request = { camera, day: convertDateToStr(wanted) };
      setListRecord(await cameraSdk.ask('getRecordings', request));
    } catch (error) {
      flashMessageShowError(failureText(error));
    } finally {
      setLoadingFileRecord(false);
    }
  };

  const playRecordVideoByFile = (entry: CameraRecordingEntry, from = 0) => {
    setLoadDone(false);
    setRecordRunning({ entry, from });
  };
  const playRealMedia = () => setRecordRunning(undefined);
  const leaveRecords = () => {
    setListRecord(null);
    playRealMedia();
  };

  return {
    ...{ device, camera, isHD, setHD, isMute, isTalk, isExpandLayout, setExpandLayout },
    ...{ isLoadDone, setLoadDone, day, listRecord, isLoadingFileRecord, recordRunning, downloads },
    requestRecordVideoByFile,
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
    onPressGetListRecord: () =>
      listRecord ? leaveRecords() : requestRecordVideoByFile(new Date()),
    leaveRecords,
    seekRecordVideoByFile(from: number) {
      if (recordRunning) playRecordVideoByFile(recordRunning.entry, from);
    },
    /** One recording has ended: on to the one after it, or back to what the camera sees now. */
    playNext() {
      const next = listRecord?.find(
        ({ recData }) => recData === (recordRunning?.entry.recData ?? 0) + 1,
      );
      if (next) playRecordVideoByFile(next);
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
        title: translate('notify'),
        message: translate('camera.qsDownloadRecord'),
        ok: translate('ok'),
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
