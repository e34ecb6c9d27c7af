namespace Fenwaith.Game;

/// <summary>Shows how the offered level changes the stats of an item and the vehicle's rating.</summary>
public sealed class UpgradeComparison
{
    /// <summary>The rating at which the rating's bar is full. The best vehicle with all upgrades has roughly this rating.</summary>
    private const float MaxRating = 88;

    /// <summary>One row for each stat, and the next one for the rating. Rows that aren't needed are hidden.</summary>
    public required IReadOnlyList<UpgradeDescription> Rows { get; init; }

    /// <summary>
    /// Tells the player that unlocking a stage isn't enough to reach the displayed values, because the levels in it cost extra.
    /// </summary>
    public required Node ExtraCostNote { get; init; }

    /// <param name="vehicleRating">The rating of the vehicle with the item.</param>
    public void Show(ViewedUpgrade upgrade, float vehicleRating)
    {
        var stats = UpgradeStats.GetStats(upgrade.Item.Kind);
        for (var i = 0; i < stats.Count; i++) ShowStat(Rows[i], stats[i], upgrade);
        var newLevels = upgrade.OfferedLevel - upgrade.Item.Level;
        var ratingRow = stats.Count; // follows the stats
        ShowRating(Rows[ratingRow], vehicleRating, newLevels);
        for (var i = 0; i < Rows.Count; i++) Rows[i].Node.IsOn = i <= ratingRow;
        var isStageLocked = !upgrade.IsCannon && !upgrade.IsUnlocked; // a cannon includes all stages
        ExtraCostNote.IsOn = isStageLocked && newLevels > 0;
    }

    private static void ShowStat(UpgradeDescription row, UpgradeStat stat, ViewedUpgrade upgrade)
    {
        var (id, level, offeredLevel) = (upgrade.Item.Id, upgrade.Item.Level, upgrade.OfferedLevel);
        row.Show(stat.Name,
            currentValue: stat.GetText(id, level), nextValue: stat.GetText(id, offeredLevel),
            currentFraction: stat.GetFraction(id, level), nextFraction: stat.GetFraction(id, offeredLevel),
            stageEndValue: upgrade.LastLevel > offeredLevel ? stat.GetText(id, upgrade.LastLevel) : "");
    }

    private static void ShowRating(UpgradeDescription row, float rating, int newLevels)
    {
        var nextRating = UpgradeRating.CalcVR(rating, newLevels);
        row.Show(UiText.VehicleRating,
            currentValue: UpgradeRating.ToUiNumber(rating), nextValue: UpgradeRating.ToUiNumber(nextRating),
            currentFraction: rating / MaxRating, nextFraction: nextRating / MaxRating);
    }
}

/// <summary>Shows one stat of an item: its current value, its value at the offered level, and its value at the end of the stage.</summary>
public sealed class UpgradeDescription : Component
{
    public required Label StatName { get; init; }
    public required Label BaseValue { get; init; }
    public required Label PlusValue { get; init; }
    public required Node Arrow { get; init; }
    public required Label MaxValue { get; init; }

    /// <summary>Shows the value at the end of the stage, with an arrow in front.</summary>
    public required Node StageEndNode { get; init; }
    public required RoundedPanel ActualProgressBar { get; init; }
    public required RoundedPanel nextProgressBar { get; init; }

    /// <param name="nextValue">The value at the offered level. Hidden if it's the same as the current one.</param>
    /// <param name="stageEndValue">The value at the end of the stage. Empty if the stage ends with the offered level.</param>
    public void Show(
        string name, string currentValue, string nextValue, float currentFraction, float nextFraction, string stageEndValue = "")
    {
        var hasNextValue = nextValue != "" && nextValue != currentValue;
        StatName.Text = name;
        BaseValue.Text = currentValue;
        PlusValue.Text = hasNextValue ? nextValue : "";
        Arrow.IsOn = PlusValue.Node.IsOn = hasNextValue;
        MaxValue.Text = stageEndValue;
        StageEndNode.IsOn = stageEndValue != "" && stageEndValue != (hasNextValue ? nextValue : currentValue);
        ActualProgressBar.FillFraction = currentFraction;
        nextProgressBar.FillFraction = hasNextValue ? nextFraction : 0;
    }
}
