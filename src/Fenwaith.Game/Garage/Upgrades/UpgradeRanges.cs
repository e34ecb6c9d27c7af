namespace Fenwaith.Game;

// Each component stores the lowest and highest values that one kind of part can reach. The scene that shows the part sets them.

public sealed class ArmorUpgrade : Component
{
    public int MinDurability { get; set; } = 10;
    public int MaxDurability { get; set; } = 20;
    public int MinHitAbsorption { get; set; } = 10;
    public int MaxHitAbsorption { get; set; } = 20;
    public int MinRicochet { get; set; } = 10;
    public int MaxRicochet { get; set; } = 20;
}

public sealed class EngineUpgrade : Component
{
    public int MinSpeed { get; set; } = 10;
    public int MaxSpeed { get; set; } = 20;
    public int MinFlammability { get; set; } = 10;
    public int MaxFlammability { get; set; } = 20;
    public int MinCannonTurretRotation { get; set; } = 10;
    public int MaxCannonTurretRotation { get; set; } = 20;
}

public sealed class RangeUpgrade : Component
{
    public int MinRange { get; set; } = 10;
    public int MaxRange { get; set; } = 20;
    public int MinZoom { get; set; } = 10;
    public int MaxZoom { get; set; } = 20;
}
