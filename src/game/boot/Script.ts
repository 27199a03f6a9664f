// The bundle "Script": the whole game, and the scene that starts it.
import '../../gen/gui';
import '../../gen/modules';
import './MainScene';
