namespace Fenwaith.Engine;

/// <summary>Light, sky and fog of a place. A white floor in full sun comes out just white.</summary>
public sealed record Atmosphere
{
    /// <summary>What the scene is seen in. It can change at any time.</summary>
    public static Atmosphere Now { get; set; } = new();

    /// <summary>Direction to the sun.</summary>
    public Vector3 ToSun { get; init; } = new(-0.72f, 0.62f, -0.25f);
    public Color Sun { get; init; } = 0xFFE9C4;
    public float SunPower { get; init; } = 0.92f;

    /// <summary>Light from above and from below that also reaches the shade.</summary>
    public Color AmbientUp { get; init; } = 0xB9CDEB;
    public Color AmbientDown { get; init; } = 0xC98F66;
    public float AmbientPower { get; init; } = 0.5f;

    /// <summary>The sky at the horizon, some ten degrees up and overhead.</summary>
    public Color Horizon { get; init; } = 0xF7DCB4;
    public Color Middle { get; init; } = 0xBBD4DF;
    public Color Zenith { get; init; } = 0x3A7FC2;
    public Color SunGlow { get; init; } = 0x6A4A2C;

    /// <summary>Metres at which fog covers about two thirds of a thing.</summary>
    public float FogReach { get; init; } = 520;

    /// <summary>Tone of the shadows; how dark they are follows from the ambient light.</summary>
    public Color Shadow { get; init; } = 0x3A2A44;

    /// <summary>What wheels and shells raise from the ground.</summary>
    public Color Dust { get; init; } = 0xE2C292;

    /// <summary>Extra light on outlines; lifts vehicles off the ground.</summary>
    public float Rim { get; init; } = 0.35f;

    /// <summary>From close by, the faces of still things show layers and blocks, as stone has them.</summary>
    public bool HasGrain { get; init; } = true;
}
