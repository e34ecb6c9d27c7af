namespace Fenwaith.Game;

/// <summary>Another game by the same developers, which is advertised after a battle.</summary>
/// <param name="ChanceKey">Key of the preference that stores the chance of showing this game, in per cent. The server sets it.</param>
public sealed record CommercialSettings(string GameId, string ChanceKey)
{
    private const string LastRefusalKey = "last_index_bb";

    public static readonly ImmutableArray<CommercialSettings> All = [new("HV", "procHV"), new("PL", "procPL"), new("FW", "procFW")];

    private static readonly ImmutableArray<Phrase> _refusalTexts = [UiText.NotNow, UiText.MaybeLater, UiText.NoThanks];

    /// <summary>Name of the advertised game. Empty if the game isn't configured.</summary>
    public string Name => Deployment.GetPromotedGame(GameId).Split(' ', 2) is [_, var name] ? name : "";
    public string WebAddress => Deployment.GetPromotedGame(GameId).Split(' ', 2)[0];

    /// <summary>
    /// Chooses a random game to advertise. Null if the chances add up to less than 100 % and none is chosen, or if the chosen game isn't
    /// configured.
    /// </summary>
    public static CommercialSettings? Draw()
    {
        var randomPercent = Dice.NextInteger(1, 101);
        var totalChance = 0;
        foreach (var game in All.OrderBy(static game => Preferences.GetInteger(game.ChanceKey)))
        {
            totalChance += Preferences.GetInteger(game.ChanceKey);
            if (totalChance >= randomPercent) return game.Name == "" ? null : game;
        }
        return null;
    }

    /// <summary>Returns the label for the button that declines the advertisement. Never returns the same label twice in a row.</summary>
    public static Phrase GetRefusalText()
    {
        var nextIndex = (Preferences.GetInteger(LastRefusalKey) + Dice.NextInteger(1, _refusalTexts.Length)) % _refusalTexts.Length;
        Preferences.Set(LastRefusalKey, nextIndex);
        return _refusalTexts[nextIndex];
    }
}
