namespace Fenwaith.Engine;

public enum MaterialKind
{
    /// <summary>Lit by sun and sky, fades into the fog.</summary>
    Solid,

    /// <summary>The same, with the shade of still things from the picture "_MainTex" laid over the map.</summary>
    Ground,

    /// <summary>Added light: glows, shields, beams.</summary>
    Light,

    /// <summary>Mixed by opacity: dust, marks on the ground.</summary>
    Veil,

    /// <summary>A picture without light and shade.</summary>
    Picture,

    /// <summary>A line around the whole model, "_Outline" pixels wide on a screen 900 high.</summary>
    Outline,
}

/// <summary>How a surface looks. Slots: "_MainTex", "_BumpMap", "_Outline", "_Burnt", "_Haze", "_Rim", "_Pull".</summary>
public sealed class Material(MaterialKind kind, Color color, Picture? picture = null)
{
    private readonly Dictionary<string, Picture?> _pictures = picture == null ? [] : new() { ["_MainTex"] = picture };
    private readonly Dictionary<string, float> _numbers = [];
    private readonly Dictionary<string, Vector2> _offsets = [];

    public MaterialKind Kind { get; } = kind;

    /// <summary>Tints the corners that are not painted: lamps in the colour of a vehicle's side.</summary>
    public Color Color { get; set; } = color;

    public bool Has(string slot) => _pictures.ContainsKey(slot) || _numbers.ContainsKey(slot);
    public void SetPicture(string slot, Picture? picture) => _pictures[slot] = picture;
    public void SetOffset(string slot, Vector2 offset) => _offsets[slot] = offset;
    public void SetNumber(string slot, float value) => _numbers[slot] = value;

    internal Picture? GetPicture(string slot) => _pictures.GetValueOrDefault(slot);
    internal Vector2 GetOffset(string slot) => _offsets.GetValueOrDefault(slot);
    internal float GetNumber(string slot, float absent = 0) => _numbers.GetValueOrDefault(slot, absent);

    internal Material Copy()
    {
        var copy = new Material(Kind, Color);
        foreach (var (slot, picture) in _pictures) copy._pictures[slot] = picture;
        foreach (var (slot, value) in _numbers) copy._numbers[slot] = value;
        foreach (var (slot, offset) in _offsets) copy._offsets[slot] = offset;
        return copy;
    }
}
