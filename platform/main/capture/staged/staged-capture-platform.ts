import { basename, join } from 'node:path';
import { StageEntry } from '@corvantile/corv-shared/desktop/types/helper-stage';
import type { Programs } from '../../system/programs/programs.types';
import { SCRIPT_MODE_ENV } from '../../system/programs/script-mode';
import type { CapturePlatform } from '../capture-platform.types';
import type { OcrModule } from '../ocr-module.types';
import { StagedNativeCalls } from './staged-native-calls';
import { StagedOcrCapture } from './staged-ocr-capture';

/** A Windows on any system, whose helpers are the scripts that the stand-ins have put on a stage. */
export function stagedCapturePlatform(stage: string, real: Programs): CapturePlatform {
  const runner = join(stage, StageEntry.Runner);
  const programs: CapturePlatform['programs'] = {
    start: (file, args, options) => real.startScript(runner, [basename(file), ...args], options),
    run: async (file, args, options) =>
      // Windows' own tools are not on the stage, and know of nothing that is installed.
      file.startsWith(stage)
        ? real.run(process.execPath, [runner, basename(file), ...args], { ...options, env: SCRIPT_MODE_ENV })
        : { stdout: '', stderr: '' },
  };
  const ocrModule: OcrModule = {
    OCRGameCapture: class extends StagedOcrCapture {
      constructor() {
        super(stage, programs);
      }
    },
  };
  return {
    platform: 'win32',
    pluginsFolder: join(stage, StageEntry.Plugins),
    native: new StagedNativeCalls(stage),
    programs,
    loadAddon: () => ocrModule,
  };
}
