namespace Fenwaith.Game;

// Medals for everyone on the player's team, which the results screen shows, and the player's own medal counters.
public sealed partial class GameStats
{
    private const int PlayersForExecutionMedal = 6, MaxMedalCount = 9999;

    /// <summary>Awards the medals of this battle. Players who share the highest value all get the medal.</summary>
    public void SetMyMedals()
    {
        var teamPlayers = GetMyTeamPlayers();
        var maxDamage = GetHighest(static player => player.Damage);
        var maxKills = GetHighest(static player => player.Kills);
        var maxDefencePoints = GetHighest(static player => player.DecapturedPoints);
        foreach (var player in teamPlayers)
        {
            player.Executioner |= IsExecutioner(player);
            player.AceGunner |= maxDamage > 0 && player.Damage == maxDamage;
            player.TankKiller |= maxKills > 0 && player.Kills == maxKills;
            player.Defender |= maxDefencePoints > 0 && player.DecapturedPoints == maxDefencePoints;
        }

        int GetHighest(Func<PlayerStats, int> getValue) => teamPlayers.Count == 0 ? 0 : teamPlayers.Max(getValue);
    }

    public void GetMedalsInRoster() => SetMyMedals();

    /// <summary>Adds the player's new medals to the profile.</summary>
    public void GetMedals()
    {
        var ownStats = GetMyPlayerStats();
        var settings = UserSettings.Instance;
        if (IsExecutioner(ownStats)) settings.MedalExecutioner = IncrementMedals(settings.MedalExecutioner);
        if (IsBest(static player => player.Damage)) settings.MedalAceGunner = IncrementMedals(settings.MedalAceGunner);
        if (IsBest(static player => player.Kills)) settings.MedalTankKiller = IncrementMedals(settings.MedalTankKiller);
        if (IsBest(static player => player.DecapturedPoints)) settings.MedalDefender = IncrementMedals(settings.MedalDefender);

        bool IsBest(Func<PlayerStats, int> getValue)
        {
            var ownValue = getValue(ownStats);
            return ownValue > 0
                && !GetMyTeamPlayers().Exists(player => getValue(player) > ownValue && player.PlayerName != ownStats.PlayerName);
        }
    }

    private bool IsExecutioner(PlayerStats player) => player.Kills == PlayersForExecutionMedal && GameResult == GameResultEnum.Victory;

    private static int IncrementMedals(int medalCount)
    {
        if (medalCount == MaxMedalCount) return 1;
        return medalCount < MaxMedalCount ? medalCount + 1 : medalCount;
    }
}
