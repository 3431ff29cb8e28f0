// Puts the real script beside the bundled tests.
import './folder-dialog-script';
