namespace Fenwaith.Engine;

public enum MaterialKind
{
    /// <summary>Lit by the sun and the sky, and hidden by fog.</summary>
    Solid,

    /// <summary>Like <see cref="Solid"/>, but with the baked shadows of static objects, which the texture "_MainTex" contains.</summary>
    Ground,

    /// <summary>Adds its colour to the colours behind it. Used for glows, shields and beams.</summary>
    Additive,

    /// <summary>Blends with the colours behind it according to its opacity. Used for dust and marks on the ground.</summary>
    Blended,

    /// <summary>An outline around the whole model, "_Outline" pixels wide on a screen that is 900 pixels high.</summary>
    Outline,
}

/// <summary>How a surface looks.</summary>
/// <remarks>The renderer uses the slots "_MainTex", "_Outline", "_Burnt", "_Haze", "_Rim" and "_Pull".</remarks>
public sealed class Material(MaterialKind kind, Color color, Picture? picture = null)
{
    private readonly Dictionary<string, Picture?> _pictures = picture == null ? [] : new() { ["_MainTex"] = picture };
    private readonly Dictionary<string, float> _numbers = [];
    private readonly Dictionary<string, Vector2> _offsets = [];

    public MaterialKind Kind { get; } = kind;

    /// <summary>Tint of the surface. On solid surfaces, it only affects vertices without a colour of their own.</summary>
    public Color Color { get; set; } = color;

    public bool HasSlot(string slot) => _pictures.ContainsKey(slot) || _numbers.ContainsKey(slot);
    public void SetPicture(string slot, Picture? picture) => _pictures[slot] = picture;
    public void SetOffset(string slot, Vector2 offset) => _offsets[slot] = offset;
    public void SetNumber(string slot, float value) => _numbers[slot] = value;

    internal Picture? GetPicture(string slot) => _pictures.GetValueOrDefault(slot);
    internal Vector2 GetOffset(string slot) => _offsets.GetValueOrDefault(slot);
    internal float GetNumber(string slot, float defaultValue = 0) => _numbers.GetValueOrDefault(slot, defaultValue);

    internal Material Copy()
    {
        var copy = new Material(Kind, Color);
        foreach (var (slot, picture) in _pictures) copy._pictures[slot] = picture;
        foreach (var (slot, value) in _numbers) copy._numbers[slot] = value;
        foreach (var (slot, offset) in _offsets) copy._offsets[slot] = offset;
        return copy;
    }
}
