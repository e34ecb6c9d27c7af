namespace Fenwaith.Game;

/// <summary>The player's statistics over all battles.</summary>
public sealed partial class UserStats(UserSettings profile) : BattleRecord(BattleTotal.BattlesAgainstBots, profile.TotalsText)
{
    /// <summary>Imaginary battles with one kill each, added to the average, so that the first real ones don't weigh too much.</summary>
    private const int ImaginaryBattleCount = 3;

    /// <summary>Average number of additional enemies that a player destroys in a battle if all enemies are bots.</summary>
    private const float ExtraKillsAgainstBots = 0.9f;

    private static UserStats? _instance;

    private string _storedText = profile.TotalsText;

    static UserStats() => GameHost.GameStarting += static () => _instance = null;

    /// <summary>The current player's statistics. Loaded again if a backup or another player has replaced the stored ones.</summary>
    public static UserStats Instance
    {
        get
        {
            var profile = UserSettings.Instance;
            if (_instance?._storedText != profile.TotalsText) _instance = new(profile);
            return _instance;
        }
    }

    /// <summary>Average number of enemies destroyed per battle against other players, times ten.</summary>
    public int Skill
    {
        get
        {
            // Older versions of the game didn't count battles against bots.
            var kills = Get(BattleTotal.Kills) - ExtraKillsAgainstBots * Get(BattleTotal.BattlesAgainstBots);
            return (int)(10 * (kills + ImaginaryBattleCount) / ((float)Get(BattleTotal.Battles) + ImaginaryBattleCount));
        }
    }

    public void SaveUserStats() => profile.TotalsText = _storedText = ToStoredText();
}
