namespace Fenwaith.Game;

// The best values that the parts on the carousel can reach. They are 0 if the carousel shows another kind of part.
public sealed partial class CameraPointController
{
    public int GetMaxEngineSpeed() => GetMax<EngineUpgrade>(static part => part.MaxSpeed);
    public int GetMaxEngineFlammability() => GetMax<EngineUpgrade>(static part => part.MaxFlammability);
    public int GetMaxEngineCannonTurretRotation() => GetMax<EngineUpgrade>(static part => part.MaxCannonTurretRotation);
    public int GetMaxArmorDurability() => GetMax<ArmorUpgrade>(static part => part.MaxDurability);
    public int GetMaxArmorRichochet() => GetMax<ArmorUpgrade>(static part => part.MaxRicochet);
    public int GetMaxArmorHitAbsorption() => GetMax<ArmorUpgrade>(static part => part.MaxHitAbsorption);
    public int GetMaxRangeRange() => GetMax<RangeUpgrade>(static part => part.MaxRange);
    public int GetMaxRangeZoom() => GetMax<RangeUpgrade>(static part => part.MaxZoom);

    private int GetMax<T>(Func<T, int> value) where T : Component
    {
        var parts = new List<T>();
        Ring.GetBelow(parts);
        return parts.Select(value).DefaultIfEmpty().Max();
    }
}
