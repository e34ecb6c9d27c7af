namespace Fenwaith.Game;

/// <summary>One of the two sides while players are divided among them.</summary>
internal sealed class Side(int places)
{
    private readonly List<(string Record, int Strength, bool IsAlone)> _players = [];

    public int Strength { get; private set; }
    public int FreePlaces => places - _players.Count;
    public string this[int place] => _players[place].Record;

    /// <param name="isAlone">Without a platoon, so he may as well fight on the other side.</param>
    public void Add(string record, bool isAlone)
    {
        var strength = GameNetwork.DepackStrenghtFromNetPlayerName(record);
        _players.Add((record, strength, isAlone));
        Strength += strength;
    }

    /// <summary>Exchanges the two players who make the sides most equal.</summary>
    /// <returns>False when no exchange makes them more equal than they are.</returns>
    public static bool Balance(Side a, Side b)
    {
        var least = Math.Abs(a.Strength - b.Strength);
        var best = (A: -1, B: -1);
        for (var i = 0; i < a._players.Count; i++)
            for (var k = 0; k < b._players.Count; k++)
            {
                if (!a._players[i].IsAlone || !b._players[k].IsAlone) continue;
                var apart = Math.Abs(a.Strength - b.Strength - 2 * (a._players[i].Strength - b._players[k].Strength));
                if (apart >= least) continue;
                least = apart;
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
