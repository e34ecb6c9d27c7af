namespace Fenwaith.Content;

/// <summary>The colours of the volcano map.</summary>
internal static class VolcanoColors
{
    public static readonly Color Basalt = 0x57505C, Ash = 0x82767B, Cinder = 0x3D3843, WarmRock = 0x9A5440, Road = 0x988987;
    public static readonly Color[] Rock = [0x4B4552, 0x5A5260, 0x403A47], Cliff = [0x5A4C56, 0x4B424E, 0x66565C];
    public static readonly Color Lava = 0xFF8A2B, HotLava = 0xFFD05A, LavaCrust = 0x7E2F22;
    public static readonly Color Building = 0xB9AEB2, Accent = 0xFFB938, Iron = 0x3A3640;
    public static readonly Color DryGrass = 0xA88C6C, DarkGrass = 0x7C6660;

    public static Color GetGroundColor(Vector3 position, Vector3 normal)
    {
        // only the minimap shows this colour; on the map itself, the ground here is covered by lava
        if (position.Y < VolcanoLand.LavaHeight) return Lava;
        var (x, z) = (position.X, position.Z);
        var patchNoise = MapNoise.GetRoughPatches(x, z, width: 46, seed: 61, octaves: 2);
        var steepness = Noise.FadeOut(normal.Y, from: 0.78f, to: 0.9f);
        var lavaLight = Noise.FadeOut(position.Y, from: VolcanoLand.LavaHeight + 0.3f, to: VolcanoLand.LavaHeight + 3);
        return Basalt
            .Mix(Ash, Noise.SmoothStep(0.08f, 0.4f, patchNoise))
            .Mix(Cinder, Noise.FadeOut(patchNoise, from: -0.4f, to: -0.08f))
            .Mix(Road, 0.75f * VolcanoLand.Roads.GetWear(x, z))
            .Mix(Rock[0], steepness)
            .Mix(WarmRock, 0.85f * lavaLight)
            .Shade(0.95f + 0.1f * Noise.GetValue((int)x, (int)z, 2));
    }

    /// <summary>Returns the colour and the glow of the lava. Dark crusts float on it.</summary>
    public static (Color Color, float Glow) GetLavaColor(float x, float z)
    {
        const float maxCrustNoise = -0.3f;
        var speckles = 0.4f * (Noise.GetValue((int)(x * 2), (int)(z * 2), 7) - 0.5f);
        var flowNoise = MapNoise.GetRoughPatches(x, z, width: 13, seed: 71, octaves: 2) + speckles;
        if (flowNoise < maxCrustNoise) return (LavaCrust, 0.55f);
        return (Lava.Mix(HotLava, Noise.SmoothStep(0, 0.6f, flowNoise)), 0.9f);
    }
}
