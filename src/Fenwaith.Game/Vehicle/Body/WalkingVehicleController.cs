namespace Fenwaith.Game;

public sealed class WalkingVehicleController : RobotVehicleController;
