namespace Fenwaith.Game;

/// <summary>
/// A player's progress in the list of achievements. It is calculated from their totals, so a battle counts no matter how it ended and on
/// which computer it was played. Only the current achievement makes progress, and anything beyond its goal is lost.
/// </summary>
/// <param name="profile">Stores the progress.</param>
public sealed class AchievementProgress(UserSettings profile, AchievementuUIList achievements)
{
    public AchievementuUI Current => achievements.GetAchievement(profile.AchievementNumber);

    public AchievementuUI LastReached => achievements.GetAchievement(profile.LastReachedAchievement);

    /// <summary>Whether all achievements have been reached. The last one then stays the current one.</summary>
    public bool IsFinished => profile.LastReachedAchievement == profile.AchievementNumber;

    /// <summary>Progress of the current achievement, from 0 to 1.</summary>
    public float Fraction => IsFinished ? 1 : Math.Clamp((float)StepsDone / Current.MaxSteps, 0, 1);

    public int RemainingSteps => Current.MaxSteps - StepsDone;

    /// <summary>What the player has already done for the current achievement.</summary>
    private int StepsDone { get => profile.AchievementStep; set => profile.AchievementStep = value; }

    /// <summary>Adds what the player has done since the last call to the progress of the current achievement.</summary>
    /// <returns>The achievement, if that completes it. The caller has to pay the reward.</returns>
    public AchievementuUI? Advance(AchievementTotals totals)
    {
        ConvertOldProgress();
        var newSteps = CountNewSteps(totals, AchievementTotals.ReadStored(profile, totals));
        // Also stores totals that the current achievement doesn't need: each only counts what happens after the previous one was reached.
        totals.Store(profile);
        if (IsFinished) return null;
        StepsDone += newSteps;
        return StepsDone < Current.MaxSteps ? null : CompleteCurrent();
    }

    private int CountNewSteps(AchievementTotals totals, AchievementTotals storedTotals) => Math.Max(0, Current.Type switch
    {
        AchievementType.Battles => totals.Battles - storedTotals.Battles,
        AchievementType.Wins => totals.Wins - storedTotals.Wins,
        AchievementType.Kills => totals.Kills - storedTotals.Kills,
        AchievementType.Damage => totals.Damage - storedTotals.Damage,
        AchievementType.FullUpgrade => totals.Upgrades - storedTotals.Upgrades,
        AchievementType.TankCount => totals.Vehicles - StepsDone, // counts all vehicles, and not only new ones
        _ => throw new ArgumentOutOfRangeException(nameof(Current.Type), Current.Type, "Unknown type: add a case for it here."),
    });

    private AchievementuUI CompleteCurrent()
    {
        var achievement = Current;
        profile.LastReachedAchievement = achievement.Order;
        StepsDone = 0;
        profile.AchievementNumber = achievements.GetAchievement(achievement.Order + 1).Order;
        return achievement;
    }

    /// <summary>Converts progress from the first list of achievements, whose levels had none for upgrades.</summary>
    private void ConvertOldProgress()
    {
        if (profile.AchievementListVersion == AppConstant.VersionAchievements) return;
        profile.AchievementListVersion = AppConstant.VersionAchievements;
        var completedLevels = (profile.AchievementNumber - 1) / AppConstant.AchievementActualCyclusCount;
        profile.AchievementNumber += completedLevels * AppConstant.AchievementIncrementSum;
    }
}
