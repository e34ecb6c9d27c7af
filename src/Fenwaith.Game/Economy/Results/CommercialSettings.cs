namespace Fenwaith.Game;

/// <summary>Another game of the makers, which is shown after a gift.</summary>
/// <param name="Weight">The preference that says how often, in percent. The server sets it.</param>
public sealed record CommercialSettings(string Row, string Weight)
{
    private const string LastWords = "last_index_bb";

    public static readonly ImmutableArray<CommercialSettings> All = [new("HV", "procHV"), new("PL", "procPL"), new("FW", "procFW")];

    private static readonly ImmutableArray<Phrase> _refusals = [Words.NotNow, Words.MaybeLater, Words.NoThanks];

    /// <summary>Empty while there is no such game.</summary>
    public string Name => Deployment.Promoted(Row).Split(' ', 2) is [_, var name] ? name : "";
    public string Link => Deployment.Promoted(Row).Split(' ', 2)[0];

    /// <summary>None when the weights leave room for that, or when the game drawn is not there.</summary>
    public static CommercialSettings? Draw()
    {
        var draw = Dice.Whole(1, 101);
        var sum = 0;
        foreach (var game in All.OrderBy(static game => Preferences.Whole(game.Weight)))
        {
            sum += Preferences.Whole(game.Weight);
            if (sum >= draw) return game.Name == "" ? null : game;
        }
        return null;
    }

    /// <summary>How to say no. The words differ from those of the last time.</summary>
    public static Phrase Refusal()
    {
        var next = (Preferences.Whole(LastWords) + Dice.Whole(1, _refusals.Length)) % _refusals.Length;
        Preferences.Set(LastWords, next);
        return _refusals[next];
    }
}
