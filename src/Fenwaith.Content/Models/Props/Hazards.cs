namespace Fenwaith.Content;

/// <summary>Water and lava, which react to vehicles that drive into them.</summary>
public static class Hazards
{
    public static Node BuildWaterVolume(Vector3 centre, Vector3 size) => BuildVolume("River", centre, size, new RiverTankDetector());

    /// <summary>Builds the volume above lava. A vehicle loses about a fifteenth of its hit points there each second.</summary>
    public static Node BuildLavaVolume(Vector3 centre, Vector3 size) => BuildVolume("Magma", centre, size,
        new DamageController { MinDamage = 45, MaxDamage = 65, MiddleTierFactor = 3, UpperTierFactor = 7 });

    private static Node BuildVolume(string name, Vector3 centre, Vector3 size, Component behaviour) => new(
        name, position: centre, layer: Layers.GetNumber("Ignore Raycast"))
    {
        new Collider { Shape = ColliderShape.Box(size.X, size.Y, size.Z), IsVolume = true },
        behaviour,
    };
}
