using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Divides participants into two teams that are as equal as possible. Platoons stay together.</summary>
internal sealed class TeamMaker
{
    /// <summary>The participants' records, weakest first. A record begins with the strength, with leading zeros.</summary>
    private readonly string[] _records;

    private readonly Side _teamA, _teamB;

    private TeamMaker(string[] sortedRecords)
    {
        _records = sortedRecords;
        _teamA = new((sortedRecords.Length + 1) / 2);
        _teamB = new(sortedRecords.Length / 2);
    }

    /// <summary>Arranges records in the order of a starting list, which alternates between team A and team B.</summary>
    /// <param name="bots">The records that belong to bots.</param>
    /// <param name="hasFixedTeams">Whether the records already contain the teams, as in clan wars.</param>
    public static string[] Arrange(IEnumerable<string> records, string[] bots, bool hasFixedTeams)
    {
        string[] sortedRecords = [.. records.Order(StringComparer.Ordinal)];
        if (sortedRecords.Length <= 2 || hasFixedTeams) return sortedRecords;
        var teamMaker = new TeamMaker(sortedRecords);
        teamMaker.AddPlatoons();
        teamMaker.AddSoloPlayers(bots);
        teamMaker.BalanceTeams();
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
            if (platoonId > 0) continue;
            var isBotHost = platoonId == ParticipantRecord.BotHostPlatoonId; // drives its own vehicle like a bot
            GetWeakerTeam().Add(record, canSwitchTeams: true, isHuman: !isBotHost && !bots.Contains(record));
        }
    }

    private Side GetWeakerTeam()
    {
        if (_teamA.FreeSlotCount == 0) return _teamB;
        if (_teamB.FreeSlotCount == 0) return _teamA;
        return _teamA.Strength <= _teamB.Strength ? _teamA : _teamB;
    }

    private void BalanceTeams()
    {
        bool hasImproved;
        do hasImproved = Side.TrySwapBestPair(_teamA, _teamB);
        while (hasImproved);
    }

    private Side GetOther(Side team) => team == _teamA ? _teamB : _teamA;

    private string[] Interleave() => [.. _records.Select((_, index) => (index % 2 == 0 ? _teamA : _teamB)[index / 2])];
}

/// <summary>The players of one team, while the players of a room are being divided into two teams.</summary>
internal sealed class Side(int slotCount)
{
    private readonly List<Member> _members = [];

    private readonly record struct Member(string Record, int Strength, bool CanSwitchTeams, int HumanCount);

    public int Strength { get; private set; }
    public int FreeSlotCount => slotCount - _members.Count;
    public string this[int index] => _members[index].Record;
    private int HumanCount => _members.Sum(static member => member.HumanCount);

    public void Add(string record, bool canSwitchTeams, bool isHuman)
    {
        var strength = ParticipantRecord.Parse(record).Strength;
        _members.Add(new(record, strength, canSwitchTeams, HumanCount: isHuman ? 1 : 0));
        Strength += strength;
    }

    /// <summary>Swaps the pair that balances the teams best: first the number of human players, who win battles, then strength.</summary>
    /// <returns>False if no swap improves the balance.</returns>
    public static bool TrySwapBestPair(Side a, Side b)
    {
        var minImbalance = GetImbalanceAfterSwap(a, b, memberA: default, memberB: default); // without a swap
        (int IndexA, int IndexB)? bestPair = null;
        for (var i = 0; i < a._members.Count; i++)
            for (var k = 0; k < b._members.Count; k++)
            {
                var (memberA, memberB) = (a._members[i], b._members[k]);
                if (!memberA.CanSwitchTeams || !memberB.CanSwitchTeams) continue;
                var imbalance = GetImbalanceAfterSwap(a, b, memberA, memberB);
                if (imbalance.CompareTo(minImbalance) >= 0) continue;
                minImbalance = imbalance;
                bestPair = (i, k);
            }
        if (bestPair is not { } pair) return false;
        Swap(a, pair.IndexA, b, pair.IndexB);
        return true;
    }

    private static (int HumanCount, int Strength) GetImbalanceAfterSwap(Side a, Side b, Member memberA, Member memberB)
    {
        var humanCountDifference = a.HumanCount - b.HumanCount - 2 * (memberA.HumanCount - memberB.HumanCount);
        var strengthDifference = a.Strength - b.Strength - 2 * (memberA.Strength - memberB.Strength);
        return (Math.Abs(humanCountDifference), Math.Abs(strengthDifference));
    }

    private static void Swap(Side a, int indexA, Side b, int indexB)
    {
        var (memberA, memberB) = (a._members[indexA], b._members[indexB]);
        a._members[indexA] = memberB;
        b._members[indexB] = memberA;
        a.Strength += memberB.Strength - memberA.Strength;
        b.Strength += memberA.Strength - memberB.Strength;
    }
}
