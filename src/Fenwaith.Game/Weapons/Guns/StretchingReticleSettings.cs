namespace Fenwaith.Game;

/// <summary>How the sight of a weapon grows while it fires.</summary>
public sealed class StretchingReticleSettings
{
    public float MaxStretchingReticleSize { get; set; }
}
