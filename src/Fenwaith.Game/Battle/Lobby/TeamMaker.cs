using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Divides participants into two teams. Platoons stay together. Apart from that, the teams are made as equal in strength as possible.
/// </summary>
internal sealed class TeamMaker
{
    private readonly string[] _records;
    private readonly Side _teamA, _teamB;

    private TeamMaker(string[] records)
    {
        _records = records;
        _teamA = new((records.Length + 1) / 2);
        _teamB = new(records.Length / 2);
    }

    /// <summary>Arranges records in the order of a starting list, which alternates between team A and team B.</summary>
    /// <param name="bots">The records that belong to bots.</param>
    /// <param name="hasFixedTeams">Whether the records already contain the teams, as in clan wars.</param>
    public static string[] Arrange(IEnumerable<string> records, string[] bots, bool hasFixedTeams)
    {
        string[] sortedRecords = [.. records.Order(StringComparer.Ordinal)]; // weakest first, because a record begins with the strength
        if (sortedRecords.Length <= 2 || hasFixedTeams) return sortedRecords;
        var teamMaker = new TeamMaker(sortedRecords);
        teamMaker.AddPlatoons();
        teamMaker.AddSoloPlayers(bots);
        while (Side.BalanceTeams(teamMaker._teamA, teamMaker._teamB)) { }
        return teamMaker.Interleave();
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
                team.Add(memberRecord, hasNoPlatoon: false, isBot: false);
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
            if (platoonId > 0) continue;
            var joinsTeamA = _teamB.FreeSlotCount == 0 || _teamA.FreeSlotCount > 0 && _teamA.Strength <= _teamB.Strength;
            var isBot = bots.Contains(record) || platoonId == ParticipantRecord.BotHostPlatoonId;
            (joinsTeamA ? _teamA : _teamB).Add(record, hasNoPlatoon: true, isBot);
        }
    }

    private Side GetOther(Side team) => team == _teamA ? _teamB : _teamA;

    private string[] Interleave() => [.. _records.Select((_, index) => (index % 2 == 0 ? _teamA : _teamB)[index / 2])];
}
