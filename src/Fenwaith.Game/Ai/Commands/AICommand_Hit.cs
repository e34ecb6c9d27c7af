namespace Fenwaith.Game;

/// <summary>Reports that a shell has hit a vehicle. If it is the bot's vehicle, the bot notices the shooter.</summary>
public sealed class AICommand_Hit(VehicleController instigator, VehicleController target, Vector3 hitPoint) : AICommand
{
    public VehicleController Instigator => instigator;
    public VehicleController Target => target;
    public Vector3 HitPoint => hitPoint;

    public override void Update() => Finish();

    protected override void OnActivate()
    {
        if (target == Bot.Vehicle) Bot.Vision.OnHit(instigator);
    }
}
