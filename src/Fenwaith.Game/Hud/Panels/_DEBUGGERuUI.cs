namespace Fenwaith.Game;

/// <summary>Marks nodes that are only needed while a screen is being designed. They are removed when the game runs.</summary>
public sealed class _DEBUGGERuUI : Component
{
    public override void OnCreated() => Node.Destroy();
}
