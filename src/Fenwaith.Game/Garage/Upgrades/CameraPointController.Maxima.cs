namespace Fenwaith.Game;

// The best values that the parts on the carousel can reach, or 0 if the carousel shows another kind of part.
public sealed partial class CameraPointController
{
    public int GetMaxEngineSpeed() => Most<EngineUpgrade>(static part => part.MaxSpeed);
    public int GetMaxEngineFlammability() => Most<EngineUpgrade>(static part => part.MaxFlammability);
    public int GetMaxEngineCannonTurretRotation() => Most<EngineUpgrade>(static part => part.MaxCannonTurretRotation);
    public int GetMaxArmorDurability() => Most<ArmorUpgrade>(static part => part.MaxDurability);
    public int GetMaxArmorRichochet() => Most<ArmorUpgrade>(static part => part.MaxRicochet);
    public int GetMaxArmorHitAbsorption() => Most<ArmorUpgrade>(static part => part.MaxHitAbsorption);
    public int GetMaxRangeRange() => Most<RangeUpgrade>(static part => part.MaxRange);
    public int GetMaxRangeZoom() => Most<RangeUpgrade>(static part => part.MaxZoom);

    private int Most<T>(Func<T, int> value) where T : Component
    {
        var parts = new List<T>();
        Ring.GetBelow(parts);
        return parts.Select(value).DefaultIfEmpty().Max();
    }
}
