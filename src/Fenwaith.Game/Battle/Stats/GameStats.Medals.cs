namespace Fenwaith.Game;

// Medals for everyone on the player's team, which the results screen shows, and the player's own medal counters.
public sealed partial class GameStats
{
    private const int PlayersForExecutionMedal = 6, MaxMedalCount = 9999;

    /// <summary>Awards the medals of this battle. Players who share the highest value all get the medal.</summary>
    public void SetMyMedals()
    {
        var team = GetMyTeamPlayers();
        var damage = Highest(static player => player.Damage);
        var kills = Highest(static player => player.Kills);
        var defence = Highest(static player => player.DecapturedPoints);
        foreach (var player in team)
        {
            player.Executioner |= IsExecutioner(player);
            player.AceGunner |= damage > 0 && player.Damage == damage;
            player.TankKiller |= kills > 0 && player.Kills == kills;
            player.Defender |= defence > 0 && player.DecapturedPoints == defence;
        }

        int Highest(Func<PlayerStats, int> part) => team.Count == 0 ? 0 : team.Max(part);
    }

    public void GetMedalsInRoster() => SetMyMedals();

    /// <summary>Adds the player's new medals to the profile.</summary>
    public void GetMedals()
    {
        var own = GetMyPlayerStats();
        var settings = UserSettings.Instance;
        if (IsExecutioner(own)) settings.MedalExecutioner = IncrementMedals(settings.MedalExecutioner);
        if (IsBest(static player => player.Damage)) settings.MedalAceGunner = IncrementMedals(settings.MedalAceGunner);
        if (IsBest(static player => player.Kills)) settings.MedalTankKiller = IncrementMedals(settings.MedalTankKiller);
        if (IsBest(static player => player.DecapturedPoints)) settings.MedalDefender = IncrementMedals(settings.MedalDefender);

        bool IsBest(Func<PlayerStats, int> part)
        {
            var mine = part(own);
            return mine > 0
                && !GetMyTeamPlayers().Exists(player => part(player) > mine && player.PlayerName != own.PlayerName);
        }
    }

    private bool IsExecutioner(PlayerStats player) => player.Kills == PlayersForExecutionMedal && GameResult == GameResultEnum.Victory;

    private static int IncrementMedals(int medals)
    {
        if (medals == MaxMedalCount) return 1;
        return medals < MaxMedalCount ? medals + 1 : medals;
    }
}
