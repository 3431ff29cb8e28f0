// Puts the real script beside the bundled tests.
import '../games/game-watch-script';
