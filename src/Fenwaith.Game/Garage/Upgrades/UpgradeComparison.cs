namespace Fenwaith.Game;

/// <summary>Shows how the offered level changes the stats of an item and the vehicle's rating.</summary>
public sealed class UpgradeComparison
{
    /// <summary>The rating at which the rating's bar is full. The best vehicle with all upgrades has roughly this rating.</summary>
    private const float MaxRating = 88;

    /// <summary>One row for each stat, and the next one for the rating. Rows that aren't needed are hidden.</summary>
    public required IReadOnlyList<StatRow> Rows { get; init; }

    /// <summary>Tells the player that the levels in an unlocked stage cost extra.</summary>
    public required Node ExtraCostNote { get; init; }

    /// <param name="vehicleRating">The current rating of the vehicle. For a cannon, the rating that the vehicle has or would have with it.</param>
    public void Show(ViewedUpgrade upgrade, float vehicleRating)
    {
        var stats = UpgradeStats.GetStats(upgrade.Item.Kind);
        for (var i = 0; i < stats.Count; i++) ShowStat(Rows[i], stats[i], upgrade);
        var newLevels = upgrade.OfferedLevel - upgrade.Item.Level;
        var ratingIndex = stats.Count;
        ShowRating(Rows[ratingIndex], vehicleRating, newLevels);
        for (var i = 0; i < Rows.Count; i++) Rows[i].Node.IsOn = i <= ratingIndex;
        var isStageLocked = !upgrade.Item.IsCannon && !upgrade.IsUnlocked; // a cannon includes all stages
        ExtraCostNote.IsOn = isStageLocked && newLevels > 0;
    }

    private static void ShowStat(StatRow row, UpgradeStat stat, ViewedUpgrade upgrade)
    {
        var (id, level, offeredLevel) = (upgrade.Item.Id, upgrade.Item.Level, upgrade.OfferedLevel);
        row.Show(stat.Name,
            currentValue: stat.GetText(id, level), nextValue: stat.GetText(id, offeredLevel),
            currentFraction: stat.GetFraction(id, level), nextFraction: stat.GetFraction(id, offeredLevel),
            stageEndValue: upgrade.LastLevel > offeredLevel ? stat.GetText(id, upgrade.LastLevel) : "");
    }

    private static void ShowRating(StatRow row, float rating, int newLevels)
    {
        var nextRating = UpgradeRating.CalcVR(rating, newLevels);
        row.Show(UiText.VehicleRating,
            currentValue: UpgradeRating.ToUiNumber(rating), nextValue: UpgradeRating.ToUiNumber(nextRating),
            currentFraction: rating / MaxRating, nextFraction: nextRating / MaxRating);
    }
}
