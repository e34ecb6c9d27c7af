namespace Fenwaith.Game;

/// <summary>The picture on a track, which runs along with it.</summary>
public sealed class TrackPicture(Node? track)
{
    private readonly Material? _material = track?.Get<Model>()?.OwnMaterial;

    /// <summary>From 0 to 1 over the length of the picture.</summary>
    public float Offset { get; private set; }

    /// <param name="lengths">Of the picture.</param>
    public void Run(float lengths)
    {
        Offset += lengths;
        Offset -= MathF.Floor(Offset);
        Scroll("_MainTex");
        Scroll("_BumpMap");
    }

    private void Scroll(string slot)
    {
        if (_material?.Has(slot) == true) _material.SetOffset(slot, new(0, Offset));
    }
}
