namespace Fenwaith.Game;

/// <summary>The body of robots on legs. Their wreck doesn't stand in the way for ever.</summary>
public sealed class WalkingVehicleController : RobotVehicleController
{
    private const float SecondsOfWreck = 120;

    public Speaker? StepAudio { get; set; }

    /// <summary>A foot has come down.</summary>
    public void Step()
    {
        if (!IsDestroyed && !IsCulled) StepAudio?.PlayOnce(StepAudio.Sound);
    }

    protected override void LeaveWreck()
    {
        base.LeaveWreck();
        After(SecondsOfWreck, Vanish);
    }
}
