namespace Fenwaith.Engine;

/// <summary>Light, sky and fog of a scene.</summary>
/// <remarks>Adjust the light so that a white floor in full sun is pure white, but not overexposed.</remarks>
public sealed record Atmosphere
{
    /// <summary>The atmosphere of the current scene. It can be changed at any time.</summary>
    public static Atmosphere Current { get; set; } = new();
    public Vector3 SunDirection { get; init; } = new(-0.72f, 0.62f, -0.25f);
    public Color Sun { get; init; } = 0xFFE9C4;
    public float SunPower { get; init; } = 0.92f;

    /// <summary>Ambient light from above, which also reaches shaded surfaces.</summary>
    public Color SkyAmbientColor { get; init; } = 0xB9CDEB;
    public Color GroundAmbientColor { get; init; } = 0xC98F66;
    public float AmbientPower { get; init; } = 0.5f;
    public Color HorizonColor { get; init; } = 0xF7DCB4;
    /// <summary>Colour of the sky about ten degrees above the horizon.</summary>
    public Color LowSkyColor { get; init; } = 0xBBD4DF;
    public Color ZenithColor { get; init; } = 0x3A7FC2;
    public Color SunGlowColor { get; init; } = 0x6A4A2C;

    /// <summary>Distance in metres at which fog hides about two thirds of an object.</summary>
    public float FogReach { get; init; } = 520;

    /// <summary>Tint of the shadows. How dark they are depends on the ambient light.</summary>
    public Color ShadowColor { get; init; } = 0x3A2A44;

    /// <summary>Colour of the dust that wheels and shells raise from the ground.</summary>
    public Color DustColor { get; init; } = 0xE2C292;

    /// <summary>Rim light: extra light on outlines, which makes vehicles stand out from the ground.</summary>
    public float RimLightPower { get; init; } = 0.35f;

    /// <summary>Whether static objects show a rock-like surface pattern when seen up close.</summary>
    public bool HasGrain { get; init; } = true;
}
