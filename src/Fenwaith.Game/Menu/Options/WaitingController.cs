namespace Fenwaith.Game;

/// <summary>Shows a waiting indicator while the player switches accounts, unless that takes only a moment.</summary>
public sealed partial class WaitingController : Component
{
    private const double ShowDelaySeconds = 1.5;

    public required Node Indicator { get; init; }

    private double _waitStartTime;

    public override void OnFrame()
    {
        if (BackEndManager.Instance is not { IsChangeUser: true }) _waitStartTime = Clock.Now;
        Indicator.IsOn = Clock.Now - _waitStartTime > ShowDelaySeconds;
    }
}
