namespace Fenwaith.Game;

/// <summary>Shows that the server is looking for another account, unless it answers quickly.</summary>
public sealed class WaitingController : Component
{
    private const double SecondsOfPatience = 1.5;

    public required Node waitingSprite { get; init; }

    private double _since;

    public override void Frame()
    {
        if (BackEndManager.Instance is not { IsChangeUser: true }) _since = Clock.Now;
        waitingSprite.IsOn = Clock.Now - _since > SecondsOfPatience;
    }
}
