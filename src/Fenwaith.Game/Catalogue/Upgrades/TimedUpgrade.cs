namespace Fenwaith.Game;

/// <summary>Kinds of upgrades for vehicles and weapons.</summary>
public enum TankUpgradeEnum { FirePower, Protection, Mobility, ViewRange, Crew, Weapon, Missiles, Shield, Engine, Range, None }

/// <summary>
/// An upgrade of a vehicle or weapon, such as the engine. Its levels are grouped into stages. The player buys a stage first, and then one
/// level after another. Each level takes some time.
/// </summary>
public sealed class TimedUpgrade
{
    private readonly UpgradeEntries _entries;
    private readonly UpgradeNumbers _numbers;

    internal TimedUpgrade(UpgradeEntries entries, UpgradeNumbers numbers)
    {
        _entries = entries;
        _numbers = numbers;
    }

    public int Level { get => _entries.GetLevel(_numbers.MainLevel); set => _entries.SetLevel(_numbers.MainLevel, value); }

    /// <summary>The last stage that the player has bought, with all stages before it. 0 if none, because the first stage is free.</summary>
    public int BoughtStage
    {
        get => _entries.GetBoughtStage(_numbers.BoughtStage);
        set => _entries.SetBoughtStage(_numbers.BoughtStage, value);
    }

    /// <summary>When the running upgrade to the next level ends. Null if none is running.</summary>
    public DateTime? EndTime
    {
        get => _entries.GetEndTime(_numbers.Timer);
        set => _entries.SetEndTime(_numbers.Timer, value);
    }

    public void BuyStage(int stage) => BoughtStage = Math.Max(stage, BoughtStage);

    /// <summary>Raises the level by one if the time of the running upgrade is up.</summary>
    public bool TryComplete()
    {
        if (EndTime is not { } endTime || Clock.Utc < endTime) return false;
        var newLevel = Level + 1;
        EndTime = null;
        foreach (var number in _numbers.Levels) _entries.SetLevel(number, newLevel);
        return true;
    }
}

/// <summary>The numbers of an upgrade's entries in the profile.</summary>
/// <param name="Levels">The levels that the upgrade raises together, beginning with the <see cref="MainLevel"/>.</param>
internal sealed record UpgradeNumbers(int Timer, int BoughtStage, int[] Levels)
{
    /// <summary>The level that determines the stats and the price.</summary>
    public int MainLevel => Levels[0];
}
