namespace Fenwaith.Game;

/// <summary>A picture that goes when it has been seen. For a new page; the visual scene "SmallHelp" shows it.</summary>
public sealed class TextureDyna : Component
{
    public required Node texture { get; init; }

    public void StartDeactivateTexture() => texture.IsOn = false;
    public void DeactivateTexture() => Node.IsOn = false;
}
