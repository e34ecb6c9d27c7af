namespace Fenwaith.Game;

/// <summary>A robot with legs. Its wreck disappears after two minutes, so that it doesn't block the way forever.</summary>
public sealed class WalkingVehicleController : RobotVehicleController
{
    private const float WreckLifetimeSeconds = 120;

    public Speaker? StepAudio { get; set; }

    /// <summary>Plays the sound of a foot touching the ground.</summary>
    public void PlayStepSound()
    {
        if (!IsDestroyed && !IsCulled) StepAudio?.PlayOnce(StepAudio.Sound);
    }

    protected override void LeaveWreck()
    {
        base.LeaveWreck();
        RunAfter(WreckLifetimeSeconds, HideRobot);
    }
}
