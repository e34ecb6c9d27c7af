namespace Fenwaith.Game;

/// <summary>For whoever makes a screen: marks what only he should see while he lays it out. In the game it goes at once.</summary>
public sealed class _DEBUGGERuUI : Component
{
    public override void Created() => Node.Destroy();
}
