namespace Fenwaith.Game;

/// <summary>An image that can be hidden once the player has seen it. Only used by the test scene "UnusedWidgets".</summary>
public sealed class TextureDyna : Component
{
    public required Node texture { get; init; }

    public void StartDeactivateTexture() => texture.IsOn = false;
    public void DeactivateTexture() => Node.IsOn = false;
}
