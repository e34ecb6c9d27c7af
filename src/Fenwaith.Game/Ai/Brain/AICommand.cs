namespace Fenwaith.Game;

/// <summary>One thing that a bot does or is told.</summary>
public abstract class AICommand;

/// <summary>A shell has hit.</summary>
public sealed class AICommand_Hit(VehicleController instigator, VehicleController target, Vector3 hitPoint) : AICommand
{
    public VehicleController Instigator => instigator;
    public VehicleController Target => target;
    public Vector3 HitPoint => hitPoint;
}
