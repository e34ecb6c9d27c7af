namespace Fenwaith.Game;

/// <summary>Another game by the same developers, which is advertised after a battle.</summary>
/// <param name="ChanceKey">Key of the preference that stores the chance of showing this game, in per cent. The server sets it.</param>
public record PromotedGame(string GameId, string ChanceKey)
{
    private const string LastRefusalKey = "last_index_bb";

    private static readonly ImmutableArray<PromotedGame> _all = [new("HV", "procHV"), new("PL", "procPL"), new("FW", "procFW")];
    private static readonly ImmutableArray<Phrase> _refusalTexts = [UiText.NotNow, UiText.MaybeLater, UiText.NoThanks];

    public string Name => Configuration is [_, var name] ? name : ""; // empty if not configured
    public string WebAddress => Configuration[0];
    private string[] Configuration => Deployment.GetPromotedGame(GameId).Split(' ', 2); // address and name
    private int ChancePercent => Preferences.GetInteger(ChanceKey);

    /// <returns>Null if none was chosen, because the chances add up to less than 100 %, or if the chosen game isn't configured.</returns>
    public static PromotedGame? ChooseRandom()
    {
        var randomPercent = Dice.NextInteger(1, 101);
        var totalPercent = 0;
        // The rarest game comes first, so that it still has its chance if all of them add up to more than 100 %.
        foreach (var game in _all.OrderBy(static game => game.ChancePercent))
        {
            totalPercent += game.ChancePercent;
            if (totalPercent >= randomPercent) return game.Name == "" ? null : game;
        }
        return null;
    }

    /// <summary>Asks the player whether to open the game's page.</summary>
    /// <param name="onAnswered">Called after the player has clicked either button.</param>
    public void Advertise(UserSettings profile, Action onAnswered)
    {
        if (MenuMessageWindow.Open() is not { } window) return;
        window.Show(SystemMessages.Promotion with { Title = Phrase.FromText(Name), NoLabel = ChooseRefusalText() }, OpenPage, onAnswered);

        void OpenPage()
        {
            profile.HasOpenedAdvert = true;
            BackEndManager.Instance?.Developers.SendAnalytics("Click to " + Name);
            App.OpenLink(WebAddress);
            onAnswered();
        }
    }

    /// <summary>Chooses the label for the button that declines the advertisement. It is never the same twice in a row.</summary>
    public static Phrase ChooseRefusalText()
    {
        var nextIndex = (Preferences.GetInteger(LastRefusalKey) + Dice.NextInteger(1, _refusalTexts.Length)) % _refusalTexts.Length;
        Preferences.Set(LastRefusalKey, nextIndex);
        return _refusalTexts[nextIndex];
    }
}
