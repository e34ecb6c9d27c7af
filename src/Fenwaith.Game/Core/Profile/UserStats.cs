namespace Fenwaith.Game;

/// <summary>What the player has been through in all battles.</summary>
public sealed class UserStats : BattleRecord
{
    /// <summary>With so many battles in which he destroyed one enemy everybody begins, since the first ones tell little.</summary>
    private const int BattlesBefore = 3;

    private static UserStats? _instance;

    private string _stored = UserSettings.Instance.UserStat;

    private UserStats() : base(counts: 6) => RestoreFromDaoString(_stored);

    static UserStats() => GameHost.Fresh += static () => _instance = null;

    /// <summary>Made anew when a backup or another player has brought another record, which would be overwritten otherwise.</summary>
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

    /// <summary>Enemies that he destroys in a battle, ten times.</summary>
    public int Skill => (int)(10 * ((long)Kills + BattlesBefore) / ((long)Battles + BattlesBefore));

    public bool HasAtLeastOneBattle => UserManager.Instance is { Coins: > 0 } or { XP: > 0 };

    public void SaveUserStats() => UserSettings.Instance.UserStat = _stored = ToDaoString();
}
