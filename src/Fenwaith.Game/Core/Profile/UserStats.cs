namespace Fenwaith.Game;

/// <summary>The player's statistics over all battles.</summary>
public sealed class UserStats : BattleRecord
{
    /// <summary>
    /// Every player starts with this many imaginary battles, with one enemy destroyed in each: the first real ones tell little.
    /// </summary>
    private const int BattlesBefore = 3;

    private static UserStats? _instance;

    private string _stored = UserSettings.Instance.UserStat;

    private UserStats() : base(counts: 6) => RestoreFromDaoString(_stored);

    static UserStats() => GameHost.Fresh += static () => _instance = null;

    /// <summary>
    /// Created again when a backup or another player has replaced the stored record, which would otherwise be overwritten.
    /// </summary>
    public static UserStats Instance
    {
        get
        {
            if (_instance is { } known && known._stored == UserSettings.Instance.UserStat) return known;
            return _instance = new();
        }
    }

    public int CapturedPoints { get => Count(4); set => Add(4, value); }
    public int DecapturedPoints { get => Count(5); set => Add(5, value); }

    /// <summary>Average number of enemies destroyed per battle, times ten.</summary>
    public int Skill => (int)(10 * ((long)Kills + BattlesBefore) / ((long)Battles + BattlesBefore));

    public bool HasAtLeastOneBattle => UserManager.Instance is { Coins: > 0 } or { XP: > 0 };

    public void SaveUserStats() => UserSettings.Instance.UserStat = _stored = ToDaoString();
}
