namespace Fenwaith.Game;

/// <summary>
/// A player's progress in the list of achievements. It is calculated from their totals, so a battle counts no matter
/// how it ended and on which computer it was played. Only the current achievement makes progress, and anything beyond
/// its goal is lost.
/// </summary>
public sealed class AchievementProgress(StoredAchievements stored, AchievementList achievements)
{
    public const int ListVersion = 2016040401; // version of the current list of achievements, which profiles store

    /// <summary>The first list had three achievements on each level. The current one has one more.</summary>
    public const int OldLevelLength = 3, AddedPerLevel = 1;

    public Achievement Current => achievements.Get(stored.CurrentNumber);

    public Achievement LastReached => achievements.Get(stored.LastReachedNumber);
    public bool IsFinished => stored.LastReachedNumber == stored.CurrentNumber; // the last one then stays current

    /// <summary>Progress of the current achievement, from 0 to 1.</summary>
    public float Fraction => IsFinished ? 1 : Math.Clamp((float)stored.StepsDone / Current.Goal, 0, 1);

    public int RemainingSteps => Current.Goal - stored.StepsDone;

    /// <summary>Adds what the player has done since the last call to the progress of the current achievement.</summary>
    /// <returns>The achievement, if that completes it. The caller has to pay the reward.</returns>
    public Achievement? Advance(AchievementTotals totals)
    {
        ConvertOldProgress();
        var newSteps = CountNewSteps(totals, AchievementTotals.ReadStored(stored, totals));
        // Also stores totals that the current achievement doesn't need: each only counts what happens after the previous one was reached.
        totals.Store(stored);
        if (IsFinished) return null;
        stored.StepsDone += newSteps;
        return stored.StepsDone < Current.Goal ? null : CompleteCurrent();
    }

    private int CountNewSteps(AchievementTotals totals, AchievementTotals storedTotals) => Math.Max(0, Current.Type switch
    {
        AchievementType.Battles => totals.Battles - storedTotals.Battles,
        AchievementType.Wins => totals.Wins - storedTotals.Wins,
        AchievementType.Kills => totals.Kills - storedTotals.Kills,
        AchievementType.Damage => totals.Damage - storedTotals.Damage,
        AchievementType.FullUpgrade => totals.Upgrades - storedTotals.Upgrades,
        AchievementType.TankCount => totals.Vehicles - stored.StepsDone, // the sum is then the number of all vehicles
        _ => throw new ArgumentOutOfRangeException(nameof(Current.Type), Current.Type, "Unknown type: add a case for it here."),
    });

    private Achievement CompleteCurrent()
    {
        var achievement = Current;
        stored.LastReachedNumber = achievement.Number;
        stored.StepsDone = 0;
        stored.CurrentNumber = achievements.Get(achievement.Number + 1).Number; // the same one again, if it was the last
        return achievement;
    }

    /// <summary>Converts progress from the first list of achievements, whose levels had none for upgrades.</summary>
    private void ConvertOldProgress()
    {
        if (stored.ListVersion == ListVersion) return;
        stored.ListVersion = ListVersion;
        var completedLevels = (stored.CurrentNumber - 1) / OldLevelLength;
        stored.CurrentNumber += completedLevels * AddedPerLevel;
    }
}
