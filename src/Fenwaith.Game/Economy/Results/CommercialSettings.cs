namespace Fenwaith.Game;

/// <summary>Another of the developers' games, which is advertised after a gift.</summary>
/// <param name="Weight">Name of the preference with the chance of this game, in percent. The server sets it.</param>
public sealed record CommercialSettings(string Row, string Weight)
{
    private const string LastRefusalKey = "last_index_bb";

    public static readonly ImmutableArray<CommercialSettings> All = [new("HV", "procHV"), new("PL", "procPL"), new("FW", "procFW")];

    private static readonly ImmutableArray<Phrase> _refusals = [Words.NotNow, Words.MaybeLater, Words.NoThanks];

    /// <summary>Name of the game; empty if it isn't configured.</summary>
    public string Name => Deployment.GetPromotedGame(Row).Split(' ', 2) is [_, var name] ? name : "";
    public string Link => Deployment.GetPromotedGame(Row).Split(' ', 2)[0];

    /// <summary>
    /// Chooses a game at random. Null if the chances add up to less than 100 % and none is chosen, or if the chosen game isn't configured.
    /// </summary>
    public static CommercialSettings? Draw()
    {
        var draw = Dice.NextInteger(1, 101);
        var sum = 0;
        foreach (var game in All.OrderBy(static game => Preferences.GetInteger(game.Weight)))
        {
            sum += Preferences.GetInteger(game.Weight);
            if (sum >= draw) return game.Name == "" ? null : game;
        }
        return null;
    }

    /// <summary>Text for the button that declines, different from the last one used.</summary>
    public static Phrase GetRefusalText()
    {
        var next = (Preferences.GetInteger(LastRefusalKey) + Dice.NextInteger(1, _refusals.Length)) % _refusals.Length;
        Preferences.Set(LastRefusalKey, next);
        return _refusals[next];
    }
}
