namespace Fenwaith.Game;

/// <summary>Makes the bot reverse, turn or stop for a few seconds, instead of following its path.</summary>
public abstract class AICommand_Order(float duration) : AICommand
{
    private double _endTime;

    protected abstract void SetOverride(AITracksController tracks, bool isOn);

    public override void Update()
    {
        if (Clock.Now >= _endTime) Finish();
    }

    protected override void OnActivate()
    {
        _endTime = Clock.Now + duration;
        if (Bot.Tracks is { } tracks) SetOverride(tracks, isOn: true);
    }

    protected override void OnFinish()
    {
        if (Bot.Tracks is { } tracks) SetOverride(tracks, isOn: false);
    }
}

/// <summary>Makes the bot reverse for a few seconds. Ends early if something behind the vehicle blocks it.</summary>
public sealed class AICommand_MoveBack(float duration) : AICommand_Order(duration)
{
    private const float MinProgressMetres = 0.4f, StuckSeconds = 1.2f;

    private Vector3 _lastPosition;
    private double _lastProgressTime;

    public override void Update()
    {
        base.Update();
        if (_lastProgressTime == 0 || Vector3.Distance(Bot.Node.Position, _lastPosition) > MinProgressMetres)
        {
            _lastPosition = Bot.Node.Position;
            _lastProgressTime = Clock.Now;
        }
        else if (Clock.Now > _lastProgressTime + StuckSeconds) Finish();
    }

    protected override void SetOverride(AITracksController tracks, bool isOn) => tracks.MoveBack = isOn;
}

/// <summary>Brakes with reverse throttle until the bot's vehicle has almost stopped.</summary>
public sealed class AICommand_Brake() : AICommand_Order(MaxBrakeSeconds)
{
    /// <summary>Speed at which a vehicle has almost stopped, in metres per second.</summary>
    public const float MaxStoppedSpeed = 2;
    private const float MaxBrakeSeconds = 4, MpsToKmh = 3.6f;

    public override void Update()
    {
        base.Update();
        if (Bot.Vehicle!.CurrentSpeed < MaxStoppedSpeed * MpsToKmh) Finish();
    }

    protected override void SetOverride(AITracksController tracks, bool isOn) => tracks.MoveBack = isOn;
}

public sealed class AICommand_RotateLeft(float duration) : AICommand_Order(duration)
{
    protected override void SetOverride(AITracksController tracks, bool isOn) => tracks.RotateLeft = isOn;
}

public sealed class AICommand_RotateRight(float duration) : AICommand_Order(duration)
{
    protected override void SetOverride(AITracksController tracks, bool isOn) => tracks.RotateRight = isOn;
}

/// <summary>Makes the bot stand still for a few seconds.</summary>
public sealed class AICommand_PauseMove(float duration) : AICommand_Order(duration)
{
    protected override void SetOverride(AITracksController tracks, bool isOn) => tracks.Stop = isOn;
}
