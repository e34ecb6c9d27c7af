namespace Fenwaith.Game;

/// <summary>How the sight of a weapon grows while it fires, and how far its shells stray.</summary>
public sealed class StretchingReticleSettings
{
    public float MaxStretchingReticleSize { get; set; }
    public float shellDispersion { get; set; } = 1;
}
