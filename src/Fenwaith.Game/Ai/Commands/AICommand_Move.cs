namespace Fenwaith.Game;

/// <summary>Makes the bot drive to a position. Ends on arrival, or if there is no path.</summary>
public sealed partial class AICommand_Move(Vector3 destination) : AICommand
{
    public Vector3 Destination => destination;

    protected override void OnActivate() => Bot.Driver.DriveTo(destination);

    public override void Update()
    {
        if (!Bot.Driver.IsUnderWay) Finish();
    }
}

/// <summary>Makes the bot wait for a few seconds.</summary>
public sealed class AICommand_Stop(float seconds = 0) : AICommand
{
    private double _endTime;

    protected override void OnActivate() => _endTime = Clock.Now + seconds;

    public override void Update()
    {
        if (Clock.Now >= _endTime) Finish();
    }
}

public sealed class AICommand_ChangeGoal(AIGoal newGoal) : AICommand
{
    protected override void OnActivate() => Bot.Pursuit.SetGoal(newGoal);
    public override void Update() => Finish();
}

/// <summary>Reports that a shell has hit a vehicle. If it is the bot's vehicle, the bot notices the shooter.</summary>
public sealed class AICommand_Hit(VehicleController instigator, VehicleController target, Vector3 hitPoint) : AICommand
{
    public VehicleController Instigator => instigator;
    public VehicleController Target => target;
    public Vector3 HitPoint => hitPoint;

    protected override void OnActivate()
    {
        if (target == Bot.Vehicle) Bot.Vision.OnHit(instigator);
    }

    public override void Update() => Finish();
}
