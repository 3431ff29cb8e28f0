// The entry of the executable. Each mode loads only its own code: the hourly update check never loads the app. The
// executable (`tools/package/program-main.cjs`) replaces an app that fails here, or when its services start.

const SERVICE_LIMIT_MS = 10_000;
const appFolder = import.meta.dirname;

// Windows' mark on a program that it doesn't know yet. All that we start would inherit it, and Edge starts itself anew
// when it finds it.
delete process.env.__COMPAT_LAYER;

async function runUpdaterService(): Promise<void> {
  setTimeout(() => {
    console.error('service timeout, forced exit');
    process.exit(1);
  }, SERVICE_LIMIT_MS).unref();
  try {
    const { createSystem } = await import('@corvantile/platform/system/create-system');
    const { runService } = await import('./supervision/run-service');
    process.exit(await runService(createSystem(), appFolder));
  } catch {
    process.exit(1);
  }
}

async function runMainApp(): Promise<void> {
  performance.mark('bootstrap:app_started');
  try {
    const { startMainApp } = await import('./bootstrap.main');
    await startMainApp(appFolder);
  } catch (error) {
    performance.mark('bootstrap:failed');
    console.error('failed to start main app', error);
    process.exit(1);
  }
}

void (process.argv.includes('--updater') ? runUpdaterService() : runMainApp());
