// The bundle "Script": the whole game, and the scene that starts it.
import '#src/gen/gui';
import '#src/gen/modules';
import './MainScene';
