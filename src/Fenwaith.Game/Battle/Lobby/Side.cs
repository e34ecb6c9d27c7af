namespace Fenwaith.Game;

/// <summary>The players of one team, while the players of a room are being divided into two teams.</summary>
internal sealed class Side(int slotCount)
{
    private readonly List<(string Record, int Strength, bool HasNoPlatoon, int HumanCount)> _players = [];

    public int Strength { get; private set; }
    private int HumanCount => _players.Sum(static player => player.HumanCount);
    public int FreeSlotCount => slotCount - _players.Count;
    public string this[int index] => _players[index].Record;

    /// <param name="hasNoPlatoon">Whether the player has no platoon, and can therefore be moved to the other team.</param>
    public void Add(string record, bool hasNoPlatoon, bool isBot)
    {
        var strength = GameNetwork.DepackStrenghtFromNetPlayerName(record);
        _players.Add((record, strength, hasNoPlatoon, isBot ? 0 : 1));
        Strength += strength;
    }

    /// <summary>
    /// Swaps the pair of players that balances the teams best. The number of human players matters most, because the team with more of them
    /// wins most battles. Strength comes second.
    /// </summary>
    /// <returns>False if no swap improves the balance.</returns>
    public static bool BalanceTeams(Side a, Side b)
    {
        var humanCountDifference = a.HumanCount - b.HumanCount;
        var minDifference = (HumanCount: Math.Abs(humanCountDifference), Strength: Math.Abs(a.Strength - b.Strength));
        var bestPair = (IndexA: -1, IndexB: -1);
        for (var i = 0; i < a._players.Count; i++)
            for (var k = 0; k < b._players.Count; k++)
            {
                var (playerA, playerB) = (a._players[i], b._players[k]);
                if (!playerA.HasNoPlatoon || !playerB.HasNoPlatoon) continue;
                var strengthDifference = Math.Abs(a.Strength - b.Strength - 2 * (playerA.Strength - playerB.Strength));
                var newHumanCountDifference = Math.Abs(humanCountDifference - 2 * (playerA.HumanCount - playerB.HumanCount));
                if ((newHumanCountDifference, strengthDifference).CompareTo(minDifference) >= 0) continue;
                minDifference = (newHumanCountDifference, strengthDifference);
                bestPair = (i, k);
            }
        if (bestPair.IndexA < 0) return false;
        var strengthGain = b._players[bestPair.IndexB].Strength - a._players[bestPair.IndexA].Strength;
        (a._players[bestPair.IndexA], b._players[bestPair.IndexB]) = (b._players[bestPair.IndexB], a._players[bestPair.IndexA]);
        a.Strength += strengthGain;
        b.Strength -= strengthGain;
        return true;
    }
}
