namespace Fenwaith.Game;

/// <summary>
/// Divides participants into two teams that are as equal as possible. Platoons stay together: they are added first. The others fill the
/// free slots, and then change places until no swap makes the teams more equal.
/// </summary>
internal sealed class TeamMaker
{
    /// <summary>The participants' records, weakest first. A record begins with the strength, with leading zeros.</summary>
    private readonly string[] _records;

    private readonly BattleTeam _teamA, _teamB;

    private TeamMaker(string[] sortedRecords)
    {
        _records = sortedRecords;
        _teamA = new((sortedRecords.Length + 1) / 2);
        _teamB = new(sortedRecords.Length / 2);
    }

    /// <summary>Arranges records in the order of a starting list, which alternates between team A and team B.</summary>
    /// <param name="hasFixedTeams">Whether the records contain the teams, as in clan wars. Then the order doesn't matter.</param>
    public static string[] Arrange(IEnumerable<string> records, string[] bots, bool hasFixedTeams)
    {
        string[] sortedRecords = [.. records.Order(StringComparer.Ordinal)]; // by strength
        if (sortedRecords.Length <= 2 || hasFixedTeams) return sortedRecords;

        var teamMaker = new TeamMaker(sortedRecords);
        teamMaker.AddPlatoons();
        teamMaker.AddSoloPlayers(bots);
        while (teamMaker.TrySwapBestPair()) { }
        return [.. Enumerable.Range(0, sortedRecords.Length).Select(teamMaker.GetRecordAt)];
    }

    /// <summary>Returns an entry of the starting list: the first of team A, the first of team B, and so on.</summary>
    private string GetRecordAt(int index)
    {
        var team = index % 2 == 0 ? _teamA : _teamB;
        return team.Members[index / 2].Record;
    }

    private void AddPlatoons()
    {
        var nextTeam = _teamA;
        foreach (var platoon in new TeamList(_records).TeamsByStrength)
        {
            // A platoon that fits on neither team is split.
            if (nextTeam.FreeSlotCount < platoon.PlayerRecords.Count) nextTeam = GetOther(nextTeam);
            foreach (var memberRecord in platoon.PlayerRecords)
            {
                var team = nextTeam.FreeSlotCount > 0 ? nextTeam : GetOther(nextTeam);
                team.Add(memberRecord, canSwitchTeams: false, isHuman: true);
            }
            nextTeam = GetOther(nextTeam);
        }
    }

    /// <summary>Adds everyone without a platoon, strongest first, to the team that is weaker at that moment.</summary>
    private void AddSoloPlayers(string[] bots)
    {
        foreach (var record in _records.Reverse())
        {
            var platoonId = PlayerNames.GetTeam(record);
            if (platoonId > 0) continue; // already added with the platoon
            var isBotHost = platoonId == ParticipantRecord.BotHostPlatoonId; // drives its own vehicle like a bot
            GetWeakerTeam().Add(record, canSwitchTeams: true, isHuman: !isBotHost && !bots.Contains(record));
        }
    }

    private BattleTeam GetOther(BattleTeam team) => team == _teamA ? _teamB : _teamA;

    private BattleTeam GetWeakerTeam()
    {
        if (_teamA.FreeSlotCount == 0) return _teamB;
        if (_teamB.FreeSlotCount == 0) return _teamA;
        return _teamA.Strength <= _teamB.Strength ? _teamA : _teamB;
    }

    /// <summary>Swaps the pair that balances the teams best: first the number of human players, who win battles, then strength.</summary>
    private bool TrySwapBestPair()
    {
        var pairs =
            from memberA in _teamA.Members
            from memberB in _teamB.Members
            where memberA.CanSwitchTeams && memberB.CanSwitchTeams
            select (A: memberA, B: memberB);
        // MinBy returns the first of equal options, so this one wins unless a swap makes the teams more equal.
        var noSwap = default((TeamMember A, TeamMember B));
        var bestPair = pairs.Prepend(noSwap).MinBy(GetImbalanceAfterSwap);
        if (bestPair == noSwap) return false;
        _teamA.Replace(bestPair.A, bestPair.B);
        _teamB.Replace(bestPair.B, bestPair.A);
        return true;
    }

    private (int HumanCount, int Strength) GetImbalanceAfterSwap((TeamMember A, TeamMember B) pair)
    {
        // What one team loses, the other one gains, so a swap changes the difference by twice that.
        var humanCountDifference = _teamA.HumanCount - _teamB.HumanCount - 2 * (pair.A.HumanCount - pair.B.HumanCount);
        var strengthDifference = _teamA.Strength - _teamB.Strength - 2 * (pair.A.Strength - pair.B.Strength);
        return (Math.Abs(humanCountDifference), Math.Abs(strengthDifference));
    }
}
