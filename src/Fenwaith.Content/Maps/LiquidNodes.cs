namespace Fenwaith.Content;

/// <summary>Adds the water, lava or ice of a map, with its effects on vehicles.</summary>
internal static class LiquidNodes
{
    private const float LavaClearance = 0.8f; // metres above the lava up to which vehicles are damaged

    public static void AddTo(Node map, MapLiquid liquid, Model surfaceModel)
    {
        var surface = new Node("Flood") { surfaceModel };
        map.Add(surface);
        switch (liquid.Kind)
        {
            case LiquidKind.Water:
                surface.Add(new WaterAnimator());
                map.Add(new Node("Water") { new Liquid { Level = liquid.SurfaceHeight } });
                map.Add(Hazards.BuildWaterVolume(GetCentre(liquid), GetSize(liquid.SurfaceHeight)));
                break;
            case LiquidKind.Lava:
                surface.Add(new WaterAnimator { CycleSeconds = 25 });
                map.Add(new Node("Lava") { new Liquid { Level = liquid.SurfaceHeight, IsLava = true } });
                // reaches as far below 0 as above the surface, because both volumes have the same centre
                map.Add(Hazards.BuildLavaVolume(GetCentre(liquid), GetSize(liquid.SurfaceHeight + 2 * LavaClearance)));
                break;
            case LiquidKind.Ice:
                break; // vehicles drive on it
        }
    }

    /// <summary>Returns the point halfway between the surface and 0, in the middle of the map.</summary>
    private static Vector3 GetCentre(MapLiquid liquid) => new(MapDesign.Centre.X, liquid.SurfaceHeight / 2, MapDesign.Centre.Z);

    private static Vector3 GetSize(float height) => new(Ground.Size, height, Ground.Size);
}
