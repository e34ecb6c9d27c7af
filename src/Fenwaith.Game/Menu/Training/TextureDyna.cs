namespace Fenwaith.Game;

/// <summary>An image that is hidden once the player has seen it. Only the test scene "SmallHelp" uses it so far.</summary>
public sealed class TextureDyna : Component
{
    public required Node texture { get; init; }

    public void StartDeactivateTexture() => texture.IsOn = false;
    public void DeactivateTexture() => Node.IsOn = false;
}
