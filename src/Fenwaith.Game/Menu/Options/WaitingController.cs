namespace Fenwaith.Game;

/// <summary>Shows a waiting indicator while the player switches accounts, unless that takes only a moment.</summary>
public sealed class WaitingController : Component
{
    private const double ShowDelaySeconds = 1.5;

    public required Node waitingSprite { get; init; }

    private double _waitStartTime;

    public override void OnFrame()
    {
        if (BackEndManager.Instance is not { IsChangeUser: true }) _waitStartTime = Clock.Now;
        waitingSprite.IsOn = Clock.Now - _waitStartTime > ShowDelaySeconds;
    }
}
