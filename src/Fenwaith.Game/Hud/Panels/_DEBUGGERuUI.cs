namespace Fenwaith.Game;

/// <summary>Marks what only its maker should see: in the game it goes at once.</summary>
public sealed class _DEBUGGERuUI : Component
{
    public override void Created() => Node.Destroy();
}
