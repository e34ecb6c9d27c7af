namespace Fenwaith.Game;

/// <summary>Awards the medals of a battle to everyone on the player's team, and counts the player's own medals in the profile.</summary>
internal sealed class BattleMedals(GameStats stats)
{
    private const int KillsForExecutionMedal = 6, MaxMedalCount = 9999;

    /// <summary>Awards the medals for the results screen. Players who share the highest value all get the medal.</summary>
    public void Award()
    {
        var teamPlayers = stats.GetMyTeamPlayers();
        var maxDamage = GetHighest(static player => player.Damage);
        var maxKills = GetHighest(static player => player.Kills);
        var maxDefenceHits = GetHighest(static player => player.DefenceHits);
        foreach (var player in teamPlayers)
        {
            player.HasExecutionerMedal |= IsExecutioner(player);
            player.HasAceGunnerMedal |= maxDamage > 0 && player.Damage == maxDamage;
            player.HasTankKillerMedal |= maxKills > 0 && player.Kills == maxKills;
            player.HasDefenderMedal |= maxDefenceHits > 0 && player.DefenceHits == maxDefenceHits;
        }

        int GetHighest(Func<PlayerStats, int> getValue) => teamPlayers.Count == 0 ? 0 : teamPlayers.Max(getValue);
    }

    public void AddToProfile(UserSettings profile)
    {
        var ownStats = stats.GetMyPlayerStats();
        if (IsExecutioner(ownStats)) profile.MedalExecutioner = Increment(profile.MedalExecutioner);
        if (IsBest(static player => player.Damage)) profile.MedalAceGunner = Increment(profile.MedalAceGunner);
        if (IsBest(static player => player.Kills)) profile.MedalTankKiller = Increment(profile.MedalTankKiller);
        if (IsBest(static player => player.DefenceHits)) profile.MedalDefender = Increment(profile.MedalDefender);

        bool IsBest(Func<PlayerStats, int> getValue)
        {
            var ownValue = getValue(ownStats);
            return ownValue > 0
                && !stats.GetMyTeamPlayers().Exists(player => getValue(player) > ownValue && player.PlayerName != ownStats.PlayerName);
        }
    }

    private bool IsExecutioner(PlayerStats player) =>
        player.Kills == KillsForExecutionMedal && stats.GameResult == GameResultEnum.Victory;

    private static int Increment(int medalCount)
    {
        if (medalCount == MaxMedalCount) return 1;
        return medalCount < MaxMedalCount ? medalCount + 1 : medalCount;
    }
}
