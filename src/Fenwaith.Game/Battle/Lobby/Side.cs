namespace Fenwaith.Game;

/// <summary>The players of one team, while the players of a room are being divided into two teams.</summary>
internal sealed class Side(int places)
{
    private readonly List<(string Record, int Strength, bool IsAlone, int People)> _players = [];

    public int Strength { get; private set; }
    private int HumanCount => _players.Sum(static player => player.People);
    public int FreePlaces => places - _players.Count;
    public string this[int place] => _players[place].Record;

    /// <param name="isAlone">Whether the player has no platoon, and can therefore be moved to the other team.</param>
    public void Add(string record, bool isAlone, bool isBot)
    {
        var strength = GameNetwork.DepackStrenghtFromNetPlayerName(record);
        _players.Add((record, strength, isAlone, isBot ? 0 : 1));
        Strength += strength;
    }

    /// <summary>
    /// Swaps the pair of players that balances the teams best: first by the number of human players, because the team with more of them
    /// wins most battles, and then by strength.
    /// </summary>
    /// <returns>False if no swap improves the balance.</returns>
    public static bool Balance(Side a, Side b)
    {
        var morePeople = a.HumanCount - b.HumanCount;
        var least = (People: Math.Abs(morePeople), Strength: Math.Abs(a.Strength - b.Strength));
        var best = (A: -1, B: -1);
        for (var i = 0; i < a._players.Count; i++)
            for (var k = 0; k < b._players.Count; k++)
            {
                var (one, other) = (a._players[i], b._players[k]);
                if (!one.IsAlone || !other.IsAlone) continue;
                var apart = Math.Abs(a.Strength - b.Strength - 2 * (one.Strength - other.Strength));
                var peopleApart = Math.Abs(morePeople - 2 * (one.People - other.People));
                if ((peopleApart, apart).CompareTo(least) >= 0) continue;
                least = (peopleApart, apart);
                best = (i, k);
            }
        if (best.A < 0) return false;
        var gain = b._players[best.B].Strength - a._players[best.A].Strength;
        (a._players[best.A], b._players[best.B]) = (b._players[best.B], a._players[best.A]);
        a.Strength += gain;
        b.Strength -= gain;
        return true;
    }
}
