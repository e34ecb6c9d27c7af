namespace Fenwaith.Game;

public enum TexAxis { X, Y }

/// <summary>The direction in which the texture of a track scrolls.</summary>
public sealed class TrackTextureDirectionSettings
{
    public TexAxis trackTextureDirection { get; init; } = TexAxis.Y;
    public bool inverseTextureDirection { get; init; }

    public Vector2 GetTextureOffset(float offset)
    {
        if (inverseTextureDirection) offset = -offset;
        return trackTextureDirection == TexAxis.X ? new(offset, 0) : new(0, offset);
    }
}

/// <summary>Scrolls the texture of a track along with its movement.</summary>
public sealed class TrackTexture(Node? track, TrackTextureDirectionSettings? directionSettings = null)
{
    private readonly TrackTextureDirectionSettings _directionSettings = directionSettings ?? new();
    private readonly Material? _material = track?.Get<Model>()?.OwnMaterial;

    /// <summary>Scroll position, from 0 to 1 over the length of the texture.</summary>
    public float Offset { get; private set; }

    public void Run(float textureLengths)
    {
        Offset += textureLengths;
        Offset -= MathF.Floor(Offset);
        Scroll("_MainTex");
        Scroll("_BumpMap");
    }

    private void Scroll(string textureName)
    {
        if (_material?.HasSlot(textureName) == true)
            _material.SetOffset(textureName, _directionSettings.GetTextureOffset(Offset));
    }
}
