// The stand-in helpers, bundled for Windows.
export { runHelper } from '@corvantile/stand-ins/capture-helpers/programs/run-helper';
