// Puts the real script beside the bundled tests.
import './tray-script';
