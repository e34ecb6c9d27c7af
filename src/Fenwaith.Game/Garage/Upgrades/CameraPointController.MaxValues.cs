namespace Fenwaith.Game;

// Gives access to the carousel. Each method returns the best value that its parts can reach, or 0 if it shows another kind of part.
public sealed partial class CameraPointController
{
    public Node Ring => Carousel.Ring;
    public float Radius => Carousel.Radius;

    public int GetMaxEngineSpeed() => GetMaxValue<EngineUpgrade>(static part => part.MaxSpeed);
    public int GetMaxEngineFlammability() => GetMaxValue<EngineUpgrade>(static part => part.MaxFlammability);
    public int GetMaxEngineCannonTurretRotation() => GetMaxValue<EngineUpgrade>(static part => part.MaxCannonTurretRotation);
    public int GetMaxArmorDurability() => GetMaxValue<ArmorUpgrade>(static part => part.MaxDurability);
    public int GetMaxArmorRichochet() => GetMaxValue<ArmorUpgrade>(static part => part.MaxRicochet);
    public int GetMaxArmorHitAbsorption() => GetMaxValue<ArmorUpgrade>(static part => part.MaxHitAbsorption);
    public int GetMaxRangeRange() => GetMaxValue<RangeUpgrade>(static part => part.MaxRange);
    public int GetMaxRangeZoom() => GetMaxValue<RangeUpgrade>(static part => part.MaxZoom);

    private int GetMaxValue<T>(Func<T, int> getValue) where T : Component
    {
        var parts = new List<T>();
        Ring.GetBelow(parts);
        return parts.Select(getValue).DefaultIfEmpty().Max();
    }
}
