// Puts the real script beside the bundled tests.
import '../presenter/presenter-script';
