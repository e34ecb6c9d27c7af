namespace Fenwaith.Game;

/// <summary>A plain order to whoever drives, for some seconds.</summary>
public abstract class AICommand_Order(float duration) : AICommand
{
    private double _until;

    protected abstract void Tell(AITracksController driver, bool isOn);

    public override void Update()
    {
        if (Clock.Now >= _until) Finish();
    }

    protected override void OnActivate()
    {
        _until = Clock.Now + duration;
        if (Bot.trackController is { } driver) Tell(driver, isOn: true);
    }

    protected override void OnFinish()
    {
        if (Bot.trackController is { } driver) Tell(driver, isOn: false);
    }
}

public sealed class AICommand_MoveBack(float duration) : AICommand_Order(duration)
{
    protected override void Tell(AITracksController driver, bool isOn) => driver.MoveBack = isOn;
}

public sealed class AICommand_RotateLeft(float duration) : AICommand_Order(duration)
{
    protected override void Tell(AITracksController driver, bool isOn) => driver.RotateLeft = isOn;
}

public sealed class AICommand_RotateRight(float duration) : AICommand_Order(duration)
{
    protected override void Tell(AITracksController driver, bool isOn) => driver.RotateRight = isOn;
}

public sealed class AICommand_PauseMove(float duration) : AICommand_Order(duration)
{
    protected override void Tell(AITracksController driver, bool isOn) => driver.Stop = isOn;
}
