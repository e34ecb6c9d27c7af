namespace Fenwaith.Game;

/// <summary>Overrides the bot's path for some seconds, to make it reverse, turn or stop.</summary>
public abstract class AICommand_Order(float duration) : AICommand
{
    private double _until;

    protected abstract void SetOverride(AITracksController driver, bool isOn);

    public override void Update()
    {
        if (Clock.Now >= _until) Finish();
    }

    protected override void OnActivate()
    {
        _until = Clock.Now + duration;
        if (Bot.trackController is { } driver) SetOverride(driver, isOn: true);
    }

    protected override void OnFinish()
    {
        if (Bot.trackController is { } driver) SetOverride(driver, isOn: false);
    }
}

/// <summary>Makes the bot reverse for some seconds. Ends early if something behind the vehicle blocks it.</summary>
public sealed class AICommand_MoveBack(float duration) : AICommand_Order(duration)
{
    private const float MinProgressMetres = 0.4f, StuckSeconds = 1.2f;

    private Vector3 _lastPosition;
    private double _lastProgressAt;

    public override void Update()
    {
        base.Update();
        if (_lastProgressAt == 0 || Vector3.Distance(Bot.Node.Position, _lastPosition) > MinProgressMetres)
        {
            _lastPosition = Bot.Node.Position;
            _lastProgressAt = Clock.Now;
        }
        else if (Clock.Now > _lastProgressAt + StuckSeconds) Finish();
    }

    protected override void SetOverride(AITracksController driver, bool isOn) => driver.MoveBack = isOn;
}

/// <summary>Brakes with reverse throttle until the bot's vehicle has almost stopped.</summary>
public sealed class AICommand_Brake() : AICommand_Order(LongestSeconds)
{
    /// <summary>Speed at which a vehicle has almost stopped, in metres per second.</summary>
    public const float StoppedSpeed = 2;
    private const float LongestSeconds = 4, KmhPerMetre = 3.6f;

    public override void Update()
    {
        base.Update();
        if (Bot.tankController!.CurrentSpeed < StoppedSpeed * KmhPerMetre) Finish();
    }

    protected override void SetOverride(AITracksController driver, bool isOn) => driver.MoveBack = isOn;
}

public sealed class AICommand_RotateLeft(float duration) : AICommand_Order(duration)
{
    protected override void SetOverride(AITracksController driver, bool isOn) => driver.RotateLeft = isOn;
}

public sealed class AICommand_RotateRight(float duration) : AICommand_Order(duration)
{
    protected override void SetOverride(AITracksController driver, bool isOn) => driver.RotateRight = isOn;
}

/// <summary>Makes the bot stand still for some seconds.</summary>
public sealed class AICommand_PauseMove(float duration) : AICommand_Order(duration)
{
    protected override void SetOverride(AITracksController driver, bool isOn) => driver.Stop = isOn;
}
