namespace Fenwaith.Game;

/// <summary>Gives each bot random hit points, so that bots differ in toughness.</summary>
internal static class BotToughness
{
    private const float MaxUpgradeProgress = 0.8f;

    public static TankSettings RandomizeHitPoints(TankSettings settings, Tank vehicle)
    {
        return settings with { HP = GetRandomHitPoints(), HitPoints = GetRandomHitPoints() };

        int GetRandomHitPoints() => (int)Smoothing.Lerp(
            (float)vehicle.StartSettings.HitPoints, vehicle.MaxSettings.HitPoints, Dice.NextFloat(0, MaxUpgradeProgress));
    }
}
