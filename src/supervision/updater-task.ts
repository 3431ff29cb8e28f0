import { sleep } from '@corvantile/framework/time/waits';
import type { SupervisionContext } from './supervision-context';

const VISIBILITY_QUERIES = 10;
const VISIBILITY_PAUSE_MS = 300;
const TOOL_OPTIONS = { timeoutMs: 30_000, encoding: 'console' } as const;

type TaskContext = Pick<SupervisionContext, 'system' | 'clock' | 'log'>;

export interface UpdaterTask {
  exePath: string;
  args?: readonly string[];
  taskName?: string;
  minutes?: number;
}

/** Creates or replaces the task that looks for updates while the app is closed. Never fails. */
export async function ensureUpdaterTask(context: TaskContext, task: UpdaterTask): Promise<void> {
  const { system, log } = context;
  const { exePath, args = ['--updater'], taskName = 'CorvUpdater', minutes = 60 } = task;
  if (system.platform !== 'win32') return;
  try {
    const schedule = ['/SC', 'MINUTE', '/MO', String(minutes)];
    const creation = [
      '/Create',
      '/F',
      ...schedule,
      '/TN',
      taskName,
      '/TR',
      taskCommand(exePath, args),
      '/IT',
    ];
    await system.programs.run('schtasks', creation, TOOL_OPTIONS);
    if (!(await becomesVisible(context, taskName))) {
      log.error(`task ${taskName} not visible after create`);
      return;
    }
    const settings = ['-NoProfile', '-ExecutionPolicy', 'Bypass', '-Command', settingsScript(taskName)];
    await system.programs.run('powershell', settings, TOOL_OPTIONS);
  } catch (error) {
    log.error(`unable to configure ${taskName} task`, error);
  }
}

async function becomesVisible({ system, clock }: TaskContext, taskName: string): Promise<boolean> {
  for (let query = 0; query < VISIBILITY_QUERIES; query++) {
    try {
      await system.programs.run('schtasks', ['/Query', '/TN', taskName], TOOL_OPTIONS);
      return true;
    } catch {
      await sleep(clock, VISIBILITY_PAUSE_MS);
    }
  }
  return false;
}

function taskCommand(exePath: string, args: readonly string[]): string {
  return [
    quote(exePath),
    ...args.map((argument) => (/[\s"]/.test(argument) ? quote(argument) : argument)),
  ].join(' ');
}

/** schtasks cannot set these, and by its defaults a laptop on battery would never update. */
function settingsScript(taskName: string): string {
  const task = `-TaskName ${quote(taskName)} -TaskPath '\\'`;
  return [
    `$settings = (Get-ScheduledTask ${task} -ErrorAction Stop).Settings`,
    '$settings.DisallowStartIfOnBatteries = $false',
    '$settings.StopIfGoingOnBatteries = $false',
    '$settings.RunOnlyIfIdle = $false',
    '$settings.AllowStartOnDemand = $true',
    "$settings.MultipleInstances = 'IgnoreNew'",
    `Set-ScheduledTask ${task} -Settings $settings -ErrorAction Stop`,
  ].join('; ');
}

function quote(text: string): string {
  return `"${text.replaceAll('"', '""')}"`;
}
