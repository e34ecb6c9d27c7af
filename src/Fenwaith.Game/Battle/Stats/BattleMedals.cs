namespace Fenwaith.Game;

/// <summary>The medals of a battle, which everyone on the player's team can win.</summary>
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
            player.HasExecutionerMedal |= player.Kills == KillsForExecutionMedal && stats.GameResult == GameResultEnum.Victory;
            player.HasAceGunnerMedal |= maxDamage > 0 && player.Damage == maxDamage;
            player.HasTankKillerMedal |= maxKills > 0 && player.Kills == maxKills;
            player.HasDefenderMedal |= maxDefenceHits > 0 && player.DefenceHits == maxDefenceHits;
        }

        int GetHighest(Func<PlayerStats, int> getValue) => teamPlayers.Count == 0 ? 0 : teamPlayers.Max(getValue);
    }

    public void AddToProfile(UserSettings profile)
    {
        Award();
        var ownStats = stats.GetMyPlayerStats();
        if (ownStats.HasExecutionerMedal) profile.MedalExecutioner = Increment(profile.MedalExecutioner);
        if (ownStats.HasAceGunnerMedal) profile.MedalAceGunner = Increment(profile.MedalAceGunner);
        if (ownStats.HasTankKillerMedal) profile.MedalTankKiller = Increment(profile.MedalTankKiller);
        if (ownStats.HasDefenderMedal) profile.MedalDefender = Increment(profile.MedalDefender);
    }

    private static int Increment(int medalCount)
    {
        if (medalCount == MaxMedalCount) return 1;
        return medalCount < MaxMedalCount ? medalCount + 1 : medalCount;
    }
}
