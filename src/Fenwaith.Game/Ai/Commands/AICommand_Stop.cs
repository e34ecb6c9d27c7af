namespace Fenwaith.Game;

/// <summary>Makes the bot wait for a few seconds.</summary>
public sealed class AICommand_Stop(float stopDuration = 0) : AICommand
{
    private double _endTime;

    public override void Update()
    {
        if (Clock.Now >= _endTime) Finish();
    }

    protected override void OnActivate() => _endTime = Clock.Now + stopDuration;
}
