namespace Fenwaith.Game;

/// <summary>Makes the bot reverse, turn or stand still for a few seconds, instead of following its path.</summary>
public abstract class AICommand_Manoeuvre(Manoeuvre manoeuvre, float seconds) : AICommand
{
    private double _endTime;

    public override void Update()
    {
        if (Clock.Now >= _endTime) Finish();
    }

    protected override void OnActivate()
    {
        _endTime = Clock.Now + seconds;
        Bot.VehicleControls?.Manoeuvre = manoeuvre;
    }

    protected override void OnFinish()
    {
        if (Bot.VehicleControls is { } controls && controls.Manoeuvre == manoeuvre) controls.Manoeuvre = Manoeuvre.None;
    }
}

/// <summary>Makes the bot reverse for a few seconds. Ends early if something behind the vehicle blocks it.</summary>
public sealed class AICommand_MoveBack(float seconds) : AICommand_Manoeuvre(Manoeuvre.Reverse, seconds)
{
    private const float MinProgressMetres = 0.4f, BlockedSeconds = 1.2f;

    private (Vector3 Position, double Time)? _lastProgress; // null before the first update

    public override void Update()
    {
        base.Update();
        var position = Bot.Node.Position;
        if (_lastProgress is not { } last || Vector3.Distance(position, last.Position) > MinProgressMetres)
            _lastProgress = (position, Clock.Now);
        else if (Clock.Now > last.Time + BlockedSeconds) Finish();
    }
}

/// <summary>Brakes with reverse throttle until the bot's vehicle has almost stopped.</summary>
public sealed class AICommand_Brake() : AICommand_Manoeuvre(Manoeuvre.Reverse, MaxBrakeSeconds)
{
    /// <summary>Metres per second at which a vehicle has almost stopped.</summary>
    public const float MaxStoppedSpeed = 2;
    private const float MaxBrakeSeconds = 4, KmhPerMetrePerSecond = 3.6f;

    public override void Update()
    {
        base.Update();
        if (Bot.Vehicle!.CurrentSpeed < MaxStoppedSpeed * KmhPerMetrePerSecond) Finish();
    }
}

public sealed class AICommand_RotateLeft(float seconds) : AICommand_Manoeuvre(Manoeuvre.TurnLeft, seconds);

public sealed class AICommand_RotateRight(float seconds) : AICommand_Manoeuvre(Manoeuvre.TurnRight, seconds);

public sealed class AICommand_PauseMove(float seconds) : AICommand_Manoeuvre(Manoeuvre.StandStill, seconds);
