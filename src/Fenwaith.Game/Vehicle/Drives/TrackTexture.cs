namespace Fenwaith.Game;

public enum TexAxis { X, Y }

/// <summary>The direction in which the texture of a track scrolls.</summary>
public sealed class TrackTextureDirectionSettings
{
    public TexAxis trackTextureDirection { get; init; } = TexAxis.Y;
    public bool inverseTextureDirection { get; init; }

    public Vector2 Shift(float offset)
    {
        if (inverseTextureDirection) offset = -offset;
        return trackTextureDirection == TexAxis.X ? new(offset, 0) : new(0, offset);
    }
}

/// <summary>Scrolls the texture of a track along with its movement.</summary>
public sealed class TrackTexture(Node? track, TrackTextureDirectionSettings? direction = null)
{
    private readonly TrackTextureDirectionSettings _direction = direction ?? new();
    private readonly Material? _material = track?.Get<Model>()?.OwnMaterial;

    /// <summary>Scroll position, from 0 to 1 over the length of the texture.</summary>
    public float Offset { get; private set; }

    /// <param name="lengths">How far the track moves, in lengths of the texture.</param>
    public void Run(float lengths)
    {
        Offset += lengths;
        Offset -= MathF.Floor(Offset);
        Scroll("_MainTex");
        Scroll("_BumpMap");
    }

    private void Scroll(string slot)
    {
        if (_material?.Has(slot) == true) _material.SetOffset(slot, _direction.Shift(Offset));
    }
}
