namespace Fenwaith.Content;

/// <summary>The colours of the ground and the lava on the volcano map.</summary>
internal static class VolcanoGroundColors
{
    /// <summary>Returns the colour of the ground: basalt with ash and cinder, lit by the lava on the banks of the river.</summary>
    public static Color GetColor(Vector3 position, Vector3 normal)
    {
        // only the minimap shows this colour; on the map itself, the ground here is covered by lava
        if (position.Y < VolcanoLand.LavaHeight) return VolcanoColors.Lava;
        var (x, z) = (position.X, position.Z);
        var patchNoise = MapNoise.GetRoughPatches(x, z, width: 46, seed: 61, octaves: 2);
        var steepness = Noise.FadeOut(normal.Y, from: 0.78f, to: 0.9f);
        var lavaLight = Noise.FadeOut(position.Y, from: VolcanoLand.LavaHeight + 0.3f, to: VolcanoLand.LavaHeight + 3);
        return VolcanoColors.Basalt
            .Mix(VolcanoColors.Ash, Noise.SmoothStep(0.08f, 0.4f, patchNoise))
            .Mix(VolcanoColors.Cinder, Noise.FadeOut(patchNoise, from: -0.4f, to: -0.08f))
            .Mix(VolcanoColors.Road, 0.75f * VolcanoLand.Roads.GetWear(x, z))
            .Mix(VolcanoColors.Rock[0], steepness)
            .Mix(VolcanoColors.WarmRock, 0.85f * lavaLight)
            .Shade(0.95f + 0.1f * Noise.GetValue((int)x, (int)z, 2));
    }

    /// <summary>Returns the colour and the glow of the lava. Dark crusts float on it.</summary>
    public static (Color Color, float Glow) GetLavaColor(float x, float z)
    {
        const float maxCrustNoise = -0.3f;
        var speckles = 0.4f * (Noise.GetValue((int)(x * 2), (int)(z * 2), 7) - 0.5f);
        var flowNoise = MapNoise.GetRoughPatches(x, z, width: 13, seed: 71, octaves: 2) + speckles;
        if (flowNoise < maxCrustNoise) return (VolcanoColors.LavaCrust, 0.55f);
        return (VolcanoColors.Lava.Mix(VolcanoColors.HotLava, Noise.SmoothStep(0, 0.6f, flowNoise)), 0.9f);
    }
}
