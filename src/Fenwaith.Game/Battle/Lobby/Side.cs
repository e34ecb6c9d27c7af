namespace Fenwaith.Game;

/// <summary>The players of one team, while the players of a room are being divided into two teams.</summary>
internal sealed class Side(int slotCount)
{
    private readonly List<Member> _members = [];

    private readonly record struct Member(string Record, int Strength, bool CanSwitchTeams, int HumanCount);

    public int Strength { get; private set; }
    public int FreeSlotCount => slotCount - _members.Count;
    public string this[int index] => _members[index].Record;
    private int HumanCount => _members.Sum(static member => member.HumanCount);

    /// <param name="hasNoPlatoon">Whether the player has no platoon, and can therefore be moved to the other team.</param>
    public void Add(string record, bool hasNoPlatoon, bool isBot)
    {
        var strength = ParticipantRecord.Parse(record).Strength;
        _members.Add(new(record, strength, CanSwitchTeams: hasNoPlatoon, HumanCount: isBot ? 0 : 1));
        Strength += strength;
    }

    /// <summary>
    /// Swaps the pair of players that balances the teams best. The number of human players matters most, because the team with more of them
    /// wins most battles. Strength comes second.
    /// </summary>
    /// <returns>False if no swap improves the balance.</returns>
    public static bool BalanceTeams(Side a, Side b)
    {
        var minImbalance = GetImbalance(a, b, default, default);
        (int IndexA, int IndexB)? bestPair = null;
        for (var i = 0; i < a._members.Count; i++)
            for (var k = 0; k < b._members.Count; k++)
            {
                var (memberA, memberB) = (a._members[i], b._members[k]);
                if (!memberA.CanSwitchTeams || !memberB.CanSwitchTeams) continue;
                var imbalance = GetImbalance(a, b, memberA, memberB);
                if (imbalance.CompareTo(minImbalance) >= 0) continue;
                minImbalance = imbalance;
                bestPair = (i, k);
            }
        if (bestPair is not var (indexA, indexB)) return false;
        Swap(a, indexA, b, indexB);
        return true;
    }

    /// <summary>How different the teams would be after two members have changed places.</summary>
    private static (int HumanCount, int Strength) GetImbalance(Side a, Side b, Member memberA, Member memberB)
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
