namespace Fenwaith.Game;

/// <summary>Counts the players of each team, except deserters, and compares how many enemies they usually destroy.</summary>
internal sealed class TeamCensus
{
    /// <summary>How many more enemies each player usually destroys in a battle than a bot would in their place.</summary>
    private readonly Dictionary<int, float> _extraKills = [];
    private readonly HashSet<int> _deserterIds = [];

    public int TeamAPlayerCount { get; private set; }
    public int TeamBPlayerCount { get; private set; }
    public int BotCount { get; private set; } // number of vehicles that no player drives

    /// <summary>How many more enemies the players of team A usually destroy in a battle than those of team B.</summary>
    public float TeamAKillLead { get; private set; }

    /// <summary>Whether players fight each other, and not only bots.</summary>
    public bool HasOpposingPlayers => TeamAPlayerCount > 0 && TeamBPlayerCount > 0;

    /// <summary>Whether players have fought each other in this battle, even if they have left or lost the connection since.</summary>
    public bool HadOpposingPlayers { get; private set; }

    /// <param name="league">The league of the bots, which determines how many enemies they destroy.</param>
    public void RatePlayers(VehicleController[] players, StartingList? startingList, BotLeague league)
    {
        var botKills = ExpertSystem.GetAbility(ParameterType.AverageKills, league);
        foreach (var player in players)
            _extraKills[player.PlayerId] = GetAverageKills(player.PlayerId, startingList) - botKills;
    }

    private static float GetAverageKills(int playerId, StartingList? startingList)
    {
        var skill = startingList?.Has(playerId) == true
            ? ParticipantRecord.Parse(startingList[playerId]).Skill
            : ParticipantRecord.DefaultSkill;
        return skill / 10f; // a record's skill is the average number of kills, times ten
    }

    public void Count(List<VehicleController> vehicles)
    {
        TeamAPlayerCount = 0;
        TeamBPlayerCount = 0;
        TeamAKillLead = 0;

        foreach (var vehicle in vehicles)
        {
            if (vehicle.IsBot) continue;
            UpdateDeserters(vehicle);
            if (_deserterIds.Contains(vehicle.PlayerId)) continue;

            var extraKills = _extraKills.GetValueOrDefault(vehicle.PlayerId);
            TeamAKillLead += vehicle.Owner.IsTeamA ? extraKills : -extraKills;
            if (vehicle.Owner.IsTeamA) TeamAPlayerCount++;
            else TeamBPlayerCount++;
        }

        BotCount = vehicles.Count - TeamAPlayerCount - TeamBPlayerCount;
        HadOpposingPlayers |= HasOpposingPlayers;
    }

    /// <summary>Players who have deserted stay deserters when their vehicle is destroyed, until they return.</summary>
    private void UpdateDeserters(VehicleController vehicle)
    {
        if (vehicle.Network is not { IsDriverAway: true }) _deserterIds.Remove(vehicle.PlayerId);
        else if (!vehicle.IsDestroyed) _deserterIds.Add(vehicle.PlayerId);
    }
}
