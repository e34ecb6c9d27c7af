namespace Fenwaith.Game;

/// <summary>Locks rockets on to a vehicle.</summary>
public sealed class RocketLocking : Component
{
    public void Setup(bool isAI, bool isMine) => StillToCome.Tell(nameof(RocketLocking));
    public void Unlock() => StillToCome.Tell(nameof(RocketLocking));
}
