namespace Fenwaith.Game;

/// <summary>The player's statistics over all battles.</summary>
public sealed partial class UserStats : BattleRecord
{
    /// <summary>Imaginary battles with one kill each, added to the average, so that the first real ones don't weigh too much.</summary>
    private const int ImaginaryBattleCount = 3;

    /// <summary>Average number of additional enemies that a player destroys in a battle if all enemies are bots.</summary>
    private const float ExtraKillsAgainstBots = 0.9f;

    private static UserStats? _instance;

    private string _storedText = UserSettings.Instance.TotalsText;

    private UserStats() : base(totalCount: 7) => RestoreFromDaoString(_storedText);

    static UserStats() => GameHost.GameStarting += static () => _instance = null;

    /// <summary>The current player's statistics. Loaded again if a backup or another player has replaced the stored ones.</summary>
    public static UserStats Instance
    {
        get
        {
            if (_instance is { } instance && instance._storedText == UserSettings.Instance.TotalsText) return instance;
            return _instance = new();
        }
    }

    public int CapturedPoints { get => GetTotal(4); set => Add(4, value); }
    public int DecapturedPoints { get => GetTotal(5); set => Add(5, value); }

    /// <summary>Battles in which all enemies were bots. Older versions of the game didn't count them.</summary>
    public int BattlesAgainstBots { get => GetTotal(6); set => Add(6, value); }

    /// <summary>Average number of enemies destroyed per battle against other players, times ten.</summary>
    public int Skill =>
        (int)(10 * (Kills - ExtraKillsAgainstBots * BattlesAgainstBots + ImaginaryBattleCount) / ((float)Battles + ImaginaryBattleCount));

    public void SaveUserStats() => UserSettings.Instance.TotalsText = _storedText = ToDaoString();
}
